/*
 * Holds the table of fight actions and serves it in two ways. Costs in action points and health
 * are read straight from the constant rows by static methods, so they work without an object.
 * Names, descriptions and prices come from the list that the constructor builds from the same rows
 * and the texts of the language.
 */
#include "game/data/fightgoods.h"

#include <algorithm>

#include "game/shell/lang.h"

namespace solvane {
namespace {

struct Row {
    int id, price, force, type;
    const char* key;   // of "name|description" among the texts
    const char* name;  // where there is none
    int health = 0;    // that it gives at once
};
// The ids are unique but not sorted, so they are searched for and never used as an index. The
// order of the rows is also the order in which getListByType returns them.
constexpr Row rows[] = {
    {0, 0, 110, 1, "fightGoodsInfo_gjk2", ""},
    {1, 0, 110, 1, "fightGoodsInfo_gjk1", ""},
    {2, 0, 110, 1, "fightGoodsInfo_ddtk", ""},
    {3, 0, 85, 1, "fightGoodsInfo_jck5", ""},
    {5, 0, 80, 1, "fightGoodsInfo_jck4", ""},
    {6, 0, 70, 1, "fightGoodsInfo_jck3", ""},
    {7, 0, 55, 1, "fightGoodsInfo_jck2", ""},
    {8, 0, 50, 1, "fightGoodsInfo_jck1", ""},
    {10, 20, 150, 2, "fightGoodsInfo_csk", ""},
    {11, 30, 150, 2, "fightGoodsInfo_smhfk", "", 500},
    {12, 40, 170, 2, "fightGoodsInfo_tdhf", "", 300},
    {15, 20, 100, 2, "fightGoodsInfo_ltk", ""},
    {4, 20, 150, 3, "fightGoodsInfo_csk", ""},  // as 10, for everybody
    {99, 0, 0, 3, "", "释放怒气"},              // lets the anger loose
    {50, 0, 0, 3, "", "复活"},                  // revival
    {51, 0, 0, 3, "", "自动战斗"},              // the fight goes on by itself
};

const Row* propRow(int id) {
    const auto row = std::ranges::find(rows, id, &Row::id);
    return row == std::end(rows) ? nullptr : row;
}

}  // namespace

StaticFightGoods::StaticFightGoods() {
    for (const Row& row : rows) {
        // A row without a key shows its fixed name as the description too, as 99 does.
        FightGoodsData goods{row.name, row.name, row.price, row.force, row.id, row.type};
        if (*row.key) {
            const auto texts = LangManager::ta(row.key);
            goods.name = texts[0];
            // The description is optional: a text of one part leaves it empty.
            goods.info = texts.size() > 1 ? texts[1] : "";
        }
        list_.push_back(std::move(goods));
    }
}

int StaticFightGoods::pointsFor(int id) {
    const Row* row = propRow(id);
    // Id 12 costs 170 points, an unknown one 0. Since 99, 50 and 51 cost 0 as well, 0 doesn't tell
    // that an id is missing.
    return row ? row->force : 0;
}

int StaticFightGoods::healthFrom(int id) {
    const Row* row = propRow(id);
    return row ? row->health : 0;
}

const FightGoodsData* StaticFightGoods::getDataByID(int id) const {
    for (const FightGoodsData& goods : list_) {
        // The pointer leads into list_, which nothing changes after the constructor, so it holds
        // as long as this object does.
        if (goods.frame == id) return &goods;
    }
    return nullptr;
}

int StaticFightGoods::getPriceByFrame(int id) const {
    const FightGoodsData* goods = getDataByID(id);
    return goods ? goods->price : 0;
}

std::vector<FightGoodsData> StaticFightGoods::getListByType(int type) const {
    std::vector<FightGoodsData> found;
    for (const FightGoodsData& goods : list_) {
        // The caller gets copies; type 3 gives 4, 99, 50 and 51, in this order.
        if (goods.type == type) found.push_back(goods);
    }
    return found;
}

}  // namespace solvane
