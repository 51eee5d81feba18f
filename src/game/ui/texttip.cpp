#include "game/ui/texttip.h"

#include <cmath>

#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "platform/display/display.h"
#include "platform/files/files.h"
#include "platform/kit/kept.h"
#include "platform/native/app.h"
#include "platform/tween/tween.h"

namespace solvane {

TextTip& TextTip::instance() { return theOnly<TextTip>(); }

TextTip::TextTip() {
    constexpr double height = stageHeight / 8;
    setTouchable(false);  // what it covers stays usable
    band_ = make<Quad>(0, 0, 0);
    band_->setAlpha(0.6);
    band_->setCornerAlpha(1, 0.1, 1, 0.1);
    band_->setScaleX(-1);  // the line between its two triangles joins the dark corners, and it is dark in the middle
    add(band_);
    frame_ = make<NineSlice>(nullptr, Rect{40, 40, 112, 16});
    add(frame_);
    frame_->setHeight(height);
    text_ = make<TextBox>(stageWidth, height, "", 28);
    add(text_);
    text_->setBold(true);
    blocker_ = make<Quad>(stageWidth, stageHeight, 0);
    blocker_->setAlpha(0);
    followWindow(*this, [this] { fit(); });
}

void TextTip::fit() {
    constexpr double margins = 110, widest = 1000;
    const Rect seen = Assets::visible();
    const double height = text_->height();
    band_->setSize(seen.width + 2, height);  // the place is rounded: no bright line may stay beside it
    band_->setX(seen.width + 1);
    text_->setWidth(widest - margins);  // a longer text takes a second line
    text_->setX((seen.width - text_->width()) / 2);
    frame_->setWidth(text_->textBounds().width + margins);
    frame_->setX((seen.width - frame_->width()) / 2);
    setPivot(seen.width / 2, height / 2);
    setPosition(std::floor(seen.x + seen.width / 2), std::floor(seen.y + (seen.height - height) / 2));
}

void TextTip::show(const std::string& text, bool canOperating, bool autoHidden) {
    if (!autoHidden_) return;
    if (covered_ && autoHidden) {
        waiting_ = text;
        return;
    }
    text_->setText(text);
    frame_->setTexture(Assets::sAsset().texture("toast"));  // the first toast may be made before any picture is loaded
    fit();
    setScale(0);
    setAlpha(1);
    Stage& stage = Display::game().stage();
    stage.add(this);
    tweens().removeAll(this);
    Tween& in = tween(this, 0.2, ease::out).to(Prop::scale, 1);
    if (autoHidden) in.onComplete(this, [this] { hidden(); });
    if (canOperating) {
        blocker_->removeFromParent();
    } else {
        stage.add(blocker_);
    }
    autoHidden_ = autoHidden;
}

void TextTip::showByLang(std::string_view key) { show(LangManager::t(key)); }

void TextTip::hidden(double seconds) {
    if (!isUp()) return;
    blocker_->removeFromParent();  // what it has waited for is there
    tweens().removeAll(this);
    tween(this, seconds, ease::in).to(Prop::alpha, 0).onComplete(this, [this] { reset(); });
    autoHidden_ = true;
}

void TextTip::reset() {
    tweens().removeAll(this);
    removeFromParent();
    blocker_->removeFromParent();
    autoHidden_ = true;
}

void TextTip::setCovered(bool covered) {
    covered_ = covered;
    const std::string text = std::exchange(waiting_, {});
    if (!covered && !text.empty()) show(text);
}

// ---- native

void Tiptext::show(const std::string& text, double seconds) {
    // As wide as the widest toast: it hides the lines of the loading picture, which stand in the same place.
    constexpr double width = 1000, height = stageHeight / 8;
    auto tip = make<Group>();
    tip->setTouchable(false);
    auto* band = tip->add(make<Quad>(stageWidth, stageHeight / 10, 0));
    band->setAlpha(0.5);
    band->setY((height - band->height()) / 2);
    PixelBitmap plate = PixelBitmap::decode(Files::instance().read(Files::package("native/Toast.png")).value_or(""));
    if (!plate.empty()) tip->add(make<Picture>(Texture::fromBitmap(std::move(plate))))->setX((stageWidth - width) / 2);
    auto* words = tip->add(make<TextBox>(width - 60, height, text, 28));
    words->setX((stageWidth - words->width()) / 2);
    words->setBold(true);
    words->setFit(TextBox::Fit::shrink);
    followWindow(*tip, [tip = tip.get()] {
        const Viewport& view = Display::game().viewport();
        tip->setScale(view.scale);
        tip->setPosition(view.x, view.y + (stageHeight - height) / 2 * view.scale);
    });
    Display::native().stage().add(tip);
    // Whoever is away is told when he comes back.
    const Callback<> fade(tip.get(), [tip = tip.get(), seconds] {
        tween(tip, 1, ease::outQuad, nativeClock()).delay(seconds).to(Prop::alpha, 0).onComplete(tip, [tip] {
            tip->dispose();
        });
    });
    if (NativeApp::instance().isActive()) return fade();
    NativeApp::instance().activated.addOnce(fade);
}

}  // namespace solvane
