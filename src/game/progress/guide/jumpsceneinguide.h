// Before the arrow starts: leaves a screen from which the way of the guided mission can't begin.
#pragma once
#include <string_view>

namespace solvane {

struct JumpSceneInGuide {
    static void jump();
    static void leaveFor(std::string_view screen);  // from a room too: its seat and its line are given up
};

}  // namespace solvane
