/*
 * Measures against the real clock that the frame loop is held back when drawing returns early.
 */
#include "platform/native/runtime.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {
namespace {

using namespace std::chrono_literals;

TEST(Runtime, PassesKeepTheScreensPaceWhereDrawingDoesNotWaitForIt) {
    Client client;
    Client::Scope scope(client);
    Owner screen;
    FrameLoop::instance().draw.add(&screen, [](double) { std::this_thread::sleep_for(3ms); });
    const auto start = std::chrono::steady_clock::now();
    int passes = 0;
    // Stops at the eleventh question, after about ten passes. Drawing alone would take some 30 ms,
    // so more than 140 ms means that the passes waited.
    runUntil([&] { return ++passes > 10; });
    EXPECT_GT(std::chrono::steady_clock::now() - start, 140ms);
}

}  // namespace
}  // namespace solvane
