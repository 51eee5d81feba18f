/*
 * Turns orders from the buy dialog or the cart into one purchase at a time. Both ways meet in
 * purchase(), which checks balances and message size before it lets purchase_ send the request;
 * the outcome reaches decided(), which tells the listeners and then whoever asked. The cart holds
 * its own copies of catalogue entries, and its changes end in cartChanged(), so that screens can
 * follow it. Orders carry no price: it is looked up from the entry's first offer whenever it is
 * needed.
 */
#include "game/items/shop/shopmanager.h"

#include <algorithm>
#include <map>

#include "game/data/shopdatalist.h"
#include "game/gateway/wallet.h"
#include "game/items/shop/shopbuydlg.h"
#include "game/net/gameserver.h"
#include "game/ui/texttip.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

bool sameKind(const ShopData& a, const ShopData& b) { return a.typeID == b.typeID && a.frameID == b.frameID; }

// A heap goes in one row, anything else piece by piece.
std::vector<toGame::Buy::Row> rowsOf(const std::vector<Order>& orders) {
    // Five pieces of a heap give inRow 5 and one row; five of anything else give inRow 1 and five
    // rows. The count must be at least 1, since for a heap it is also the divisor.
    std::vector<toGame::Buy::Row> rows;
    for (const auto& [entry, currency, count] : orders) {
        const int days = offerOf(*entry, currency).value_or(Offer{}).days, inRow = entry->isconsum ? count : 1;
        rows.insert(rows.end(), static_cast<std::size_t>(count / inRow),
                    {currency, entry->typeID, entry->frameID, days, inRow, ""});
    }
    return rows;
}

std::int64_t costOf(const Order& order) {
    // The price is widened before the multiplication: 3,000,000 times 999 is 2,997,000,000, too
    // much for a 32-bit int.
    return std::int64_t{offerOf(*order.entry, order.currency).value_or(Offer{}).price} * order.count;
}

using Amounts = std::map<int, std::int64_t>;  // by currency

// Orders in one currency are added up before any check: with a balance of 600, costs of 300 and
// 500 would each pass alone, but their sum of 800 doesn't.
Amounts totalsOf(const std::vector<Order>& orders) {
    Amounts totals;
    for (const Order& order : orders) totals[order.currency] += costOf(order);
    return totals;
}

// The first currency of which the player has too little.
std::optional<int> shortOf(const std::vector<Order>& orders) {
    // The map is sorted, so if several currencies fall short the one with the lowest number is
    // reported.
    for (const auto& [currency, total] : totalsOf(orders)) {
        if (Currency::balance(currency) < total) return currency;
    }
    return std::nullopt;
}

// Adds up the balances of the currencies these orders use, each once, however many orders share
// it. It reads them afresh on every call, so two calls can be compared to see whether money has
// gone.
std::int64_t purseFor(const std::vector<Order>& orders) {
    std::int64_t held = 0;
    for (const auto& [currency, total] : totalsOf(orders)) held += Currency::balance(currency);
    return held;
}

// The order refers to the cart's own entry, not to a copy; takeOutOfCart() relies on this when it
// lowers the amount.
Order orderOf(const Ref<ShopData>& inCart) { return {inCart, inCart->buyTypeInCar, inCart->amount + 1}; }

}  // namespace

std::optional<Offer> offerOf(const ShopData& entry, int currency) {
    const std::vector<Offer> offers = entry.getPrice(currency);
    return offers.empty() ? std::nullopt : std::optional(offers.front());
}

std::string priceText(const ShopData& entry, int currency) {
    const std::optional<Offer> offer = offerOf(entry, currency);
    return offer ? std::to_string(offer->price) : "";
}

bool canPay(const Order& order) { return !shortOf({order}); }

// ---- the buy dialog

void ShopManager::showBuyDlgByData(const Ref<ShopData>& entry, Callback<> bought) {
    Screen* screen = Navigator::instance().activeScreen();
    // Without an active screen no dialog opens and `bought` is not called.
    if (!screen) return;
    auto* dialog = screen->add(make<ShopBuyDlg>(entry));
    if (bought) dialog->buySignal.add(std::move(bought));
}

void ShopManager::showBuyDlgByTypeID(int typeID, int frameID, Callback<> bought) {
    showBuyDlgByData(ShopDataList::instance().getSingleData(typeID, frameID), std::move(bought));
}

// ---- the cart

