// What a player is given: new levels, VIP gifts, the daily sign-in and the exchange center.
#include "scenarios/rewards.h"

#include <gtest/gtest.h>

#include "game/battle/battlescene.h"
#include "game/battle/gameworld.h"
#include "game/data/accountdata.h"
#include "game/data/basevalues.h"
#include "game/data/playerdatalist.h"
#include "game/hall/sidemenu.h"
#include "game/net/gameserver.h"
#include "game/progress/exchange/trade.h"
#include "game/progress/missions/missionmanager.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/ui/vipbadges.h"
#include "harness/patience.h"
#include "platform/kit/navigator.h"
#include "scenarios/books.h"
#include "scenarios/road.h"
#include "servers/features/signin.h"

namespace solvane {
namespace {

using standin::Account;
using standin::Fault;
using standin::ItemCount;
using standin::Stage;

PlayerData& self() { return PlayerDataList::instance().selfData(); }
int owned(int typeID, int frameID) { return GoodsList::instance().getConsumeGoods(typeID, frameID).total; }

struct Rewards : testing::Test {
    void enter(int level, int vipLevel = 0) {
        evening.start();
        evening.enter("Bimo", level, vipLevel);
    }
    // Needs the role to exist at the server, so a test calls enter() first; before that there is
    // no Bimo to dereference.
    void atServer(const std::function<void(Stage&, Account&)>& change) {
        evening.servers.run([&](Stage& stage) { change(stage, *stage.world.named("Bimo")); });
    }
    // Gives the item at the server and announces it to the client. The frames let the news arrive,
    // so the bag holds the item when its id is returned.
    int give(ItemCount item) {
        int onlyID = 0;
        atServer([&](Stage& stage, Account& bimo) {
            const GoodsRecord goods = stage.world.give(bimo, item);
            stage.world.arrived(bimo, {goods});
            onlyID = goods.onlyID;
        });
        player.frames(3);
        return onlyID;
    }
    // Both sides get the same experience, the lowest that reaches the level: for level 5 it is the
    // score listed for 4. Were the client left out, it would notice the rise only at some later
    // update.
    void riseTo(int level) {
        atServer([&](Stage&, Account& bimo) { bimo.exp = BaseValues::getScoreByLevel(level - 1); });
        self().setExp(BaseValues::getScoreByLevel(level - 1));
    }
    // With so many days of the cycle signed, the last of them yesterday.
    void comeBack(int signedDays) {
        // He is out while the day passes and the card is rewritten, so the new login reads the
        // changed card rather than keeping one that the client already knew.
        evening.logout();
        atServer([&](Stage& stage, Account& bimo) {
            stage.passDays(1);
            stage.features.get<standin::SignInRules>().card(bimo).signedDays = signedDays;
        });
        evening.enter("Bimo");
    }
    void toast(const std::string& text, double atMost = 3) {
        player.waitFor(
            "the toast " + text, [&] { return player.reads(text); }, atMost);
        player.frames(10);
        player.picture("toast");
        // Takes the toast away, or a later check for the same text could be met by this old one.
        TextTip::instance().reset();
    }
    std::string text(const char* path) { return dynamic_cast<TextBox&>(player.waitFor(path)).text(); }

