// A stage for one player: its end with cards and panel, the ways on, and coming back to life.
#include <gtest/gtest.h>

#include <algorithm>

#include "game/battle/autofight.h"
#include "game/battlefield/hud.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/soundmanager.h"
#include "harness/memory.h"
#include "platform/base/log.h"
#include "platform/display/display.h"
#include "scenarios/copyways.h"
#include "scenarios/raider.h"

namespace solvane {
namespace {

using standin::Fault;

// A Raider with short cuts for these tests: into the server's account, into the client's frame
// loop, and through the panel that ends a stage.
struct Hero : Raider {
    using Raider::Raider;
    // The deed gets the server's own account by reference. What it changes there is not written to
    // AccountData, so a test that needs both sides alike must set both.
    template <class F>
    void onServer(F deed) {
        servers.run([&](standin::Stage& stage) { deed(*stage.world.named("Bimo")); });
    }
    // For changes made straight to the game's objects: the deed is run by the frame loop, not from
    // the test's own code.
    template <class F>
    void now(F deed) {
        FrameLoop::instance().run(deed);
    }
    void waitForWords(const std::string& words, double atMost = 30) {
        player.waitFor(
            words, [&] { return player.reads(words); }, atMost);
    }
    void waitForScreen(const char* screen) {
        player.waitFor(screen, [&] { return isOn(screen); });
    }
    // The monsters drop dead, wave after wave.
    void win() {
        // Each round kills the monsters present and passes, so that those who come later die on
        // the next turn. It ends when awaitTurn() returns false.
        while (awaitTurn()) {
            now([&] {
                for (const auto& monster : world().monsters().all()) monster->setHp(0);
            });
            player.tap("passBtn");
        }
    }
    void die() {
        // Returns with the end panel up, so askRelive() or countdown() can follow at once.
        now([&] { self().setHp(0); });
        player.waitFor("copyGameTip");
    }
    // Needs the end panel. The answer is the name of a button, and nothing is awaited after the
    // tap: the caller waits for the new fight or for the words of a failure.
    void askRelive(const std::string& question, const char* answer) {
        player.tap("copyGameTip/relive");
        waitForWords(question);
        player.seconds(0.4);
        player.tap(answer);
    }
    // Waits until there is a countdown; a node of another type under that name throws
    // std::bad_cast.
    int countdown() { return dynamic_cast<CountDownTimer&>(player.waitFor("countDown")).left(); }
    static std::string price(int coins) { return LangManager::t("reliveTip", {coins}); }
    // Reads the client's idea of the stage, so one must have been chosen before.
    static int stage() { return CopyList::instance().currentCopyData->cpdtlid; }
    static bool hasMusic() { return SoundManager::instance().bgChannel()->playing(); }
};

TEST(Copy, TheFirstStageIsWonPaysAndOpensTheNext) {
    Hero bimo("copy", 1);
    Player& player = bimo.player;
    PlayerDataList::instance().setSelfSite(2, 1);  // from an earlier room
    openCopyHub(player);
    openCity(player, skyCity);
    player.tap("level1-1");
    bimo.awaitFight();
    player.seconds(0.5);
    player.picture("cloud");
    ASSERT_TRUE(bimo.awaitTurn());
    EXPECT_NEAR(bimo.world().timePass(), 3.6, 0.2);  // the monsters sit their first turn out
    EXPECT_TRUE(player.reads(LangManager::t("leftMonster") + "2"));
    player.picture("fight");
    // Two widths at the same height: the plate's right edge must keep within 10 of
    // Assets::rightTop() at both.
    for (const int width : {1024, 1365}) {
        Display::game().resize(width, 768);
        player.frames(2);
        const Node& plate = *dynamic_cast<Group&>(player.waitFor("monstersLeft")).at(0);
        EXPECT_NEAR(plate.bounds(plate.stage()).right(), Assets::rightTop().x, 10);
    }
    player.tap("bomb");
    bimo.waitForWords(LangManager::t("angerNotFull"));
    bimo.fight();
    bimo.turnCards();
    // The turns are used up by turnCards(), so one more tap may only bring the message.
    player.tap("card4");
    bimo.waitForWords(LangManager::t("copyNoMoreCards"));
    player.seconds(2);
    player.picture("won");
    EXPECT_TRUE(player.reads("1-2"));
    EXPECT_TRUE(GoodsList::instance().getGoodsById(34, 1011));

    // The tap comes with one second left and the answer takes three, so the countdown may run out
    // in between. The stage must still go on by just one, from 1 to 2.
    bimo.servers.fault("game 3052", {.kind = Fault::delay, .seconds = 3});
    player.waitFor("the last second", [&] { return bimo.countdown() == 1; });
    player.tap("copyGameTip/next");
    bimo.awaitFight();
    EXPECT_EQ(bimo.stage(), 2);
    bimo.win();
    bimo.turnCards();
    // Two are too few for another stage: the tap on next brings the dialog, and stage() stays at
    // 2.
    bimo.onServer([](standin::Account& account) { account.energy = 2; });
    std::int64_t gold = 0;
    int exp = 0;
    // Both sums are fetched in one visit to the server. After two prizes the client must have
    // arrived at the same figures.
    bimo.onServer([&](standin::Account& account) { std::tie(gold, exp) = std::pair(account.gold, account.exp); });
    EXPECT_EQ(AccountData::instance().gameGold(), gold);
    EXPECT_EQ(PlayerDataList::instance().selfData().exp(), exp);
    player.tap("copyGameTip/next");
    player.waitFor("lessPowerDlg");
    EXPECT_EQ(bimo.stage(), 2);
    player.seconds(0.8);
    player.tap("lessPowerDlg/cancel");

    bimo.waitForScreen("SKYCITY");
    player.waitFor("level1-1/star3");
    // Stages 1 and 2 are won, so the third has lost its lock and the fourth still has one.
    EXPECT_FALSE(player.see("level1-3/lock"));
    EXPECT_TRUE(player.see("level1-4/lock"));
    EXPECT_FALSE(CopyServer::instance().isConnect());
}

TEST(Copy, WithoutEnergyForTheNextStageAPotionIsBoughtOverTheCardsAndLeadsIntoIt) {
    Hero bimo("copypotion", 3);
    Player& player = bimo.player;
    // Enough to enter the first stage, but not the second.
    bimo.onServer([](standin::Account& account) { account.energy = 3; });
    openCopyHub(player);
    openCity(player, skyCity);
    player.tap("level1-1");
    bimo.awaitFight();
    bimo.win();
    bimo.turnCards();
    // Used twice with the same button: the first time the dialog offers to buy a potion, the
    // second time, with the potion bought, to use it.
    auto acceptOffer = [&](const char* offer) {
        player.tap("copyGameTip/next");
        bimo.waitForWords(LangManager::t(offer));
        player.seconds(0.8);
        player.picture(offer);
        player.tap("lessPowerDlg/buy");
    };
    acceptOffer("lessPowerBuy");
    player.seconds(15);  // the countdown behind the dialogs waits
    player.picture("shop");
    player.tap("btnS_Buy");
    player.seconds(1);
    acceptOffer("lessPowerUse");
    bimo.awaitFight();
    EXPECT_EQ(bimo.stage(), 2);
    EXPECT_FALSE(player.see("lessPowerDlg"));
    // Of the 3 at the start, 17 have become after one potion and two stages entered.
    bimo.onServer([](standin::Account& account) { EXPECT_EQ(account.energy, 17); });

    // Who leaves before the prize is known has it all the same.
    bimo.servers.fault("GameCopys.getMobileCopyPrize", {.kind = Fault::delay, .seconds = 3});
    // Taken before the win, so that the rise can be seen. The prize is held back for 3 seconds, by
    // which time the map is up, and the wait of 5 leaves room for it.
    const std::int64_t gold = AccountData::instance().gameGold();
    bimo.win();
    bimo.now([&] { Navigator::instance().show("SKYCITY"); });
    player.waitFor("level1-1");
    player.waitFor(
        "the gold", [&] { return AccountData::instance().gameGold() > gold; }, 5);
}

TEST(Copy, NoMonsterComesOnTopOfADyingOne) {
    Hero bimo("copybirth", 1, 0, {.takesPictures = false});
    for (int i = 0; i < 4; ++i) {
        bimo.openStage(1);
        ASSERT_TRUE(bimo.awaitTurn());
        // Bound by reference, since the list is looked at again after the pass: by then it must
        // hold the dying monster and the new one, more than 100 apart.
        const auto& monsters = bimo.world().monsters().all();
        bimo.now([&] { monsters.front()->setHp(0); });
        bimo.player.tap("passBtn");
        bimo.player.frames(1);
        ASSERT_EQ(monsters.size(), 2u);
        EXPECT_GT(std::abs(monsters[0]->monster().x() - monsters[1]->monster().x()), 100);
    }
}

TEST(Copy, WhoDiesMayRiseForEverMoreCoinsUntilTheCountdownEnds) {
    Hero bimo("copylost", 5, 0, {.width = 1024});
    Player& player = bimo.player;
    const std::int64_t coins = AccountData::instance().kestuCoin();
    bimo.openStage(5);
    bimo.awaitTurn();
    // Walks him away from where he began; otherwise rising on the spot would look the same as
    // rising at the start.
    player.hold("leftBtn", 0.5);
    const Point spot = bimo.self().character()->position();
    bimo.die();
    EXPECT_EQ(bimo.countdown(), 9);
    player.seconds(2.1);
    player.picture("panel");
    player.tap("copyGameTip/relive");
    // From 9 the 2.1 seconds lead to 7, and there it must stay for the 12 seconds that the
    // question is open.
    player.seconds(12);
    player.picture("question");
    EXPECT_EQ(bimo.countdown(), 7);
    EXPECT_TRUE(player.reads(bimo.price(5)));
    player.tap("btnYes");
    bimo.awaitFight();
    EXPECT_EQ(bimo.self().character()->position(), spot);
    EXPECT_EQ(bimo.self().hp(), bimo.self().maxHp());
    EXPECT_EQ(AccountData::instance().kestuCoin(), coins - 5);
    EXPECT_FALSE(player.see("copyGameTip") || player.see("countDown"));

    // The new ant's shots count, and who falls off the map rises where he began.
    ASSERT_TRUE(bimo.awaitTurn());
    bimo.playTurn();
    ASSERT_TRUE(bimo.awaitTurn());
    const auto& monsters = bimo.world().monsters().all();
    // A shot may kill or only wound, so either sign will do: fewer than 4 monsters in all, or one
    // in the field with less than its full hp.
    EXPECT_TRUE(bimo.world().allMonsters() < 4 ||
                std::ranges::any_of(monsters, [](auto& m) { return m->hp() < m->maxHp(); }));
    // No die() here: the fall alone must kill him and bring up the panel.
    bimo.self().character()->setY(2000);
    bimo.askRelive(bimo.price(10), "btnYes");
    bimo.awaitFight();
    player.seconds(0.5);
    EXPECT_EQ(bimo.self().character()->x(), 500);
    EXPECT_FALSE(bimo.self().isDie());

    bimo.die();
    bimo.askRelive(bimo.price(15), "btnNo");
    bimo.waitForScreen("SKYCITY");
    // The 5 and the 10 were paid, the 15 was declined: 5 + 10 = 15 gone.
    EXPECT_EQ(AccountData::instance().kestuCoin(), coins - 15);
}

TEST(Copy, FreeRelivesComeFirstAndAReliveThatFailsLeavesTheCountdownRunning) {
    Hero bimo("copyvip", 12, 4, {}, 1);
    Player& player = bimo.player;
    const std::int64_t coins = AccountData::instance().kestuCoin();
    bimo.openStage(21);
    bimo.awaitTurn();
    bimo.die();
    player.picture("panel");
    // A reference into the client's data, so the writes below change the count under an open
    // question without the server's doing.
    auto& freeRelives = VipManager::instance().vipPowerData.copyReliveTime;
    player.tap("copyGameTip/relive");
    bimo.waitForWords(LangManager::t("vipReliveCopyTip", {1}));
    freeRelives = 0;  // he has had it elsewhere
    player.seconds(0.4);
    // The count fell to 0 while the question stood, so this yes must not raise him: it leads to a
    // second question, with the price.
    player.tap("btnYes");
    bimo.waitForWords(bimo.price(5));
    player.seconds(0.4);
    player.tap("btnNo");
    freeRelives = 1;
    bimo.askRelive(LangManager::t("vipReliveCopyTip", {1}), "btnYes");
    bimo.awaitFight();
    // The free relive was taken this time, and the declined price cost nothing.
    EXPECT_EQ(AccountData::instance().kestuCoin(), coins);

    bimo.die();
    auto fails = [&](const char* key) {
        // The free relive counts as the first one, so the next costs 10 and not 5.
        bimo.askRelive(bimo.price(10), "btnYes");
        bimo.waitForWords(LangManager::t(key));
        // Read once the failure is known; 1.1 seconds later it must be one lower, so the countdown
        // goes on after a failed try.
        const int left = bimo.countdown();
        player.seconds(1.1);
        EXPECT_EQ(bimo.countdown(), left - 1) << key;
    };
    // Only the server's sum is emptied. AccountData is left as it was, so the client can't tell
    // beforehand that the relive will be refused.
    bimo.onServer([](standin::Account& account) { account.coin = 0; });
    fails("kestybz");

    // The run doesn't need the copy server.
    player.tap("copyGameTip/replay");
    bimo.awaitFight();
    EXPECT_EQ(bimo.stage(), 21);
    bimo.awaitTurn();
    bimo.servers.run([](standin::Stage& stage) { stage.copy.setUp(false); });
    bimo.waitForWords(LangManager::t("netSafetyError"));
    player.seconds(7);
    ASSERT_TRUE(isOn("COPYGAMEWORLD"));
    // Server and client each keep a sum, and both have to be 20 for the reckoning at the end.
    bimo.onServer([](standin::Account& account) { account.coin = 20; });
    AccountData::instance().updateKestuCoin(20);
    bimo.die();
    // The replay began a new run, so the price starts at 5 again.
    bimo.askRelive(bimo.price(5), "btnYes");
    bimo.waitForWords(LangManager::t("netSafetyError"));
    bimo.servers.run([](standin::Stage& stage) { stage.copy.setUp(true); });
    player.seconds(2);
    bimo.askRelive(bimo.price(5), "btnYes");  // makes a new line
    bimo.awaitFight();
    // The try without the copy server took nothing, the second one took its price: 20 - 5 = 15.
    EXPECT_EQ(AccountData::instance().kestuCoin(), 15);
}

TEST(Copy, TheGateHurtsWhoPassesItAndTimeEndsTheRunWithoutARelive) {
    Hero bimo("copygate", 6);
    Player& player = bimo.player;
    bimo.openStage(6);
    bimo.awaitTurn();
    EXPECT_FALSE(player.see("autoFightBtn"));
    // The first move, to 500, costs nothing; the second, to 1000, costs a tenth of the full hp in
    // whole numbers, so 1005 would give 100.
    for (const auto& [x, loss] : {std::pair(500, 0), std::pair(1000, bimo.self().maxHp() / 10)}) {
        const int before = bimo.self().hp();
        bimo.self().character()->moveTo({double(x), 300});
        bimo.self().downStart();
        player.tap("passBtn");
        player.seconds(1.2);
        EXPECT_EQ(before - bimo.self().hp(), loss);
        bimo.awaitTurn();
    }
    // One clock runs down while the other runs up, so together they make the 300 seconds of a run:
    // with 40 gone, 260 are left.
    EXPECT_NEAR(bimo.world().controls()->minute()->left() + bimo.world().timePass(), 5 * 60, 1.1);
    // Ends the time at once instead of sitting out the five minutes. The panel that follows must
    // come without a relive button.
    bimo.world().controls()->minute()->startMinute(0);
    player.waitFor("copyGameTip", 70);
    EXPECT_FALSE(player.see("copyGameTip/relive"));
    player.tap("copyGameTip/shop");
    bimo.waitForScreen("SHOP");
    player.seconds(2);
    EXPECT_TRUE(bimo.hasMusic());
}

TEST(Copy, APrizeThatDoesNotComeIsNotShownAndKeepsNobodyWaiting) {
    Hero bimo("copyprize", 3);
    for (const Fault& fault : {Fault{.kind = Fault::say, .body = "false"}, Fault{.kind = Fault::drop}}) {
        bimo.servers.fault("GameCopys.getMobileCopyPrize", fault);
        bimo.openStage(1);
        bimo.win();
        bimo.waitForWords(LangManager::t("copyPrizeFail"));
        bimo.player.waitFor("copyGameTip/next");
        // Both must be absent: a card without a prize, and a LoadData still up.
        EXPECT_FALSE(bimo.player.see("card0") || LoadData::isUp());
    }
}

TEST(Copy, GoldIsOnACardAlsoBesideAnEmptyListOfGoods) {
    Hero bimo("copygold", 3, 0, {.takesPictures = false});
    // The answer carries the new total, not the gain, so the card has to show the difference: with
    // 1000 before, 1077 is sent and 77 is read.
    const std::string gold = std::to_string(AccountData::instance().gameGold() + 77);
    bimo.servers.fault("GameCopys.getMobileCopyPrize",
                       {.kind = Fault::say, .body = R"({"account":{"currency":)" + gold + R"(},"props":[]})"});
    bimo.openStage(1);
    bimo.win();
    bimo.turnCards();
    EXPECT_TRUE(bimo.player.reads("77" + LangManager::t("gold")));
}

TEST(Copy, AnAutomaticFightTakesNoTicketUnaskedAndTurnsAllItsCards) {
    Hero bimo("copyauto", 12, 0, {.takesPictures = false});
    bimo.openStage(11);  // a hero stage has two prizes
    bimo.awaitTurn();
    int& freeFights = VipManager::instance().vipPowerData.autoFightTime;
    freeFights = 1;
    bimo.player.tap("autoFightBtn");
    bimo.waitForWords(LangManager::t("vipAutoFightTip", {1}));
    freeFights = 0;  // he has had it elsewhere
    bimo.player.seconds(0.4);
    bimo.player.tap("btnYes");
    // With no free fight left, the yes leads to the question about buying, and the no leaves the
    // fight as it was.
    bimo.waitForWords(LangManager::t("buyAutoFightTip"));
    bimo.player.seconds(0.4);
    bimo.player.tap("btnNo");

    bimo.win();
    // Set by hand once the fight is won. No card is tapped from here on, so the way onward shows
    // only if the cards turn by themselves.
    AutoFightManager::instance().isRunning = true;
    bimo.waitForWords(LangManager::t("copyMoreCards"));
    bimo.player.waitFor("copyGameTip/next", 12);
}

TEST(Copy, TheLastStagesLeadToTheHeroRoadAndToTheBoss) {
    Hero bimo("copylast", 20);
    Player& player = bimo.player;
    // Leaves the end panel open with the cards turned, for the checks that differ from stage to
    // stage.
    auto pass = [&](int stage) {
        bimo.openStage(stage);
        bimo.win();
        bimo.turnCards();
    };
    pass(9);
    player.picture("normal");
    player.tap("copyGameTip/tryHero");
    player.waitFor("level2-1");
    player.waitFor("focusFinger");

    pass(19);
    EXPECT_TRUE(player.reads(LangManager::t("copyGameTip4", {LangManager::t("skycity")})));
    EXPECT_FALSE(player.see("copyGameTip/next"));

    pass(29);
    // The delay keeps the new line from being up already when isConnect() is asked right after the
    // tap.
    bimo.servers.fault("game 4", {.kind = Fault::delay, .seconds = 1});
    player.tap("copyGameTip/next");
    EXPECT_FALSE(CopyServer::instance().isConnect());  // the run's line may have died without a word
    player.seconds(12);
    EXPECT_TRUE(player.reads(LangManager::t("copyBoss")));
    player.tap("btnYes");
    bimo.waitForScreen("TEAMLIST");
    player.seconds(2);
    EXPECT_TRUE(bimo.hasMusic());
    // What follows 29 is stage 20, not 30.
    EXPECT_EQ(bimo.stage(), 20);
    EXPECT_TRUE(CopyServer::instance().isConnect());
    bimo.onServer([](standin::Account& account) { EXPECT_EQ(account.energy, 60); });
}

TEST(Copy, TheMirrorAnswersAndFliesAfterTwoMissesAtThePlayersNewAnt) {
    Hero bimo("copymirror", 24);
    Player& player = bimo.player;
    bimo.openStage(35);
    // The cast is to a reference, so it throws if the second combatant is anything but the mirror.
    auto& mirror = dynamic_cast<CopyGameRobotCtrl&>(*bimo.world().combatantAt(1));
    ASSERT_TRUE(bimo.awaitTurn());
    EXPECT_EQ(mirror.status(), CharacterCtrl::DOWN);
    player.picture("duel");
    player.tap("passBtn");
    player.waitFor(
        "its shot", [&] { return mirror.status() == CharacterCtrl::SHOOT; }, 7.2);
    bimo.awaitTurn();
    bimo.die();
    Landing miss;
    // A Landing as it is made by default counts as a miss. Both are counted before the relive, so
    // the plane comes when the player already has his new ant.
    for (int i = 0; i < 2; ++i) mirror.countShoot(miss);
    bimo.askRelive(bimo.price(5), "btnYes");
    player.waitFor("its plane", [&] { return mirror.isPlane(); });
    // Compared with self() as it is now; the character that died would be the wrong target.
    EXPECT_EQ(mirror.attackTarget(), bimo.self().character());
}

TEST(Copy, StarsThatComeLateOpenTheHeroRoadAndTheMap) {
    for (const bool isOnMap : {false, true}) {
        Hero bimo(isOnMap ? "latestars-map" : "latestars-hub", 20, 0, {.takesPictures = false});
        Player& player = bimo.player;
        // Must be set before the hub is opened, or the stars could arrive in time.
        bimo.servers.fault("GameCopys.getCopyGrade", {.kind = Fault::delay, .seconds = 5});
        openCopyHub(player);
        if (isOnMap) {
            openCity(player, skyCity);
            EXPECT_FALSE(player.waitFor("level1-5").touchable());
            // The same map must open the stage by itself when the stars come, without being
            // entered again.
            player.waitFor("its stars", [&] { return player.waitFor("level1-5").touchable(); });
        } else {
            player.tap(skyCity.button);
            player.waitFor("btnStart");
            EXPECT_FALSE(player.see("btnStart1"));
            // The Ref keeps the node alive even if it is taken out of the panel, so its parent can
            // still be asked for after the stars have come.
            const Ref<Node> drop(dynamic_cast<Group&>(player.waitFor("drops")).at(0));
            player.waitFor("btnStart1");
            EXPECT_TRUE(drop->parent());  // its tip may be open
        }
    }
}

TEST(Copy, MapAndStagesInTurnLeaveNothingBehind) {
    Hero bimo("copyrounds", 20, 0, {.takesPictures = false});
    Player& player = bimo.player;
    static int complaints = 0;  // the sink outlives this function's own
    // Adds one for each message at warning level or above. The lambda needs no capture, as the
    // counter is static.
    addLogSink([](LogLevel level, auto...) { complaints += level >= LogLevel::warnning; });
    openCopyHub(player);
    openCity(player, spiderCity);
    std::vector<std::size_t> held;
    for (int round = 0; round < 10; ++round) {
        // Filled up every round, because each round enters two stages.
        bimo.onServer([](standin::Account& account) { account.energy = 60; });
        player.tap("level1-1");
        bimo.awaitFight();
        bimo.now([&] {
            for (const auto& monster : bimo.world().monsters().all()) monster->setHp(0);
        });
        bimo.turnCards();
        player.tap("copyGameTip/next");
        bimo.awaitFight();
        // From 0 frames in the first round to 90 in the tenth.
        player.frames(10 * round);  // left at another moment each time
        bimo.now([&] { Navigator::instance().show("SPIDERCITY"); });
        player.waitFor("level1-1");
        player.seconds(1);
        // Measured at the same point each time, a second after the return to the map, so the
        // rounds can be compared.
        held.push_back(heldMemory());
    }
    EXPECT_EQ(complaints, 0);
    // The first rounds may still grow. From the fourth to the tenth, held memory may rise by at
    // most 1000000.
    EXPECT_LE(held.back(), held[3] + 1000000);
}

}  // namespace
}  // namespace solvane
