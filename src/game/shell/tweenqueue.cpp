/*
 * Plays a list of tweens in turn: start() runs the current step, and its completion calls next(),
 * which moves on or wraps round. stop() keeps the position, so a later start() begins the
 * interrupted step anew.
 */
#include "game/shell/tweenqueue.h"

namespace solvane {

void TweenQueue::add(Ref<Node> target, double seconds, std::vector<std::pair<Prop, double>> values, Easing transition) {
    steps_.push_back({std::move(target), seconds, std::move(values), transition});
}

void TweenQueue::start() {
    if (steps_.empty()) return;
    const Step& step = steps_[current_];
    running_ = Ref<Tween>(&tween(step.target.get(), step.seconds, step.transition));
    for (const auto& [property, value] : step.values) running_->to(property, value);
    running_->onComplete(this, &TweenQueue::next);
}

void TweenQueue::next() {
    if (++current_ == steps_.size()) {
        current_ = 0;
        if (repeatCount == 1) return;
        // Counts `repeatCount` itself down: 3 becomes 2, then 1, and the third end stops.
        if (repeatCount != 0) --repeatCount;
    }
    start();
}

void TweenQueue::stop() {
    if (running_) running_->stop();
    running_ = nullptr;
}

void TweenQueue::dispose() {
    stop();
    steps_.clear();
    Owner::dispose();
}

}  // namespace solvane
