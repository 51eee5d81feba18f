/*
 * Copies a role's record into the data of one monster, field by field, with its attributes
 * converted by MonsterAttr::ofRole.
 */
#include "game/monsters/monsterdata.h"

namespace solvane {

MonsterData::MonsterData(const CopyMonsterRole& role)
    : roleid(role.roleid),
      spiece_type(role.spiece_type),
      remake(role.remake),
      blood(role.blood),
      influ_through(role.influ_through),
      attack_type(role.attack_type),
      attack_dist(role.attack_dist),
      max_move(role.max_move),
      monster_width(role.width),
      monster_height(role.height),
      attr(MonsterAttr::ofRole(role.attr)) {}

}  // namespace solvane
