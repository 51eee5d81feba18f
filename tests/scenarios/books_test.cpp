// Whatever a player does with goods and money, on a bad line.
#include "game/data/forging.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/items/items.h"
#include "game/net/gameserver.h"
#include "scenarios/customer.h"
#include "scenarios/mishaps.h"

namespace solvane {
namespace {

TEST_P(Books, OfTheShop) {
    Customer bimo("books-shop-" + GetParam().name, {}, 3, 5);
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
                      {"a cart", "game 3013",
                       [&] {
                           shop.intoShoppingCart(*weapon, Currency::gold);
                           shop.buyCart({});
                       }},
                      {"goods for VIPs", "game 3013", [&] {
                           shop.buy({ShopDataList::instance().vipData().at(0), Currency::paidCoin, 1}, {});
                       }}});
    EXPECT_TRUE(shop.shopCartArr().empty()) << "what is paid for isn't offered again";
}

TEST_P(Books, OfTheBag) {
    Customer bimo("books-bag-" + GetParam().name);
    bimo.setBalances(20000, 500);
    GameServer& game = GameServer::instance();
    bimo.atServer([](standin::World&, standin::Account& account) { account.energy = 20; });
    selfData().setEnergy(20);
    const int stones = bimo.give({15, 1013, 5}), hat = bimo.give({6, 1011}), potion = bimo.give({42, 1011});
    const int gold = bimo.give({26, 1}), pack = bimo.give({25, 1021}), second = bimo.give({25, 1041});
    const std::string place(bimo.item(hat)->getPosName());
    bimo.player.seconds(0.5);
    const Offer term = *offerOf(*bimo.item(hat), Currency::gold);
    auto use = [&](int onlyID) { return [&game, onlyID] { game.useGoods(onlyID, {}); }; };
    keepsBooks(bimo, {{"a sale", "game 3004", [&] { game.sellGoods(stones, 2, {}); }},
                      {"a hat put on", "game 3005", [&] { game.setMemBody(place, true, hat); }},
                      {"a hat taken off", "game 3005", [&] { game.setMemBody(place, false, hat); }},
                      {"a longer term", "game 3007",
                       [&] {
                           game.renew({{hat, Currency::gold, term.days}}, {});
                       }},
                      {"energy", "game 3006", use(potion)},
                      {"gold", "game 3006", use(gold)},
                      {"a pack", "game 3006", use(pack)},
                      {"another pack", "game 3006", use(second)}});
}

TEST_P(Books, OfTheForge) {
    Customer bimo("books-forge-" + GetParam().name);
    bimo.setBalances(20000, 2000);
    GameServer& game = GameServer::instance();
    const int strong = bimo.give({11, 1051}), stones = bimo.give({15, 1013, 30});
    const int weapon = bimo.give({11, 1061}), luck = bimo.give({40, 1013, 30});
    const int stone = bimo.give({16, 1031}), shoes = bimo.give({2, 1041}), powder = bimo.give({20, 1021, 2});
    keepsBooks(bimo, {{"strength", "game 3008",
                       [&] {
                           game.strenthen(strong, {{stones, 12}}, {});
                       }},
                      {"a level moved for coins", "game 3009", [&] { game.transfer(strong, weapon, {}, {}); }},
                      {"a level moved with stones", "game 3009",
                       [&] {
                           game.transfer(weapon, strong, {{luck, Forging::stonesOfATransfer}}, {});
                       }},
                      {"a synthesis", "game 3010", [&] { game.onSynthesis(strong, stone, Currency::gold, {}); }},
                      {"an addition", "game 3116", [&] { game.onAddition(shoes, powder, Currency::paidCoin, {}); }}});
}

TEST(Doubt, EndsThoughAServerWontTellEverything) {
    Customer bimo("doubt");
    bimo.player.complaints.expectBadLine();
    const int stones = bimo.give({15, 1013, 5});
    bimo.servers.fault("GameConsortion.getConsortion", {.kind = standin::Fault::say, .body = "false", .times = 100});
    bimo.servers.fault("game 3004", {.kind = standin::Fault::drop});
    GameServer::instance().sellGoods(stones, 2, {});
    bimo.player.seconds(90);
    EXPECT_EQ(bimo.owned(15, 1013), 3);
    GameServer::instance().sellGoods(stones, 1, {});
    bimo.player.seconds(1);
    EXPECT_EQ(bimo.owned(15, 1013), 2) << "the next deed of its kind must not wait for ever";
}

}  // namespace
}  // namespace solvane
