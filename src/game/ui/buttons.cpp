/*
 * Turns taps into callbacks and keeps the look of buttons in step with their state. The wrappers
 * around laid-out buttons note the resting picture first and swap pictures from then on, so they
 * have to wrap a button before anything else changes its look. Grey and selected states work by
 * switching off touches. The button of any look follows one finger from press to release and
 * raises the tap itself.
 */
#include "game/ui/buttons.h"

#include <algorithm>

#include "game/shell/assets.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "game/ui/widgets.h"
#include "platform/display/display.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

void setGrey(Node* control, bool grey) {
    if (!control) return;
    control->setSaturation(grey ? -1 : 0);
    control->setTouchable(!grey);
}

void tellWhenGray(Node* button, const std::function<std::string()>& why, Group* view) {
    if (!button) return;
    // Without a named view the button needs its parent already, as the listener is put on it here.
    Group* around = view ? view : button->parent();
    around->onTouch().add(button, "gray", [=](TouchEvent& event) {
        const Touch* touch = event.find(*around, TouchPhase::ended);
        const bool isMeant = touch && !touch->cancelled && button->bounds(around).contains(touch->in(*around));
        // A touchable button answers for itself, so only a visible one that takes no touches gets
        // past this.
        if (!isMeant || !button->visible() || button->touchable()) return;
        if (const std::string reason = why(); !reason.empty()) TextTip::instance().show(reason);
    });
}

// ---- FashionButton

FashionButton::FashionButton(Button& button)
    : button_(&button),
      buttonLife_(button.life()),
      name_(button.name),
      up_(button.up()),
      down_(button.down()),
      badge_(make<TipNumCircle>()) {
    // The listener holds the controller, so it lives as long as its button.
    button.on(Event::tap).add(this, "tap", [self = Ref<FashionButton>(this)] { self->tapped(); });
}

FashionButton::~FashionButton() = default;

Button* FashionButton::imageBtn() const { return buttonLife_->on ? button_ : nullptr; }

void FashionButton::tapped() {
    // The callback may end the button and with it the listener's reference; this one keeps the
    // controller alive until the call returns.
    Ref<FashionButton> self(this);
    trigger_();
}

void FashionButton::setGray(bool gray) {
    gray_ = gray;
    setGrey(imageBtn(), gray);
}

void FashionButton::setSelect(bool selected) {
    // The resting pictures come first, so deselecting needs no branch of its own and selecting
    // twice doesn't build on a changed picture.
    resetTexturesState();
    if (Button* button = imageBtn()) {
        if (selected) button->setUp(down_);
        button->setTouchable(!selected);
    }
}

void FashionButton::setTipNum(int number) {
    tipNum_ = number;
    badge_->setNum(number);
    if (number == 0) {
        badge_->removeFromParent();
    } else if (Button* button = imageBtn()) {
        badge_->setParent(*button);
    }
}

void FashionButton::resetTexturesState() {
    if (Button* button = imageBtn()) {
        button->setUp(up_);
        button->setDown(down_);
    }
}

// ---- Choice

void Choice::wrap(const Parts& view, const std::string& name, Callback<bool> tapped) {
    std::vector<std::string> names;
    while (view.part<Button>(name + std::to_string(names.size()))) names.push_back(name + std::to_string(names.size()));
    wrap(view.content(), names, std::move(tapped));
}

void Choice::wrap(const Group& view, const std::vector<std::string>& names, Callback<bool> tapped) {
    for (const std::string& name : names) {
        auto* found = view.find<Button>(name);
        const int index = static_cast<int>(members_.size());
        // A name that isn't found still takes a place, so an index keeps matching the position in
        // the list: with the second of three missing, the third stays 2.
        members_.push_back({Ref<Button>(found), found ? found->up() : nullptr});
        if (!found) continue;
        found->on(Event::tap).add(this, [this, index, tapped] {
            // Compared before choose() overwrites chosen_; afterwards it would be false at every
            // tap.
            const bool moves = index != chosen_;
            choose(index);
            tapped(moves);
        });
    }
    choose(0);
}

void Choice::choose(int index) {
    chosen_ = index;
    for (const auto& [member, atRest] : members_) {
        if (member) member->setUp(member == button(index) ? member->down() : atRest);
    }
}

Button* Choice::button(int index) const {
    // A negative index becomes a huge unsigned number, so the one comparison refuses it as well;
    // choose(-1) thus leaves all buttons at rest.
    const auto at = static_cast<std::size_t>(index);
    return at < members_.size() ? members_[at].button.get() : nullptr;
}

// ---- ButtonNormal

ButtonNormal::ButtonNormal(Ref<Node> skin, const std::string& text, const std::string& font)
    : content_(make<Group>()), skin_(std::move(skin)), font_(font), width_(skin_->width()), height_(skin_->height()) {
    add(content_);
    content_->add(skin_);
    if (!text.empty()) setText(text);
    onTouch().add(this, &ButtonNormal::touched);
}

void ButtonNormal::setText(const std::string& text) {
    if (!label_) {
        label_ = make<TextBox>(width_, height_, "", 12, 0xFFFF00);
        label_->setFont(font_);
        label_->setTouchable(false);
        label_->setEffects(UITools::getGlowFilter(0, 1, 6, 6, 6));
        content_->add(label_);
    }
    setBox(*label_, ownBounds());
    label_->setText(text);
}

