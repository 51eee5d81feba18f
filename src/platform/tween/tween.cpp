/*
 * Moves numbers from where they stand to the values asked for. start() puts a tween into the
 * shared running list and on a clock, to() collects its changes, and the first advance() past the
 * delay calls begin(), which takes over properties and reads the start values. From then on
 * apply() writes the steps and complete() ends a play. Setters and callbacks may end the target or
 * stop the tween, so the code asks life_ and onClock() again after them.
 */
#include "platform/tween/tween.h"

#include <algorithm>

namespace solvane {

// scale has two rows, so to(Prop::scale, 2) makes two changes, one for each axis.
static const struct {
    Prop prop;
    double (Node::*get)() const;
    void (Node::*set)(double);
} properties[] = {
    {Prop::x, &Node::x, &Node::setX},
    {Prop::y, &Node::y, &Node::setY},
    {Prop::scale, &Node::scaleX, &Node::setScaleX},
    {Prop::scale, &Node::scaleY, &Node::setScaleY},
    {Prop::rotation, &Node::rotation, &Node::setRotation},
    {Prop::alpha, &Node::alpha, &Node::setAlpha},
};

// ---- Tween

Tween::Tween(Node* target, double seconds, Easing easing)
    : target_(target), life_(target->life()), seconds_(seconds), easing_(easing) {}

Tween& Tween::to(Prop prop, double value) {
    for (const auto& p : properties) {
        if (p.prop != prop) continue;
        auto set = [node = target_, set = p.set](double v) { (node->*set)(v); };
        add({CallbackId::of(target_, p.set), p.get, set, 0, value});
    }
    return *this;
}

Tween& Tween::to(std::string_view key, double from, double value, std::function<void(double)> set) {
    add({CallbackId::of(target_, key), nullptr, std::move(set), from, value});
    return *this;
}

void Tween::add(Change change) {
    std::erase_if(changes_, [&](const Change& c) { return c.id == change.id; });
    changes_.push_back(std::move(change));
}

Tween& Tween::delay(double seconds) {
    delay_ = seconds;
    return *this;
}

Tween& Tween::repeat(int times) {
    left_ = times;
    return *this;
}

void Tween::stop() {
    if (!onClock()) return;
    leaveClock();
    Ref<Tween> self(this);  // the list may hold the last reference
    std::erase_if(Tweens::instance().running_, [this](const Ref<Tween>& t) { return t == this; });
}

void Tween::finish() {
    if (!onClock()) return;
    Ref<Tween> self(this);
    if (!life_->on) return stop();
    if (!begun_) begin();
    // Drops the plays that are left, so that complete() ends even an endless tween.
    left_ = 1;
    complete();
}

// Takes its properties from older tweens and notes where they stand.
void Tween::begin() {
    begun_ = true;
    for (const Ref<Tween>& other : Tweens::instance().running_) {
        if (other == this) continue;
        for (Change& theirs : other->changes_) {
            bool same = std::any_of(changes_.begin(), changes_.end(), [&](auto& c) { return c.id == theirs.id; });
            // A tween still in its delay keeps its change, since its own begin() comes later and
            // takes the property back.
            if (same && other->begun_) theirs.taken = true;
        }
    }
    for (Change& change : changes_) {
        if (change.get) change.from = (target_->*change.get)();
    }
}

void Tween::apply(double share) {
    double eased = share < 1 ? easing_(share) : 1;
    for (std::size_t i = 0; i < changes_.size() && life_->on; ++i) {
        Change& c = changes_[i];
        if (c.taken) continue;
        // The last step sets the exact target, which the sum could miss by rounding.
        c.set(share < 1 ? c.from + (c.to - c.from) * eased : c.to);
    }
}

void Tween::advance(double seconds) {
    constexpr double rounding = 1e-9;  // sums of frames fall a hair short of whole durations
    Ref<Tween> self(this);
    if (!life_->on) return stop();
    time_ += seconds;
    double passed = time_ - delay_;
    if (passed < rounding) return;
    if (!begun_) begin();
    if (passed + rounding < seconds_) return apply(passed / seconds_);
    // With a delay of 0.2 and 0.5 seconds to play, a time_ of 0.71 goes back to 0.21: the next
    // play is 0.01 in and has no delay.
    if (!complete()) time_ -= std::max(seconds_, frameSeconds);  // what is over counts for the next play
}

// The end of one play. Returns whether the tween has ended.
bool Tween::complete() {
    apply(1);
    if (!life_->on) stop();  // the last step has ended the target
    if (!onClock()) return true;
    // 0 never counts down and plays on; 3 goes to 2, then 1, and ends with the third play.
    if (left_ != 1) {
        if (left_ > 1) --left_;
        return false;
    }
    stop();
    completed_();
    return true;
}

// ---- Tweens

Tween& Tweens::start(Node* target, double seconds, Easing easing, FrameClock& clock) {
    running_.push_back(make<Tween>(target, seconds, easing));
    Tween& fresh = *running_.back();
    fresh.joinClock(clock);
    return fresh;
}

void Tweens::removeAll(const Node* target) {
    // Walks a copy, since stop() erases from running_.
    for (const Ref<Tween>& tween : std::vector(running_)) {
        if (tween->target_ == target) tween->stop();
    }
}

void Tweens::finishAll(const Node* target) {
    for (const Ref<Tween>& tween : std::vector(running_)) {
        if (tween->target_ == target) tween->finish();
    }
}

}  // namespace solvane
