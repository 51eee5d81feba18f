#include "platform/kit/frameclip.h"

#include <algorithm>

namespace solvane {

FrameClip::FrameClip() { onTouch().add(this, &FrameClip::touched); }

void FrameClip::addFrame(const Ref<Node>& frame) {
    frames_.push_back(frame);
    frame->setVisible(false);
    add(frame);
    if (frames_.size() == 1) show(1);
}

void FrameClip::show(int frame) {
    frame_ = std::clamp(frame, std::min(1, frames()), frames());
    for (int i = 0; i < frames(); ++i) frames_[static_cast<std::size_t>(i)]->setVisible(i + 1 == frame_);
}

void FrameClip::touched(TouchEvent& event) {
    const Touch* ours = nullptr;
    for (const Touch& touch : event.touches) {
        if (touch.id == finger_) ours = &touch;
    }
    if (!ours) {
        ours = event.find(*this, TouchPhase::began);
        finger_ = ours ? ours->id : -1;
        inside_ = ours != nullptr;
        if (!ours) return;
        over.dispatch();
        down.dispatch();
        return;
    }
    bool inside = !ours->cancelled && ownBounds().contains(ours->in(*this));
    if (inside != inside_) {
        inside_ = inside;
        (inside ? over : out).dispatch();
    }
    if (ours->phase != TouchPhase::ended) return;
    finger_ = -1;
    if (!inside) return;
    up.dispatch();
    click.dispatch();
    inside_ = false;
}

}  // namespace solvane
