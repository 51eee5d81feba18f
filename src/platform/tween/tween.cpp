#include "platform/tween/tween.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace solvane {

namespace {

struct Property {
    Prop prop;
    std::string_view name;
    double (*get)(const Node&);
    void (*set)(Node&, double);
};

const Property properties[] = {
    {Prop::x, "x", [](const Node& n) { return n.x(); }, [](Node& n, double v) { n.setX(v); }},
    {Prop::y, "y", [](const Node& n) { return n.y(); }, [](Node& n, double v) { n.setY(v); }},
    {Prop::pivotX, "pivotX", [](const Node& n) { return n.pivotX(); },
     [](Node& n, double v) { n.setPivot(v, n.pivotY()); }},
    {Prop::pivotY, "pivotY", [](const Node& n) { return n.pivotY(); },
     [](Node& n, double v) { n.setPivot(n.pivotX(), v); }},
    {Prop::scaleX, "scaleX", [](const Node& n) { return n.scaleX(); }, [](Node& n, double v) { n.setScaleX(v); }},
    {Prop::scaleY, "scaleY", [](const Node& n) { return n.scaleY(); }, [](Node& n, double v) { n.setScaleY(v); }},
    {Prop::rotation, "rotation", [](const Node& n) { return n.rotation(); },
     [](Node& n, double v) { n.setRotation(v); }},
    {Prop::skewX, "skewX", [](const Node& n) { return n.skewX(); }, [](Node& n, double v) { n.setSkew(v, n.skewY()); }},
    {Prop::skewY, "skewY", [](const Node& n) { return n.skewY(); }, [](Node& n, double v) { n.setSkew(n.skewX(), v); }},
    {Prop::alpha, "alpha", [](const Node& n) { return n.alpha(); }, [](Node& n, double v) { n.setAlpha(v); }},
    {Prop::width, "width", [](const Node& n) { return n.width(); }, [](Node& n, double v) { n.setWidth(v); }},
    {Prop::height, "height", [](const Node& n) { return n.height(); }, [](Node& n, double v) { n.setHeight(v); }},
};

const Property& find(Prop prop) {
    return *std::find_if(std::begin(properties), std::end(properties), [=](auto& p) { return p.prop == prop; });
}

}  // namespace

Prop propNamed(std::string_view name) {
    if (name == "scale") return Prop::scale;
    for (const Property& p : properties) {
        if (p.name == name) return p.prop;
    }
    throw std::invalid_argument("Invalid property: " + std::string(name));
}

// ---- Tween

Tween::Tween(Owner* target, double seconds, Easing easing)
    : target_(target), life_(target->life()), seconds_(seconds), easing_(easing) {}

Tween::Tween(Node* target, double seconds, Easing easing) : Tween(static_cast<Owner*>(target), seconds, easing) {
    node_ = target;
}

Tween& Tween::to(Prop prop, double value) {
    if (!node_) throw std::invalid_argument("this target has no properties of a node");
    if (prop == Prop::scale) return to(Prop::scaleX, value).to(Prop::scaleY, value);
    const Property& p = find(prop);
    Node* node = node_;
    return to(
        CallbackId::of(node, p.name), [node, &p] { return p.get(*node); }, [node, &p](double v) { p.set(*node, v); },
        value);
}

Tween& Tween::to(std::string_view key, double from, double value, std::function<void(double)> set) {
    return to(
        CallbackId::of(target_, key), [from] { return from; }, std::move(set), value);
}

Tween& Tween::to(CallbackId id, std::function<double()> get, std::function<void(double)> set, double value) {
    std::erase_if(changes_, [&](const Change& c) { return c.id == id; });
    changes_.push_back({id, std::move(get), std::move(set), 0, value});
    return *this;
}

Tween& Tween::delay(double seconds) {
    delay_ = seconds;
    return *this;
}

Tween& Tween::repeat(int times) {
    times_ = left_ = times;
    return *this;
}

Tween& Tween::start(FrameClock& clock) {
    Ref<Tween> self(this);
    stop();
    time_ = 0;
    left_ = times_;
    begun_ = false;
    Tweens::instance().running_.push_back(self);
    joinClock(clock);
    return *this;
}

void Tween::stop() {
    if (!onClock()) return;
    leaveClock();
    Ref<Tween> self(this);  // the list may hold the last reference
    std::erase_if(Tweens::instance().running_, [this](const Ref<Tween>& t) { return t == this; });
}

void Tween::finish() {
    if (!running()) return;
    Ref<Tween> self(this);
    if (!life_->on) return stop();
    if (!begun_) begin();
    if (!running()) return;
    left_ = 1;
    complete();
}

Tween& Tween::reset(double seconds, Easing easing) {
    stop();
    seconds_ = seconds;
    easing_ = easing;
    delay_ = 0;
    times_ = 1;
    changes_.clear();
    started_ = updated_ = completed_ = nullptr;
    life_ = target_->life();
    return *this;
}

// Takes its properties from older tweens and notes where they stand.
void Tween::begin() {
    begun_ = true;
    for (const Ref<Tween>& other : Tweens::instance().running_) {
        if (other == this) continue;
        for (Change& theirs : other->changes_) {
            bool same = std::any_of(changes_.begin(), changes_.end(), [&](auto& c) { return c.id == theirs.id; });
            if (same && other->begun_) theirs.taken = true;
        }
    }
    for (Change& change : changes_) {
        change.taken = false;
        change.from = change.get();
    }
    started_();
}

void Tween::apply(double share) {
    double eased = share < 1 ? easing_(share) : 1;
    for (std::size_t i = 0; i < changes_.size() && life_->on; ++i) {
        Change& c = changes_[i];
        if (c.taken) continue;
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
    if (!running()) return;

    if (passed + rounding >= seconds_) {
        if (complete()) return;
        time_ -= std::max(seconds_, frameSeconds);  // what is over counts for the next play
    } else {
        apply(seconds_ > 0 ? passed / seconds_ : 1);
        if (running() && life_->on) updated_();
    }
}

// The end of one play. Returns whether the tween has ended.
bool Tween::complete() {
    auto ended = [this] {  // by a handler, or with its target
        if (!life_->on) stop();
        return !running();
    };
    apply(1);
    if (ended()) return true;
    updated_();
    if (ended()) return true;
    if (left_ != 1) {
        if (left_ > 1) --left_;
        return false;
    }
    stop();
    completed_();
    return true;
}

// ---- Tweens

void Tweens::removeAll(const Owner* target) {
    std::vector<Ref<Tween>> now = running_;
    for (const Ref<Tween>& tween : now) {
        if (tween->target_ == target) tween->stop();
    }
}

void Tweens::finishAll(const Owner* target) {
    std::vector<Ref<Tween>> now = running_;
    for (const Ref<Tween>& tween : now) {
        if (tween->target_ == target) tween->finish();
    }
}

bool Tweens::any(const Owner* target) const {
    return std::any_of(running_.begin(), running_.end(), [=](auto& t) { return t->target_ == target && t->life_->on; });
}

int Tweens::count() const { return static_cast<int>(running_.size()); }

Tween& tween(Node* target, double seconds, Easing easing) { return make<Tween>(target, seconds, easing)->start(); }
Tween& tween(Owner* target, double seconds, Easing easing) { return make<Tween>(target, seconds, easing)->start(); }

}  // namespace solvane
