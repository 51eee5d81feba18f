// When the monsters of a stage come: a role's next wave is due when none of it lives, or when its last one has been
// there for more than `produce_cd` turns of the monsters. Waves are always whole, so more than `qty` may come.
#pragma once
#include <map>

#include "game/data/copylist.h"

namespace solvane {

class Waves {
  public:
    bool take(const CopyMonster& row);  // whether a wave of this row is due; then it counts as come
    void died(int roleid) { --roles_[roleid].living; }
    void monstersTurnBegun();

  private:
    struct Role {
        int waves = 0, living = 0;
        int turns = 0;  // since its last wave
    };
    std::map<int, Role> roles_;
};

}  // namespace solvane
