// Waiting, in real time, for what sockets and other threads bring.
#pragma once
#include <gtest/gtest.h>

#include <chrono>
#include <string>

#include "platform/loop.h"

namespace solvane {

// Runs the current client's loop until `done`; fails after ten seconds and says what was waited for.
template <class F>
void waitUntil(const std::string& what, F done) {
    using namespace std::chrono;
    auto end = steady_clock::now() + seconds(10);
    while (!done()) {
        if (steady_clock::now() > end) {
            ADD_FAILURE() << "waited in vain: " << what;
            return;
        }
        FrameLoop::instance().waitForPost(0.01);
        FrameLoop::instance().pass();
    }
}

}  // namespace solvane
