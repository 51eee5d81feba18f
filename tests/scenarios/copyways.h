// The ways from the hall to the screens of the copies and the tower. Each ends when its screen is built.
#pragma once
#include <string>

#include "game/copies/maps/cities.h"
#include "game/monsters/monsterworld.h"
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

inline void openTower(Player& player) {  // from the hall
    player.tap("wjt");
    player.waitFor("limitTxt");
}

inline void enterTowerFloor(Player& player) {  // from the tower's screen; ends when the floor's monsters have come
    player.tap("fightBtn");
    player.tap("BtSkillDlg/btnS_close");
    player.waitFor("the floor", [] {
        auto* world = dynamic_cast<MonsterWorld*>(Navigator::instance().activeScreen());
        return world && world->monsters().living() > 0;
    });
}

}  // namespace solvane
