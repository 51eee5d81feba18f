/*
 * Turns touches into a pressed look and a tap, and shows the state through a picture and an
 * optional label inside one inner group. Setters and touches change fields and mark the control;
 * update() then carries the whole state over to the parts. One finger is followed from its
 * beginning to its end, and finger_ is -1 between presses. Toggle builds on this by overriding
 * what a tap does and which picture is worn.
 */
#include "platform/kit/button.h"

#include "platform/kit/scrollbox.h"
#include "platform/kit/theme.h"
#include "platform/text/textbox.h"

namespace solvane {

Button::Button(Ref<Texture> up, Ref<Texture> down, const std::string& label)
    : up_(std::move(up)), down_(std::move(down)), face_(add(make<Group>())), picture_(face_->add(make<Picture>(up_))) {
    // The up picture gives the box its natural size; later pictures are stretched to the box by
    // update().
    takeNaturalSize(picture_->width(), picture_->height());
    if (!label.empty()) setText(label);
    onTouch().add(this, &Button::touched);
}

void Button::setUp(Ref<Texture> texture) {
    up_ = std::move(texture);
    mark(dataChanged);
}

void Button::setDown(Ref<Texture> texture) {
    down_ = std::move(texture);
    mark(dataChanged);
}

std::string Button::text() const { return label_ ? label_->text() : ""; }

void Button::setText(const std::string& text) { label().setText(text); }

TextBox& Button::label() {
    if (!label_) {
        label_ = make<TextBox>(width(), height(), "", theme.textSize, theme.label);
        label_->setFont(theme.font);
        label_->setFit(TextBox::Fit::shrink);
        label_->setTouchable(false);
        face_->add(label_);
        // Has update() run, which fits the new label to the box.
        mark(sizeChanged);
    }
    return *label_;
}

void Button::setEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    enabled_ = enabled;
    // A press under way is forgotten, so its end raises no tap even if the button is enabled again
    // by then.
    finger_ = -1;
    pressed_ = false;
    mark(dataChanged);
}

Node* Button::hit(Point own, bool forTouch) { return forTouch && !enabled_ ? nullptr : Control::hit(own, forTouch); }

Ref<Texture> Button::look() const { return pressed_ && down_ ? down_ : up_; }

void Button::update() {
    Rect box = ownBounds();
    picture_->setTexture(look());
    picture_->setWidth(box.width);
    picture_->setHeight(box.height);
    if (label_) {
        label_->setWidth(box.width);
        label_->setHeight(box.height);
    }
    // Without a down picture the press is shown by shrinking the face around its centre: at a
    // scale of 0.9 a box 100 wide puts it at x = 5.
    double scale = pressed_ && !down_ ? theme.pressedScale : 1;
    face_->setScale(scale);
    face_->setPosition(box.width * (1 - scale) / 2, box.height * (1 - scale) / 2);
    face_->setSaturation(enabled_ ? 0 : theme.disabledSaturation);
}

void Button::onStageChanged(bool on) {
    Control::onStageChanged(on);
    if (!on) {
        finger_ = -1;
        setPressed(false);
    }
}

void Button::setPressed(bool pressed) {
    if (pressed_ == pressed) return;
    pressed_ = pressed;
    mark(dataChanged);
}

void Button::tapped() { raise(Event::tap, {}, true); }

void Button::touched(TouchEvent& event) {
    if (!enabled_) return;
    const Touch* ours = event.finger(finger_);
    // No finger is followed yet, or the event doesn't have it: only a touch that begins here can
    // start a press.
    if (!ours) {
        ours = event.find(*this, TouchPhase::began);
        finger_ = ours ? ours->id : -1;
        setPressed(ours != nullptr);
        return;
    }
    bool inside = ours->reaches(*this);
    // The finger now scrolls a list around the button. Forgetting it here keeps its end from
    // becoming a tap.
    if (ScrollBox::takes(ours->id, *this)) {
        finger_ = -1;
        inside = false;
    }
    bool ended = ours->phase == TouchPhase::ended;
    if (ended) finger_ = -1;
    setPressed(inside && !ended);
    // Last, when the finger and the pressed look are already reset, so handlers of the tap find
    // the button at rest.
    if (inside && ended) tapped();
}

// ---- Toggle

void Toggle::setSelected(bool selected) {
    if (selected_ == selected) return;
    selected_ = selected;
    mark(selectionChanged);
    raise(Event::change);
}

void Toggle::tapped() {
    // The selection changes before the tap is raised, so "change" comes first and handlers of the
    // tap see the new state.
    setSelected(!selected_);
    Button::tapped();
}

Ref<Texture> Toggle::look() const {
    // While selected, the look is the same whether pressed or not; without a down picture it falls
    // back to the up picture.
    if (!selected_) return Button::look();
    return down() ? down() : up();
}

}  // namespace solvane
