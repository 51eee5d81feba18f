// The four pages of the forge.
#include "game/data/shopdatalist.h"
#include "game/ui/blockers.h"
#include "scenarios/customer.h"

namespace solvane {
namespace {

using standin::Fault;

// Builds an edit for an item that is about to be given. The first of the seven places in levels is
// read back below as attackLevel and the fourth as strengthenNum, so "1|0|0|5|0|0|0" means attack
// 1, strengthened to 5. The lambda copies the pointer and not the text, so levels must outlive it,
// as a literal does.
auto withLevels(const char* levels, int exp = 0) {
    return [=](GoodsRecord& item) {
        item.synthesisLevel = levels;
        item.strengthenExp = exp;
    };
}

// Stones and experience are counted together here: a stone is worth 10, level 1 asks for 50 and
// level 2 for 200. The bound stack is given after the loose one and is smaller, yet has to be used
// up first.
TEST(Forge, StonesStrengthenACoatTheBoundOnesFirst) {
    Customer bimo("forge");
    Player& player = bimo.player;
    const int coat = bimo.give({1, 1021}), best = bimo.give({11, 1082}, withLevels("0|0|0|12|0|0|0"));
    openForge(player);
    player.picture("select");
    openForgePage(player, "qiangHuaBtn");
    player.tap("forgeBtn");
    bimo.expectWord("toSelectZB");
    bimo.tapItem(coat);
    bimo.tapItem(best);
    bimo.expectWord("qhmax");
    player.tap("forgeBtn");
    // Without a stone forgeBtn offers to buy one. The purchase must show in stoneTotal while the
    // page stays open.
    bimo.answer("toBuyQHStone", true);
    player.tap("btnS_Buy");
    bimo.expectWord("shop_success");
    EXPECT_EQ(bimo.textOf("stoneTotal"), "1");
    player.tap("forgeBtn");
    bimo.expectToast(LangManager::t("qhLevel", {1}));
    EXPECT_EQ(bimo.textOf("stoneTotal"), "0");
    EXPECT_EQ(bimo.textOf("exp"), "0/50");
    EXPECT_EQ(bimo.missions->times(MissionReport::strengthened), 1);

    const int loose = bimo.give({15, 1013, 10}), bound = bimo.give({15, 1013, 3, true});
    // Two taps switch the option on and off again, so the next forgeBtn spends a single stone: 3
    // bound ones become 2.
    player.tapTwice("yjqhok");
    player.tap("forgeBtn");
    bimo.expectToast(LangManager::t("qhOK", {10}));
    EXPECT_EQ(bimo.item(bound)->amount, 2);
    player.picture("strengthen");
    // With the option on, one tap goes on to the next level. 10 of 50 are there, so 40 are wanted:
    // four stones, the 2 bound ones and then 2 of the 10 loose.
    player.tap("yjqhok");
    player.tap("forgeBtn");
    bimo.expectToast(LangManager::t("qhLevel", {2}));
    EXPECT_EQ(bimo.item(loose)->amount, 8);
    EXPECT_EQ(bimo.textOf("item" + std::to_string(coat) + "/number"), "+2");
    // The preview is for level 3, and 1331/1000 is 1.1 to the third power. Multiplying first
    // matters, as 1331 / 1000 alone is 1 in integers.
    EXPECT_EQ(bimo.textOf("nextAttribute"), std::to_string(bimo.item(coat)->armor * 1331 / 1000));
    bimo.expectAsAtServer();

    bimo.servers.fault("game 3008", {.kind = Fault::refuse});
    player.tap("forgeBtn");
    player.seconds(5);  // the line is back, and the bag read anew
    EXPECT_LT(bimo.item(loose)->amount, 8);
    // 80 is eight stones of 10 each, as many as were left in the loose stack.
    EXPECT_EQ(bimo.textOf("exp"), "80/200");
    EXPECT_NEAR(dynamic_cast<Picture&>(*player.see("gauge")).share(), 80 / 200.0, 0.001);
    bimo.expectAsAtServer();

    // The second tap falls while the page is closing. It must not count as a further step back,
    // out of the forge.
    player.tapTwice("backBtn");
    player.seconds(1);
    EXPECT_TRUE(player.see("transformBtn"));  // not in the hall
}

TEST(Forge, ALevelMovesForCoinsOrWithStonesAndLuck) {
    Customer bimo("transfer");
    Player& player = bimo.player;
    const int first = bimo.give({11, 1051}, withLevels("1|0|0|5|0|0|0", 300)), second = bimo.give({11, 1061});
    const int coat = bimo.give({1, 1021}), loose = bimo.give({40, 1013, 5});
    bimo.give({40, 1013, 4, true});
    // One coin short of the price of 600, so the transfer ends in a question instead of a
    // purchase.
    bimo.setBalances(0, 599);
    openForge(player);
    openForgePage(player, "transformBtn");
    bimo.tapItem(first);
    // A coat is of another category than the weapon, and a level moves between items of one kind:
    // zyerror1.
    bimo.tapItem(coat);
    bimo.expectWord("zyerror1");
    bimo.tapItem(second);
    EXPECT_EQ(bimo.textOf("price"), "600");
    player.picture("chosen");
    player.tap("transferBtn");
    bimo.answer("kestybz", false);
    bimo.setBalances(0, 600);
    player.tap("transferBtn");
    bimo.expectWord("zyOK");
    EXPECT_EQ(bimo.item(second)->strengthenNum, 5);
    // The strengthening has moved, but the attack level stays with the item that had it.
    EXPECT_EQ(bimo.item(first)->attackLevel, 1);
    EXPECT_EQ(bimo.coins(), 0);
    bimo.expectAsAtServer();
    player.tap("transferBtn");
    bimo.expectWord("zyerror2");

    // Empties both places, so that the pair can be chosen the other way round: the level now sits
    // on the second weapon.
    player.tap("box1");
    player.tap("box2");
    bimo.tapItem(second);
    bimo.tapItem(first);
    player.tapTwice("zyok", "transferBtn");
    EXPECT_EQ(bimo.textOf("odds"), LangManager::t("zycgl") + "50%");
    player.tap("transferBtn");
    // 5 loose and 4 bound stones are 9, too few for a try that takes 10.
    bimo.answer("toBuyZYStone", false);
    bimo.give({40, 1013, 15});
    bimo.hear(fromGame::Transfer{.flag = 2});
    player.tap("transferBtn");
    bimo.expectWord("zyFail");
    EXPECT_EQ(bimo.owned(40, 1013), 14);
    // 15 more join the loose stack, which makes 20 beside 4 bound. The 10 spent are the 4 bound
    // and 6 loose ones, so 14 stay. A failed try costs the stones but leaves the level where it
    // was.
    EXPECT_EQ(bimo.item(loose)->amount, 14);
    EXPECT_EQ(bimo.item(second)->strengthenNum, 5);
}

TEST(Forge, ASynthesisTakesTheStoneThatWasChosen) {
    Customer bimo("synthesis");
    Player& player = bimo.player;
    const int weapon = bimo.give({11, 1051}, withLevels("2|0|0|0|0|0|0"));
    // The two stones of type 1031 differ in being bound. The loose one is chosen, and the bound
    // one must still be there at the end, unlike in strengthening, where bound stones go first.
    const int weak = bimo.give({16, 1021}), stone = bimo.give({16, 1031}), bound = bimo.give({16, 1031, 1, true});
    bimo.setBalances(2999, 26);
    openForge(player);
    openForgePage(player, "synthesisBtn");
    player.picture("empty");
    EXPECT_FALSE(player.waitFor("btnS_synthesis").touchable());
    bimo.tapItem(weapon);
    player.seconds(0.6);
    bimo.tapItem(weak);
    player.tap("btnS_synthesis");
    bimo.expectWord("stoneLevelEnough");
    bimo.tapItem(stone);
    player.tap("btnS_synthesis");
    bimo.expectWord("noGold");
    // Switches the payment from gold to coins: 2999 gold were too few, and 26 coins become 20.
    player.tapTwice("btnS_choose1", "btnS_synthesis");
    player.picture("ready");
    player.tap("btnS_synthesis");
    player.tap("forgeDoneTip");  // comes to rest
    player.seconds(5);
    player.picture("done");
    EXPECT_EQ(bimo.textOf("attr0/add_bold"), "30");
    // The attribute that rose is set off by a colour, while one that stayed the same remains
    // white.
    EXPECT_NE(dynamic_cast<TextBox&>(player.waitFor("attr0/add_bold")).colour(), Colour(0xFFFFFF));
    EXPECT_EQ(dynamic_cast<TextBox&>(player.waitFor("attr1/add_bold")).colour(), Colour(0xFFFFFF));
    player.tap("forgeDoneTip");
    EXPECT_EQ(bimo.coins(), 20);
    EXPECT_EQ(bimo.item(bound)->amount, 1);
    EXPECT_EQ(bimo.textOf("percentText"), "0%");

    player.tap("btnS_quickBuy");
    player.seconds(1.1);
    player.picture("quickbuy");
    player.tap("quickBuy/btn1");
    EXPECT_FALSE(player.see("quickBuy"));
    player.tap("btnS_Buy");
    bimo.expectWord("shop_success");
    EXPECT_EQ(bimo.textOf("goldText"), "5000");
    EXPECT_EQ(bimo.owned(17, 1051), 1);
    bimo.expectAsAtServer();
}

TEST(Forge, AdditionEndsAtTheCataloguesBound) {
    Customer bimo("addition");
    Player& player = bimo.player;
    // The bound is read from the catalogue, so the test holds when the catalogue changes. The
    // shoes start one below it, in the third place of the attribute string, and a single addition
    // reaches it.
    const int most = ShopDataList::instance().getSingleData(2, 1041)->nimble_high;
    const int shoes = bimo.give(
        {2, 1041}, [&](GoodsRecord& item) { item.attribute = "5|5|" + std::to_string(most - 1) + "|0|5|0|0"; });
    const int powder = bimo.give({20, 1021, 2});
    bimo.setBalances(499, 0);
    openForge(player);
    openForgePage(player, "additionBtn");
    bimo.tapItem(shoes);
    player.seconds(0.6);
    bimo.tapItem(powder);
    player.tap("btnS_addition");
    bimo.expectWord("noGold");
    bimo.setBalances(1000, 0);
    player.tap("btnS_addition");
    player.seconds(2);
    player.picture("done");
    EXPECT_EQ(bimo.textOf("attr1/base_bold"), std::to_string(most - 1));
    EXPECT_EQ(bimo.textOf("attr1/add_bold"), std::to_string(most));
    // This tip leaves by itself, without the tap that the synthesis test gives it.
    player.seconds(2.7);
    EXPECT_FALSE(player.see("forgeDoneTip"));
    player.tap("btnS_addition");
    // At the bound the page refuses by itself: nothing is loading right after the tap, and the
    // second 500 gold are not taken although a powder is left.
    EXPECT_FALSE(LoadData::isUp());
    bimo.expectWord("highAttrTip");
    EXPECT_EQ(bimo.gold(), 500);
    bimo.expectAsAtServer();
}

TEST(Forge, AnEmptyListSaysSo) {
    Customer bimo("forgeless");
    Player& player = bimo.player;
    // Empties the player's own list before the forge opens, so that no page has anything to show.
    GoodsList::instance().clearGoods();
    openForge(player);
    for (const char* page : {"qiangHuaBtn", "transformBtn", "additionBtn", "synthesisBtn"}) {
        openForgePage(player, page);
        EXPECT_TRUE(player.reads(LangManager::t("nothingToForge"))) << page;
        player.tap("backBtn");
        player.seconds(1);
    }
    openForgePage(player, "synthesisBtn");
    // The item arrives while the page is open. It must appear in the list without a new visit, and
    // the words change from no goods to no stones.
    bimo.tapItem(bimo.give({1, 1021}));
    player.seconds(1);
    EXPECT_FALSE(player.reads(LangManager::t("nothingToForge")));
    EXPECT_TRUE(player.reads(LangManager::t("noStones")));
    player.picture("stoneless");
}

TEST(Forge, FingerAndArrowLeadToAFirstStrengthening) {
    Customer bimo("forge_guide");
    Player& player = bimo.player;
    const int coat = bimo.give({1, 1021});
    // Place and kind of mission are set before the forge opens, because the first finger and arrow
    // are expected as soon as it is there.
    _guideOptionsData().pos = "forge";
    bimo.guide->kind = MissionKind::forgeMission;
    openForge(player);
    EXPECT_EQ(bimo.guide->finger, "qiangHuaBtn");
    EXPECT_EQ(bimo.guide->arrow, "qiangHuaBtn:20 goodsList:30 ");
    // While the guide leads to qiangHuaBtn, a tap on another page's button must not open that
    // page.
    player.tap("transformBtn");
    openForgePage(player, "qiangHuaBtn");
    EXPECT_FALSE(player.waitFor("forgeBtn").touchable());
    bimo.tapItem(coat);
    EXPECT_EQ(bimo.guide->arrow, "addStoneBtn:40 ");
    bimo.give({15, 1013});
    // The coat is chosen again with a stone now in the bag, and the arrow goes to forgeBtn instead
    // of addStoneBtn.
    bimo.tapItem(coat);
    EXPECT_EQ(bimo.guide->arrow, "forgeBtn:50 ");
    EXPECT_EQ(bimo.guide->finger, "forgeBtn");
    player.tap("forgeBtn");
    player.waitFor("the way out", [&] { return bimo.guide->finger == "exitBtn"; });
    leaveForge(player);
    EXPECT_EQ(_guideOptionsData().pos, "mission");
}

}  // namespace
}  // namespace solvane
