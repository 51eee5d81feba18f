// What a monster brings into a fight. Tables, the tower's messages and the damage rule each name these numbers in an
// order of their own: they are converted at the edges and have names in between.
#pragma once
#include <vector>

#include "game/battle/core/damage.h"

namespace solvane {

struct MonsterAttr {
    int defence = 0, attack = 0, agility = 0, luck = 0, armour = 0, damage = 0;

    // Of a role's `attr`, which has this order; what is missing is 0.
    static MonsterAttr ofRole(std::vector<int> attr) {
        attr.resize(6);
        return {attr[0], attr[1], attr[2], attr[3], attr[4], attr[5]};
    }
    RoleAttr roleAttr() const {
        return {double(attack), double(defence), double(agility), double(luck), double(damage), double(armour)};
    }
};

}  // namespace solvane
