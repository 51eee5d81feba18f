// Before the arrow starts: leaves a screen from which the way of the guided mission can't begin.
#pragma once

namespace solvane {

struct JumpSceneInGuide {
    static void jump();
};

}  // namespace solvane