    // Must stay declared before player, which refers into it: members are built in this order. The
    // name comes from the running test, so tests don't share an evening.
    Evening evening{std::string("rewards-") + testing::UnitTest::GetInstance()->current_test_info()->name()};
    Player& player = evening.player;
};

TEST_F(Rewards, Levels) {
    enter(4);
    give({25, 1013});
    riseTo(5);
    player.seconds(0.7);
    EXPECT_TRUE(player.see("levelUp/num5"));
    player.picture("up");
    player.seconds(2.1);
    // 2.8 seconds after the rise the pack is still closed. It is opened when the level's own
    // display gives way to the gifts, which has happened by 3.7 seconds.
    EXPECT_EQ(owned(25, 1013), 1);
    player.seconds(0.9);
    EXPECT_FALSE(player.see("levelUp"));
    EXPECT_TRUE(player.see("freshGifts/num5"));
    player.picture("gift");
    EXPECT_EQ(owned(25, 1013), 0);
    EXPECT_EQ(owned(26, 3), 3);
    player.seconds(2);
    EXPECT_FALSE(TextTip::instance().isUp());
    // The toast waits for the gifts to finish: nothing is up after 5.7 seconds, and half a second
    // later it must be there.
    toast(LangManager::t("guide3") + "X3", 0.5);

    riseTo(12);  // past two gifts
    player.seconds(0.7);
    player.picture("twelve");
    EXPECT_TRUE(player.see("levelUp/num1") && player.see("levelUp/num2"));
    player.seconds(3);
    EXPECT_FALSE(player.see("freshGifts"));
    openVip(player);  // no mask has stayed
}

TEST_F(Rewards, ALevelThatADuelBringsNeverLiesOverItsCards) {
    enter(4);
    evening.openRoom();
    for (const auto& [level, place] : {std::pair{5, "the room"}, {6, "the result"}}) {
        // One point short of the level, so that whatever the coming win brings is enough. With the
        // full score the level would rise before the duel.
        const int exp = BaseValues::getScoreByLevel(level - 1) - 1;
        atServer([exp](Stage&, Account& bimo) { bimo.exp = exp; });
        self().setExp(exp);
        player.tap("startButton");
        player.waitFor("shootBtn", 90);
        auto& world = dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen());
        // Ends the duel at once with a win. It runs inside the frame loop, as the game's own
        // changes do.
        FrameLoop::instance().run([&] { world.scene().controllerOf(Evening::robot)->setHp(0); });
        player.waitFor("levelUp/num" + std::to_string(level), 60);
        // The cards are asked for before the result is assumed, so a level shown over them reads
        // "the cards" and fails the comparison.
        EXPECT_EQ(isOn("BTROOM") ? "the room" : player.see("card0") ? "the cards" : "the result", std::string(place));
        player.seconds(0.7);
        player.picture(std::to_string(level));
        // Level 5 brings gifts, and they have to appear before the next round taps the start
        // button.
        if (level == 5) player.waitFor("freshGifts/num5", 3);
    }
    player.waitFor("card0");
    EXPECT_FALSE(player.see("levelUp"));
}

TEST_F(Rewards, TheHallWelcomesWhoComesFromTheLesson) {
    enter(1);
    // Sets the mark of someone who comes from the lesson, then builds the hall anew, since the one
    // on screen was entered without it.
    self().isFreshGuide = true;
    Navigator::instance().clear();
    Navigator::instance().show("HALL");
    player.waitFor("levelUp/num1");
    player.waitFor("freshGifts/num1", 3.5);
    player.seconds(0.7);
    player.picture("gift");
    EXPECT_EQ(owned(25, 1011), 0);
    EXPECT_EQ(owned(25, 1012), 1) << "the next level's pack";
    toast(LangManager::t("guide3") + "X1");
}

TEST_F(Rewards, Vip) {
    enter(20, 5);
    openVip(player);
    player.picture("five");
    EXPECT_EQ(text("txt_vip_num"), LangManager::t("vipLevelTip", {5}));
    EXPECT_EQ(text("loadingTxt"), "2999/5999");
    EXPECT_EQ(text("boxTxt0") + text("boxTxt1"), "x2x2");

    player.tap("rewardBtn");
    toast(LangManager::t("ljcg"));
    EXPECT_EQ(owned(42, 1031), 2);
    EXPECT_FALSE(player.see("vipView/goodsIcon"));
    // Both requests go past the button, straight to the server. The second gift for 5 and the
    // early one for 6 must add nothing, so the count below stays at 2.
    GameServer::instance().getVipLevelGift(5, {});  // once
    GameServer::instance().getVipLevelGift(6, {});  // not yet
    player.frames(3);
    EXPECT_EQ(owned(25, 1031), 2);

    // An answer that comes late belongs to a page that has been turned.
    evening.servers.fault("game 3111", {.kind = Fault::delay, .seconds = 1});
    // Five taps lead from page 5 to page 10 within the second by which the answer is delayed.
    // Drawn late, it would put another level's gifts on page 10.
    for (int i = 0; i < 5; ++i) player.tap("btn_next");
    player.seconds(1.5);
    player.picture("ten");
    EXPECT_EQ(text("boxTxt2"), "x800");
    // He has VIP 5, so the gift of level 10 can't be taken.
    EXPECT_FALSE(player.tryTap("rewardBtn"));
    player.tap("btn_next");
    // After the last page, 10, the book begins again at 1.
    EXPECT_EQ(text("txt_vip_num"), LangManager::t("vipLevelTip", {1}));

    // Coins that are bought meanwhile count at once.
    atServer([](Stage& stage, Account& bimo) { stage.world.did(bimo, {standin::Deed::coinsPaid, 0, 0, 7000}); });
    player.waitFor("VIP 7", [] { return self().vipLevel == 7; });
    EXPECT_EQ(text("vipMoneyTxt"), LangManager::t("vipNextLevelText", {14000, 8}));
    player.tap("vipView/goodsIcon");
    player.seconds(0.6);
    player.picture("tip");
    AccountData::instance().setGameGold(7);  // which tells nothing about it
    player.seconds(0.5);
    EXPECT_TRUE(player.see("itemTip"));

    // The parts that both texts share cancel out, so the difference is the width of the one extra
    // digit. If only the first digit were drawn, it would be 0.
    EXPECT_DOUBLE_EQ(make<VipLevelText>(10)->width() - make<VipLevelText>(1)->width(), 22) << "both digits";
}

TEST_F(Rewards, ATopUpRaisesTheVipLevelWhereverThePlayerIs) {
    enter(10, 1);
    atServer([](Stage& stage, Account& bimo) {
        bimo.coin += 900;
        // The balance and the record of paid coins are separate: the line above raises what he can
        // spend, this one what his VIP level is reckoned from.
        stage.world.did(bimo, {standin::Deed::coinsPaid, 0, 0, 900});
    });
    player.waitFor(
        "VIP 3", [] { return self().vipLevel == 3; }, 20);
}

TEST_F(Rewards, CoinsAreShownWholeAndStayWhereTheyArentTold) {
    // Above 2,147,483,647, the most that a signed 32-bit number holds, so any narrowing on the way
    // would show.
    constexpr std::int64_t fortune = 3'000'000'000;
    enter(10);
    atServer([](Stage&, Account& bimo) { bimo.coin = fortune; });
    const auto isRich = [] { return AccountData::instance().kestuCoin() == fortune; };
    player.waitFor("the fortune", isRich, 20);
    // This answer succeeds but names no coins. The client must keep the balance it has and not
    // read the gap as zero.
    evening.servers.fault("GameMember.mobileUpdate", {.kind = Fault::say, .body = R"({"ret":0})"});
    player.seconds(16);
    EXPECT_TRUE(isRich());
}

TEST_F(Rewards, FreeAutomaticFightsLastADay) {
    enter(10, 1);
    Owner ear;
    std::vector<int> left;
    auto use = [&] {
        auto note = [&](const fromGame::UseAutoFight& reply) { left.push_back(reply.todayCount); };
        GameServer::instance().ask(toGame::UseAutoFight{self().uid}, Reply<fromGame::UseAutoFight>(&ear, note));
        player.frames(3);
    };
    for (int i = 0; i < 6; ++i) use();
    atServer([](Stage& stage, Account&) { stage.passDays(1); });
    use();
    // Five uses are free each day, counted down from 4 to 0. The sixth gets -1, and after midnight
    // the count begins at 4 again.
    EXPECT_EQ(left, (std::vector{4, 3, 2, 1, 0, -1, 4}));
}

TEST_F(Rewards, SignIn) {
    enter(10, 3);
    comeBack(4);
    const auto coins = AccountData::instance().kestuCoin();
    auto badge = [&] {
        // The number belongs to the menu, which is two levels above the button.
        const auto& menu = dynamic_cast<VerticalMenu&>(*player.see("signInBtn")->parent()->parent());
        return menu.signIn()->tipNum();
    };
    EXPECT_EQ(badge(), 1);
    openSignIn(player);
    player.picture("due");
    EXPECT_EQ(text("txt_dayNum"), "4");
    // Four days are signed, so day 4 is behind him and day 6 is not yet due. Neither tap may sign
    // or say anything.
    for (const char* day : {"day4", "day6"}) player.tap(day);
    player.frames(3);
    EXPECT_FALSE(self().isSigned || TextTip::instance().isUp());

    evening.servers.fault("GameSignin.v2sign", {.kind = Fault::say, .body = R"({"ret":7})"});
    player.tap("day5");
    toast(LangManager::t("ljsb") + "7");
    EXPECT_FALSE(player.see("signReward"));
    // The fault replaced just the answer; the server had signed the day and paid 10 coins. Both
    // are undone here, or the next tap would find the day taken.
    atServer([](Stage& stage, Account& bimo) {  // as if it had really refused
        stage.features.get<standin::SignInRules>().card(bimo) = {.signedDays = 4};
        bimo.coin -= 10;
    });

    player.tap("day5");
    toast(LangManager::t("ljcg"));
    player.seconds(0.3);
    player.picture("taken");
    player.tap("btn_sure");
    EXPECT_EQ(AccountData::instance().kestuCoin(), coins + 10) << "5, doubled";
    EXPECT_EQ(text("txt_dayNum"), "5");
    EXPECT_TRUE(self().isSigned && player.see("day5/img_signed"));
    player.tap("day6");
    // The same day that was silent before now gets an answer, because today's signature has been
    // given.
    toast(LangManager::t("hasSigned"));
    closeRewardDialog(player);
    // The dialog's pictures are let go some frames after it closes, not at once.
    player.frames(2);
    EXPECT_EQ(badge(), 0);
    EXPECT_FALSE(Assets::sAsset().atlas("signIn"));

    atServer([](Stage& stage, Account&) { stage.passDays(1); });  // he stays logged in
    // The device's clock has to follow the server's day, as the client stays logged in and gets no
    // fresh login to tell it the date.
    player.time->now += 86'400;
    MissionManager::instance().onLineTime = 40;
    player.waitFor(
        "the next day", [&] { return badge() == 1; }, 16);
    // A minute may be counted anew while the test waits, hence 1 at most instead of exactly 0.
    EXPECT_LE(MissionManager::instance().onLineTime, 1) << "minutes of yesterday";
}

TEST_F(Rewards, ACalendarThatWasRefusedIsAskedForAgain) {
    // Set before entering, so that the refusal meets the request made with the login. The dialog
    // then has to ask for itself.
    evening.servers.fault("GameSignin.get_v2sign_info", {.kind = Fault::say, .body = R"({"ret":1})"});
    enter(10);
    openSignIn(player);
    EXPECT_EQ(text("txt_dayNum"), "0");
}

TEST_F(Rewards, WhoSignsFirstHasANewDayToo) {
    enter(10);
    // Here the device's clock isn't moved: the client is to learn of the new day from the signing.
    atServer([](Stage& stage, Account&) { stage.passDays(1); });
    MissionManager::instance().onLineTime = 40;
    openSignIn(player);
    player.tap("day1");
    player.waitFor("signReward");
    EXPECT_EQ(MissionManager::instance().onLineTime, 0) << "minutes of yesterday";
}

TEST_F(Rewards, WhoLogsInAtMidnightHasTheNewDaysMissions) {
    enter(10);
    evening.logout();
    atServer([](Stage& stage, Account& bimo) {
        // Stops one second before midnight. At 36,000 seconds into a day of 86,400 it passes
        // 50,399, which leaves one. The duel won next therefore still counts for the old day.
        stage.pass(standin::secondsOfDay - static_cast<int>(stage.world.now() % standin::secondsOfDay) - 1);
        stage.world.did(bimo, {.action = standin::Deed::duelWon});
    });
    // Holds the login up for two seconds, which carries it over midnight. What the client learned
    // before would then be yesterday's.
    evening.servers.fault("game 3014", {.kind = Fault::delay, .seconds = 2});  // missions are known by then
    evening.enter("Bimo");
    EXPECT_EQ(differences(evening.servers), "");
}

TEST_F(Rewards, AFullRecordBeginsAnew) {
    enter(10);
    comeBack(29);
    openSignIn(player);
    player.tap("day30");
    toast(LangManager::t("signReset"));
    player.picture("taken");
    player.tap("btn_sure");
    EXPECT_EQ(owned(26, 3), 3);
    EXPECT_EQ(text("txt_dayNum"), "0");
    player.tap("day1");
    // The record is empty again, but today's signature was spent on day 30, so day 1 must wait
    // until tomorrow.
    toast(LangManager::t("hasSigned"));

    // A full record left over from the day before is cleared when the dialog opens, and today's
    // signature is still free. Day 1 can be signed at once.
    comeBack(30);  // as after a reset that has failed
    openSignIn(player);
    toast(LangManager::t("signReset"));
    player.picture("fresh");
    player.tap("day1");
    player.waitFor("signReward");
    EXPECT_EQ(owned(26, 1), 1);
}

TEST_F(Rewards, Exchange) {
    enter(10);
    const int free = give({34, 1011, 7});
    openExchange(player);
    player.picture("open");
    player.tap("exchange/exchangeBtn");
    toast(LangManager::t("excg_please_select"));
    player.tap("offer4");
    // He has level 10, and this offer asks for 16.
    EXPECT_TRUE(player.reads(LangManager::t("levelerror") + "16"));
    player.picture("short");
    player.tap("offer1");  // needs 10
    EXPECT_FALSE(player.reads(LangManager::t("levelerror")));
    player.tap("exchange/exchangeBtn");
    toast(LangManager::t("excg_not_enough"));

    player.tap("exchange/goodsIcon");
    // Five bound ones arrive while the tip is open, which must not close it. With the 7 free ones
    // he now has 12.
    give({34, 1011, 5, true});
    player.seconds(0.5);
    EXPECT_TRUE(player.see("itemTip"));
    player.tapAt({190, 400});
    const int stones = owned(15, 1013);
    player.tap("exchange/exchangeBtn");
    toast(LangManager::t("excg_success"));
    EXPECT_EQ(owned(15, 1013), stones + 20);
    EXPECT_EQ(owned(34, 1011), 2);
    // Of the 10 paid, 5 come from the bound heap and 5 from the free one: 7 - 5 leaves 2.
    EXPECT_EQ(GoodsList::instance().getGoodsByOnlyID(free)->amount, 2) << "the bound ones go first";

    // A refusal. Then silence: the bag tells what has come of it.
    const int feathers = give({34, 1011, 8});
    player.picture("enough");
    // Taken away at the server alone: the client still counts 2 + 8 = 10 and sends the request,
    // which the server has to refuse.
    atServer([&](Stage&, Account& bimo) { bimo.goods.at(feathers).amount -= 8; });
    player.tap("exchange/exchangeBtn");
    toast(LangManager::t("excg_refused"));
    EXPECT_EQ(owned(34, 1011), 10);
    atServer([&](Stage&, Account& bimo) { bimo.goods.at(feathers).amount += 8; });
    // The exchange is carried out but its answer is lost. The client gives up waiting, then looks
    // into the bag, where the second 20 stones have come.
    evening.servers.fault("game 3053", {.kind = Fault::drop});
    player.tap("exchange/exchangeBtn");
    toast(LangManager::t("goodsNoAnswer"), outOfPatience);
    player.seconds(1);
    EXPECT_EQ(owned(15, 1013), stones + 40);
    closeRewardDialog(player);
}

TEST_F(Rewards, WhatIsWornOrForgedIsExchangedOnlyAfterAYes) {
    enter(20);
    const int worn = give({6, 1201});
    give({34, 1011, 50});
    atServer([&](Stage& stage, Account& bimo) {
        // The 9 is what the question below shows as "+9".
        bimo.goods.at(worn).synthesisLevel = "0|0|0|0|0|9|0";
        stage.world.wear(bimo, "hat", worn);
    });
    // The forging and wearing were done at the server only; the new login brings them to the
    // client.
    comeBack(1);
    openExchange(player);
    player.tap("offer7");
    player.tap("exchange/exchangeBtn");
    player.seconds(1);
    EXPECT_TRUE(player.reads(GoodsList::instance().getGoodsByOnlyID(worn)->name + " +9"));
    player.picture("treasure");
    player.tap("btnNo");
    player.seconds(1);
    EXPECT_EQ(owned(6, 1202), 0);
    player.tap("exchange/exchangeBtn");
    player.seconds(1);
    // A plain hat comes while the question is still open. Choosing again after the yes would take
    // this one, though he agreed to give the worn one.
    const int plain = give({6, 1201});
    player.tap("btnYes");
    toast(LangManager::t("excg_success"));
    EXPECT_EQ(owned(6, 1201), 1);
    EXPECT_EQ(GoodsList::instance().getGoodsByOnlyID(plain)->onlyID, plain) << "he was asked about the other";
    // What is left is the plain hat, so this time the exchange goes through without a question.
    player.tap("exchange/exchangeBtn");
    toast(LangManager::t("excg_success"));
    EXPECT_EQ(owned(6, 1202), 2);
}

TEST_F(Rewards, WhatIsHandedOver) {
    enter(10);
    const int heap = give({34, 1011, 7}), worn = give({7, 1201}), rented = give({7, 1201}), forged = give({7, 1201}),
              practised = give({7, 1201}), improved = give({7, 1201}), spare = give({7, 1201});
    // These marks are set in the client's bag alone, which is enough, as Trade::choose works on
    // that bag without asking the server.
    GoodsList::instance().getGoodsByOnlyID(worn)->place = 1;
    GoodsList::instance().rentArr.push_back(rented);
    GoodsList::instance().getGoodsByOnlyID(forged)->strengthenNum = 9;
    GoodsList::instance().getGoodsByOnlyID(practised)->strengthenExp = 10;
    GoodsList::instance().getGoodsByOnlyID(improved)->attack += 100;  // by an addition
    auto feathers = [](int count) { return ExchangeNeedItem{0, 0, 34, 1011, count}; };
    auto gloves = [](int count) { return ExchangeNeedItem{0, 0, 7, 1201, count}; };
    using Pairs = std::vector<std::pair<int, int>>;
    // Expected are the ids and counts in the order of choice; nullopt means that the needs can't
    // be met. Two needs share one heap of 7: 4 + 3 fits, 4 + 4 doesn't. Gloves go from the least
    // precious to the worn one, and the rented one is left out, so of six gloves five can be given
    // and a need for 6 fails as a whole.
    const std::pair<std::vector<ExchangeNeedItem>, std::optional<Pairs>> cases[] = {
        {{}, Pairs{}},
        {{feathers(4), feathers(3)}, Pairs{{heap, 4}, {heap, 3}}},
        {{feathers(4), feathers(4)}, std::nullopt},
        {{gloves(1), feathers(1)}, Pairs{{spare, 1}, {heap, 1}}},
        {{gloves(5)}, Pairs{{spare, 1}, {improved, 1}, {practised, 1}, {forged, 1}, {worn, 1}}},
        {{feathers(1), gloves(6)}, std::nullopt}};
    for (const auto& [needs, expected] : cases) {
        std::optional<Pairs> pairs;
        if (const auto given = Trade::choose(needs)) {
            // An empty list must differ from a failure: needing nothing gives an empty choice, not
            // nullopt.
            pairs.emplace();
            for (const auto& row : *given) pairs->emplace_back(row.onlyID, row.count);
        }
        EXPECT_EQ(pairs, expected);
    }
    const std::string glove = GoodsList::instance().getGoodsByOnlyID(spare)->name;
    EXPECT_EQ(Trade::treasuresIn(*Trade::choose({gloves(2), feathers(7)})), "");
    // Five gloves include three that call for a question: the practised, the forged and the worn
    // one, named in the order of choice. The spare and the improved one, which make up the two
    // above, don't count.
    EXPECT_EQ(Trade::treasuresIn(*Trade::choose({gloves(5)})), glove + ", " + glove + " +9, " + glove);
}

}  // namespace
}  // namespace solvane
