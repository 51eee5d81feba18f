/*
 * Keeps the accounts, their ranking and the world's clock, and reads the tables from which
 * accounts are equipped. An account comes from login(), gets its name and first goods by
 * giveRole(), and can be raised to a level by furnish(); features are told of births, deeds, new
 * days and ticks. A saved world is loaded between the constructor and start(), which fills the
 * arena only if no ranking came with it. Chance comes from one seeded generator, so an added roll
 * changes those after it.
 */
#include "world.h"

#include <algorithm>
#include <limits>
#include <nlohmann/json.hpp>

#include "answers.h"
#include "game/data/basevalues.h"
#include "game/data/goodslist.h"
#include "game/data/staticdata.h"
#include "game/data/statictables.h"
#include "game/shell/lang.h"
#include "goodsplace.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"
#include "platform/client.h"
#include "platform/loop.h"
#include "stage.h"

namespace solvane::standin {

constexpr std::uint32_t firstMember = 1001;
constexpr int goldOfALevel = 300, coinsOfALevel = 100;  // for an ant that begins at one; gold by its square, as prices

// The level isn't stored: to change it, change exp.
int Account::level() const { return BaseValues::getLevel(exp); }

// 0 means that nothing is worn there. owned() is then asked for 0, and its null is what callers
// check.
int Account::wornIn(const std::string& slot) const {
    auto at = worn.find(slot);
    return at == worn.end() ? 0 : at->second;
}

const GoodsRecord* Account::owned(int onlyID) const {
    const auto at = goods.find(onlyID);
    return at == goods.end() ? nullptr : &at->second;
}

const GoodsRecord* Account::carried(int onlyID) const {
    const GoodsRecord* item = owned(onlyID);
    return item && isInBag(*item) ? item : nullptr;
}

// "6/3*2 1/5" gives two of 6/3 and one of 1/5. A word without exactly one slash before its count
// is passed over.
std::vector<ItemCount> itemsIn(const std::string& text) {
    std::vector<ItemCount> list;
    for (const std::string& word : splitFilled(text, " ")) {
        const auto parts = split(word, "*");
        const auto kind = split(parts[0], "/");
        if (kind.size() == 2) list.push_back({toInt(kind[0]), toInt(kind[1]), parts.size() > 1 ? toInt(parts[1]) : 1});
    }
    return list;
}

// "10,20|30,40" gives two spots. A lone number serves as both x and y, since front and back are
// then the same part.
std::vector<Spot> spotsIn(const std::string& text) {
    std::vector<Spot> list;
    for (const std::string& spot : splitFilled(text, "|")) {
        const auto xy = split(spot, ",");
        list.push_back({toInt(xy.front()), toInt(xy.back())});
    }
    return list;
}

World::World(const Options& options, Features& all)
    : features(all),
      resources_(options.resources),
      package_(options.package),
      chance_(options.seed),
      timeZone_(options.timeZone) {
    if (Ref<XmlDocument> texts = XmlDocument::parse(readFile(options.package + "/res/lan.xml"))) {
        LangManager::getLang().resolveXML(*texts);
    }
    ReadStaticXMLData::read(readFile(options.package + "/res/xml.data"));
    for (const TableRow& row : table("tables/rewards.tsv")) {
        auto number = [&](const char* name) { return toInt(row.at(name)); };
        rewards_[row.at("what")] = {number("exp"), number("gold"), number("dew"), itemsIn(row.at("goods"))};
        // Only exp and gold have a part that goes by level; dew and goods stand in the basic
        // reward alone.
        perLevel_[row.at("what")] = {number("exp_level"), number("gold_level"), 0, {}};
    }
    for (const TableRow& row : table("maps/maps.tsv")) {
        const std::vector<Spot> born = spotsIn(row.at("born"));
        // Four spots at least leave two for each half. With five, the first half gets two and the
        // second three.
        if (born.size() < 4 || !MapDataList::instance().getMapData(toInt(row.at("id")))) continue;
        const auto middle = born.begin() + std::ssize(born) / 2;
        maps_.push_back({toInt(row.at("id")), {{{born.begin(), middle}, {middle, born.end()}}}});
    }
    // So a new world doesn't begin with a change of day. Loading replaces this by the saved day.
    day_ = today();
}

void World::start() {
    if (ranks.empty()) fillArena();
}

std::vector<TableRow> World::table(const std::string& file) const { return readTable(resources_ + '/' + file); }

std::string World::packed(const std::string& file) const { return readFile(package_ + '/' + file); }

// Features hear nothing of what robots do.
void World::did(Account& account, const Deed& deed) {
    if (!account.robot) features.tell(&Feature::did, account, deed);
}

// ---- Time and chance

int World::roll(int most) { return std::uniform_int_distribution<int>(0, std::max(0, most))(chance_); }

std::uint32_t World::now() const {
    return static_cast<std::uint32_t>(Client::of<TimeSource>().wallMilliseconds() / 1000 + ahead_);
}

// The zone is added before dividing, so that days turn at local midnight: eight hours ahead, 16:00
// universal time already belongs to the next day. The sum is made in 64 bits, as a zone may be
// negative and now() is unsigned.
int World::today() const { return static_cast<int>((std::int64_t{now()} + timeZone_) / secondsOfDay); }

void World::pass(int seconds) {
    ahead_ += seconds;
    // However many days have gone by, after a long pass() or in a world loaded later, this runs
    // once. A clock set back starts no day.
    if (today() > day_) {
        day_ = today();
        for (auto& [mid, account] : accounts_) {
            account.rankFightsToday = account.secondsToday = 0;
            // Whoever stands there isn't offered as a rival.
            std::erase_if(account.rankFights, [](const RankFight& fight) { return !fight.won || fight.rewarded; });
        }
        features.tell(&Feature::newDay);
    }
    features.tell(&Feature::tick);
}

// Takes 32 rolls from the world's generator, so every login moves on the chance of all that
// follows.
std::string World::newKey() {
    static constexpr char digits[] = "0123456789abcdef";
    std::string key;
    for (int i = 0; i < 32; ++i) key += digits[roll(15)];
    return key;
}

// ---- Accounts

Account& World::login(const std::string& device) {
    auto at =
        std::find_if(accounts_.begin(), accounts_.end(), [&](const auto& a) { return a.second.device == device; });
    if (at == accounts_.end()) {
        // One above the highest number, which is the last in the map.
        const std::uint32_t mid = accounts_.empty() ? firstMember : accounts_.rbegin()->first + 1;
        at = accounts_.try_emplace(mid).first;
        at->second.mid = mid;
        at->second.device = device;
    }
    // A new login makes the previous `key` useless; sessionKey is left as it is.
    at->second.key = newKey();
    return at->second;
}

// The device name is made from the number of accounts, so it is new as long as accounts are only
// added. exp is set before giveRole(), so that features told of the birth see the right level.
Account& World::create(const std::string& name, int sex, int exp) {
    Account& account = login("made " + std::to_string(accounts_.size()));
    account.exp = exp;
    giveRole(account, name, sex);
    return account;
}

// The features are told last, when name and clothes are there. outfit() by itself tells them
// nothing of a birth.
void World::giveRole(Account& account, const std::string& name, int sex) {
    outfit(account, name, sex);
    features.tell(&Feature::born, account);
}

void World::outfit(Account& account, const std::string& name, int sex) {
    account.babyName = name;
    account.babySex = sex;
    for (const GoodsRecord& goods : grant(account, reward(sex == 0 ? "first day" : "first day of a girl"))) {
        const std::string slot(GoodsList::slotOf(goods.typeID));
        // The first piece for a slot is put on; a further one for the same slot is only owned.
        if (!slot.empty() && !account.worn.contains(slot)) wear(account, slot, goods.onlyID);
    }
}

void World::furnish(Account& account, int level, int vipLevel) {
    // The level for the greatest possible exp is the highest there is; a level asked for above it
    // is cut down to it.
    const int highest = BaseValues::getLevel(std::numeric_limits<int>::max());
    account.exp = BaseValues::getScoreByLevel(std::min(level, highest) - 1);
    account.lessons = 1;
    account.vipLevel = vipLevel;
    // Added to what the account has: level 10 brings 300 * 10 * 10 = 30000 gold and 1000 coins.
    // account.level() counts here, not `level`, which may have been cut.
    account.gold += goldOfALevel * account.level() * account.level();
    account.coin += coinsOfALevel * account.level();
    dress(account, allPieces);
    remember(account);
    // Taken out first, or the account would stand in the ranking twice. It goes in before the
    // first of a lower level, so behind its equals: level 10 among 12, 10, 10, 7 becomes fourth.
    // Each number in `ranks` must have an account, as find() is used unchecked.
    std::erase(ranks, account.mid);
    ranks.insert(std::ranges::find_if(ranks, [&](auto mid) { return find(mid)->level() < account.level(); }),
                 account.mid);
    features.tell(&Feature::furnish, account);
}

// Makes up a past from level and number without a roll, so the same ant gets the same one again.
// With number 1006, `own` is 5, and level 10 gives 55 won, 22 lost and 2 fled.
void World::remember(Account& account) {
    const int own = static_cast<int>(account.mid % 7);
    account.win = 5 * account.level() + own;
    account.fail = 2 * account.level() + own / 2;
    account.flee = own % 3;
}

// Writes seven fields split by bars, replacing what was there. At level 20 gems are 2, damage 6
// and armour 4, so the weapon gets "2|2|2|6|2|0|0" and the other two pieces "2|2|2|0|2|4|0". Gems
// stop at 5, from level 40 on. An empty slot is passed over.
void World::temper(Account& account) {
    constexpr int weapon = 11;
    const int level = account.level(), gems = std::min(5, level / 8);
    for (int type : {weapon, 1, 6}) {
        GoodsRecord* worn = account.owned(account.wornIn(std::string(GoodsList::slotOf(type))));
        if (!worn) continue;
        const int damage = type == weapon ? 3 + level / 6 : 0, armour = type == weapon ? 0 : 1 + level / 6;
        std::string& levels = worn->synthesisLevel;
        levels.clear();
        for (int field : {gems, gems, gems, damage, gems, armour}) levels += std::to_string(field) + "|";
        levels += "0";
    }
}

std::vector<Account*> World::players() {
    std::vector<Account*> found;
    for (auto& [mid, account] : accounts_) {
        // An account that has logged in but has no role yet is left out, as robots are.
        if (!account.robot && !account.babyName.empty()) found.push_back(&account);
    }
    return found;
}

Account* World::find(std::uint32_t mid) {
    const auto at = accounts_.find(mid);
    return at == accounts_.end() ? nullptr : &at->second;
}

// Either key will do. An empty one is refused, because keys aren't saved and a loaded account has
// none until its login.
Account* World::find(std::uint32_t mid, const std::string& key) {
    Account* account = find(mid);
    return account && !key.empty() && (key == account->key || key == account->sessionKey) ? account : nullptr;
}

// Looks among players() only, so a robot's name isn't found; of two with the same name the lower
// number wins.
Account* World::named(const std::string& babyName) {
    for (Account* account : players()) {
        if (account->babyName == babyName) return account;
    }
    return nullptr;
}

// ---- As messages tell a player

Ref<PlayerData> World::player(const Account& account) const {
    Ref<PlayerData> player = make<PlayerData>();
    player->uid = account.mid;
    player->name = player->babyName = account.babyName;
    player->babySex = account.babySex;
    player->appearence = account.appearance;
    player->win = account.win;
    player->fail = account.fail;
    player->runaway = account.flee;
    const auto rank = std::find(ranks.begin(), ranks.end(), account.mid);
    // Places count from 1; 0 means not in the ranking.
    player->ranking = rank == ranks.end() ? 0 : static_cast<int>(rank - ranks.begin()) + 1;
    player->setExp(account.exp);
    player->addPropInfo(wornItems(account));
    return player;
}

// An array of two: which item is worn in each slot, then the records of those items.
std::string World::wornItems(const Account& account) const {
    return writeJson(Value::array({account.worn, wornBy(account)}));
}

void World::fill(BattleRoomPlayerRecord& record, const Account& account) const {
    record.mid = account.mid;
    record.charInfo = player(account)->toString();
    record.propInfo = wornItems(account);
    record.exp = account.exp;
    record.win = account.win;
    record.fail = account.fail;
    record.babySex = account.babySex;
}

// ---- What outlasts a run. Keys don't: everybody logs in again.

void ItemCount::keep(Archive& a) { a("typeID", typeID)("frameID", frameID)("count", count)("bound", bound); }
void RankFight::keep(Archive& a) { a("time", time)("rival", rival)("won", won)("rewarded", rewarded); }

void Account::keep(Archive& a) {
    // Saved worlds are read by the strings, so a field may be renamed but its string may not.
    a("mid", mid)("device", device)("babyName", babyName)("babySex", babySex)("appearance", appearance)("robot", robot);
    a("exp", exp)("win", win)("fail", fail)("flee", flee)("vipLevel", vipLevel)("energy", energy)("lessons", lessons);
    a("gold", gold)("coin", coin)("contribution", contribution);
    a("goods", goods)("worn", worn)("props", props)("weapons", weapons)("friends", friends);
    a("rankFights", rankFights)("rankFightsToday", rankFightsToday)("secondsToday", secondsToday);
}

void World::keep(Archive& a) {
    // `ahead` keeps the clock from falling back after a pass(), and `day` lets the first pass()
    // after loading notice that a day has gone by.
    a("accounts", accounts_)("ranks", ranks)("lastGoods", lastGoods_)("day", day_)("ahead", ahead_);
}

}  // namespace solvane::standin
