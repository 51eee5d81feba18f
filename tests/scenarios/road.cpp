#include "scenarios/road.h"

#include "app/main.h"
#include "game/shell/settings.h"
#include "platform/kit/navigator.h"

namespace solvane {

Evening::Evening(const std::string& name, const Player::Options& options)
    : servers({.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_SOURCE "/build/package/3"}),
      player(name, options) {
    Settings::instance().web = servers.web();
}

void Evening::start() {
    launchGame();
    player.waitFor("devicelogin");
}

void Evening::enter(const std::string& ant) {
    player.tap("devicelogin");
    player.waitFor("the role form or the hall",
                   [&] { return player.see("enterGame") || Navigator::instance().activeId() == "HALL"; });
    if (player.see("enterGame")) {
        player.type("roleName", ant);
        player.picture("role");
        player.tap("enterGame");
    }
    player.waitFor(
        "the hall", [] { return Navigator::instance().activeId() == "HALL"; }, 60);
}

}  // namespace solvane
