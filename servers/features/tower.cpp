/*
 * Runs the tower, which a player climbs floor by floor until he loses. His Climber holds the last
 * floor won in this climb, the record, the tries used and bought, and randNum, the number of the
 * open fight or 0. monsters() takes a try and opens a fight, next() wins it and opens the one
 * above, won() wins without going on, and lost() sends him back to the ground. Reports of a fight
 * count only if isFighting finds that floor and number match the open one.
 */
#include "tower.h"

#include <algorithm>

#include "game/data/viptable.h"
#include "platform/base/numbers.h"

namespace solvane::standin {

constexpr int allowed = 0, denied = 1;
constexpr int floorsOfARound = 10;  // above the table its last ones come again and again
constexpr std::size_t mostChampions = 50;

TowerRules::TowerRules(Stage& stage) : Feature(stage) {
    for (const TableRow& row : world.table("tables/tower.tsv")) {
        auto cell = [&row](const char* column) { return toInt(row.at(column)); };
        // A floor may span several rows, one for each kind of monster. The rows must be in
        // ascending order of floor: the same number keeps the size, a higher one adds a floor, but
        // a lower one would cut off floors already read.
        floors_.resize(cell("floor"));
        Floor& floor = floors_.back();
        floor.level = cell("level");
        // `count` equal monsters. The order of the values matters: floorAt picks damage and blood
        // by index.
        floor.monsters.insert(floor.monsters.end(), cell("count"),
                              {cell("species"), cell("attack"), cell("defence"), cell("luck"), cell("agility"),
                               cell("damage"), cell("armour"), cell("blood")});
        for (const ItemCount& item : itemsIn(row.at("gift"))) floor.gift.push_back(item);
    }
    onCopy(&TowerRules::data);
    onCopy(&TowerRules::monsters);
    onCopy(&TowerRules::next);
    onCopy(&TowerRules::won);
    onCopy(&TowerRules::lost);
    onCopy(&TowerRules::relive);
    onCopy(&TowerRules::freeRelive);
    onCopy(&TowerRules::ranks);
    onCopy(&TowerRules::buyTime);
    onCopy(&TowerRules::flyToTop);
}

void TowerRules::started() {
    for (std::uint32_t mid : world.ranks) {
        Account* account = world.find(mid);
        // A robot that already has a record keeps it.
        if (account && account->robot && !climbers_.contains(mid)) furnish(*account);
    }
}

void TowerRules::furnish(Account& account) {
    Climber& who = climber(account);
    // The record is the number of floors whose level is below the robot's. Each costs it 2 to 5
    // fights: with mid 7 it is 5, so a record of 12 means 60 fights.
    who.peak = static_cast<int>(
        std::ranges::count_if(floors_, [&](const Floor& floor) { return floor.level < account.level(); }));
    who.fights = who.peak * (2 + static_cast<int>(account.mid % 4));
}

void TowerRules::leftCopy(Link& link) {
    constexpr std::uint32_t toBegin = 10;  // s
    if (!link.who || !climbers_.contains(link.who->mid)) return;
    Climber& who = climber(*link.who);
    // Leaving ends the open fight in any case. Within 10 seconds of taking the try, he gets it
    // back as a bought one, which newDay doesn't touch. `begun` is set with the try and not again
    // on higher floors.
    if (std::exchange(who.randNum, 0) != 0 && world.now() - who.begun < toBegin) ++who.triesBought;
}

void TowerRules::newDay() {
    // Bought tries, the floor reached and the record outlast the day.
    for (auto& [mid, who] : climbers_) who.triesUsed = who.freeRelivesUsed = 0;
}

// ---- floors

TowerRules::Floor TowerRules::floorAt(int number) const {
    constexpr int damage = 5, blood = 7;
    const int above = number - static_cast<int>(floors_.size());
    // Rounded up. With 50 floors in the table, number 63 is 13 above, so 2 rounds: it takes floor
    // 43 and adds 2/5 to damage and blood, 100 becoming 140. Numbers start at 1, and the table
    // needs ten floors for this to stay inside it.
    const int rounds = above > 0 ? (above + floorsOfARound - 1) / floorsOfARound : 0;
    Floor floor = floors_.at(number - 1 - rounds * floorsOfARound);
    for (std::array<int, 8>& monster : floor.monsters) {
        for (int value : {damage, blood}) monster[value] += monster[value] * rounds / 5;
    }
    return floor;
}

// A gift is given once: the next lies above the record.
int TowerRules::giftFloor(const Climber& who) const {
    // Looks at ten floors at most, which ends the search even where no gift is found. With a
    // record of 12 and a gift on 15, it gives 15.
    int number = who.peak + 1;
    while (number < who.peak + floorsOfARound && floorAt(number).gift.empty()) ++number;
    return number;
}

fromCopy::TowerFloor TowerRules::beginFloor(Climber& who) {
    ++who.fights;
    // The 1 is added because 0 means that no fight is open.
    who.randNum = 1 + world.roll(999'999);
    return openFloor(who);
}

// Changes nothing, so the same fight can be sent again without counting as another.
fromCopy::TowerFloor TowerRules::openFloor(const Climber& who) const {
    const int giftAt = giftFloor(who);
    const std::vector<ItemCount> gift = floorAt(giftAt).gift;
    const ItemCount shown = gift.empty() ? ItemCount{} : gift.front();
    return {giftAt, shown.typeID, shown.frameID, floorAt(who.floor + 1).monsters, who.randNum};
}

bool TowerRules::isFighting(const Link& link, int floor, int randNum) {
    const Climber& who = climber(*link.who);
    return who.randNum != 0 && randNum == who.randNum && floor == who.floor + 1;
}

void TowerRules::winFloor(Link& link) {
    Climber& who = climber(*link.who);
    // Cleared first: a second report of the same win no longer passes isFighting.
    who.randNum = 0;
    const Floor floor = floorAt(++who.floor);
    Reward reward;  // only goods: no reply of the tower could tell of gold or experience
    // Climbing again through floors below the record brings no gift.
    if (who.floor > who.peak) {
        who.peak = who.floor;
        reward.goods = floor.gift;
    }
    for (const GoodsRecord& goods : world.grant(*link.who, reward)) link.send(fromCopy::TowerReward{goods});
    world.did(*link.who, {Deed::towerFloorWon});
}

void TowerRules::data(Link& link, const toCopy::TowerData&) {
    const Account& account = *link.who;
    const Climber& who = climber(account);
    fromCopy::TowerData state{who.floor, who.peak};
    state.vipTime = VipTable::amount(VipTable::ENTER_ENDLESS, account.vipLevel);
    state.challengeTime = tries(account) + state.vipTime;  // the client takes vipTime off
    state.nextGiftLevel = giftFloor(who);
    state.reliveCost = coinsOfARelive;
    state.flyLevelCost = coinsOfAFloor;
    state.challengeCost = coinsOfATry;
    state.vipLevel = account.vipLevel;
    state.freeRelive = freeRelives(account);
    link.send(state);
}

// No answer can say no: whoever has no try gets none. Whoever hasn't fought his last floor to an end gets it for the
// same try: its answer was lost.
void TowerRules::monsters(Link& link, const toCopy::TowerMonsters&) {
    Climber& who = climber(*link.who);
    if (who.randNum != 0) return link.send(fromCopy::TowerMonsters{who.floor + 1, openFloor(who)});
    if (tries(*link.who) <= 0) return;
    // Free tries go first, bought ones after them.
    freeTries(*link.who) > 0 ? ++who.triesUsed : --who.triesBought;
    who.begun = world.now();
    link.send(fromCopy::TowerMonsters{who.floor + 1, beginFloor(who)});
}

void TowerRules::next(Link& link, const toCopy::TowerNext& asked) {
    if (!isFighting(link, asked.level, asked.randNum)) return link.send(fromCopy::TowerNext{denied, asked.level});
    // Raises who.floor, so the fight begun below is for the floor above. Going on takes no try.
    winFloor(link);
    Climber& who = climber(*link.who);
    link.send(fromCopy::TowerNext{allowed, who.floor + 1, beginFloor(who)});
}

void TowerRules::won(Link& link, const toCopy::TowerWon& asked) {
    // The floor is kept and no fight is open, so the next try begins right above it.
    if (isFighting(link, asked.level, asked.randNum)) winFloor(link);
}

void TowerRules::lost(Link& link, const toCopy::TowerLost& asked) {
    if (!isFighting(link, asked.level, asked.randNum)) return;
    Climber& who = climber(*link.who);
    // The record stays.
    who.floor = who.randNum = 0;
}

// ---- what is free, and what is sold

int TowerRules::freeTries(const Account& account) {
    return triesOfADay + VipTable::amount(VipTable::ENTER_ENDLESS, account.vipLevel) - climber(account).triesUsed;
}

int TowerRules::freeRelives(const Account& account) {
    return VipTable::amount(VipTable::ENDLESS_RELIVE, account.vipLevel) - climber(account).freeRelivesUsed;
}

void TowerRules::relive(Link& link, const toCopy::TowerRelive& asked) {
    const bool paid =
        isFighting(link, asked.level, asked.randNum) && world.pay(*link.who, {.kestuCoin = coinsOfARelive});
    link.send(fromCopy::TowerRelive{paid ? allowed : denied, static_cast<int>(link.who->coin)});
}

void TowerRules::freeRelive(Link& link, const toCopy::TowerFreeRelive& asked) {
    const bool isDue = isFighting(link, asked.level, asked.randNum) && freeRelives(*link.who) > 0;
    if (isDue) ++climber(*link.who).freeRelivesUsed;
    link.send(fromCopy::TowerFreeRelive{isDue ? allowed : denied, asked.level});
}

void TowerRules::buyTime(Link& link, const toCopy::TowerBuyTime&) {
    Climber& who = climber(*link.who);
    const bool paid = world.pay(*link.who, {.kestuCoin = coinsOfATry});
    if (paid) ++who.triesBought;
    link.send(fromCopy::TowerBuyTime{paid ? allowed : denied, tries(*link.who)});
}

void TowerRules::flyToTop(Link& link, const toCopy::FlyToTop& asked) {
    Climber& who = climber(*link.who);
    // The price is for the floors skipped: from 12 to a record of 30 it is 18 times coinsOfAFloor.
    // It can't be negative, as winFloor raises the record along with the floor.
    if (asked.level != who.peak || !world.pay(*link.who, {.kestuCoin = (who.peak - who.floor) * coinsOfAFloor}))
        return link.send(fromCopy::FlyToTop{denied});
    who.floor = who.peak;
    link.send(fromCopy::FlyToTop{allowed, who.floor, static_cast<int>(link.who->coin), giftFloor(who)});
}

// The highest record first; of equal ones that with fewer fights.
void TowerRules::ranks(Link& link, const toCopy::TowerRanks&) {
    std::vector<fromCopy::TowerRanks::Row> rows;
    for (const auto& [mid, who] : climbers_) {
        const Account* account = world.find(mid);
        if (account && who.peak > 0) rows.push_back({account->mid, 0, account->babyName, who.fights, who.peak});
    }
    // The level is negated to put high ones first: level 30 with 90 fights comes before 30 with
    // 120, and both before 28 with 40.
    std::ranges::stable_sort(rows, {}, [](const auto& row) { return std::pair(-row.level, row.fights); });
    // Cut after sorting, so that the best remain; ranks are then numbered from 1.
    rows.resize(std::min(rows.size(), mostChampions));
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i].rank = static_cast<int>(i + 1);
    link.send(fromCopy::TowerRanks{rows});
}

}  // namespace solvane::standin
