// Changes of numbers over time.
//
//     tween(&dialog, 0.5, ease::out).to(Prop::alpha, 1).to(Prop::y, 80).onComplete(this, &Dialog::opened);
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

enum class Prop { x, y, scale, rotation, alpha };

class Tween : public RefCounted, public Clocked {
  public:
    Tween(Node* target, double seconds, Easing easing);

    // ---- what changes; without any of it the tween is a wait
    Tween& to(Prop property, double value);
    // Calls `set` with numbers from `from` to `value`. The key says which tweens change the same thing.
    Tween& to(std::string_view key, double from, double value, std::function<void(double)> set);

    // ---- how
    Tween& delay(double seconds);
    Tween& repeat(int times);  // plays in all, each from the first start values; 0 = for ever
    // Once, after the last step has set the end values and the tween has left its clock.
    template <class... X>
    Tween& onComplete(X&&... callback) {
        completed_ = Callback<>(std::forward<X>(callback)...);
        return *this;
    }

    void stop();    // values stay as reached, no callback
    void finish();  // jumps to the end: end values, onComplete
    void advance(double seconds) override;

  private:
    friend class Tweens;
    struct Change {
        CallbackId id;
        double (Node::*get)() const;  // none: `from` is known
        std::function<void(double)> set;
        double from, to;
        bool taken = false;  // by a newer tween
    };
    void add(Change change);
    void begin();
    void apply(double share);
    bool complete();

    Node* target_;
    Ref<Life> life_;
    double seconds_, delay_ = 0, time_ = 0;
    Easing easing_;
    int left_ = 1;  // plays
    bool begun_ = false;
    std::vector<Change> changes_;
    Callback<> completed_;
};

// All running tweens of the client.
class Tweens {
  public:
    static Tweens& instance() { return Client::of<Tweens>(); }

    Tween& start(Node* target, double seconds, Easing easing, FrameClock& clock);
    void removeAll(const Node* target);  // values stay as reached, no callbacks
    void finishAll(const Node* target);  // each jumps to its end
    int count() const { return static_cast<int>(running_.size()); }

  private:
    friend class Tween;
    std::vector<Ref<Tween>> running_;  // in order of starting
};

inline Tweens& tweens() { return Tweens::instance(); }

// Starts a tween with the clock's next frame. It lives while it runs; keep a Ref<Tween> to use it longer.
inline Tween& tween(Node* target, double seconds, Easing easing = ease::linear,
                    FrameClock& clock = FrameClock::instance()) {
    return tweens().start(target, seconds, easing, clock);
}

}  // namespace solvane
