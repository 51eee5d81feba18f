/*
 * Holds the tables of union levels, warehouse cells and rent terms, and looks up levels so that a
 * number outside a table yields 0.
 */
#include "game/data/uniontables.h"

#include <algorithm>

namespace solvane {

namespace {
int at(const std::vector<int>& table, int index) {
    return index >= 0 && index < std::ssize(table) ? table[static_cast<std::size_t>(index)] : 0;
}
}  // namespace

const UnionLevels& UnionLevels::hall() {
    static const UnionLevels levels{{0, 750, 2250, 3750, 6000, 9000, 15000, 24000, 36000, 51000}, {}};
    return levels;
}

const UnionLevels& UnionLevels::store() {
    static const UnionLevels levels{{0, 80000, 144000, 224000, 360000}, {4, 5, 6, 8, 10}};
    return levels;
}

const UnionLevels& UnionLevels::warehouse() {
    static const UnionLevels levels{{0, 300, 900, 1500, 2400, 3600, 6000, 9600, 14400, 20400},
                                    {1, 1, 3, 3, 5, 5, 7, 7, 9, 10}};
    return levels;
}

// The level itself is the index, so entry 1 is the step from level 1 to 2: 750 for the hall.
int UnionLevels::price(int level) const { return at(UP_LEVEL_PRICE, level); }
int UnionLevels::neededUnionLevel(int level) const { return at(needLevel, level); }

int openWarehouseCells(int warehouseLevel) {
    static const std::vector<int> gridNumArr = {4, 6, 8, 10, 12, 14, 16, 18, 20, 30};
    // Level 3 reads entry 2, 8 cells. Level 0 and less give 0 cells, and 12 counts as 10, so 30.
    return at(gridNumArr, std::clamp(warehouseLevel, 0, UnionLevels::warehouse().highest()) - 1);
}

const std::array<RentTerm, 2> RentTerm::all = {{{180, 50}, {420, 100}}};

}  // namespace solvane
