/*
 * Answers what a VIP level costs and gives from two constant tables that share one lookup.
 */
#include "game/data/viptable.h"

namespace solvane {

namespace {

using ByLevel = int[VipTable::MAX_VIP_LEVEL];

constexpr ByLevel thresholds = {99, 490, 899, 1799, 2999, 5999, 9999, 23999, 49999, 99999};
// A Power is the index of its row, so the rows must keep the order of the enum; a last Power added
// without a row would read as zeros.
constexpr ByLevel amounts[VipTable::powers] = {
    {1, 1, 1, 1, 1, 1, 1, 1, 1, 1},          // SIGN_IN
    {1, 1, 1, 1, 1, 1, 1, 1, 1, 1},          // OWER_PACK
    {1, 2, 3, 4, 5, 6, 7, 8, 9, 10},         // LEVEL_PACK
    {5, 8, 10, 12, 15, 18, 25, 32, 36, 40},  // AUTO_FIGHT
    {0, 1, 1, 1, 1, 1, 1, 1, 1, 1},          // FIGHT_GOODS
    {0, 1, 2, 3, 3, 4, 4, 5, 5, 6},          // UNION_WORSHIP
    {0, 8, 10, 12, 15, 15, 20, 25, 32, 40},  // BT_EXP_ADD
    {0, 0, 1, 1, 1, 1, 1, 1, 1, 1},          // BT_TURN_CARD
    {0, 0, 1, 2, 3, 3, 3, 4, 5, 6},          // ENTER_ENDLESS
    {0, 0, 5, 5, 8, 12, 15, 18, 21, 26},     // COPY_EXP_ADD
    {0, 0, 0, 1, 2, 3, 4, 5, 6, 7},          // COPY_RELIVE
    {0, 0, 0, 0, 1, 2, 3, 4, 5, 6},          // ENDLESS_RELIVE
};

// Levels count from 1, columns from 0: amount(AUTO_FIGHT, 3) reads row[2], which is 10.
int at(const ByLevel& row, int level) { return level >= 1 && level <= VipTable::MAX_VIP_LEVEL ? row[level - 1] : 0; }

}  // namespace

int VipTable::amount(Power power, int level) { return at(amounts[power], level); }
int VipTable::threshold(int level) { return at(thresholds, level); }

}  // namespace solvane
