// Whatever a player does with goods and money, on a bad line.
#include "game/data/shopdatalist.h"
#include "game/items/items.h"
#include "scenarios/customer.h"
#include "scenarios/mishaps.h"

namespace solvane {
namespace {

TEST_P(Books, OfTheShop) {
    Customer bimo("books-shop-" + GetParam().name);
    bimo.setBalances(20000, 500);
    ShopManager& shop = ShopManager::instance();
    const Ref<ShopData> weapon = ShopDataList::instance().getSingleData(11, 1082);
    keepsBooks(bimo, {{"a weapon for gold", "game 3013",
                       [&] {
                           shop.buy({weapon, Currency::gold, 1}, {});
                       }},
                      {"two weapons for coins", "game 3013",
                       [&] {
                           shop.buy({weapon, Currency::paidCoin, 2}, {});
                       }},
                      {"a cart", "game 3013", [&] {
                           shop.intoShoppingCart(*weapon, Currency::gold);
                           shop.buyCart({});
                       }}});
}

}  // namespace
}  // namespace solvane
