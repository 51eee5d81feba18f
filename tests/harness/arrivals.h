// Waiting, in real time, for what the system's sockets bring.
#pragma once
#include <chrono>
#include <stdexcept>
#include <string>

#include "platform/loop.h"

namespace solvane {

// Runs the current client's loop until `done`; fails after a minute (no machine is that busy) and says what was waited
// for.
template <class F>
void waitUntil(const std::string& what, F done) {
    using namespace std::chrono;
    auto end = steady_clock::now() + minutes(1);
    while (!done()) {
        if (steady_clock::now() > end) throw std::runtime_error("waited in vain: " + what);
        FrameLoop::instance().waitForPost(0.01);
        FrameLoop::instance().pass();
    }
}

}  // namespace solvane
