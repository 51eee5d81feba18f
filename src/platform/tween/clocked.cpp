/*
 * Keeps an object on at most one frame clock at a time, and supplies a clock that native frames
 * drive.
 */
#include "platform/tween/clocked.h"

#include "platform/client.h"

namespace solvane {

namespace {
struct NativeClock : Owner {
    NativeClock() {
        FrameLoop::instance().nativeFrame.add(this, "clock", [this](double seconds) { clock.advance(seconds); });
    }
    FrameClock clock;
};
}  // namespace

FrameClock& nativeClock() { return Client::of<NativeClock>().clock; }

Clocked::~Clocked() { leaveClock(); }

void Clocked::joinClock(FrameClock& clock) {
    if (clock_ != &clock) leaveClock();
    clock_ = &clock;
    clockLife_ = clock.life();
    clock.add(this);
}

void Clocked::leaveClock() {
    // Asks the life kept here, not the clock, which may have ended already.
    if (onClock()) clock_->remove(this);
    clock_ = nullptr;
}

}  // namespace solvane
