#include <gtest/gtest.h>

#include "scenarios/road.h"

namespace solvane {
namespace {

// The road of a new player's first evening.
TEST(Evening, FromTheFirstStartToAFight) {
    Evening evening("evening");
    Player& player = evening.player;
    evening.start();
    player.picture("login");
    evening.enter();
    player.seconds(3);
    player.picture("hall");

    player.tap("yxdt");
    player.waitFor("createRoomBtn");
    player.seconds(1);
    player.picture("lobby");
    player.tap("createRoomBtn");
    player.seconds(1);
    player.picture("createroom");
    player.tap("btnS_btHallCreateButton");
    player.waitFor("startButton");
    player.seconds(1);
    player.picture("room");
}

}  // namespace
}  // namespace solvane
