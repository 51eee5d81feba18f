// The endless tower: its screen, floors won and lost, and what happens when its server doesn't play along.
#include "servers/features/tower.h"

#include <gtest/gtest.h>

#include "game/copies/tower/endlesstowerworld.h"
#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/net/copyserver.h"
#include "game/shell/lang.h"
#include "game/shell/systime.h"
#include "game/ui/blockers.h"
#include "platform/display/display.h"
#include "scenarios/copyways.h"
#include "scenarios/marksman.h"

namespace solvane {
namespace {

using standin::TowerRules;

// A logged-in player together with his records at the server. Tests set up a climb by writing to
// the climber and check there what the server has counted, while the screen shows what the client
// believes.
struct Climb : Evening {
    Climb(const std::string& name, int level, int vipLevel = 0, const Player::Options& options = {}, int edition = 3)
        : Evening(name, options, edition) {
        start();
        enter("Bimo", level, vipLevel);
        servers.run([&](standin::Stage& stage) {
            // The account is looked up by name, so this has to come after enter().
            account = stage.world.named("Bimo");
            climber = &stage.features.get<TowerRules>().climber(*account);
        });
    }
    standin::Account* account = nullptr;
    TowerRules::Climber* climber = nullptr;

    // Throws when the screen isn't a fight with monsters. ant() also needs the local controller to
    // be there.
    MonsterWorld& world() { return dynamic_cast<MonsterWorld&>(*Navigator::instance().activeScreen()); }
    SelfCharacterCtrl& ant() { return *world().localController(); }
    std::string text(const std::string& name) { return dynamic_cast<TextBox&>(player.waitFor(name)).text(); }
    void waitForWords(const std::string& words) {
        player.waitFor(words, [&] { return player.reads(words); });
    }
    void waitForTurn() {
        player.waitFor(
            "the own turn", [&] { return ant().isCtrl(); }, 60);
    }
    void answer(const std::string& question, const char* button) {
        waitForWords(question);
        player.seconds(0.4);
        player.tap(button);
    }
    void winFloor() {
        waitForTurn();
        FrameLoop::instance().run([&] {
            // Walks a copy of the list, so that a dying monster may change the original.
            for (const Ref<IMonsterCtrl>& monster : std::vector(world().monsters().all())) monster->setHp(0);
        });
        // The monsters are dead, but it takes the end of the turn to win the floor. The question
        // about the next floor is left open for the caller, who answers with okBtn or cancelBtn or
        // lets its countdown do so.
        player.tap("passBtn");
        player.waitFor("endlessTip");
        player.seconds(0.6);
    }
    void die() {
        waitForTurn();
        FrameLoop::instance().run([&] { ant().setHp(0); });
    }
    // The floor is the number of floors won so far, so the one to be fought next is one higher.
    void waitForTower(int floor) {
        player.waitFor("limitTxt");
        EXPECT_EQ(text("currentTxt"), LangManager::t("endless_txt0", {floor}));
    }
};

std::string floorSign(int floor) { return LangManager::t("endless_txt4", {floor}); }

TEST(Tower, FloorsAreWonOneAfterTheOtherAndTheThirdHasAGift) {
    Climb bimo("tower", 1);
    Player& player = bimo.player;
    openTower(player);
    player.seconds(0.2);
    player.picture("ground");
    // Nothing has been won yet: there are no floors below and no earlier peak to fly to.
    EXPECT_FALSE(player.see("box0") || player.see("box1") || player.see("flyBtn"));
    EXPECT_EQ(bimo.text("boxTxt2"), floorSign(1));
    EXPECT_EQ(bimo.text("boxTxt4"), floorSign(3));
    EXPECT_EQ(bimo.text("vipTimeTxt"), "");

    enterTowerFloor(player);
    EXPECT_TRUE(player.reads(LangManager::t("leftMonster") + "2"));
    bimo.waitForTurn();
    player.picture("fight");
    const int seat = EndlessTowerWorld::firstMonsterSeat, blood = bimo.world().monsters().at(seat)->hp();
    bimo.shootAt(seat);
    player.waitFor("a hit", [&] { return bimo.world().monsters().at(seat)->hp() < blood; });
    bimo.winFloor();
    player.picture("won");
    EXPECT_TRUE(player.see("endlessTip/gift"));
    // The gift is on floor 3, two ahead of the floor just won.
    EXPECT_EQ(bimo.text("giftLevelTxt"), LangManager::t("endless_txt1", {2}));
    // Hurts the ant on purpose, so that full health after the tap shows that the next floor heals.
    FrameLoop::instance().run([&] { bimo.ant().setHp(10); });
    player.tap("okBtn");
    bimo.waitForTurn();
    EXPECT_EQ(bimo.ant().hp(), bimo.ant().maxHp());
    EXPECT_EQ(bimo.world().monsters().turns(), 1);  // the player is first again

    bimo.winFloor();
    player.tap("okBtn");
    // This is the third floor, so the text is now about a gift that is here instead of one ahead.
    bimo.winFloor();
    EXPECT_EQ(bimo.text("giftLevelTxt"), LangManager::t("endless_txt7"));
    bimo.servers.fault("copy 4001", {.kind = standin::Fault::drop});  // the way back needs no new connection
    bimo.waitForTower(3);                                             // the countdown has answered
    EXPECT_TRUE(GoodsList::instance().getGoodsById(42, 1011));
    // The lowest sign is one below the floors won, 3 - 1 = 2. At the start the same row had 1 in
    // the middle and 3 on top.
    EXPECT_EQ(bimo.text("boxTxt0"), floorSign(2));
    // Three floors in one climb have used up a single try.
    EXPECT_EQ(bimo.text("limitTxt"), LangManager::t("endless_txt2", {TowerRules::triesOfADay - 1}));
    player.tap("btnS_close");
    EXPECT_TRUE(isOn("HALL"));
    EXPECT_FALSE(CopyServer::instance().isConnect());
}

TEST(Tower, AFloorIsWonByShots) {
    Climb bimo("towershots", 10, 0, {.takesPictures = false});
    bimo.servers.run([&](standin::Stage& stage) { stage.world.temper(*bimo.account); });
    // Counts the floors won, so floor 10 is fought.
    bimo.climber->floor = 9;  // the emperor's is next
    openTower(bimo.player);
    enterTowerFloor(bimo.player);
    int turns = 0;
    for (;; ++turns) {
        bimo.player.waitFor(
            "a turn or the end", [&] { return bimo.ant().isCtrl() || bimo.world().isOver(); }, 60);
        if (bimo.world().isOver()) break;
        // Ends the test if the shots don't win, instead of letting it go on for ever.
        ASSERT_LT(turns, 20);
        FrameLoop::instance().run([&] { Marksman(bimo.world()).playTurn(); });
    }
    // A single shot must not be enough, or the loop would hardly have tested a fight.
    EXPECT_GT(turns, 1);
    bimo.player.waitFor("endlessTip");
    bimo.player.seconds(0.6);
    bimo.player.tap("cancelBtn");
    bimo.waitForTower(10);
}

TEST(Tower, FlightsAndTriesCostCoins) {
    Climb bimo("towershop", 20, 3, {.width = 1024});
    Player& player = bimo.player;
    *bimo.climber = {.floor = 3, .peak = 12, .fights = 30, .triesUsed = TowerRules::triesOfADay + 1};
    // The client still believes in the old sum and lets him buy, so it is the server that has to
    // refuse.
    const std::int64_t coins = std::exchange(bimo.account->coin, 0);  // which the player doesn't know
    openTower(player);
    EXPECT_EQ(bimo.text("vipTimeTxt"), "VIP3+1");
    player.tap("flyBtn");
    // From floor 3 to the peak of 12 are 9 floors, each at its price.
    bimo.waitForWords(LangManager::t("endless_txt6", {9 * TowerRules::coinsOfAFloor, 9}));
    // The floor changes while the question is still open, so its price is out of date: only 8
    // floors are left. The first yes must not buy at either price but bring a new question, and
    // only the second yes is sent.
    bimo.climber->floor = 4;
    CopyServer::instance().getEndlessData();
    bimo.waitForWords(LangManager::t("endless_txt0", {4}));
    player.seconds(0.4);
    player.tap("btnYes");  // to another price
    bimo.answer(LangManager::t("endless_txt6", {8 * TowerRules::coinsOfAFloor, 8}), "btnYes");
    player.seconds(0.5);
    // The refused flight leaves him on floor 4, with no loading screen in the way.
    EXPECT_TRUE(!LoadData::isUp() && player.reads(LangManager::t("endless_txt0", {4})));
    bimo.account->coin = coins;
    AccountData::instance().updateKestuCoin(coins);  // the refusal has made the client ask
    player.tap("flyBtn");
    bimo.answer(LangManager::t("endless_txt6", {8 * TowerRules::coinsOfAFloor, 8}), "btnYes");
    // From floor 12 the signs go from 11 to 15. From floor 4 they would have ended at 7, so this
    // one shows that the flight has happened.
    bimo.waitForWords(floorSign(15));
    // The tries of the day and the one that VIP adds are used up, so the button asks whether to
    // buy one.
    player.tap("fightBtn");
    bimo.answer(LangManager::t("endless_txt5", {TowerRules::coinsOfATry}), "btnYes");
    bimo.waitForWords(LangManager::t("endless_txt2", {1}));
    // One flight and one try are paid for. The flight refused before has cost nothing.
    EXPECT_EQ(bimo.account->coin, coins - 8 * TowerRules::coinsOfAFloor - TowerRules::coinsOfATry);
    player.seconds(3);
    player.picture("screen");

    player.tap("rankBtn");
    player.waitFor("endlessRank/levelNum");
    player.picture("rank");
    player.tap("btnS_back");
    // One coin short of a try, and only in the client. The purchase ends with the words about
    // missing coins, and the server's count of bought tries stays at 1.
    AccountData::instance().updateKestuCoin(TowerRules::coinsOfATry - 1);
    player.tap("addBtn");
    player.seconds(0.4);
    player.tap("btnYes");
    bimo.waitForWords(LangManager::t("kestybz"));
    EXPECT_EQ(bimo.climber->triesBought, 1);
    player.tap("introBtn");
    player.seconds(1);
    player.picture("help");
}

TEST(Tower, WhoWaitsThereForMidnightHasNewTries) {
    Climb bimo("midnight", 1);
    bimo.climber->triesUsed = TowerRules::triesOfADay;
    openTower(bimo.player);
    EXPECT_EQ(bimo.text("limitTxt"), LangManager::t("endless_txt2", {0}));
    bimo.servers.run([](standin::Stage& stage) { stage.passDays(1); });
    // 1'700'001'000 can be divided by 1800, so the half hour is full one second later. The new
    // tries have to appear on the open screen without a tap.
    SysTime::takeNow(1'700'000'999);  // a second before the next half hour
    const std::string tries = LangManager::t("endless_txt2", {TowerRules::triesOfADay});
    bimo.player.waitFor(
        "new tries", [&] { return bimo.text("limitTxt") == tries; }, 40);
}

TEST(Tower, ALostFloorIsRelivedForFreeThenForCoinsAndEndsTheClimb) {
    Climb bimo("towerloss", 10, 5);
    Player& player = bimo.player;
    *bimo.climber = {.floor = 6, .peak = 6};
    const std::int64_t coins = bimo.account->coin;
    openTower(player);
    enterTowerFloor(player);
    const std::string free = LangManager::t("vipReliveInEndless", {1});
    const std::string paid = LangManager::t("reliveTip", {TowerRules::coinsOfARelive});
    bimo.die();
    // Changed after the client has made its offer, so the server refuses a free revival that the
    // client thinks is left. Once the count is back at 0, the same offer is made again and works.
    bimo.climber->freeRelivesUsed = 1;
    bimo.answer(free, "btnYes");
    bimo.waitForWords(LangManager::t("vipReliveFail"));
    bimo.climber->freeRelivesUsed = 0;
    bimo.answer(free, "btnYes");
    // Waits for a turn first, which also shows that the free revival has brought him back into the
    // fight.
    bimo.die();
    bimo.waitForWords(LangManager::t("endlessLoss"));
    player.seconds(0.4);
    player.picture("relive");
    bimo.answer(paid, "btnYes");
    bimo.waitForTurn();
    EXPECT_EQ(bimo.ant().hp(), bimo.ant().maxHp());
    // Only the second revival has been paid for.
    EXPECT_EQ(bimo.account->coin, coins - TowerRules::coinsOfARelive);
    bimo.die();
    bimo.answer(paid, "btnNo");
    // Declining loses the climb, but not the peak of 6, so there is still something to fly to.
    bimo.waitForTower(0);
    EXPECT_TRUE(player.see("flyBtn"));
}

TEST(Tower, BossesAndSpidersHurtAndLeaveNoBadState) {
    Climb bimo("towerfoes", 45);
    Player& player = bimo.player;
    for (int floor : {10, 18, 20}) {  // the emperor, weavers, the queen
        SCOPED_TRACE(floor);
        // Set anew in each round, since leaving the fight before the floor is won puts the climb
        // back to 0.
        bimo.climber->floor = floor - 1;
        openTower(player);
        enterTowerFloor(player);
        bimo.waitForTurn();
        player.picture(std::to_string(floor));
        // Passing leaves the turn to the monsters. By the next own turn they must have hurt the
        // ant, and whatever they did to its state must be gone.
        player.tap("passBtn");
        bimo.waitForTurn();
        EXPECT_LT(bimo.ant().hp(), bimo.ant().maxHp());
        EXPECT_EQ(bimo.ant().character()->badState, "");
        player.picture(std::to_string(floor) + "-attacked");
        player.tap("setButton");
        player.seconds(0.6);
        player.tap("suggestionBtn");
        bimo.waitForTower(0);
        player.tap("btnS_close");
    }
}

TEST(Tower, WhoHasAllGiftsIsPromisedNone) {
    Climb bimo("towergifts", 45, 0, {.takesPictures = false});
    // The second number stays at 60. In the first round no floor with a gift is ahead; in the
    // second all of them are, but they have been reached before.
    for (int floor : {60, 0}) {
        bimo.servers.fault("copy " + std::to_string(fromCopy::TowerData::id),
                           {.kind = standin::Fault::say, .body = writeBody(fromCopy::TowerData{floor, 60})});
        openTower(bimo.player);
        bimo.waitForTower(floor);
        EXPECT_EQ(bimo.text("currentTip"), "");
        bimo.player.tap("btnS_close");
    }
}

TEST(Tower, ACallAtAWonFloorDoesNotEndTheClimb) {
    Climb bimo("towercall", 5, 0, {.takesPictures = false});
    openTower(bimo.player);
    enterTowerFloor(bimo.player);
    bimo.winFloor();
    // The game stands still for a minute while time goes on. The countdown of the question must
    // not have answered in the meantime, so okBtn still leads to the next floor.
    Display::game().stop();
    bimo.player.seconds(60);
    Display::game().start();
    bimo.player.tap("okBtn");
    bimo.waitForTurn();
    // One floor won within one try: the climb has gone on and no new one was begun.
    EXPECT_EQ(std::pair(bimo.climber->floor, bimo.climber->triesUsed), std::pair(1, 1));
}

TEST(Tower, TheWayToTheNextFloorHasTime) {
    Climb bimo("towerlate", 5, 0, {.takesPictures = false});
    Player& player = bimo.player;
    openTower(player);
    enterTowerFloor(player);
    bimo.winFloor();
    player.tap("setButton");
    player.seconds(15);  // the question's countdown waits behind the settings
    player.tap("closeBtn");
    player.seconds(0.5);
    player.complaints.expectBadLine();
    // The answer about the next floor comes 20 seconds late, on top of the 15 spent in the
    // settings. The client must bear with that, though it may complain about a bad line.
    bimo.servers.fault("copy 4302", {.kind = standin::Fault::delay, .seconds = 20});
    player.tap("okBtn");
    bimo.waitForTurn();
    // Leaves time for a timeout left over from the wait, which would throw him out of a fight that
    // has already begun.
    player.seconds(5);
    EXPECT_TRUE(isOn("ENDLESSTOWERWORLD"));
    bimo.winFloor();
    player.tap("cancelBtn");
    bimo.waitForTower(2);
    // The delay has not made the server count a second climb.
    EXPECT_EQ(bimo.climber->triesUsed, 1);
}

TEST(Tower, NoFaultOfTheServerLocksThePlayerIn) {
    Climb bimo("towerfaults", 5);
    Player& player = bimo.player;
    auto waitForHall = [&] { player.waitFor("the hall", [] { return isOn("HALL"); }); };
    bimo.servers.fault("copy 4300", {.kind = standin::Fault::drop});
    player.tap("wjt");
    bimo.waitForWords(LangManager::t("copyGameConnetFaile"));
    waitForHall();

    // A monster that nobody knows stays away.
    constexpr int randNum = 7;
    // Two monsters are announced, one of them of an unknown species. The client has to leave that
    // one out and count 1, not 2.
    const fromCopy::TowerFloor odd{.monsterArr = {{999, 1, 1, 1, 1, 1, 1, 90}, {Species::worm, 1, 1, 1, 1, 1, 1, 90}},
                                   .randNum = randNum};
    bimo.servers.fault("copy " + std::to_string(fromCopy::TowerMonsters::id),
                       {.kind = standin::Fault::say, .body = writeBody(fromCopy::TowerMonsters{1, odd})});
    openTower(player);
    enterTowerFloor(player);
    // The client got this number from the faked floor, so the server must be given the same or it
    // would not accept the win. It is set after entering, when the server has chosen its own.
    bimo.climber->randNum = randNum;
    EXPECT_TRUE(player.reads(LangManager::t("leftMonster") + "1"));

    // The line is lost in the fight; the next visit connects anew.
    bimo.winFloor();
    EXPECT_EQ(bimo.text("giftLevelTxt"), "");  // none is ahead, and none was here
    bimo.servers.fault("copy 4302", {.kind = standin::Fault::refuse});
    player.tap("okBtn");
    waitForHall();
    openTower(player);

    // A refused next floor leads back.
    enterTowerFloor(player);
    bimo.winFloor();
    // Now the two numbers differ, and the server refuses the next floor.
    ++bimo.climber->randNum;
    player.tap("okBtn");
    bimo.waitForWords(LangManager::t("endlessNextFail"));
    bimo.waitForTower(1);

    // Leaving by the settings after a won floor is no loss.
    enterTowerFloor(player);
    bimo.winFloor();
    player.tap("setButton");
    player.seconds(0.6);
    // The same button in an unfinished fight puts the climb back to 0. Here the floor is won
    // already and counts, 1 + 1 = 2.
    player.tap("suggestionBtn");
    bimo.waitForTower(2);

    // A floor that never comes leads back, too. The end of the line still leads on from there.
    bimo.servers.fault("copy 4301", {.kind = standin::Fault::drop, .times = 2});
    player.tap("fightBtn");
    player.tap("BtSkillDlg/btnS_close");
    player.waitFor("the fight", [] { return isOn("ENDLESSTOWERWORLD"); });
    // Nobody taps anything: without an answer the fight has to give up by itself.
    player.waitFor(
        "the way back", [] { return isOn("ENDLESSTOWER"); }, 60);
    bimo.waitForTower(2);
    // Ends the line once more, to see that the tower screen still reacts to it after the way back.
    bimo.servers.fault("copy 4307", {.kind = standin::Fault::refuse});
    player.tap("rankBtn");
    waitForHall();
}

}  // namespace
}  // namespace solvane
