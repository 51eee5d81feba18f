#include <gtest/gtest.h>

#include "scenarios/road.h"

namespace solvane {
namespace {

TEST(Evening, FromTheFirstStartToTheHall) {
    Evening evening("evening");
    Player& player = evening.player;
    evening.start();
    player.picture("login");
    evening.enter();
    player.seconds(2);
    player.picture("hall");
}

}  // namespace
}  // namespace solvane
