// Something that moves while it is on a frame clock, and leaves it by itself when it ends.
#pragma once
#include "platform/loop.h"

namespace solvane {

class Clocked : public Animated {
  public:
    // On another clock it leaves that one. Twice counts once.
    void joinClock(FrameClock& clock = FrameClock::instance());
    void leaveClock();  // freezes where it is
    bool onClock() const { return clock_ && clockLife_->on; }

  protected:
    Clocked() = default;
    Clocked(const Clocked&) = delete;
    Clocked& operator=(const Clocked&) = delete;
    virtual ~Clocked();

  private:
    FrameClock* clock_ = nullptr;
    Ref<Life> clockLife_;  // a client that ends may take its clocks along before their members
};

// The clock of the native display: goes on while the game's display is stopped.
FrameClock& nativeClock();

}  // namespace solvane
