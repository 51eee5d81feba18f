// The ways from the hall to the screens of the copies. Each ends when its screen is built.
#pragma once
#include <string>

#include "game/copies/maps/cities.h"
#include "scenarios/road.h"

namespace solvane {

inline void openCopyHub(Player& player) {  // from the hall
    player.tap("mwsl");
    player.waitFor(skyCity.button);
}

inline void openCity(Player& player, const City& city, bool hero = false) {  // from the hub
    player.tap(city.button);
    player.tap(hero ? "btnStart1" : "btnStart");
    player.waitFor("energyBar");
}

inline void leaveCity(Player& player) {  // to the hub
    player.tap("returnBtn");
    player.waitFor(skyCity.button);
}

}  // namespace solvane
