#include "scenarios/road.h"

#include "app/main.h"
#include "game/shell/settings.h"
#include "platform/kit/navigator.h"

namespace solvane {

static bool isOn(const char* screen) { return Navigator::instance().activeId() == screen; }

Evening::Evening(const std::string& name, const Player::Options& options)
    : servers({.resources = SOLVANE_SOURCE "/res",
               .package = SOLVANE_SOURCE "/build/package/3",
               .patience = {.opponents = 0.2, .screens = 0.1}}),
      player(name, options) {
    Settings::instance().web = servers.web();
}

void Evening::start() {
    launchGame();
    player.frames(2);
    player.picture("splash");
    player.seconds(3);
    player.waitFor("devicelogin");
    player.picture("login");
}

void Evening::enter(const std::string& ant) {
    player.tap("devicelogin");
    player.waitFor("the role form or the hall", [&] { return player.see("enterGame") || isOn("HALL"); });
    if (player.see("enterGame")) {
        player.type("roleName", ant);
        player.picture("role");
        player.tap("enterGame");
    }
    player.waitFor(
        "the hall", [] { return isOn("HALL"); }, 60);
    player.seconds(3);
    player.picture("hall");
}

void Evening::openRoom() {
    player.tap("yxdt");
    player.waitFor("createRoomBtn");
    player.seconds(1);
    player.picture("lobby");
    player.tap("createRoomBtn");
    player.seconds(1);
    player.picture("createroom");
    player.tap("choice1");  // opponents are found for us
    player.tap("btnS_btHallCreateButton");
    player.waitFor("the room", [] { return isOn("BTROOM"); });
    player.waitFor("startButton");
    player.seconds(1);
    player.picture("room");
}

void Evening::fightRobot() {
    player.tap("startButton");
    player.waitFor(
        "the fight", [] { return isOn("ROBOTBATTLEFIELD"); }, 60);
    player.seconds(3);
    player.picture("fight");
    player.hold("shootBtn", 1.2);
    for (int i = 0; i < 12; ++i) {
        player.seconds(0.3);
        player.picture("shot" + std::to_string(i));
    }
}

}  // namespace solvane
