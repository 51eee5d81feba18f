// What a hit takes from its victim. Whoever decides a fight, a client or a server, reckons by this rule.
#pragma once
#include <array>

namespace solvane {

// 0 attack, 1 defence, 2 nimble, 3 lucky, 4 damage, 5 armour, 6 most health, 7 action points of a turn, 8 strengthening
// levels. Whole numbers, until a bad state takes a share of them.
using RoleAttr = std::array<double, 9>;
constexpr RoleAttr plainRoleAttr{74, 40, 261, 60, 207, 143, 340, 253, 0};  // of a player without a weapon

struct Blow {
    int loss = 0;
    bool critical = false;
};

// hurtfactor, hurtplus: of the shot, thousandths. spread: by chance 0.9 … 1; roll: by chance 0 … 1000, a critical hit
// when it lies below the attacker's luck.
Blow lossOf(const RoleAttr& attacker, const RoleAttr& victim, int hurtfactor, int hurtplus, bool spill, double spread,
            int roll);
Blow lossOf(const RoleAttr& attacker, const RoleAttr& victim, int hurtfactor, int hurtplus, bool spill);  // draws both

}  // namespace solvane
