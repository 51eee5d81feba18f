// The shell's clock: goes on while the game's display stands still, so the splash and the check of receipts can use it.
#pragma once
#include <cstdint>
#include <vector>

#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

// Callbacks are given with their owner, as everywhere, and end with it:
//
//     Timepiece::instance().addDelayCall(2000, this, &SelfCharacterCtrl::endAutoWalk);
//     Timepiece::instance().removeFun(this, &SelfCharacterCtrl::endAutoWalk, Timepiece::DELAY);
//
// Each may be added several times; each adding is called and removed by itself.
class Timepiece : public Owner {
  public:
    enum Kind { FRAME, TIMER, DELAY };
    static Timepiece& instance() { return Client::of<Timepiece>(); }

    // Every 30 ms, at least once a frame; after a pause as often as it would have been, but for a minute at most.
    template <class... X>
    CallbackId addFun(X&&... callback) {
        return add(FRAME, 0, Callback<>(std::forward<X>(callback)...));
    }
    // At a fixed rate, at most once a frame. After a pause of the whole app once, not for every round that was missed.
    template <class... X>
    CallbackId addTimerFun(unsigned milliseconds, X&&... callback) {
        return add(TIMER, milliseconds, Callback<>(std::forward<X>(callback)...));
    }
    // Once. It has left the list when it is called.
    template <class... X>
    CallbackId addDelayCall(unsigned milliseconds, X&&... callback) {
        return add(DELAY, milliseconds, Callback<>(std::forward<X>(callback)...));
    }

    // The first of this kind that was added so; unknown ones are ignored.
    void removeFun(const CallbackId& id, Kind kind = FRAME);
    template <class T, class C, class R, class... P>
    void removeFun(T* owner, R (C::*method)(P...), Kind kind = FRAME) {
        removeFun(CallbackId::of(owner, method), kind);
    }
    bool hasFunction(const CallbackId& id, Kind kind = FRAME) const;
    template <class T, class C, class R, class... P>
    bool hasFunction(T* owner, R (C::*method)(P...), Kind kind = FRAME) const {
        return hasFunction(CallbackId::of(owner, method), kind);
    }

  private:
    struct Entry {
        Callback<> call;
        std::int64_t interval, since;  // ms
        int number;                    // of its adding
    };
    CallbackId add(Kind kind, unsigned milliseconds, Callback<> call);
    void frame();
    void framePass();
    void timerPass(std::int64_t now);
    void delayPass(std::int64_t now);

    std::vector<Entry> lists_[3];
    std::int64_t last_ = 0;
    int added_ = 0;
    bool running_ = false;
};

}  // namespace solvane
