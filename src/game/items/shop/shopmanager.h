// All buying goes through here: the shop's cart, the buy dialog for any feature, and the one purchase under way.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/data/currency.h"
#include "game/data/shopdata.h"
#include "game/ui/paidstep.h"
#include "platform/base/signal.h"
#include "platform/client.h"

namespace solvane {

// What shops offer of an entry in a currency: its first price row there.
std::optional<Offer> offerOf(const ShopData& entry, int currency);
std::string priceText(const ShopData& entry, int currency);  // "" without an offer

// So many of an entry, in a currency in which it has an offer.
struct Order {
    Ref<ShopData> entry;
    int currency = 0, count = 1;
};
bool canPay(const Order& order);

class ShopManager : public Owner {
  public:
    static ShopManager& instance() { return Client::of<ShopManager>(); }

    // ---- the buy dialog, over the active screen. `bought` follows a purchase, when bag and balances have changed.
    void showBuyDlgByData(const Ref<ShopData>& entry, Callback<> bought = {});
    void showBuyDlgByTypeID(int typeID, int frameID, Callback<> bought = {});
    Signal<> buySignal;    // after every purchase
    Signal<> closeSignal;  // a buy dialog has closed

    // ---- the cart. An entry stands for `amount` + 1 pieces, to be paid in its `buyTypeInCar`.
    const std::vector<Ref<ShopData>>& shopCartArr() const { return cart_; }
    // A copy of a catalogue entry; nothing when it has no offer in this currency. A heap grows in the currency in which
    // it was begun.
    void intoShoppingCart(const ShopData& entry, int currency);
    void deleteItem(const ShopData& entry);  // the oldest of its kind and currency
    void clearShoppingCart();
    std::int64_t calculateTotalPrice(int currency) const;
    Signal<int> signal;  // after each change, with the number of entries

    // ---- buying. A balance that is too low leads to the offer to raise it; what the server says is shown. `done`
    // hears whether the goods have been bought; without an answer first "no", and "yes" when the purse tells so later.
    // Nothing happens while a purchase is under way.
    void buy(const Order& order, Callback<bool> done);
    void buyCart(Callback<bool> done);  // what is bought leaves the cart

    // ---- what the shop screen tells dialogs and tips
    int buyType = Currency::paidCoin;  // its filter
    bool inGuide = false;              // it leads a new player to the first stone

  private:
    enum Kind { ordinary = 0, cartOrUnion = 1, vip = 2 };
    void purchase(Kind kind, const std::vector<Order>& orders, Callback<bool> done);
    void decided(bool isBought);
    void takeOutOfCart(const std::vector<Order>& bought);
    void cartChanged();

    std::vector<Ref<ShopData>> cart_;
    Callback<bool> done_;  // of whoever has asked for the purchase under way
    PaidStep purchase_{{this, &ShopManager::decided}, {this, [this] { done_(false); }}};
};

}  // namespace solvane
