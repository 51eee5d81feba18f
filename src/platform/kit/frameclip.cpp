/*
 * Shows one of several frames and turns mouse and finger into five signals. Both kinds of pointer
 * go through pointerMoved(), which remembers whether the pointer is inside and so raises over and
 * out only on a change.
 */
#include "platform/kit/frameclip.h"

#include <algorithm>

namespace solvane {

FrameClip::FrameClip() {
    onTouch().add(this, &FrameClip::touched);
    on(Event::pointerOver).add(this, [this] { pointerMoved(true); });
    on(Event::pointerOut).add(this, [this] { pointerMoved(false); });
    on(Event::removed).add(this, [this] {  // it hears no more of the finger, and may be shown again
        finger_ = -1;
        pointerMoved(false);
    });
}

void FrameClip::addFrame(const Ref<Node>& frame) {
    frames_.push_back(frame);
    frame->setVisible(false);
    add(frame);
    if (frames_.size() == 1) show(1);
}

void FrameClip::show(int frame) {
    // With three frames, 0 becomes 1 and 7 becomes 3; without frames both limits are 0.
    frame_ = std::clamp(frame, std::min(1, frames()), frames());
    for (int i = 0; i < frames(); ++i) frames_[static_cast<std::size_t>(i)]->setVisible(i + 1 == frame_);
}

void FrameClip::pointerMoved(bool inside) {
    if (std::exchange(inside_, inside) != inside) (inside ? over : out).dispatch();
}

void FrameClip::touched(TouchEvent& event) {
    const Touch* ours = event.finger(finger_);
    if (!ours) {
        ours = event.find(*this, TouchPhase::began);
        finger_ = ours ? ours->id : -1;
        if (!ours) return;
        pointerMoved(true);
        down.dispatch();
        return;
    }
    // A cancelled touch counts as outside, so it ends with neither up nor click.
    bool inside = !ours->cancelled && ownBounds().contains(ours->in(*this));
    pointerMoved(inside);
    if (ours->phase != TouchPhase::ended) return;
    // Before the signals, so that pressed() is already false in their handlers.
    finger_ = -1;
    if (!inside) return;
    up.dispatch();
    click.dispatch();
    // A lifted finger is no longer over the clip; the next touch raises over again, though no out
    // was raised here.
    inside_ = false;
}

}  // namespace solvane
