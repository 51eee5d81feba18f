// What fights of all servers need: blows, a place, and robots to fight against.
#include <algorithm>
#include <cmath>
#include <random>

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
constexpr int firstBlows = 30, blowsOfWin = 7;  // percent of its weapon's damage that a beginner's robot has
constexpr int hat = 6, bucket = 1071, helmet = 1061;
constexpr int necklace = 5, plainNecklace = 1011;

namespace {

enum Attribute { damage = 3, armour = 5, health = 6 };  // places among those of goods

int valueOf(const GoodsRecord& goods, Attribute which) { return toInt(split(goods.attribute, "|").at(which)); }

void setValue(GoodsRecord& goods, Attribute which, int value) {
    auto values = split(goods.attribute, "|");
    values.at(which) = std::to_string(value);
    goods.attribute = join(values, "|");
}

// What is worn in the place of this kind of goods; where nothing is, a piece that adds nothing.
GoodsRecord& pieceOf(World& world, Account& robot, ItemCount kind) {
    const std::string slot(GoodsList::slotOf(kind.typeID));
    if (!robot.worn.contains(slot)) {
        const int id = robot.worn[slot] = world.give(robot, kind, 0).onlyID;
        robot.goods.at(id).attribute = "0|0|0|0|0|0|0";
    }
    return robot.goods.at(robot.wornIn(slot));
}

}  // namespace

RoleAttr World::attributes(const Account& account) const {
    const Ability ability = player(account)->ability();
    RoleAttr attributes;
    for (int i = 0; i < std::ssize(attributes); ++i) attributes[i] = ability[i];
    return attributes;
}

Blow World::strike(const RoleAttr& attacker, const RoleAttr& victim, const ShotPower& power, bool spill) {
    const double spread = 0.9 + roll(1000) / 10000.0;
    return lossOf(attacker, victim, power.hurtfactor, power.hurtplus, spill, spread, roll(1000));
}

World::Ground World::pickGround(bool isDuel) {
    // Another one than last time.
    lastMap_ = (lastMap_ + 1 + roll(static_cast<int>(maps_.size()) - 2)) % maps_.size();
    const Map& map = maps_.at(lastMap_);
    if (isDuel) {
        constexpr int sight = 1225;  // what a screen of 4:3 shows of a map between the buttons
        std::vector<std::pair<Spot, Spot>> pairs;
        for (const Spot& left : map.sides[0]) {
            for (const Spot& right : map.sides[1]) {
                if (right[0] - left[0] <= sight) pairs.emplace_back(left, right);
            }
        }
        if (!pairs.empty()) {
            const auto& [left, right] = anyOf(pairs);
            return {map.id, {left, left, right, right}};
        }
    }
    Ground ground{map.id, {}};
    for (int side : {0, 1}) {  // two neighbours of each, in the order of the list
        const std::vector<Spot>& places = map.sides[side];
        const int first = roll(static_cast<int>(places.size()) - 2);
        ground.born[2 * side] = places[first];
        ground.born[2 * side + 1] = places[first + 1];
    }
    return ground;
}

Account& World::makeOpponent(const Account& player) {
    Account& robot = makeRobot(player.exp, player.babySex == 0 ? 1 : 0, player.worn.size());
    const int percent = std::min(100, firstBlows + blowsOfWin * player.win);
    GoodsRecord& weapon = robot.goods.at(robot.wornIn("weapon"));
    setValue(weapon, damage, valueOf(weapon, damage) * percent / 100);
    const GoodsRecord* own = player.owned(player.wornIn(std::string(GoodsList::slotOf(hat))));
    const int tin = own && own->frameID == bucket ? helmet : bucket;
    pieceOf(*this, robot, {hat, tin}).frameID = tin;
    return robot;
}

void World::outweighHeals(Account& robot) {
    constexpr double blood = 3000, skin = 400;  // a loss is divided by armour + skin
    const Ability before = player(robot)->ability();
    if (before.HP >= blood) return;
    GoodsRecord& charm = pieceOf(*this, robot, {necklace, plainNecklace});
    const double ofLevel = BaseValues::getBloodVolume(robot.level());
    setValue(charm, health, valueOf(charm, health) + cutToInt((blood - before.HP) * 100 / ofLevel));
    setValue(charm, armour, valueOf(charm, armour) - cutToInt((before.armour + skin) * (1 - before.HP / blood)));
}

Account& World::makeRobot(int exp, int sex, std::size_t pieces) {
    const std::string name = antName(sex, [this](int most) { return roll(most); });
    Account& robot = login("made " + std::to_string(accounts_.size()));
    robot.robot = true;
    robot.exp = exp;
    outfit(robot, name, sex);
    dress(robot, pieces);
    remember(robot);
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
    std::minstd_rand chance;  // of its own: the world's doesn't hang on how many names of an edition collide
    auto rollName = [&](int most) { return static_cast<int>(chance() % static_cast<unsigned>(most + 1)); };
    for (int i = 0; i < ranked; ++i) {
        // Steep at the top: the twenty whom a newcomer may challenge are beginners like him.
        const int level = 1 + static_cast<int>(39 * std::pow(1 - double(i) / ranked, 3));
        Account& robot = makeRobot(BaseValues::getScoreByLevel(level - 1), roll(1));
        auto isNamesake = [&](auto mid) { return find(mid)->babyName == robot.babyName; };
        while (std::any_of(ranks.begin(), ranks.end(), isNamesake)) robot.babyName = antName(robot.babySex, rollName);
        // Not the second or third: a client asks for the robots of a fight by their numbers, 1002 and 1003.
        if (i % 4 == 3) robot.vipLevel = 1 + level / 6;
        robot.win = roll(level * 6);
        robot.fail = roll(level * 4);
        ranks.push_back(robot.mid);
    }
}

}  // namespace solvane::standin
