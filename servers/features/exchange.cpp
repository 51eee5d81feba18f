/*
 * Trades goods that the player names for those of an offer in the table. pays checks the whole
 * request and changes nothing; exchange takes and gives only after it has agreed.
 */
#include "exchange.h"

#include <algorithm>

#include "platform/base/numbers.h"
#include "rentals.h"

namespace solvane::standin {

ExchangeRules::ExchangeRules(Stage& stage) : Feature(stage) {
    for (const TableRow& row : world.table("tables/exchange.tsv")) {
        Offer offer{itemsIn(row.at("gives")).at(0), toInt(row.at("days")), itemsIn(row.at("needs"))};
        offer.gives.bound = row.at("bound") == "1";
        offers_[toInt(row.at("offer"))] = offer;
    }
    onGame(&ExchangeRules::exchange);
}

bool ExchangeRules::pays(const Account& account, const toGame::Exchange& asked, const Offer& offer) const {
    // Needs add and given goods subtract, and each kind must end at zero: 3 needed against 2 and 1
    // given fits. Too many, too few or a kind not asked for is refused.
    std::map<std::pair<int, int>, std::int64_t> missing;  // by kind
    std::map<int, std::int64_t> taken;                    // by onlyID
    for (const ItemCount& need : offer.needs) missing[{need.typeID, need.frameID}] += need.count;
    for (const auto& [onlyID, count] : asked.given) {
        const GoodsRecord* item = account.carried(onlyID);
        if (!item || other<RentalRules>().isRentedCopy(onlyID) || count <= 0) return false;
        // An id may be named twice, so the sum is held against the heap: 2 and 2 out of 3 fails.
        if ((taken[onlyID] += count) > item->amount) return false;
        missing[{item->typeID, item->frameID}] -= count;
    }
    return std::ranges::all_of(missing, [](const auto& kind) { return kind.second == 0; });
}

void ExchangeRules::exchange(Link& link, const toGame::Exchange& asked) {
    Account& account = *link.who;
    const auto offer = offers_.find(asked.propid);
    if (offer == offers_.end() || !pays(account, asked, offer->second)) return link.send(fromGame::Exchange{});
    for (const auto& [onlyID, count] : asked.given) world.take(account, onlyID, count);
    link.send(fromGame::Exchange{0, 1, world.give(account, offer->second.gives, offer->second.days)});
}

}  // namespace solvane::standin