void ShopManager::intoShoppingCart(const ShopData& entry, int currency) {
    if (!offerOf(entry, currency)) return;
    // The search goes by kind alone, so a heap begun in one currency also takes pieces added under
    // another.
    auto heap = std::find_if(cart_.begin(), cart_.end(), [&](const auto& other) { return sameKind(*other, entry); });
    if (entry.isconsum == 1 && heap != cart_.end()) {
        ++(*heap)->amount;
    } else {
        // The cart needs its own copy, because currency and amount are written into the entry and
        // must not show up in the catalogue.
        cart_.push_back(make<ShopData>());
        cart_.back()->copyShopData(entry);
        cart_.back()->buyTypeInCar = currency;
    }
    cartChanged();
}

// Removes the whole entry: a heap of five goes at once. New entries are added at the back, so the
// first match from the front is the oldest.
void ShopManager::deleteItem(const ShopData& entry) {
    auto oldest = std::find_if(cart_.begin(), cart_.end(), [&](const auto& other) {
        return sameKind(*other, entry) && other->buyTypeInCar == entry.buyTypeInCar;
    });
    if (oldest == cart_.end()) return;
    cart_.erase(oldest);
    cartChanged();
}

void ShopManager::clearShoppingCart() {
    cart_.clear();
    cartChanged();
}

std::int64_t ShopManager::calculateTotalPrice(int currency) const {
    std::int64_t total = 0;
    for (const Ref<ShopData>& entry : cart_) {
        if (entry->buyTypeInCar == currency) total += costOf(orderOf(entry));
    }
    return total;
}

// What has been put in since the request stays.
void ShopManager::takeOutOfCart(const std::vector<Order>& bought) {
    // A heap of 3 has amount 2; buying all 3 leaves -1 and the entry goes. If one more was added
    // during the wait, amount is 3, and 3 - 3 = 0 keeps that one piece. An entry deleted meanwhile
    // is still held by its order, so lowering it does no harm.
    for (const Order& order : bought) order.entry->amount -= order.count;
    std::erase_if(cart_, [](const auto& entry) { return entry->amount < 0; });
    cartChanged();
}

void ShopManager::cartChanged() { signal.dispatch(static_cast<int>(cart_.size())); }

// ---- buying

void ShopManager::buy(const Order& order, Callback<bool> done) {
    // The VIP mark is tested first and decides even when the order is paid in contribution.
    const Kind kind = order.entry->vipGood ? vip : order.currency == Currency::contribution ? cartOrUnion : ordinary;
    purchase(kind, {order}, std::move(done));
}

void ShopManager::buyCart(Callback<bool> done) {
    if (cart_.empty()) return;
    std::vector<Order> orders;
    std::transform(cart_.begin(), cart_.end(), std::back_inserter(orders), orderOf);
    // The orders are captured by value as a snapshot of the request, since the cart can change
    // before the answer comes.
    purchase(cartOrUnion, orders, {this, [this, orders, done](bool bought) {
                                       if (bought) takeOutOfCart(orders);
                                       done(bought);
                                   }});
}

void ShopManager::purchase(Kind kind, const std::vector<Order>& orders, Callback<bool> done) {
    // This return doesn't call `done`; the two refusals below do, with false.
    if (purchase_.isAwaited()) return;
    if (const std::optional<int> currency = shortOf(orders)) {
        Wallet::offerMore(*currency);
        return done(false);
    }
    const std::vector<toGame::Buy::Row> rows = rowsOf(orders);
    // The message is written once as a trial, so that one too large is refused before payment
    // begins.
    if (writeFrame(toGame::Buy::id, writeBody(toGame::Buy{0, kind, rows})).empty()) {  // more than a frame holds
        TextTip::instance().showByLang("shop_fail");
        return done(false);
    }
    auto answered = [this, kind](const fromGame::Buy& reply) {
        const bool bought = reply.ret == 0;
        if (!bought) TextTip::instance().showByLang(kind == vip ? "noVipCannotBuy" : "shop_fail");
        purchase_.answered(bought);
    };
    purchase_.pay([orders] { return purseFor(orders); },
                  [&] {
                      // Replaces done_ only as the request goes out. The lambda captures locals by
                      // reference and moves `done`, so it must run at most once and before
                      // purchase() returns.
                      done_ = std::move(done);
                      GameServer::instance().buy(kind, rows, purchase_.reply<fromGame::Buy>({this, answered}));
                  });
}

// Listeners hear of the purchase before the one who asked. The shop's guide depends on this: it
// ends on buySignal, so the dialog's closing afterwards no longer counts as giving up.
void ShopManager::decided(bool isBought) {
    if (isBought) {
        buySignal.dispatch();
        TextTip::instance().showByLang("shop_success");
    }
    done_(isBought);
}

}  // namespace solvane
