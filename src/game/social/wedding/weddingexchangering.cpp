#include "game/social/wedding/weddingexchangering.h"

#include "game/data/goodslist.h"
#include "game/data/shopdatalist.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/shell/lang.h"
#include "game/ui/request.h"
#include "game/ui/texttip.h"

namespace solvane {
namespace {

// The one exchange under way. It outlasts the wedding hall: a late reply must still take the old ring and the roses.
struct RingRequest : Request {};

void tellMissing(int typeID, int frameID) {
    const std::string name = ShopDataList::instance().getSingleData(typeID, frameID)->name;
    TextTip::instance().show(LangManager::replace("exchangeRingTip2", name));
}

void book(const fromGame::RingExchanged& reply, int ringGiven, int roses) {
    if (reply.isSuccess != 1) return TextTip::instance().showByLang("exchangeRingTip1");
    TextTip::instance().showByLang("exchangeRingTip0");
    GoodsList::instance().removeGoodsByOnlyID(ringGiven);
    GoodsList::instance().reduceConsumeGoods(WeddingGoods::flower, WeddingGoods::rose, roses);
}

}  // namespace

WeddingExchangeRing::WeddingExchangeRing(const Group& panel) {
    for (std::size_t i = 0; i < std::size(WeddingGoods::exchanges); ++i) {
        if (auto* row = panel.find<Group>("exchange" + std::to_string(i)))
            rows_.push_back(make<ExchangeLayout>(*row, WeddingGoods::exchanges[i]));
    }
}

ExchangeLayout::ExchangeLayout(Group& row, const WeddingGoods::Exchange& terms)
    : EasyFunctions(Ref<Group>(&row)), terms_(terms) {
    showGoods("smallRing", WeddingGoods::ring, terms.given);
    showGoods("rose", WeddingGoods::flower, WeddingGoods::rose);
    showGoods("goodsBox", WeddingGoods::ring, terms.had);
    setText("roseNum", "x" + std::to_string(terms.roses));
    if (Node* number = part("roseNum")) content().add(number)->setTouchable(false);  // over the rose
    onTap("rewardBtn", this, &ExchangeLayout::exchange);
}

void ExchangeLayout::showGoods(std::string_view place, int typeID, int frameID) {
    const Ref<ShopData> entry = ShopDataList::instance().getSingleData(typeID, frameID);
    content().add(make<GoodsDetailView>(boxOf(part(place)), entry))->addEvent();
}

void ExchangeLayout::exchange() {
    RingRequest& request = Client::of<RingRequest>();
    if (request.running()) return;
    const GoodsList& bag = GoodsList::instance();
    const GoodsList::Item ring = bag.getGoodsById(WeddingGoods::ring, terms_.given);
    if (!ring) return tellMissing(WeddingGoods::ring, terms_.given);
    const GoodsList::Heaps roses = bag.getConsumeGoods(WeddingGoods::flower, WeddingGoods::rose);
    if (roses.total < terms_.roses) return tellMissing(WeddingGoods::flower, WeddingGoods::rose);

    std::vector<int> heaps;
    for (const auto& heap : roses.heaps) heaps.push_back(heap.onlyID);
    const auto answered = [given = ring->onlyID, count = terms_.roses](const fromGame::RingExchanged& reply) {
        book(reply, given, count);
    };
    GameServer::instance().weddingExchangeRing(
        ring->onlyID, heaps, request.begin<fromGame::RingExchanged>({&GoodsList::instance(), answered}));
}

}  // namespace solvane
