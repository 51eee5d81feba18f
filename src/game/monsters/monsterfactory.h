// Makes the body for a monster's model. Its skeleton or pictures have been loaded; else there is none, and a line in
// the log. Fights don't call it, they ask their MonsterSide.
#pragma once
#include "game/monsters/bosses.h"
#include "game/monsters/monster.h"

namespace solvane {

struct MonsterFactory {
    static constexpr std::string_view egg = "Dan";
    static Ref<Monster> create(MonsterData data);
    static Ref<BossMonster> createBoss(const MonsterData& data);  // none when the species is no boss
};

}  // namespace solvane
