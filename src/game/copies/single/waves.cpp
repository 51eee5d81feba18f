/*
 * Keeps count, for each role id, of waves come, monsters living and turns passed. With a qty of 5
 * and a produce_num of 2, three waves come, at 0, 2 and 4.
 */
#include "game/copies/single/waves.h"

namespace solvane {

bool Waves::take(const CopyMonster& row) {
    Role& role = roles_[row.roleid];
    if (row.produce_num <= 0 || role.waves * row.produce_num >= row.qty) return false;
    if (role.living > 0 && role.turns <= row.produce_cd) return false;
    role = {role.waves + 1, role.living + row.produce_num, 0};
    return true;
}

void Waves::monstersTurnBegun() {
    for (auto& [id, role] : roles_) ++role.turns;
}

}  // namespace solvane
