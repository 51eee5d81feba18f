/*
 * Steps a picture through its frames by time: advance() adds the clock's seconds to the time spent
 * in the current frame, and show() swaps the texture whenever that frame's duration is used up.
 * After the end only setFrame() clears the ended state, so play() and stop() go through it.
 */
#include "platform/tween/pictureanimation.h"

#include <algorithm>

namespace solvane {

static constexpr double shortest = 0.001;  // seconds; a loop must end some time

PictureAnimation::PictureAnimation(std::vector<Ref<Texture>> frames, double rate)
    : Picture(frames.empty() ? nullptr : frames.front()) {
    for (Ref<Texture>& texture : frames) frames_.push_back({std::move(texture), 0});
    setRate(rate);
}

void PictureAnimation::setRate(double framesPerSecond) {
    for (Frame& f : frames_) f.seconds = std::max(shortest, 1 / framesPerSecond);
}

void PictureAnimation::setDuration(int frame, double seconds) {
    if (frame >= 0 && frame < frameCount()) frames_[frame].seconds = std::max(shortest, seconds);
}

void PictureAnimation::setFrame(int frame) {
    if (frames_.empty()) return;
    time_ = 0;
    ended_ = false;
    show(std::clamp(frame, 0, frameCount() - 1));
}

void PictureAnimation::show(int frame) {
    if (frame == frame_) return;
    frame_ = frame;
    setTexture(frames_[frame].texture);
}

void PictureAnimation::play() {
    if (ended_) setFrame(0);
    playing_ = true;
}

void PictureAnimation::pause() { playing_ = false; }

void PictureAnimation::stop() {
    playing_ = false;
    setFrame(0);
}

void PictureAnimation::advance(double seconds) {
    constexpr double rounding = 1e-9;  // sums of steps fall a hair short of whole durations
    if (!playing_ || frames_.empty()) return;
    time_ += seconds;
    // One long step may pass several frames: with frames of 0.1 s, a step of 0.25 s shows two more
    // and leaves 0.05 s for the next step.
    while (playing_ && time_ + rounding >= frames_[frame_].seconds) {
        // Rounding may let a frame end a hair early; max() keeps that from leaving a negative
        // time.
        time_ = std::max(0.0, time_ - frames_[frame_].seconds);
        bool last = frame_ == frameCount() - 1;
        if (!last) {
            show(frame_ + 1);
            continue;
        }
        if (loop) {
            show(0);
        } else {
            playing_ = false;
            ended_ = true;
        }
        raise(Event::complete);  // may stop, remove or dispose us
        if (!onClock()) return;
    }
}

void PictureAnimation::dispose() {
    playing_ = false;
    leaveClock();
    Picture::dispose();
}

}  // namespace solvane
