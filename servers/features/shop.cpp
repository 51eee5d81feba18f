/*
 * Sells goods and lengthens the term of goods already owned. Both requests take the same path:
 * price() checks every row and adds it to one Cost, world.pay takes the sum in one go, and only
 * then do goods change hands. A row that is refused ends the request before payment, so nothing is
 * half bought. The Cost and the goods list belong to the reply and are filled in on the way.
 */
#include "shop.h"

#include <algorithm>

#include "game/data/shopdatalist.h"
#include "servers/goodsplace.h"
#include "unions.h"

namespace solvane::standin {

constexpr int byCart = 1;
// Well below the largest int, so that a sum which passes the check in price() fits its int field.
constexpr int mostCost = 1000000000;
constexpr int mostRecords = 100;  // that a purchase brings: a reply holds 16 KB

ShopRules::ShopRules(Stage& stage) : Feature(stage) {
    onGame(&ShopRules::buy);
    onGame(&ShopRules::renew);
}

void ShopRules::buy(Link& link, const toGame::Buy& asked) {
    fromGame::Buy reply{link.uid()};
    reply.ret = sellTo(*link.who, asked.type, asked.props, reply.money, reply.goodsAry);
    link.send(reply);
}

void ShopRules::renew(Link& link, const toGame::Renew& asked) {
    fromGame::Renew reply{link.uid()};
    reply.ret = renewFor(*link.who, asked.props, reply.money, reply.goodsAry);
    link.send(reply);
}

// Adds one row to `cost`, so a caller runs it over all rows before paying. Shop 0 stands for a
// renewal: then VIP rank matters only for goods marked vipGood.
int ShopRules::price(Account& account, int shop, int typeID, int frameID, int currency, int days, int count,
                     Cost& cost) const {
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(typeID, frameID);
    const std::vector<Offer> offers = kind->getPrice(currency);
    auto offer = std::find_if(offers.begin(), offers.end(), [&](const Offer& o) { return o.days == days; });
    if (count <= 0 || count > 9999 || offer == offers.end()) return notSold;
    if ((shop == 2 || kind->vipGood) && account.vipLevel == 0) return onlyForVip;
    if (currency == 5 && !other<UnionRules>().storeSells(account, typeID, frameID)) return notSold;
    // Points at the sum for this currency; a currency without one is refused below, even if the
    // goods have an offer in it.
    int* sum = currency == 1   ? &cost.gameGold
               : currency == 3 ? &cost.kestuCoin
               : currency == 5 ? &cost.contribute
                               : nullptr;
    if (!sum) return notSold;
    // Widened before multiplying: 9999 pieces at 300,000 make 2,999,700,000, more than an int
    // holds.
    const std::int64_t total = *sum + std::int64_t{offer->price} * count;
    if (total > mostCost) return tooPoor;
    *sum = static_cast<int>(total);
    return bought;
}

int ShopRules::sellTo(Account& account, int shop, const std::vector<toGame::Buy::Row>& rows, Cost& cost,
                      std::vector<GoodsRecord>& goods) {
    int records = 0;
    for (const auto& row : rows) {
        const bool isHeap = ShopDataList::instance().getSingleData(row.typeID, row.frameID)->isconsum == 1;
        // Counts the records to come: one for a heap, else one per piece. The clamp keeps a huge
        // count from overflowing the sum, yet 101 is still too many; a negative count adds 0 here
        // and is refused by price().
        records += isHeap ? 1 : std::clamp(row.count, 0, mostRecords + 1);
        if (records > mostRecords) return notSold;
        const int code = price(account, shop, row.typeID, row.frameID, row.currency, row.days, row.count, cost);
        if (code != bought) return code;
    }
    if (!world.pay(account, cost)) return tooPoor;
    for (const auto& row : rows) {
        const auto given = world.giveAll(account, {row.typeID, row.frameID, row.count}, row.days);
        goods.insert(goods.end(), given.begin(), given.end());
        if (shop == byCart) continue;  // missions don't count these
        // Purchases in currency 5 report no deed.
        if (row.currency == 1) world.did(account, {Deed::boughtWithGold, row.typeID, row.frameID, row.count});
        if (row.currency == 3) world.did(account, {Deed::boughtWithCoins, row.typeID, row.frameID, row.count});
    }
    return bought;
}

int ShopRules::renewFor(Account& account, const std::vector<toGame::Renew::Row>& rows, Cost& cost,
                        std::vector<GoodsRecord>& goods) {
    for (const auto& row : rows) {
        // Makes sure that the item is owned before the second loop changes it.
        const GoodsRecord* item = account.owned(row.onlyID);
        if (!item) return notSold;
        const int code = price(account, 0, item->typeID, item->frameID, row.currency, row.days, 1, cost);
        if (code != bought) return code;
    }
    if (!world.pay(account, cost)) return tooPoor;
    for (const auto& row : rows) {
        GoodsRecord& item = account.goods[row.onlyID];
        item.stutas = running;
        item.termofvalidity = row.days;
        // A running item gains days on top of what is left: 2 left and 7 bought make 9. A lapsed
        // one counts from now. An item named in two rows is paid for twice and gains both terms.
        item.expiration = std::max(item.expiration, static_cast<int>(world.now())) + row.days * secondsOfDay;
        goods.push_back(item);
    }
    return bought;
}

}  // namespace solvane::standin
