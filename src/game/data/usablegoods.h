// The kinds of goods that do something when they are used.
#pragma once

namespace solvane {

struct UsableGoods {
    static constexpr int levelPack = 25, goldBag = 26, pack = 36, potion = 42;
    static constexpr int mostEnergy = 60;  // no potion raises it further
};

}  // namespace solvane
