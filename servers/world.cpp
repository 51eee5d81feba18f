#include "world.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/basevalues.h"
#include "game/data/fightgoods.h"
#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "game/data/staticdata.h"
#include "game/data/statictables.h"
#include "game/shell/constants.h"
#include "game/shell/lang.h"
#include "names.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"
#include "platform/client.h"
#include "platform/loop.h"
#include "table.h"

namespace solvane::standin {

constexpr std::uint32_t firstMember = 1001;
constexpr int secondsOfDay = 86400;
constexpr int ranked = 60;                      // robots in the arena
constexpr int firstBlows = 50, blowsOfWin = 5;  // percent of its weapon's damage that a beginner's robot has
constexpr std::size_t damagePlace = 3;          // among the attributes of goods
constexpr int mostCost = 1000000000;
constexpr int mostRecords = 100;  // that a purchase brings: a reply holds 16 KB

int Account::level() const { return BaseValues::getLevel(exp); }

int Account::wornIn(const std::string& slot) const {
    auto at = worn.find(slot);
    return at == worn.end() ? 0 : at->second;
}

Value goodsRow(const GoodsRecord& g) {
    return {g.onlyID,        g.typeID,   g.frameID,        g.stutas, g.attribute, g.synthesisLevel, g.expiration,
            g.strengthenExp, g.position, g.termofvalidity, g.amount, g.isbind,    g.color};
}

namespace {

// "11/1091 15/1013*10"
std::vector<ItemCount> items(const std::string& text) {
    std::vector<ItemCount> list;
    for (const std::string& word : splitFilled(text, " ")) {
        const auto parts = split(word, "*");
        const auto kind = split(parts[0], "/");
        if (kind.size() == 2) list.push_back({toInt(kind[0]), toInt(kind[1]), parts.size() > 1 ? toInt(parts[1]) : 1});
    }
    return list;
}

void append(std::vector<GoodsRecord>& goods, const std::vector<GoodsRecord>& more) {
    goods.insert(goods.end(), more.begin(), more.end());
}

}  // namespace

World::World(const std::string& resources, const std::string& package, unsigned seed) : chance_(seed) {
    if (Ref<XmlDocument> texts = XmlDocument::parse(readFile(package + "/res/lan.xml"))) {
        LangManager::getLang().resolveXML(*texts);
    }
    readStaticData(readFile(package + "/res/xml.data"));
    for (const TableRow& row : readTable(resources + "/tables/rewards.tsv")) {
        auto number = [&](const char* name) { return toInt(row.at(name)); };
        rewards_[row.at("what")] = {number("exp"), number("gold"), number("dew"), items(row.at("goods"))};
        perLevel_[row.at("what")] = {number("exp_level"), number("gold_level"), 0, {}};
    }
    for (const TableRow& row : readTable(resources + "/maps/maps.tsv")) {
        std::vector<std::array<int, 2>> born;
        for (const std::string& place : splitFilled(row.at("born"), "|")) {
            const auto xy = split(place, ",");
            if (xy.size() == 2) born.push_back({toInt(xy[0]), toInt(xy[1])});
        }
        if (born.size() < 4 || !MapDataList::instance().getMapData(toInt(row.at("id")))) continue;
        auto middle = born.begin() + static_cast<std::ptrdiff_t>(born.size() / 2);
        maps_.push_back({toInt(row.at("id")), {born.begin(), middle}, {middle, born.end()}});
    }
    fillArena();
}

// ---- Accounts

int World::roll(int most) { return std::uniform_int_distribution<int>(0, std::max(0, most))(chance_); }

std::uint32_t World::now() const {
    return static_cast<std::uint32_t>(Client::of<TimeSource>().wallMilliseconds() / 1000);
}

std::string World::newKey() {
    static constexpr char digits[] = "0123456789abcdef";
    std::string key;
    for (int i = 0; i < 32; ++i) key += digits[roll(15)];
    return key;
}

Account& World::login(const std::string& device) {
    auto at = std::find_if(accounts_.begin(), accounts_.end(), [&](const auto& a) { return a->device == device; });
    if (at == accounts_.end()) {
        accounts_.push_back(std::make_unique<Account>());
        at = accounts_.end() - 1;
        (*at)->mid = firstMember + static_cast<std::uint32_t>(accounts_.size()) - 1;
        (*at)->device = device;
    }
    (*at)->key = newKey();
    return **at;
}

Account& World::create(const std::string& name, int sex, int exp) {
    Account& account = login("made " + std::to_string(accounts_.size()));
    account.exp = exp;
    giveRole(account, name, sex);
    return account;
}

void World::giveRole(Account& account, const std::string& name, int sex) {
    account.babyName = name;
    account.babySex = sex;
    for (const GoodsRecord& goods : grant(account, reward("first day"))) {
        const std::string slot(GoodsList::slotOf(goods.typeID));
        if (!slot.empty() && !account.worn.contains(slot)) wear(account, slot, goods.onlyID);
    }
}

Account* World::find(std::uint32_t mid) {
    const std::size_t index = mid - firstMember;
    return index < accounts_.size() ? accounts_[index].get() : nullptr;
}

Account* World::find(std::uint32_t mid, const std::string& key) {
    Account* account = find(mid);
    return account && !key.empty() && (key == account->key || key == account->sessionKey) ? account : nullptr;
}

Account* World::named(const std::string& babyName) {
    auto at = std::find_if(accounts_.begin(), accounts_.end(),
                           [&](const auto& a) { return !a->robot && a->babyName == babyName; });
    return at == accounts_.end() ? nullptr : at->get();
}

// ---- Goods

GoodsRecord World::give(Account& account, ItemCount item, int days) {
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(item.typeID, item.frameID);
    if (kind->isconsum == 1) {
        for (auto& [id, owned] : account.goods) {
            if (owned.typeID != item.typeID || owned.frameID != item.frameID) continue;
            owned.amount += item.count;
            return owned;
        }
    }
    GoodsRecord goods;
    goods.onlyID = ++lastGoods_;
    goods.typeID = item.typeID;
    goods.frameID = item.frameID;
    goods.stutas = 2;
    auto rolled = [this](int least, int most) { return std::to_string(least + roll(most - least)); };
    goods.attribute =
        join({rolled(kind->attack, kind->attack_high), rolled(kind->defense, kind->defense_high),
              rolled(kind->nimble, kind->nimble_high), rolled(kind->damage, kind->damage_high),
              rolled(kind->lucky, kind->lucky_high), rolled(kind->armor, kind->armor_high), std::to_string(kind->best)},
             "|");
    goods.synthesisLevel = "0|0|0|0|0|0|0";
    goods.termofvalidity = days < 0 ? kind->validperiod() : days;
    if (goods.termofvalidity > 0) goods.expiration = static_cast<int>(now()) + goods.termofvalidity * secondsOfDay;
    goods.amount = item.count;
    goods.color = "0";
    return account.goods[goods.onlyID] = goods;
}

std::vector<GoodsRecord> World::giveAll(Account& account, ItemCount item, int days) {
    if (ShopDataList::instance().getSingleData(item.typeID, item.frameID)->isconsum == 1) {
        return {give(account, item, days)};
    }
    std::vector<GoodsRecord> goods;
    for (int i = 0; i < item.count; ++i) goods.push_back(give(account, {item.typeID, item.frameID, 1}, days));
    return goods;
}

bool World::take(Account& account, int onlyID, int count) {
    auto at = account.goods.find(onlyID);
    if (at == account.goods.end() || at->second.amount < count) return false;
    at->second.amount -= count;
    if (at->second.amount > 0) return true;
    std::erase_if(account.worn, [&](const auto& slot) { return slot.second == onlyID; });
    std::erase(account.weapons, onlyID);
    account.goods.erase(at);
    return true;
}

std::vector<GoodsRecord> World::grant(Account& account, const Reward& reward) {
    account.exp += reward.exp;
    account.gold += reward.gold;
    account.coin += reward.coin;
    std::vector<GoodsRecord> goods;
    for (const ItemCount& item : reward.goods) append(goods, giveAll(account, item));
    return goods;
}

bool World::wear(Account& account, const std::string& slot, int onlyID) {
    if (onlyID == 0) return account.worn.erase(slot) > 0;
    auto at = account.goods.find(onlyID);
    if (at == account.goods.end() || GoodsList::slotOf(at->second.typeID) != slot) return false;
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(at->second.typeID, at->second.frameID);
    const bool fits = kind->gender == 0 || kind->gender == account.babySex + 1;
    if (!fits || kind->lowerlevel > account.level()) return false;
    account.worn[slot] = onlyID;
    return true;
}

Reward World::reward(const std::string& what, int level) const {
    auto at = rewards_.find(what);
    if (at == rewards_.end()) return {};
    Reward reward = at->second;
    reward.exp += perLevel_.at(what).exp * level;
    reward.gold += perLevel_.at(what).gold * level;
    return reward;
}

int World::price(Account& account, int shop, int typeID, int frameID, int currency, int days, int count,
                 Cost& cost) const {
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(typeID, frameID);
    const std::vector<Offer> offers = kind->getPrice(currency);
    auto offer = std::find_if(offers.begin(), offers.end(), [&](const Offer& o) { return o.days == days; });
    if (count <= 0 || count > 9999 || offer == offers.end()) return notSold;
    if ((shop == 2 || kind->vipGood) && account.vipLevel == 0) return onlyForVip;
    int* sum = currency == 1   ? &cost.gameGold
               : currency == 3 ? &cost.kestuCoin
               : currency == 5 ? &cost.contribute
                               : nullptr;
    if (!sum) return notSold;
    const std::int64_t total = *sum + std::int64_t{offer->price} * count;
    if (total > mostCost) return tooPoor;
    *sum = static_cast<int>(total);
    return bought;
}

bool World::pay(Account& account, const Cost& cost) {
    if (account.gold < cost.gameGold || account.coin < cost.kestuCoin || account.contribution < cost.contribute) {
        return false;
    }
    account.gold -= cost.gameGold;
    account.coin -= cost.kestuCoin;
    account.contribution -= cost.contribute;
    return true;
}

int World::buy(Account& account, int shop, const std::vector<toGame::Buy::Row>& rows, Cost& cost,
               std::vector<GoodsRecord>& goods) {
    int records = 0;
    for (const auto& row : rows) {
        const bool isHeap = ShopDataList::instance().getSingleData(row.typeID, row.frameID)->isconsum == 1;
        records += isHeap ? 1 : std::clamp(row.count, 0, mostRecords + 1);
        if (records > mostRecords) return notSold;
        const int code = price(account, shop, row.typeID, row.frameID, row.currency, row.days, row.count, cost);
        if (code != bought) return code;
    }
    if (!pay(account, cost)) return tooPoor;
    for (const auto& row : rows) append(goods, giveAll(account, {row.typeID, row.frameID, row.count}, row.days));
    return bought;
}

int World::renew(Account& account, const std::vector<toGame::Renew::Row>& rows, Cost& cost,
                 std::vector<GoodsRecord>& goods) {
    for (const auto& row : rows) {
        auto at = account.goods.find(row.onlyID);
        if (at == account.goods.end()) return notSold;
        const int code = price(account, 0, at->second.typeID, at->second.frameID, row.currency, row.days, 1, cost);
        if (code != bought) return code;
    }
    if (!pay(account, cost)) return tooPoor;
    for (const auto& row : rows) {
        GoodsRecord& item = account.goods[row.onlyID];
        item.stutas = 2;
        item.termofvalidity = row.days;
        item.expiration = std::max(item.expiration, static_cast<int>(now())) + row.days * secondsOfDay;
        goods.push_back(item);
    }
    return bought;
}

bool World::buyProp(Account& account, int prop) {
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(prop);
    if (!goods || goods->type != 2 || account.props.size() >= mostProps || account.gold < goods->price) return false;
    account.gold -= goods->price;
    account.props.push_back(prop);
    return true;
}

bool World::returnProp(Account& account, int prop) {
    auto at = std::find(account.props.begin(), account.props.end(), prop);
    if (at == account.props.end()) return false;
    account.props.erase(at);
    account.gold += GoodsList::instance().getPriceByFrame(prop);
    return true;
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
    player->ranking = rank == ranks.end() ? 0 : static_cast<int>(rank - ranks.begin()) + 1;
    player->setExp(account.exp);
    player->addPropInfo(wornItems(account));
    return player;
}

std::string World::wornItems(const Account& account) const {
    Value slots = Value::object(), records = Value::array();
    for (const auto& [slot, onlyID] : account.worn) {
        slots[slot] = onlyID;
        records.push_back(goodsRow(account.goods.at(onlyID)));
    }
    return writeJson(Value::array({slots, records}));
}

void World::fill(BattleRoomPlayerRecord& record, const Account& account) const {
    record.mid = static_cast<int>(account.mid);
    record.charInfo = player(account)->toString();
    record.propInfo = wornItems(account);
    record.exp = account.exp;
    record.win = account.win;
    record.fail = account.fail;
    record.babySex = account.babySex;
}

// ---- Fights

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
    Account& robot = create(antName(Constants::lanVersion(), sex, [this](int most) { return roll(most); }), sex, exp);
    robot.robot = true;
    for (int type : {11, 1, 6, 2, 7, 8, 5}) {
        const std::string slot(GoodsList::slotOf(type));
        if (!robot.worn.contains(slot) && robot.worn.size() >= pieces) continue;
        Ref<ShopData> best;
        for (int tab : {2, 4, 5}) {
            for (const Ref<ShopData>& kind : ShopDataList::instance().getShopDataMobile(tab, sex)) {
                if (kind->typeID != type || kind->lowerlevel > robot.level() || kind->vipGood) continue;
                if (!best || kind->lowerlevel > best->lowerlevel) best = kind;
            }
        }
        if (best) wear(robot, slot, give(robot, {type, best->frameID}).onlyID);
    }
    return robot;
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
