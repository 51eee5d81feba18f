/*
 * Brings the bag, the currencies and the mission reports in line with what the game server has
 * answered, without reading the whole bag again after each deal. New records come from the reply
 * and go in through GoodsList; stones, given heaps and many fees are known from the request only
 * and are taken off from there. Where the outcome can't be told from the two, Holding::goods or
 * Holding::membership is marked stale in PendingChanges. Frames, prices and old levels are read
 * before the items or offers they hang on are removed or rewritten, and that order has to stay.
 */
#include "game/net/goodsbooks.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/currency.h"
#include "game/data/forging.h"
#include "game/data/pendingchanges.h"
#include "game/data/shopdatalist.h"
#include "game/data/uniontables.h"
#include "game/data/weddinggoods.h"
#include "game/net/gameserver.h"
#include "game/shell/missionreport.h"

namespace solvane {

namespace {

GoodsList& bag() { return GoodsList::instance(); }

// The item of the bag, to be written into.
GoodsList::Item change(int onlyID) {
    // Callers write through the returned item, past the list's own methods, so the change has to
    // be marked here.
    bag().markChanged();
    return bag().getGoodsByOnlyID(onlyID);
}

void takeAll(const auto& heaps) {
    for (const auto& [onlyID, count] : heaps) {
        // A count of 0 must not get through: it is what bookNews passes to removeGoodsByOnlyID for
        // a heap with nothing left.
        if (count > 0) bag().removeGoodsByOnlyID(onlyID, count);
    }
}

// Not every server names them in its answer, too.
void receive(const std::vector<GoodsRecord>& goods) {
    if (goods.empty()) PendingChanges::instance().markStale(Holding::goods);
    bag().addGoodsByAry(goods);
}

void pay(const Cost& cost) {
    Currency::spend(Currency::contribution, cost.contribute);  // first: only the others signal their change
    Currency::spend(Currency::gold, cost.gameGold);
    Currency::spend(Currency::paidCoin, cost.kestuCoin);
}

}  // namespace

// Whether the cost of a request under way is off what is told meanwhile, or a piece without an amount is gone, only the
// whole bag tells. Until it has been read anew, only what is more is shown.
void bookNews(const GoodsRecord& item) {
    constexpr int lastPlaceInBag = 1;
    const GoodsList::Item held = bag().getGoodsByOnlyID(item.onlyID);
    const bool isHeap = ShopDataList::instance().getSingleData(item.typeID, item.frameID)->isconsum != 0;
    const bool mayHoldCost = held->onlyID != 0 && (isHeap || item.position > lastPlaceInBag) &&
                             PendingChanges::instance().isUnderWay(Holding::goods);
    const bool mayBeGone = !isHeap && item.amount <= 0;
    // With 5 of a heap held and a request under way, news of 3 marks the bag stale and stops
    // there, as the missing 2 may be the cost that the answer is yet to book. News of 8 marks it
    // stale, too, but is shown at once.
    if (mayHoldCost || mayBeGone) {
        PendingChanges::instance().markStale(Holding::goods);
        if (item.amount <= held->amount) return;
    }
    item.amount > 0 ? void(bag().addGoodsByStr(item)) : void(bag().removeGoodsByOnlyID(item.onlyID, 0));
}

void bookPurchase(const toGame::Buy& asked, const fromGame::Buy& reply) {
    constexpr int byCart = 1;
    receive(reply.goodsAry);
    pay(reply.money);
    // A purchase by cart is received and paid like the others, but reports no mission.
    if (asked.type == byCart) return;
    if (reply.money.gameGold != 0) MissionReport::instance().report(MissionReport::boughtWithGold);
    if (reply.money.kestuCoin != 0) MissionReport::instance().report(MissionReport::boughtWithCoins, 1);
}

bool bookSale(const toGame::SellGoods& asked, const fromGame::SellGoods& reply) {
    if (reply.money <= 0 || bag().getGoodsByOnlyID(reply.onlyID)->onlyID == 0) return false;
    // A request with a count of 0 still takes one piece.
    bag().removeGoodsByOnlyID(reply.onlyID, std::max(asked.count, 1));
    AccountData::instance().setGameGold(AccountData::instance().gameGold() + reply.money);
    return true;
}

void bookWearing(const toGame::WearGoods& asked, const fromGame::WearGoods& reply) {
    if (reply.onlyID == 0) return bag().takeOffGoodsById(asked.position);
    bag().wearGoods(asked.position, reply.goods);
}

void bookRenewal(const fromGame::Renew& reply) {
    receive(reply.goodsAry);
    pay(reply.money);
    wearRenewed();
}

void wearRenewed() {
    // Walks a copy, so that inBodyExpiration itself may change meanwhile. Each item is looked up
    // anew, since a renewal has just put its new record into the bag; one whose stutas is still 0
    // is passed over.
    for (const GoodsList::Item& expired : GoodsList::Items(bag().inBodyExpiration)) {
        const GoodsList::Item item = bag().getGoodsByOnlyID(expired->onlyID);
        if (item->stutas == 0 || !bag().isBodyExpiration(item->onlyID)) continue;
        const std::string slot(item->getPosName());
        if (!bag().getGoodsByPosName(slot)) GameServer::instance().setMemBody(slot, true, item->onlyID);
    }
}

// The prize comes last: its record is the whole heap, also where that is one of those given.
void bookExchange(const toGame::Exchange& asked, const fromGame::Exchange& reply) {
    takeAll(asked.given);
    bag().addGoodsByStr(reply.goods);
}

// The roses leave their heaps in the order in which these were named.
void bookRing(const toGame::ExchangeRing& asked, const fromGame::RingExchanged& reply) {
    // Read while the ring is still in the bag, as its frame decides how many roses are due. A
    // frame without terms costs no roses, but the ring goes all the same.
    const int ring = bag().getGoodsByOnlyID(asked.onlyID)->frameID;
    const auto* terms = std::ranges::find(WeddingGoods::exchanges, ring, &WeddingGoods::Exchange::given);
    int roses = terms == std::end(WeddingGoods::exchanges) ? 0 : terms->roses;
    for (int heap : asked.roses) {
        // With 10 roses due and heaps of 6 and 8, the first gives 6, the second 4, and further
        // heaps nothing.
        const int taken = std::min(roses, bag().getGoodsByOnlyID(heap)->amount);
        if (taken > 0) bag().removeGoodsByOnlyID(heap, taken);
        roses -= taken;
    }
    bag().removeGoodsByOnlyID(asked.onlyID);
    bag().addGoodsByStr(reply.goods);
}

// ---- the forge

void bookStrengthening(const toGame::Strengthen& asked, const fromGame::Strengthen& reply) {
    const GoodsList::Item item = change(reply.onlyID);
    // Kept as a number, because the item is rewritten in place below and the mission counts only a
    // level that has risen.
    const int before = item->strengthenNum;
    // A negative value would turn into a huge one when cast to unsigned.
    item->strengthenExp = static_cast<unsigned>(std::max(reply.exp, 0));
    item->resolveSynthesis(reply.synthesis);
    takeAll(asked.stones);
    if (item->strengthenNum > before) {
        MissionReport::instance().report(MissionReport::strengthened, 0, 0, item->strengthenNum);
    }
}

void bookTransfer(const toGame::Transfer& asked, const fromGame::Transfer& reply) {
    // The stones are gone even if the transfer has failed, so they are taken before done() is
    // asked.
    takeAll(asked.stones);
    if (!reply.done()) return;
    change(reply.fromOnlyID)->resolveSynthesis(reply.fromSynthesis);
    const GoodsList::Item target = change(reply.toOnlyID);
    target->resolveSynthesis(reply.toSynthesis);
    // Stones or paid coins: the coins are spent only when the request named no stone.
    if (asked.stones.empty()) Currency::spend(Currency::paidCoin, target->getShiftKestuCoin());
}

void bookSynthesis(const toGame::Synthesis& asked, const fromGame::Synthesis& reply) {
    // The price depends on the stone's frame, which has to be read before the stone is removed.
    // Without a price for that frame and currency nothing is spent.
    const int stoneFrame = bag().getGoodsByOnlyID(asked.stoneOnlyID)->frameID;
    change(reply.goodArr.onlyID)->resolveSynthesis(reply.goodArr.synthesisLevel);
    bag().removeGoodsByOnlyID(asked.stoneOnlyID);
    Currency::spend(asked.pay, Forging::synthesisPrice(stoneFrame, asked.pay).value_or(0));
}

void bookAddition(const toGame::Addition& asked, const fromGame::Addition& reply) {
    change(reply.goodArr.onlyID)->resolveAttribute(reply.goodArr.attribute);
    bag().removeGoodsByOnlyID(asked.stoneOnlyID);
    Currency::spend(asked.pay, Forging::additionPrice(asked.pay));
}

// ---- the union's warehouse

void bookStorage(const fromGame::MoveToStorage& reply) { bag().addGoodsByStr(reply.goods); }

void bookOffer(const toGame::OfferForRent& asked, const fromGame::OfferForRent& reply) {
    const auto term = std::ranges::find(RentTerm::all, asked.period, &RentTerm::minutes);
    // The reply doesn't tell the fee, so it is found by the period asked for; an unknown period
    // spends nothing here.
    if (term != RentTerm::all.end()) Currency::spend(Currency::contribution, term->fee);
    bag().addGoodsByStr(reply.goods);
}

void bookWithdrawal(const fromGame::WithdrawOffer& reply) {
    bag().modifyRentArr(reply.goods.onlyID);
    bag().addGoodsByStr(reply.goods);
    bag().deleteItemFromMyRentalList(reply.goods.onlyID, false);
    bag().deleteItemFromeStorageList(reply.goods.onlyID);
}

void bookRental(const toGame::RentGoods& asked, const fromGame::RentGoods& reply) {
    if (!GoodsData::isRentFromOther(reply.onlyID)) bag().rentArr.push_back(reply.onlyID);
    if (bag().getGoodsByOnlyID(reply.onlyID)->onlyID == 0) PendingChanges::instance().markStale(Holding::goods);
    const GoodsList::Items& offers = bag().unionStorageList;
    const auto offer = std::ranges::find(offers, asked.onlyID, &GoodsData::onlyID);
    if (offer == offers.end())
        return PendingChanges::instance().markStale(Holding::membership);  // its price isn't known
    // The offer is an iterator into unionStorageList, so its price has to be read before the entry
    // is deleted. The offer is found by the number asked for, the bag and rentArr use the one in
    // the reply.
    Currency::spend(Currency::contribution, (*offer)->rental_price);
    bag().deleteItemFromeStorageList(asked.onlyID);
}

}  // namespace solvane
