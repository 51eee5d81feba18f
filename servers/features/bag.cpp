/*
 * Answers what players ask about their goods, and marks goods whose time is up. Requests work on
 * link.who; items change hands through the world (wear, take, grant), while gold and energy are
 * set on the account directly. Wear and sell begin their reply as a refusal and fill it in only
 * once the world has agreed, so the client gets an answer either way.
 */
#include "bag.h"

#include <algorithm>

#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "platform/base/text.h"
#include "rentals.h"
#include "servers/goodsplace.h"

namespace solvane::standin {

constexpr std::size_t goodsInAFrame = 60;  // a frame holds 16 KB
constexpr int refused = 1;

// Energy of the potions.
static int energyIn(int frameID) { return frameID == 1011 ? 10 : frameID == 1021 ? 20 : 40; }

BagRules::BagRules(Stage& stage) : Feature(stage) {
    onGame(&BagRules::allGoods);
    onGame(&BagRules::bodyGoods);
    onGame(&BagRules::wear);
    onGame(&BagRules::sell);
    onGame(&BagRules::use);
    // Goods passed to this callback go to the player at once; for one who is offline push finds no
    // link, and nothing is sent.
    world.arrived = [this](Account& account, const std::vector<GoodsRecord>& goods) {
        push(account, fromGame::BagUpdate{0, goods});
    };
}

void BagRules::tick() {
    const std::int64_t now = world.now();
    for (Account* player : world.players()) {
        for (auto& [onlyID, goods] : player->goods) {
            // Goods with a termofvalidity of 0 don't run out. Only running ones change, and this
            // goes for players who are offline, too.
            if (goods.stutas == running && goods.termofvalidity > 0 && goods.expiration <= now) goods.stutas = expired;
        }
    }
}

void BagRules::allGoods(Link& link, const toGame::AllGoods&) {
    fromGame::AllGoods part{link.uid(), fromGame::AllGoods::more, {}};
    // 130 goods go out as 60 and 60 marked more, then 10 marked last. With exactly 60, or none at
    // all, the last part is empty, but it is still sent to close the list.
    for (const auto& [onlyID, goods] : link.who->goods) {
        part.list.push_back(goods);
        if (part.list.size() < goodsInAFrame) continue;
        link.send(part);
        part.list.clear();
    }
    part.status = fromGame::AllGoods::last;
    link.send(part);
}

void BagRules::bodyGoods(Link& link, const toGame::BodyGoods&) {
    fromGame::BodyGoods body{link.uid()};
    for (const auto& [slot, onlyID] : link.who->worn) {
        // Slot names can hold capitals, as weddingRing does, so they are lowered before the
        // search. The place found in bodySlots is also the index in the reply.
        auto at = std::find(bodySlots.begin(), bodySlots.end(), lowerCase(slot));
        if (at != bodySlots.end()) body.worn[at - bodySlots.begin()] = onlyID;
    }
    link.send(body);
}

void BagRules::wear(Link& link, const toGame::WearGoods& asked) {
    fromGame::WearGoods reply{link.uid(), refused};
    // Expired items are taken off by the names of BodyGoods.
    const std::string slot = asked.position == "weddingring" ? "weddingRing" : asked.position;
    // An onlyID of 0 means taking off. The reply repeats the position as the client spelt it, not
    // the corrected slot.
    if (world.wear(*link.who, slot, asked.wear != 0 ? asked.onlyID : 0)) {
        reply.result = 0;
        reply.position = asked.position;
        if (asked.wear != 0) {
            reply.onlyID = asked.onlyID;
            reply.goods = link.who->goods.at(asked.onlyID);
            world.did(*link.who, {Deed::itemWorn, reply.goods.typeID, reply.goods.frameID});
        }
    }
    link.send(reply);
}

void BagRules::sell(Link& link, const toGame::SellGoods& asked) {
    Account& owner = *link.who;
    fromGame::SellGoods reply{link.uid(), refused, asked.onlyID, asked.count, 0};
    const GoodsRecord* item = owner.carried(asked.onlyID);
    if (item && asked.count > 0 && !other<RentalRules>().isRentedCopy(asked.onlyID)) {
        // The quality is read before take, because afterwards the record that item points to may
        // be gone.
        const int quality = ShopDataList::instance().getSingleData(item->typeID, item->frameID)->quality;
        if (world.take(owner, asked.onlyID, asked.count)) {
            reply.flag = 0;
            reply.money = ShopData::getSellPrice(quality) * asked.count;
            owner.gold += reply.money;
        }
    }
    link.send(reply);
}

void BagRules::use(Link& link, const toGame::UseGoods& asked) {
    Account& owner = *link.who;
    fromGame::UseGoods reply{.uid = link.uid()};
    const GoodsRecord* carried = owner.carried(asked.onlyID);
    if (!carried) return link.send(reply);
    // A copy, since grant and take below may change the goods that carried points into.
    const GoodsRecord item = *carried;
    if (ShopDataList::instance().getSingleData(item.typeID, item.frameID)->lowerlevel > owner.level())
        return link.send(reply);
    const bool isTicket = item.typeID == 34 && item.frameID == 1091;  // of an automatic fight: only handed in
    // Rewards of items are looked up as "type/frame", for example "34/1091".
    Reward held = world.reward(std::to_string(item.typeID) + '/' + std::to_string(item.frameID));
    if (item.typeID == 26) {
        owner.gold += held.gold;
        reply.rest = writeBody(fromGame::GoldUsed{held.gold});
    } else if (item.typeID == 25) {
        for (ItemCount& content : held.goods) content.bound = true;
        reply.rest = writeBody(fromGame::PackUsed{world.grant(owner, held)});
    } else if (item.typeID == 42) {
        reply.value = owner.energy + energyIn(item.frameID);
        owner.energy = std::min(mostEnergy, reply.value);
    } else if (!isTicket) {
        // Goods of any other type can't be used: this leaves before take, so they stay in the bag.
        return link.send(reply);
    }
    world.take(owner, asked.onlyID);
    if (!isTicket) world.did(owner, {Deed::itemUsed, item.typeID, item.frameID});
    // Here 1 means success, whereas in the reply to sell it is a flag of 0.
    reply.flag = 1;
    reply.onlyID = asked.onlyID;
    link.send(reply);
}

}  // namespace solvane::standin
