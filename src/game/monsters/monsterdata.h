// The numbers of one monster: a copy of its role's, which its world may change before it is made.
//
//     MonsterData data(*role);
//     data.move_speed = 60;
//     monsters().spawn(data, seat, {700, 400});
#pragma once
#include <string>

#include "game/battle/core/monsterattr.h"
#include "game/data/copylist.h"

namespace solvane {

// The species that have rules of their own, by their `spiece_type`.
struct Species {
    static constexpr int worm = 4, archer = 9, spy = 11, weaver = 12, wizard = 16, bloodWizard = 19, catapult = 23;
    static constexpr int dragon = 100;                               // of the first lesson
    static constexpr int zhunhuang = 13, leien = 22, scorpion = 27;  // the bosses
};

struct MonsterData {
    static constexpr int melee = 1, ranged = 2;  // kinds of attack; with any other its world makes it attack

    MonsterData() = default;
    explicit MonsterData(const CopyMonsterRole& role);

    int roleid = 0, spiece_type = 0;
    std::string remake;  // the model: a skeleton's name, an eye's, or "Dan" for an egg
    int blood = 100;
    int influ_through = 1;  // 0: takes no damage, shows no health, and needn't die for a win
    int attack_type = 0;
    int attack_dist = 100;  // points; 0 of a ranged monster: any distance
    int max_move = 100;     // points a turn
    // Its body in blasts and at the edges of the map. It is drawn that high. With a 0 it keeps its size and never
    // falls.
    int monster_width = 70, monster_height = 70;
    MonsterAttr attr;
    int move_speed = 30;  // a step, one a frame, is 0.03 of it
    bool isfly = false;   // neither falls nor walks
};

}  // namespace solvane
