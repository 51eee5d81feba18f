#include <gtest/gtest.h>

#include "scenarios/road.h"

namespace solvane {
namespace {

TEST(Evening, FromTheFirstStartThroughAFightAndBack) {
    Evening evening("evening");
    evening.start();
    evening.enter("Bimo");
    evening.openRoom();
    evening.fightRobot();
    evening.leaveRoom();
}

}  // namespace
}  // namespace solvane
