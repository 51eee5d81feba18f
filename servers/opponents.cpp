// Where a fight takes place, and the robots that it is fought against.
#include <algorithm>
#include <cmath>

#include "game/data/basevalues.h"
#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "game/shell/constants.h"
#include "names.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "world.h"

namespace solvane::standin {

constexpr int ranked = 60;                      // robots in the arena
constexpr int firstBlows = 50, blowsOfWin = 5;  // percent of its weapon's damage that a beginner's robot has
constexpr std::size_t damagePlace = 3;          // among the attributes of goods

World::Ground World::pickGround() {
    if (maps_.empty()) return {1001, {{{300, 300}, {350, 300}, {825, 300}, {825, 300}}}};
    const Map& map = maps_[static_cast<std::size_t>(roll(static_cast<int>(maps_.size()) - 1))];
    Ground ground{map.id, {}};
    // Two neighbours of each side, in the order of the list.
    for (int side = 0; side < 2; ++side) {
        const auto& places = side ? map.right : map.left;
        const auto first = static_cast<std::size_t>(roll(static_cast<int>(places.size()) - 2));
        ground.born[static_cast<std::size_t>(side) * 2] = places[first];
        ground.born[static_cast<std::size_t>(side) * 2 + 1] = places[std::min(first + 1, places.size() - 1)];
    }
    return ground;
}

Account& World::makeOpponent(const Account& player) {
    Account& robot = makeRobot(player.exp, player.babySex == 0 ? 1 : 0, player.worn.size());
    const int percent = std::min(100, firstBlows + blowsOfWin * player.win);
    std::string& attributes = robot.goods.at(robot.wornIn("weapon")).attribute;
    auto values = split(attributes, "|");
    values[damagePlace] = std::to_string(toInt(values[damagePlace]) * percent / 100);
    attributes = join(values, "|");
    return robot;
}

Account& World::makeRobot(int exp, int sex, std::size_t pieces) {
    const std::string name = antName(Constants::lanVersion(), sex, [this](int most) { return roll(most); });
    Account& robot = login("made " + std::to_string(accounts_.size()));
    robot.robot = true;
    robot.exp = exp;
    outfit(robot, name, sex);
    dress(robot, pieces);
    return robot;
}

void World::dress(Account& account, std::size_t pieces) {
    for (int type : {11, 1, 6, 2, 7, 8, 5}) {
        const std::string slot(GoodsList::slotOf(type));
        if (!account.worn.contains(slot) && account.worn.size() >= pieces) continue;
        Ref<ShopData> best;
        for (int tab : {2, 4, 5}) {
            for (const Ref<ShopData>& kind : ShopDataList::instance().getShopDataMobile(tab, account.babySex)) {
                if (kind->typeID != type || kind->lowerlevel > account.level() || kind->vipGood) continue;
                if (!best || kind->lowerlevel > best->lowerlevel) best = kind;
            }
        }
        if (best) wear(account, slot, give(account, {type, best->frameID}).onlyID);
    }
}

void World::fillArena() {
    for (int i = 0; i < ranked; ++i) {
        // Steep at the top: the twenty whom a newcomer may challenge are beginners like him.
        const int level = 1 + static_cast<int>(39 * std::pow(1 - double(i) / ranked, 3));
        Account& robot = makeRobot(BaseValues::getScoreByLevel(level - 1), roll(1));
        const bool isTaken =
            std::any_of(ranks.begin(), ranks.end(), [&](auto mid) { return find(mid)->babyName == robot.babyName; });
        if (isTaken) robot.babyName = firstUnits(robot.babyName, 4) + std::to_string(10 + i);
        robot.win = roll(level * 6);
        robot.fail = roll(level * 4);
        ranks.push_back(robot.mid);
    }
}

}  // namespace solvane::standin
