// The shop with its buy dialog, cart and tips.
#include "game/battle/autofight.h"
#include "game/battle/character.h"
#include "game/data/shopdatalist.h"
#include "game/gateway/hooks.h"
#include "game/items/items.h"
#include "game/shell/assets.h"
#include "game/ui/blockers.h"
#include "harness/patience.h"
#include "platform/display/display.h"
#include "platform/kit/list.h"
#include "scenarios/copyways.h"
#include "scenarios/customer.h"

namespace solvane {
namespace {

using standin::Fault;

// Scrolls to the tile of these goods, and gives its name.
std::string tile(Player& player, int typeID, int frameID) {
    // The loop runs on after a match. Goods that the open tab doesn't list scroll nothing, yet
    // their name comes back all the same, so a test opens the right tab first.
    auto& list = dynamic_cast<List&>(player.waitFor("list_rect"));
    for (int i = 0; i < list.size(); ++i) {
        const auto entry = list.item(i).as<Ref<ShopData>>();
        if (entry->typeID == typeID && entry->frameID == frameID) list.scrollToIndex(i);
    }
    // The list is drawn at its new place before the caller looks for the tile by name.
    player.frames();
    return "goods" + std::to_string(typeID) + "_" + std::to_string(frameID);
}

// One dialog stays open through the whole story: the purse is too small, is filled from outside,
// and then pays.
TEST(Shop, ThreeWeaponsAreBoughtWhenThePurseHoldsTheirPrice) {
    Customer bimo("shop", {}, 3, 3);
    Player& player = bimo.player;
    // The weapon costs 5 coins, so 14 are one short of the 15 for three.
    bimo.setBalances(12450, 14);
    const int before = bimo.owned(11, 1082);
    openShop(player);
    player.picture("weapons");
    player.tap(tile(player, 11, 1082) + "/btnS_buy");
    // The amount starts at 1 and cannot go lower, so there is no button for less. Two taps on the
    // other one make it 3.
    EXPECT_FALSE(player.see("preBtn"));
    player.tap("nextBtn");
    player.tap("nextBtn");
    EXPECT_EQ(bimo.textOf("txt_price0"), "15");
    player.picture("buy");

    player.tap("btnS_Buy");
    // No loading screen may stand over the offer to top up: a purse that is too small isn't a
    // reason to wait.
    EXPECT_FALSE(LoadData::isUp());
    bimo.answer("rechargeKestuGold", false);
    // The coin arrives while the dialog is open, which has to show 15 and accept the next tap
    // without being opened anew.
    bimo.setBalances(12450, 15);
    EXPECT_EQ(bimo.textOf("txt_kestu"), "15");
    player.tap("btnS_Buy");
    bimo.expectWord("shop_success");
    EXPECT_FALSE(player.see("buyDlg"));
    EXPECT_EQ(bimo.textOf("txt_kestu"), "0");
    EXPECT_EQ(bimo.owned(11, 1082), before + 3);
    // The mission counts purchases and not pieces: three weapons bought together are one.
    EXPECT_EQ(bimo.missions->times(MissionReport::boughtWithCoins), 1);
    EXPECT_EQ(bimo.missions->times(MissionReport::boughtWithGold), 0);
    bimo.expectAsAtServer();
}

TEST(Shop, APurchaseThatIsRefusedTooLargeOrLateLosesNothing) {
    Customer bimo("shop_faults");
    Player& player = bimo.player;
    ShopManager& shop = ShopManager::instance();
    bimo.setBalances(0, 9000);
    // The purse holds 9000 coins throughout, so none of the refusals below can come from a lack of
    // money.
    shop.showBuyDlgByTypeID(11, 1113);  // for VIPs
    player.tap("btnS_Buy");
    bimo.expectWord("noVipCannotBuy");
    player.tap("btnS_Close");

    shop.showBuyDlgByTypeID(11, 1012);
    EXPECT_TRUE(player.reads(LangManager::t("levelerror") + "33"));
    player.tap("btnS_Close");

    // There are no such goods. The dialog opens nevertheless, but its buy button is dead.
    shop.showBuyDlgByTypeID(99, 1);
    EXPECT_FALSE(player.waitFor("btnS_Buy").touchable());
    player.tap("btnS_Close");

    shop.showBuyDlgByTypeID(11, 1082);
    player.hold("nextBtn", 3.45);  // three frames of patience, a hundred of repeating, and the release
    // From 1 the hold adds about thirty. One more or less is allowed, since the release may fall
    // on either side of a frame.
    EXPECT_NEAR(std::stoi(bimo.textOf("amount")), 31, 1);
    // Long enough to reach the upper end, 999, where the button being held disappears under the
    // finger.
    player.hold("nextBtn", 37);
    EXPECT_EQ(bimo.textOf("amount"), "999");
    EXPECT_FALSE(player.see("nextBtn"));
    player.tap("preBtn");
    // A hold that was still running would have brought the amount back to 999 within these frames.
    player.frames(5);
    EXPECT_EQ(bimo.textOf("amount"), "998");  // the hold has ended although its button had gone
    // 999 pieces at 5 coins cost 4995, which the purse could pay. It is the amount that gets
    // refused, and the 9000 coins stay whole.
    player.tap("btnS_Buy");
    bimo.expectWord("shop_fail");
    player.tap("btnS_Close");
    EXPECT_EQ(bimo.coins(), 9000);

    // The answer is due 2.5 seconds after the game has stopped waiting for it, so the player is
    // told that none came although the purchase goes through.
    bimo.servers.fault("game 3013", {.kind = Fault::delay, .seconds = outOfPatience + 2.5});
    shop.showBuyDlgByTypeID(42, 1011);
    const Node& button = player.waitFor("btnS_Buy");
    // Both taps go to the same spot on the screen, whatever is there by then. Together they may
    // buy once: 9000 coins become 8995, not 8990.
    for (int i = 0; i < 2; ++i) player.tapAt(button.pointTo(nullptr, {50, 40}));
    bimo.expectWord("goodsNoAnswer");
    player.tap("btnS_Close");
    bimo.expectWord("shop_success");  // the purse tells
    player.seconds(5);                // the bag is read anew, and again when the answer comes
    EXPECT_EQ(bimo.coins(), 8995);
    bimo.expectAsAtServer();
}

// A poll also brings news of the purse. When it overlaps with a purchase, a balance from before or
// after it must not look like coins that were paid for.
TEST(Shop, APollThatCrossesAPurchaseIsNoTopUp) {
    Customer bimo("shop_poll");
    Player& player = bimo.player;
    bimo.setBalances(0, 100);
    openShop(player);
    auto poll = [] { FrameLoop::instance().run([] { PaymentHooks::instance().getActivityState(); }); };
    // Two rounds, one for each of the two messages that can be held up.
    for (const std::string& late :
         {std::string("GameMember.mobileUpdate"), "game " + std::to_string(fromGame::Buy::id)}) {
        SCOPED_TRACE(late);
        const bool pollIsLate = late.starts_with("GameMember");
        player.tap(tile(player, 11, 1082) + "/btnS_buy");
        player.seconds(1);
        bimo.servers.fault(late, {.kind = Fault::delay, .seconds = 2});
        // Whichever is held up goes out first and the other overtakes it, so the two cross in both
        // rounds.
        if (pollIsLate) poll();
        player.tap("btnS_Buy");
        if (!pollIsLate) poll();
        // Longer than the delay of two seconds, so both answers are in before the comparison.
        player.seconds(3);
        bimo.expectAsAtServer();
    }
    poll();
    player.seconds(1);
    // Two weapons at 5 coins each: 100 - 10 = 90. The last poll, with nothing else under way,
    // changes nothing about it.
    EXPECT_EQ(bimo.coins(), 90);
    EXPECT_EQ(bimo.missions->times(MissionReport::coinsBought), 0);
}

TEST(Shop, TheCartBuysForBothCurrenciesAtOnce) {
    Customer bimo("cart");
    Player& player = bimo.player;
    bimo.setBalances(1200, 100);
    const int stones = bimo.owned(15, 1013);
    openShop(player);
    // An empty cart can't be opened.
    EXPECT_FALSE(player.waitFor("btnS_shopcart").touchable());
    player.tap(tile(player, 11, 1082) + "/btnS_intocart");
    player.tap("coin_type1");
    EXPECT_EQ(bimo.textOf(tile(player, 11, 1082) + "/txt_coin"), "1200");
    player.tap("goods11_1082/btnS_intocart");
    player.tap("tab3");  // back to paid coins
    for (int i = 0; i < 3; ++i) player.tap("goods15_1013/btnS_intocart");
    // Goods take a moment to reach the cart. The last stone has to be in it before the shop is
    // closed.
    player.seconds(1.1);

    // Closing the shop with something in the cart asks about it first. "Yes" shows the cart, "no"
    // further down leaves and empties it.
    player.tap("btnS_close");
    bimo.answer("shop_cart", true);
    player.waitFor("cartDlg/goods15_1013");
    player.picture("full");
    auto& rows = dynamic_cast<List&>(player.waitFor("cartDlg/list_rect"));
    // Five pieces make three rows: the weapon for coins, the same weapon for gold, and the three
    // stones together. Goods share a row only if the currency is the same too.
    ASSERT_EQ(rows.size(), 3);
    player.tapAt(rows.rowAt(1)->findDeep("btn_close")->pointTo(nullptr, {32, 32}));
    EXPECT_EQ(bimo.textOf("txt_price1"), "0");  // the one for gold has gone, not the older one
    ShopManager::instance().clearShoppingCart();
    // The second argument is the currency: 3 for coins, 1 for gold. One stone goes in for coins
    // and two for gold.
    for (int i = 0; i < 3; ++i) {
        ShopManager::instance().intoShoppingCart(*ShopDataList::instance().getSingleData(15, 1013), i ? 1 : 3);
    }
    ShopManager::instance().intoShoppingCart(*ShopDataList::instance().getSingleData(11, 1082), 1);
    // The weapon's 1200 alone: the two stones put in for gold add nothing to the sum in gold.
    EXPECT_EQ(bimo.textOf("txt_price1"), "1200");

    // The delay leaves time to put one more stone into the cart while the purchase is on its way.
    bimo.servers.fault("game 3013", {.kind = Fault::delay, .seconds = 1});
    player.tap("btnS_cart_buy");
    ShopManager::instance().intoShoppingCart(*ShopDataList::instance().getSingleData(15, 1013), 3);  // was in flight
    bimo.expectWord("shop_success");
    EXPECT_EQ(bimo.gold(), 0);
    EXPECT_EQ(bimo.owned(15, 1013), stones + 3);
    // 1200 gold were spent, but a purchase by cart doesn't count towards this mission.
    EXPECT_EQ(bimo.missions->times(MissionReport::boughtWithGold), 0);
    // Success clears what was paid for and keeps the stone that came later. It is bought by the
    // next round.
    ASSERT_EQ(ShopManager::instance().shopCartArr().size(), 1u);
    EXPECT_EQ(ShopManager::instance().shopCartArr()[0]->amount, 0);
    bimo.expectAsAtServer();

    player.tap("btnS_shopcart");
    player.tap("btnS_cart_buy");
    bimo.expectWord("shop_success");
    EXPECT_FALSE(player.waitFor("btnS_shopcart").touchable());

    player.tap("goods15_1013/btnS_intocart");
    player.seconds(1.1);
    player.tap("goods15_1013/btnS_intocart");  // never arrives
    player.tap("btnS_close");
    bimo.answer("shop_cart", false);
    // Longer than a piece needs to reach the cart, so the second stone would show up here if
    // leaving had not stopped it.
    player.seconds(1.5);
    EXPECT_TRUE(isOn("HALL"));
    EXPECT_TRUE(ShopManager::instance().shopCartArr().empty());
}

// That of the ant in the shop's window.
const Node* hatOnShow(const Group& group = Display::game().stage()) {
    // The search goes depth first and doesn't look inside an ant. One without a hat gives null,
    // and the search goes on beside it.
    if (const auto* ant = dynamic_cast<const Character*>(&group)) return ant->armature()->bone("hat")->display();
    const Node* hat = nullptr;
    for (int i = 0; !hat && i < group.count(); ++i) {
        if (const auto* part = dynamic_cast<const Group*>(group.at(i))) hat = hatOnShow(*part);
    }
    return hat;
}

TEST(Shop, AHatIsTriedOnAndComparedWithTheOwn) {
    Customer bimo("compare");
    Player& player = bimo.player;
    openShop(player);
    player.tap("tab1");
    player.tap("picker");
    player.picture("picker");
    // The picker's rows are 64 high and start at 174, so 2.5 rows down is the middle of the third,
    // at 334.
    player.tapAt({330, 174 + 2.5 * 64});  // hats
    player.seconds(0.7);
    const GoodsList::Item own = GoodsList::instance().getGoodsByPosName("hat");
    own->buyType = "00000";  // no longer for sale
    // Holding the old picture keeps it alive, so the new one can't be given the same address and
    // pass for it.
    const Ref<const Node> before(hatOnShow());
    player.tap(tile(player, 6, 1081) + "/goodsIcon");
    EXPECT_NE(hatOnShow(), before.get());
    const Rect offered = player.waitFor("itemTip").bounds(nullptr), worn = player.waitFor("wornTip").bounds(nullptr);
    // The two tips stand side by side, 20 apart, with the worn hat on the right.
    EXPECT_NEAR(worn.x - offered.right(), 20, 1);
    EXPECT_EQ(bimo.textOf("itemTip/priceValue"), "130");
    EXPECT_EQ(bimo.textOf("wornTip/goodsName"), own->name);
    EXPECT_EQ(bimo.textOf("wornTip/priceValue"), "");
    player.picture("tips");
    player.tapAt({1060, 300});
    EXPECT_FALSE(player.see("itemTip") || player.see("wornTip"));

    player.tap("tab3");
    player.tap("goods15_1013/goodsIcon");
    player.picture("prop");
    // A touch on the tip itself closes it as well, but with a delay: it is still there at once and
    // gone 0.6 seconds later.
    player.tap("itemTip");
    EXPECT_TRUE(player.see("itemTip"));
    player.seconds(0.6);
    EXPECT_FALSE(player.see("itemTip"));
}

// Every bone that goods of this kind dress has a picture.
bool showsOnAnt(const Ref<ShopData>& kind, int sex) {
    const std::map<int, std::vector<const char*>> bones = {{1, {"clothes"}},
                                                           {2, {"leftshoe", "rightshoe"}},
                                                           {6, {"hat"}},
                                                           {7, {"leftglove", "rightglove"}},
                                                           {8, {"leftwing", "rightwing"}},
                                                           {11, {"stone"}}};
    // Goods that aren't worn on a bone have nothing to show and pass.
    if (!bones.contains(kind->typeID)) return true;
    auto item = make<GoodsData>();
    item->copyShopData(*kind);
    const Ref<Character> ant = CharacterFactory::checkOutCharacter(sex);
    ant->initData({item});
    auto shown = [](const Bone* bone) {
        return bone && bone->visible() && bone->display() && bone->display()->visible();
    };
    // The two wings are bones of a figure of their own, which hangs on the ant's bone "wing".
    SkeletonFigure* figure = kind->typeID == 8 ? ant->armature()->bone("wing")->figure() : ant->armature();
    // A cape is enough by itself. Otherwise a pair needs both halves: one glove without a picture
    // fails.
    const bool dressed =
        shown(ant->armature()->bone("pfeng")) ||  // a cape
        std::ranges::all_of(bones.at(kind->typeID), [&](const char* bone) { return shown(figure->bone(bone)); });
    // The ant goes back only after its bones have been looked at.
    ant->dispose();
    return dressed;
}

TEST(Shop, EveryOneOfTheGoodsHasPictureNameAndTipAndShowsOnBothAnts) {
    Customer bimo("goods");
    Player& player = bimo.player;
    std::vector<standin::TableRow> rows;
    bimo.atServer([&](standin::World& world, standin::Account&) { rows = world.table("tables/goods.tsv"); });
    // With an empty table the loop would check nothing and the test would pass.
    ASSERT_GT(rows.size(), 100u);
    for (const standin::TableRow& row : rows) {
        const int typeID = std::stoi(row.at("category")), frameID = std::stoi(row.at("frame"));
        EXPECT_TRUE(Assets::sAsset().getGoodsImage(typeID, frameID)) << row.at("name");
        // The tip belongs to whoever opened it. A fresh opener for each row lets its disposal take
        // the tip along, so the next row can't read an old one.
        auto* opener = Display::game().stage().add(make<Group>());
        const Ref<ShopData> kind = ShopDataList::instance().getSingleData(typeID, frameID);
        EXPECT_TRUE(showsOnAnt(kind, 0) && showsOnAnt(kind, 1)) << row.at("name");
        showItemTip(*opener, *kind);
        EXPECT_EQ(bimo.textOf("itemTip/goodsName"), row.at("name"));
        // The description may be drawn smaller to fit its box, but no smaller than 16.
        EXPECT_GE(dynamic_cast<TextBox&>(player.waitFor("itemTip/desc")).drawnSize(), 16) << row.at("name");
        opener->dispose();
        EXPECT_FALSE(player.see("itemTip"));
    }
}

TEST(Shop, TheTicketOfAnAutomaticFightIsBoughtAndHandedInOnce) {
    Customer bimo("ticket");
    Player& player = bimo.player;
    openTower(player);
    enterTowerFloor(player);
    auto askForIt = [&] {
        player.tap("autoFightBtn");
        bimo.answer("isOpenAutoFight", true);
    };
    askForIt();
    // One tap more makes it two tickets, which the count at the end relies on.
    player.tap("nextBtn");
    player.picture("offer");
    player.tap("btnS_Buy");
    bimo.expectWord("shop_success");
    // Buying tickets doesn't start the fight. The player has to ask again.
    EXPECT_FALSE(AutoFightManager::instance().isRunning);

    // The ticket is on its way for two seconds, during which the button must not take another tap.
    bimo.servers.fault("game 3006", {.kind = Fault::delay, .seconds = 2});
    askForIt();
    player.seconds(0.5);
    EXPECT_FALSE(player.tryTap("autoFightBtn"));  // it would cost the second ticket
    player.waitFor("the automatic fight", [] { return AutoFightManager::instance().isRunning; });
    // Two were bought and one was handed in.
    EXPECT_EQ(bimo.owned(34, 1091), 1);
}

TEST(Shop, TheGuideLeadsToAStoneAndLetsGoWhoCannotPay) {
    Customer bimo("shop_guide");
    Player& player = bimo.player;
    // One round without a coin and one with enough, since the guide has to let go in both.
    for (const int coins : {0, 50}) {
        bimo.setBalances(0, coins);
        _guideOptionsData().pos = "shop";
        openShop(player);
        EXPECT_EQ(bimo.guide->finger, "tab3");
        EXPECT_FALSE(player.waitFor("btnS_close").touchable());
        player.tap("tab3");
        player.frames();
        player.tapAt({215 + 73, 660 + 35});
        EXPECT_EQ(bimo.guide->finger, "btnS_Buy");
        // While the finger is on "buy" the dialog can't be closed. Once the offer to top up is
        // declined, it can.
        EXPECT_FALSE(player.waitFor("btnS_Close").touchable());
        player.tap("btnS_Buy");
        if (coins == 0) {
            bimo.answer("rechargeKestuGold", false);
            player.tap("btnS_Close");
        } else {
            bimo.expectWord("shop_success");
        }
        // Bought or not, the guide goes on to the way out, and leaving moves it to the missions.
        EXPECT_EQ(bimo.guide->finger, "btnS_close");
        leaveShop(player);
        EXPECT_EQ(_guideOptionsData().pos, "mission");
        EXPECT_FALSE(ShopManager::instance().inGuide);
    }
}

}  // namespace
}  // namespace solvane
