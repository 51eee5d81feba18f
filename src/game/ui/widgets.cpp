/*
 * Small displays that fit themselves to what they are given: a tip, a queue of animation rounds, a
 * badge, a scrolling text and a picture from the web. The animation runs while ids wait in its
 * queue and leaves its parent after the last. The picture loader looks among the bytes kept from
 * earlier downloads and sends a request only when the address isn't there. Both ways hand the
 * bytes to arrived(), which shows them, and then let go of the request and the parent.
 */
#include "game/ui/widgets.h"

#include <map>

#include "game/shell/assets.h"
#include "game/ui/tools.h"
#include "platform/base/log.h"
#include "platform/client.h"

namespace solvane {

// ---- InfoTipBase

InfoTipBase::InfoTipBase()
    : back_(make<NineSlice>(Assets::sAsset().texture("tips_scale9"), Rect{26, 26, 20, 20})),
      text_(make<TextBox>(400, 100)) {
    setTouchable(false);
    back_->setWidth(80);
    back_->setHeight(80);
    add(back_);
    text_->setAlign(HAlign::left, VAlign::top);
    add(text_);
}

void InfoTipBase::update(const std::string& text) {
    constexpr double margin = 18;  // clear of the back's border
    setVisible(!text.empty());
    // Back to the full width first: the last update may have narrowed the box, and the new text
    // would break too early.
    text_->setWidth(400);
    text_->setText(text);
    UITools::evenLines(*text_);
    const Rect letters = text_->textBounds();
    // Places the letters, not the box, at the margin: if they begin 5 into the box, the box goes
    // to 13 and they show at 18.
    text_->setPosition(margin - letters.x, margin - letters.y);
    text_->setWidth(std::min(text_->width(), letters.right() + margin));  // wider, its lines would break anew
    back_->setWidth(letters.width + 2 * margin);
    back_->setHeight(letters.height + 2 * margin);
}

// ---- FrameClipTimes

FrameClipTimes::FrameClipTimes(std::vector<Ref<Texture>> frames, double rate)
    : PictureAnimation(std::move(frames), rate) {
    // Stands still until pushPlay(), so that no round runs without an id.
    stop();
    on(Event::complete).add(this, "finished", [this] { finished(); });
}

void FrameClipTimes::pushPlay(int id) {
    ids_.push_back(id);
    play();
}

void FrameClipTimes::finished() {
    if (ids_.empty()) return;
    int id = ids_.front();
    ids_.pop_front();
    playCompleteSignal.dispatch(id);
    // The finished id left the queue before the dispatch, so an id that a listener pushes is seen
    // here and keeps the animation going.
    if (!ids_.empty()) return;
    stop();
    removeFromParent();
}

// ---- TipNumCircle

TipNumCircle::TipNumCircle() : text_(UITools::createTextField("", 2, 2, 30, 30)) {
    auto disc = Assets::picture("numCircleBg");
    disc->setWidth(36);
    disc->setHeight(36);
    add(disc);
    text_->setBold(true);
    add(text_);
    setNum(0);
}

void TipNumCircle::setNum(int number) {
    // Two digits need smaller letters to fit the box of 30: 9 is drawn at 24, 10 at 15.
    text_->setSize(number > 9 ? 15 : 24);
    text_->setText(std::to_string(std::min(number, 99)));
    setVisible(number > 0);
}

void TipNumCircle::setParent(Group& parent) {
    // The text box is 30 wide, so on a parent 200 wide the badge starts at 170; half its height
    // rises above the parent's upper edge.
    setPosition(parent.width() - text_->width(), -height() / 2);
    parent.add(this);
}

// ---- KestuScrollText

KestuScrollText::KestuScrollText(double width, double height, const std::string& text, const std::string& font,
                                 double size, Colour colour, bool bold)
    : ScrollText(width, height) {
    TextBox& letters = ScrollText::text();
    letters.setFont(font);
    letters.setSize(size);
    letters.setColour(colour);
    letters.setBold(bold);
    setText(text);
}

// ---- SolvanePictureLoader

namespace {
// What has come lately, by address: a list that is scrolled shows the same faces again and again.
struct PicturesOfTheWeb {
    std::map<std::string, std::string> files;
    std::size_t size = 0;  // bytes

    void keep(const std::string& address, const std::string& bytes) {
        constexpr std::size_t most = 1 << 20;
        // An address that is already there adds nothing, so its bytes aren't counted twice.
        if (files.try_emplace(address, bytes).second) size += bytes.size();
        // Above 1048576 bytes all of it is dropped at once, the newest included, and the count
        // starts again from 0.
        if (size > most) *this = {};
    }
};
}  // namespace

void SolvanePictureLoader::load(const std::string& address, const Rect& place, Group* parent, Callback<> shown) {
    place_ = place;
    parent_ = Ref<Group>(parent);
    shown_ = std::move(shown);
    const auto& known = Client::of<PicturesOfTheWeb>().files;
    if (const auto found = known.find(address); found != known.end()) {
        // The bytes are a reference into the map. It holds, because keeping a known address
        // neither adds to the map nor empties it.
        arrived(address, found->second);
        return forgetRequest();
    }
    // The request keeps the loader, which nobody else may hold before the picture is there.
    request_ = HttpRequest::get(address, HttpRequest::mostOfPage);
    request_->done.add(this, "done", [self = Ref<SolvanePictureLoader>(this)](int status, const std::string& bytes) {
        // Division of whole numbers: 200 to 299 count as success.
        if (status / 100 == 2) {
            self->arrived(self->request_->url(), bytes);
        } else {
            logLine(LogLevel::warnning, "picture", self->request_->url() + ": status " + std::to_string(status));
        }
        self->forgetRequest();
    });
    request_->failed.add(this, "failed", [self = Ref<SolvanePictureLoader>(this)](const std::string& why) {
        logLine(LogLevel::warnning, "picture", self->request_->url() + ": " + why);
        self->forgetRequest();
    });
}

void SolvanePictureLoader::forgetRequest() {
    parent_ = nullptr;
    // The callbacks hold the loader and the loader holds the request, so each way out has to pass
    // here to break that circle.
    if (request_) std::exchange(request_, nullptr)->cancel();
}

void SolvanePictureLoader::dispose() {
    Group::dispose();
    forgetRequest();
}

void SolvanePictureLoader::arrived(const std::string& address, const std::string& bytes) {
    PixelBitmap bitmap = PixelBitmap::decode(bytes);
    if (bitmap.empty()) return logLine(LogLevel::warnning, "picture", address + " is no picture");
    // Kept only once decoded, so that an answer which is no picture isn't taken for one next time.
    Client::of<PicturesOfTheWeb>().keep(address, bytes);
    auto picture = make<Picture>(Texture::fromBitmap(bitmap));
    setBox(*picture, {0, 0, place_.width, place_.height});
    add(picture);
    setPosition(place_.x, place_.y);
    // The parent is still held here, because load() and the request's callback call
    // forgetRequest() only after this method.
    if (parent_) parent_->add(this);
    shown_();
}

}  // namespace solvane
