/*
 * Picks the records of the bag that pay for an offer and sends them to the server. choose serves
 * the needs in turn from the heaps that ownHeaps has sorted by worth, the least first; treasuresIn
 * uses the same worth to name what the player would miss. The caller passes the result of choose
 * on to send, and running tells whether a request is still open.
 */
#include "game/progress/exchange/trade.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "game/data/goodslist.h"
#include "game/net/gameserver.h"
#include "game/shell/application.h"
#include "game/ui/request.h"
#include "game/ui/texttip.h"
#include "platform/base/text.h"
#include "platform/client.h"

namespace solvane {

namespace {

struct TradeRequest : Request {};

// What the player would miss of a piece, the most first.
auto worth(const GoodsData& item) {
    // Tuples compare from the left, so a worn piece at +0 ranks above one at +9 that isn't worn.
    return std::tuple(item.place == 1, item.strengthenNum, item.max_synthesis(), item.strengthenExp);
}

std::vector<GoodsList::Heaps::Heap> ownHeaps(int typeID, int frameID) {
    const GoodsList& bag = GoodsList::instance();
    auto heaps = bag.getConsumeGoods(typeID, frameID).heaps;
    std::erase_if(heaps, [](const auto& heap) { return GoodsData::isRentFromOther(heap.onlyID); });
    // The sort is stable: heaps of equal worth and equal sum stay in the order the bag gave.
    std::ranges::stable_sort(heaps, {}, [&bag](const auto& heap) {
        const GoodsList::Item item = bag.getGoodsByOnlyID(heap.onlyID);
        return std::pair(worth(*item), item->attack + item->defense + item->nimble + item->lucky);
    });
    return heaps;
}

}  // namespace

std::optional<Trade::Given> Trade::choose(const std::vector<ExchangeNeedItem>& needs) {
    Given given;
    std::map<int, int> taken;  // by onlyID: two needs may be of one kind
    for (const ExchangeNeedItem& need : needs) {
        int missing = need.quantity;
        for (const auto& [onlyID, amount] : ownHeaps(need.pcate, need.pframe)) {
            // With a heap of 4 and needs of 3 and 2 for one kind, the first takes 3; the second
            // finds 1 left and goes on to the next heap.
            const int count = std::min(missing, amount - taken[onlyID]);
            if (count <= 0) continue;
            given.push_back({onlyID, count});
            taken[onlyID] += count;
            missing -= count;
        }
        // One unmet need voids the whole choice, whatever was already gathered in given.
        if (missing > 0) return std::nullopt;
    }
    return given;
}

std::string Trade::treasuresIn(const Given& given) {
    std::vector<std::string> names;
    for (const auto& row : given) {
        const GoodsList::Item item = GoodsList::instance().getGoodsByOnlyID(row.onlyID);
        // A default piece is the measure: what differs from it in worth counts as a treasure.
        if (worth(*item) == worth({})) continue;
        const std::string level = item->strengthenNum > 0 ? " +" + std::to_string(item->strengthenNum) : "";
        names.push_back(item->name + level);
    }
    return join(names, ", ");
}

bool Trade::running() { return Client::of<TradeRequest>().running(); }

void Trade::send(int propid, Given given, Callback<> ended) {
    TradeRequest& request = Client::of<TradeRequest>();
    // Bound to the application, not to a screen, so the result is told even if the screen has
    // closed. A reply runs `ended` from here; begin gets it as well, for when no reply comes.
    auto answered = [ended](const fromGame::Exchange& reply) {
        TextTip::instance().showByLang(reply.ret != 0 ? "excg_success" : "excg_refused");
        ended();
    };
    GameServer::instance().exchangePropMessage(
        propid, std::move(given), request.begin<fromGame::Exchange>({&Application::instance(), answered}, ended));
}

}  // namespace solvane