void ButtonNormal::setDown(bool down) {
    content_->setScale(down ? 0.9 : 1);
    // Shifts by half of what the scale takes away, which keeps the picture centred: 100 wide
    // becomes 90 wide at 5. The touch area stays full size, as ownBounds() ignores the scale of
    // the content.
    content_->setPosition(down ? 0.05 * width_ : 0, down ? 0.05 * height_ : 0);
}

void ButtonNormal::touched(TouchEvent& event) {
    if (!enabled) return;
    // A press belongs to the finger that began it; others are ignored until it ends or slides off.
    const Touch* ours = event.finger(finger_);
    if (!ours) {
        ours = event.find(*this, TouchPhase::began);
        finger_ = ours ? ours->id : -1;
        setDown(ours != nullptr);
        return;
    }
    bool inside = !ours->cancelled && ownBounds().contains(ours->in(*this)) && !ScrollBox::takes(ours->id, *this);
    bool ended = ours->phase == TouchPhase::ended;
    if (inside && !ended) return;
    // Forgetting the finger means that sliding back on doesn't resume the press: only a new touch
    // can.
    finger_ = -1;
    setDown(false);
    if (inside) raise(Event::tap, {}, true);
}

// ---- MCButton

MCButton::MCButton(Ref<FrameClip> clip) : clip_(std::move(clip)) {
    clip_->show(1);
    live(false);
}

void MCButton::live(bool on) {
    clip_->setTouchable(on);
    clip_->handCursor = on;
    // Old listeners go first, or a second setClick() would run the callback twice per click.
    for (Signal<>* signal : {&clip_->over, &clip_->out, &clip_->down, &clip_->up, &clip_->click}) {
        signal->removeAll(this);
    }
    if (!on) return;
    clip_->over.add(this, [this] { show(2); });
    clip_->out.add(this, [this] { show(1); });
    clip_->down.add(this, [this] { show(3); });
    clip_->up.add(this, [this] { show(1); });
    clip_->click.add(this, [this] { click_(); });
}

void MCButton::show(int frame) {
    constexpr int disabled = 4;
    // A clip that stands on the disabled frame stays there, whatever the pointer does.
    if (clip_->frame() < disabled) clip_->show(frame);
}

// ---- Radio

Radio::Radio(std::any item) : picture_(Assets::picture("dx0")), item_(std::move(item)) {
    add(picture_);
    on(Event::tap).add(this, "turn", [this] {
        setData(!on_);
        Display::forgetTap();  // a double tap turns it once, and doesn't slip to a button beside it
    });
}

void Radio::setData(bool on) {
    if (on == on_) return;
    on_ = on;
    picture_->setTexture(Assets::sAsset().texture(on ? "dx1" : "dx0"));
}

// ---- PickerButtonsInUIExport

PickerButtonsInUIExport::PickerButtonsInUIExport(std::string_view data, std::string_view layout, int count) {
    buildLayout(data, layout);
    for (int i = 0; i < count; ++i) {
        auto* button = part<Button>("btn" + std::to_string(i));
        buttons_.push_back(button ? make<FashionButton>(*button) : nullptr);
        slots_.push_back(button ? Point{button->x(), button->y()} : Point{});
    }
    // Measured before the back goes in, whose own size would otherwise count towards the content.
    column_ = {content().width(), content().height()};
    AssetManager& assets = Assets::sAsset();
    back_ = make<NineSlice>(assets.texture("tips_scale9"), Rect{26, 26, 20, 20});
    update();
    content().insert(back_.get(), 0);
}

FashionButton* PickerButtonsInUIExport::getButtonById(int id) const {
    return id >= 0 && id < static_cast<int>(buttons_.size()) ? buttons_[static_cast<std::size_t>(id)].get() : nullptr;
}

void PickerButtonsInUIExport::showButtonById(const std::optional<std::vector<int>>& ids, bool visible) {
    std::size_t slot = 0;
    for (std::size_t i = 0; i < buttons_.size(); ++i) {
        Button* button = buttons_[i] ? buttons_[i]->imageBtn() : nullptr;
        if (!button) continue;
        bool named = !ids || std::ranges::count(*ids, static_cast<int>(i)) > 0;
        // With ids {1, 3} and visible true, 1 and 3 show and move to slots 0 and 1 while the rest
        // hide; with visible false the same list hides these two and shows the rest.
        button->setVisible(named == visible);
        if (!button->visible()) continue;
        button->setPosition(slots_[slot].x, slots_[slot].y);
        ++slot;
    }
    update();
}

// The back has each visible button's share of the height.
void PickerButtonsInUIExport::update() {
    double visible = 0;
    for (const Ref<FashionButton>& wrapped : buttons_) {
        Button* button = wrapped ? wrapped->imageBtn() : nullptr;
        if (button && button->visible()) ++visible;
    }
    back_->setWidth(column_.x);
    // With 2 of 4 buttons visible, a column 200 high gets a back of 100. The floor of 1 avoids a
    // division by zero for an empty column.
    back_->setHeight(column_.y * visible / std::max<double>(1, static_cast<double>(buttons_.size())));
}

}  // namespace solvane
