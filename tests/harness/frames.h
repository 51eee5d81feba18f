// Time for tests whose client has a ManualTime.
#pragma once
#include <functional>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/files/workers.h"
#include "platform/loop.h"

namespace solvane {

// The current client lives through one frame. Reading and decoding in other threads take none of its time, so a test
// sees the same on a busy machine as on a free one.
inline void passFrame() {
    if (Client::current().has<Workers>()) Workers::instance().finish();
    dynamic_cast<ManualTime&>(Client::of<TimeSource>()).now += frameSeconds;
    FrameLoop::instance().pass();
}

// A finger that has come back too soon, on what has just appeared there, rests until it is heard; on what has come by
// itself it begins anew.
inline void pressUntilHeard(const std::function<void()>& begin) {
    const auto touches = [] { return Display::native().touchCount() + Display::game().touchCount(); };
    const auto isHeard = [&, before = touches()] { return touches() > before; };
    for (int i = 0; i < 30 && !isHeard(); ++i) {
        if (i % 10 == 0) begin();
        if (!isHeard()) passFrame();
    }
}

}  // namespace solvane
