/*
 * Walks one player through a whole evening, each step starting where the one before it ended.
 */
#include <gtest/gtest.h>

#include "scenarios/road.h"

namespace solvane {
namespace {

TEST(Evening, FromTheFirstStartThroughAFightAndBack) {
    Evening evening("evening");
    evening.start();
    evening.learn("Bimo");
    evening.openRoom();
    evening.fightRobot();
    evening.leaveRoom();
}

}  // namespace
}  // namespace solvane
