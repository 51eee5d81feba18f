/*
 * Fills one row with the ring to give, the roses and the ring to be had, and offers the exchange
 * when its button is tapped. The bag is checked first, so that a missing ring or too few roses are
 * named in a tip and no request goes out. The answer comes through WeddingManager's wait, which
 * also blocks further taps.
 */
#include "game/social/wedding/weddingexchangering.h"

#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/shell/lang.h"
#include "game/social/wedding/weddingmanager.h"
#include "game/ui/texttip.h"

namespace solvane {
namespace {

void tellMissing(int typeID, int frameID) {
    const std::string name = ShopDataList::instance().getSingleData(typeID, frameID)->name;
    TextTip::instance().show(LangManager::replace("exchangeRingTip2", name));
}

}  // namespace

ExchangeLayout::ExchangeLayout(Group& row, const WeddingGoods::Exchange& terms)
    : EasyFunctions(Ref<Group>(&row)), terms_(terms) {
    showGoods("smallRing", WeddingGoods::ring, terms.given);
    showGoods("rose", WeddingGoods::flower, WeddingGoods::rose);
    showGoods("goodsBox", WeddingGoods::ring, terms.had);
    setText("roseNum", "x" + std::to_string(terms.roses));
    // Added after the goods views, so it lies above them; untouchable, so that a tap reaches the
    // rose beneath.
    if (Node* number = part("roseNum")) content().add(number)->setTouchable(false);  // over the rose
    onTap("rewardBtn", this, &ExchangeLayout::exchange);
}

void ExchangeLayout::showGoods(std::string_view place, int typeID, int frameID) {
    const Ref<ShopData> entry = ShopDataList::instance().getSingleData(typeID, frameID);
    content().add(make<GoodsDetailView>(boxOf(part(place)), entry))->addEvent();
}

void ExchangeLayout::exchange() {
    WeddingManager& weddings = WeddingManager::instance();
    // Until the answer comes the bag may still hold what was offered, and a second tap would offer
    // it again.
    if (weddings.isWaiting()) return;
    const GoodsList& bag = GoodsList::instance();
    const GoodsList::Item ring = bag.getGoodsById(WeddingGoods::ring, terms_.given);
    if (!ring) return tellMissing(WeddingGoods::ring, terms_.given);
    const GoodsList::Heaps roses = bag.getConsumeGoods(WeddingGoods::flower, WeddingGoods::rose);
    if (roses.total < terms_.roses) return tellMissing(WeddingGoods::flower, WeddingGoods::rose);

    std::vector<int> heaps;
    // All heaps of roses are named, not just enough of them to cover the terms.
    for (const auto& heap : roses.heaps) heaps.push_back(heap.onlyID);
    const auto tell = [](const fromGame::RingExchanged& reply) {
        // Only 1 is a success; all other values show the tip of failure. The manager owns this
        // callback, so it doesn't depend on the row.
        TextTip::instance().showByLang(reply.isSuccess == 1 ? "exchangeRingTip0" : "exchangeRingTip1");
    };
    GameServer::instance().weddingExchangeRing(ring->onlyID, heaps,
                                               weddings.awaitReply<fromGame::RingExchanged>({&weddings, tell}));
}

}  // namespace solvane
