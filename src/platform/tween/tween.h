// Changes of numbers over time.
//
//     tween(&dialog, 0.5, "easeOut").to(Prop::alpha, 1).to(Prop::y, 80).onComplete(this, &Dialog::opened);
//     tween(&hall, 0.8).to(&bar, &Bar::share, &Bar::setShare, 0.6);
//
// A tween starts from the values that it finds when its delay is over and ends exactly at those asked for. Several run
// on one target side by side; a new one takes a property from the older, whose other properties and callbacks go on.
// When the target ends, its tweens end without a word.
#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "platform/client.h"
#include "platform/display/node.h"
#include "platform/tween/clocked.h"
#include "platform/tween/easing.h"

namespace solvane {

enum class Prop { x, y, pivotX, pivotY, scale, scaleX, scaleY, rotation, skewX, skewY, alpha, width, height };

// "x", "scaleX", … Throws std::invalid_argument("Invalid property: NAME") for others.
Prop propNamed(std::string_view name);

class Tween : public RefCounted, public Clocked {
  public:
    // Does nothing before start(); tween() starts at once. A target that is no node has no Prop.
    Tween(Node* target, double seconds, Easing easing = ease::linear);
    Tween(Owner* target, double seconds, Easing easing = ease::linear);

    // ---- what changes; without any of it the tween is a wait
    Tween& to(Prop property, double value);
    Tween& to(std::string_view property, double value) { return to(propNamed(property), value); }
    // A number that `object` reads and writes; a part of the target or the target itself.
    template <class T, class A, class B, class R, class V>
    Tween& to(T* object, R (A::*get)() const, void (B::*set)(V), double value) {
        return to(
            CallbackId::of(object, set), [object, get] { return static_cast<double>((object->*get)()); },
            [object, set](double v) { (object->*set)(static_cast<V>(v)); }, value);
    }
    // Calls `set` with numbers from `from` to `value`. The key says which tweens change the same thing.
    Tween& to(std::string_view key, double from, double value, std::function<void(double)> set);

    // ---- how
    Tween& delay(double seconds);
    Tween& repeat(int times);  // plays in all, each from the first start values; 0 = for ever
    template <class... X>
    Tween& onStart(X&&... callback) {
        started_ = Callback<>(std::forward<X>(callback)...);
        return *this;
    }
    template <class... X>
    Tween& onUpdate(X&&... callback) {
        updated_ = Callback<>(std::forward<X>(callback)...);
        return *this;
    }
    // Once, after the last step has set the end values and the tween has left its clock.
    template <class... X>
    Tween& onComplete(X&&... callback) {
        completed_ = Callback<>(std::forward<X>(callback)...);
        return *this;
    }

    Tween& start(FrameClock& clock = FrameClock::instance());  // with the next frame; again from the beginning
    void stop();                                               // values stay as reached, no callback
    void finish();                                             // jumps to the end: end values, onComplete
    bool running() const { return onClock(); }
    // Stops and forgets properties, delay and callbacks, to be used again for the same target.
    Tween& reset(double seconds, Easing easing = ease::linear);

    Owner* target() const { return target_; }
    void advance(double seconds) override;

  private:
    friend class Tweens;
    struct Change {
        CallbackId id;
        std::function<double()> get;
        std::function<void(double)> set;
        double from, to;
        bool taken = false;  // by a newer tween
    };
    Tween& to(CallbackId id, std::function<double()> get, std::function<void(double)> set, double value);
    void begin();
    void apply(double share);
    bool complete();

    Owner* target_;
    Node* node_ = nullptr;
    Ref<Life> life_;
    double seconds_, delay_ = 0, time_ = 0;
    Easing easing_;
    int times_ = 1, left_ = 1;
    bool begun_ = false;
    std::vector<Change> changes_;
    Callback<> started_, updated_, completed_;
};

// All running tweens of the client.
class Tweens {
  public:
    static Tweens& instance() { return Client::of<Tweens>(); }

    void removeAll(const Owner* target);  // values stay as reached, no callbacks
    void finishAll(const Owner* target);  // each jumps to its end
    bool any(const Owner* target) const;
    int count() const;

  private:
    friend class Tween;
    std::vector<Ref<Tween>> running_;  // in order of starting
};

inline Tweens& tweens() { return Tweens::instance(); }

// Makes and starts a tween. It lives while it runs; keep a Ref<Tween> to use it longer.
Tween& tween(Node* target, double seconds, Easing easing = ease::linear);
Tween& tween(Owner* target, double seconds, Easing easing = ease::linear);
inline Tween& tween(Node* target, double seconds, std::string_view name) {
    return tween(target, seconds, easing(name));
}
inline Tween& tween(Owner* target, double seconds, std::string_view name) {
    return tween(target, seconds, easing(name));
}

}  // namespace solvane
