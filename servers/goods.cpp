// Giving, taking, wearing and paying.
#include <algorithm>

#include "game/data/fightgoods.h"
#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "goodsplace.h"
#include "platform/base/text.h"
#include "world.h"

namespace solvane::standin {

// Consumables join a stack in the bag with the same type, frame and binding; everything else
// becomes a record under a new onlyID. A joined stack keeps its own term, so days has no effect on
// it. What comes back is a copy.
GoodsRecord World::give(Account& account, ItemCount item, int days) {
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(item.typeID, item.frameID);
    if (kind->isconsum == 1) {
        for (auto& [id, owned] : account.goods) {
            const bool isAlike = owned.typeID == item.typeID && owned.frameID == item.frameID;
            if (!isAlike || (owned.isbind != 0) != item.bound || !isInBag(owned)) continue;
            owned.amount += item.count;
            return owned;
        }
    }
    GoodsRecord goods;
    goods.onlyID = ++lastGoods_;
    goods.typeID = item.typeID;
    goods.frameID = item.frameID;
    goods.stutas = running;
    // Both ends can come up: 10 to 14 is 10 plus a roll of up to 4.
    auto rolled = [this](int least, int most) { return std::to_string(least + roll(most - least)); };
    goods.attribute =
        join({rolled(kind->attack, kind->attack_high), rolled(kind->defense, kind->defense_high),
              rolled(kind->nimble, kind->nimble_high), rolled(kind->damage, kind->damage_high),
              rolled(kind->lucky, kind->lucky_high), rolled(kind->armor, kind->armor_high), std::to_string(kind->best)},
             "|");
    goods.synthesisLevel = "0|0|0|0|0|0|0";
    // A negative number of days takes the term of the shop's data, and 0 sets no expiration. 7
    // days end seven times secondsOfDay from now.
    goods.termofvalidity = days < 0 ? kind->validperiod() : days;
    if (goods.termofvalidity > 0) goods.expiration = static_cast<int>(now()) + goods.termofvalidity * secondsOfDay;
    goods.amount = item.count;
    goods.isbind = item.bound;
    goods.color = "0";
    return account.goods[goods.onlyID] = goods;
}

// Three consumables come as one record, which shows the whole stack if they joined one. Three of
// anything else come as three records with an amount of 1 and attributes rolled for each.
std::vector<GoodsRecord> World::giveAll(Account& account, ItemCount item, int days) {
    if (ShopDataList::instance().getSingleData(item.typeID, item.frameID)->isconsum == 1) {
        return {give(account, item, days)};
    }
    std::vector<GoodsRecord> goods;
    for (int i = 0; i < item.count; ++i)
        goods.push_back(give(account, {item.typeID, item.frameID, 1, item.bound}, days));
    return goods;
}

// Takes the whole count or nothing.
bool World::take(Account& account, int onlyID, int count) {
    GoodsRecord* item = account.carried(onlyID);
    if (!item || item->amount < count) return false;
    item->amount -= count;
    if (item->amount > 0) return true;
    // When the last one goes, its ID has to leave the worn slots and the weapons too, or they
    // would point to goods that no longer exist.
    std::erase_if(account.worn, [&](const auto& slot) { return slot.second == onlyID; });
    std::erase(account.weapons, onlyID);
    account.goods.erase(onlyID);
    return true;
}

std::vector<GoodsRecord> World::grant(Account& account, const Reward& reward) {
    account.exp += reward.exp;
    account.gold += reward.gold;
    account.coin += reward.coin;
    std::vector<GoodsRecord> goods;
    for (const ItemCount& item : reward.goods) {
        const std::vector<GoodsRecord> given = giveAll(account, item);
        goods.insert(goods.end(), given.begin(), given.end());
    }
    return goods;
}

// The ID 0 empties the slot and gives true only if something was in it. Putting on changes nothing
// unless every condition holds.
bool World::wear(Account& account, const std::string& slot, int onlyID) {
    if (onlyID == 0) return account.worn.erase(slot) > 0;
    const GoodsRecord* item = account.carried(onlyID);
    if (!item || GoodsList::slotOf(item->typeID) != slot) return false;
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(item->typeID, item->frameID);
    // Gender 0 fits everybody, 1 a babySex of 0 and 2 a babySex of 1.
    const bool fits = kind->gender == 0 || kind->gender == account.babySex + 1;
    if (!fits || item->stutas == expired || kind->lowerlevel > account.level()) return false;
    account.worn[slot] = onlyID;
    return true;
}

// Experience and gold grow with the level, coins and goods don't: 100 with 5 per level makes 150
// at level 10. An unknown name gives an empty reward, but a known one needs an entry in perLevel_
// too, or at() throws.
Reward World::reward(const std::string& what, int level) const {
    auto at = rewards_.find(what);
    if (at == rewards_.end()) return {};
    Reward reward = at->second;
    reward.exp += perLevel_.at(what).exp * level;
    reward.gold += perLevel_.at(what).gold * level;
    return reward;
}

// All three balances are compared before the first is touched, so a cost is never paid in part.
bool World::pay(Account& account, const Cost& cost) {
    if (account.gold < cost.gameGold || account.coin < cost.kestuCoin || account.contribution < cost.contribute) {
        return false;
    }
    account.gold -= cost.gameGold;
    account.coin -= cost.kestuCoin;
    account.contribution -= cost.contribute;
    return true;
}

// Sells only fight goods of type 2, and only while the pack has room and the gold suffices.
bool World::buyProp(Account& account, int prop) {
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(prop);
    if (!goods || goods->type != 2 || account.props.size() >= mostProps || account.gold < goods->price) return false;
    account.gold -= goods->price;
    account.props.push_back(prop);
    return true;
}

// Gives back one copy for its listed price; a prop that isn't in the pack brings nothing.
bool World::returnProp(Account& account, int prop) {
    auto at = std::find(account.props.begin(), account.props.end(), prop);
    if (at == account.props.end()) return false;
    account.props.erase(at);
    account.gold += GoodsList::instance().getPriceByFrame(prop);
    return true;
}

}  // namespace solvane::standin
