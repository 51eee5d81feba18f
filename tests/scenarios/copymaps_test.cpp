// The hub of the copies, the maps of its cities, and the energy that their stages cost.
#include <gtest/gtest.h>

#include "game/copies/copymodeoptions.h"
#include "game/data/copylist.h"
#include "game/data/playerdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/net/copyserver.h"
#include "game/shell/lang.h"
#include "game/ui/guidehooks.h"
#include "harness/patience.h"
#include "platform/kit/navigator.h"
#include "scenarios/copyways.h"
#include "servers/features/copies.h"

namespace solvane {
namespace {

// Walks a player through the hub and the city maps and checks which roads and levels are open,
// what a stage costs in energy, and how the line for boss fights is made, kept and given up.
// Traveller starts the evening and logs in at a chosen level; its helpers change or read the
// account at the server and read the map from the screen. Since the tests often change the server
// behind the client's back, they reopen a screen or wait for a poll before they trust what is
// shown. Charges are checked against the server's energy, and in places against the client's too.
struct Traveller : Evening {
    Traveller(const std::string& name, int level, const Player::Options& options = {}, int edition = 3)
        : Evening(name, options, edition) {
        start();
        enter("Bimo", level);
    }
    template <class F>
    void onServer(F deed) {
        servers.run([&](standin::Stage& stage) { deed(stage, *stage.world.named("Bimo")); });
    }
    // Replaces the whole star map at the server and tells the client nothing, so a test must open
    // the hub or city afterwards to see it.
    void setStars(const std::map<int, int>& byStage) {
        onServer(
            [&](auto& stage, auto& bimo) { stage.features.template get<standin::CopyRules>().stars(bimo) = byStage; });
    }
    // The value leaves through a captured variable, because onServer() returns nothing.
    int energyOnServer() {
        int energy = 0;
        onServer([&](auto&, auto& bimo) { energy = bimo.energy; });
        return energy;
    }
    // Of each level of the road: its stars, "-" for none, "x" for a lock.
    std::string road(int difficulty) {
        std::string seen;
        // There is no upper bound: the road ends at the first level not on the screen, and without
        // a road the result is empty.
        for (int stage = 1;; ++stage) {
            const std::string level = "level" + std::to_string(difficulty) + "-" + std::to_string(stage);
            if (!player.see(level)) return seen;
            char look = player.see(level + "/lock") ? 'x' : '-';
            // Stars are tried in rising order and the last one seen wins, so a level showing star1
            // and star2 becomes '2'. A star would also replace the 'x' of a lock.
            for (char star : {'1', '2', '3'}) look = player.see(level + "/star" + star) ? star : look;
            seen += look;
        }
    }
    void waitForWords(const std::string& words) {
        player.waitFor(words, [&] { return player.reads(words); });
    }
    int drops() { return dynamic_cast<Group&>(player.waitFor("drops")).count(); }
};

TEST(CopyMaps, TwentyStarsOpenTheHeroRoadAndEachLevelOpensTheNext) {
    Traveller bimo("copymaps", 9);
    Player& player = bimo.player;
    // These add up to 3+2+3+3+3+3+2 = 19, one short of the 20 that open the hero road. Stage 3 is
    // left out on purpose, as the gap that locks what follows.
    std::map<int, int> stars = {{1, 3}, {2, 2}, {4, 3}, {5, 3}, {6, 3}, {7, 3}, {8, 2}};
    bimo.setStars(stars);
    openCopyHub(player);
    player.seconds(0.5);
    player.picture("hub");
    player.tap("tkzc");
    player.seconds(1);
    player.picture("hero-closed");
    EXPECT_TRUE(player.reads("X 19"));
    EXPECT_TRUE(player.reads(LangManager::t("selectDiffDlgTip1") + "20"));
    EXPECT_FALSE(player.see("btnStart1"));
    EXPECT_EQ(bimo.drops(), 5);
    player.tapAt({190, 400});
    EXPECT_FALSE(player.see("selectDiffDlg"));

    player.tap("lszc");
    player.tap("btnStart");
    // The player is at level 9 and this mode asks for 10, so the dialog must stay open and say so.
    bimo.waitForWords(LangManager::t("levelerror") + "10");
    EXPECT_TRUE(player.see("selectDiffDlg"));
    player.tapAt({190, 400});
    openCity(player, skyCity);
    EXPECT_EQ(bimo.road(1), "32-xxxxxx");  // stars behind a gap don't count
    EXPECT_TRUE(player.reads(" X19"));
    player.seconds(3);
    player.picture("sky");

    // One star for stage 3 brings the first road to 20. Stage 11 is the first hero level of this
    // city, which is why the hero road below reads "2-xxxxxxx" and counts 2 stars.
    stars[3] = 1;
    stars[11] = 2;
    bimo.setStars(stars);
    leaveCity(player);
    player.seconds(0.5);
    player.tap("tkzc");
    player.seconds(1);
    player.picture("hero-open");
    EXPECT_EQ(bimo.drops(), 10);
    // The finger is asked for by hand and must appear on the next map. When the city is entered
    // again below, it must be gone.
    _copyModeOptionsData().isShowFingerFocus = true;
    player.tap("btnStart1");
    player.waitFor("focusFinger");
    EXPECT_EQ(bimo.road(2), "2-xxxxxxx");
    EXPECT_TRUE(player.reads(" X2"));
    player.picture("sky-hero");
    leaveCity(player);
    openCity(player, skyCity, true);
    EXPECT_FALSE(player.see("focusFinger"));
}

TEST(CopyMaps, ABossAsksForATeamAndCostsNothing) {
    Traveller bimo("copyboss", 45, {.width = 1024});
    Player& player = bimo.player;
    openCopyHub(player);
    player.seconds(0.5);
    for (const City* city : {&spiderCity, &spriteCity}) {
        for (bool hero : {true, false}) {
            openCity(player, *city, hero);
            player.picture(std::string(city->name) + (hero ? "-hero" : ""));
            // Leaves each map but the last, so the steps below go on in the sprite city on its
            // ordinary road.
            if (city == &spiderCity || hero) leaveCity(player);
        }
    }
    EXPECT_EQ(bimo.road(1), "3333333333");
    auto connected = [] { return CopyServer::instance().isConnect(); };
    // With the answer "game 4" lost there is no line to the copy server, so the yes must end in
    // the message and leave him on the map.
    bimo.servers.fault("game 4", {.kind = standin::Fault::drop});
    player.tap("level1-10");
    player.seconds(0.4);
    player.tap("btnYes");
    bimo.waitForWords(LangManager::t("copyGameConnetFaile"));
    EXPECT_TRUE(isOn("SPRITECITY"));

    player.tap("boss");
    player.waitFor("the copy server", connected);
    player.seconds(0.4);
    EXPECT_TRUE(player.reads(LangManager::t("copyBoss")));
    player.tap("btnNo");
    // Saying no must also give up the line that was opened for the question.
    EXPECT_FALSE(connected());
    EXPECT_TRUE(isOn("SPRITECITY"));

    // On a slow line a yes may come too early; then the line is there the next time, and stays. After a while it may
    // have died without a word, and another one is made: after 30 s now, as it is the second time, and then after 45.
    bimo.servers.fault("game 4", {.kind = standin::Fault::delay, .seconds = 1, .times = 3});
    player.tap("boss");
    // Both rounds say yes after 0.4 s, while the answer takes 1 s, and so fail. Then 31 s pass: in
    // the first round that exceeds the limit of 30, and the line is being made anew; in the second
    // it is below 45, and the line is still there.
    for (const bool isKept : {false, true}) {
        player.seconds(0.4);
        player.tap("btnYes");
        bimo.waitForWords(LangManager::t("copyGameConnetFaile"));
        player.waitFor("the copy server", connected);
        player.seconds(31);
        player.tap("boss");
        player.seconds(0.4);
        EXPECT_EQ(connected(), isKept);
    }
    player.tap("btnYes");
    EXPECT_EQ(CopyList::instance().currentCopyData, CopyList::instance().getCopyData(3, 1, 10));
    // The energy is still the full 60, although the way to a boss was tried several times and
    // finally succeeded.
    EXPECT_EQ(bimo.energyOnServer(), 60);
}

TEST(CopyMaps, WithoutEnergyAPotionIsBoughtAndDrunk) {
    Traveller bimo("energy", 12);
    Player& player = bimo.player;
    bimo.onServer([](auto&, auto& account) { account.energy = 2; });
    openCopyHub(player);
    openCity(player, spiderCity);
    auto shown = [&] { return dynamic_cast<TextBox&>(player.waitFor("energy4Other")).text(); };
    // The map may first show an older number; going on before the 2 has arrived could open the
    // stage instead of the offer to buy.
    player.waitFor("the server's energy", [&] { return shown() == "2"; });

    player.tap("level1-1");
    bimo.waitForWords(LangManager::t("lessPowerBuy"));
    player.seconds(1);
    player.picture("buy");
    player.tap("lessPowerDlg/buy");
    player.seconds(1);
    player.picture("shop");
    player.tap("btnS_Buy");
    player.seconds(1);
    bimo.onServer([](auto& stage, auto& account) {
        stage.world.arrived(account, {stage.world.give(account, {42, 1021, 1})});  // a second one
    });

    player.tap("level1-1");
    bimo.waitForWords(LangManager::t("lessPowerUse"));
    player.seconds(1);
    player.picture("use");
    player.tap("lessPowerDlg/buy");
    player.waitFor("the energy", [&] { return shown() == "22"; });
    // A second tap on the same button must not drink the second potion. One potion turns 2 into
    // 22; two would make it 42.
    player.tryTap("lessPowerDlg/buy");
    player.waitFor("the dialog's end", [&] { return !player.see("lessPowerDlg"); });
    EXPECT_EQ(shown(), "22");
    EXPECT_TRUE(isOn("SPIDERCITY"));

    bimo.onServer([](auto&, auto& account) { account.energy = 30; });
    // Nothing tells the client of this change, so it can learn of the 30 only by asking again,
    // which must happen within 31 s.
    player.waitFor(
        "the next poll", [&] { return shown() == "30"; }, 31);
    Node& level = player.waitFor("level1-2");
    // Both taps fall into one run, before the first can have led away from the map. The stage
    // costs 3, so 30 must become 27; paying twice would leave 24.
    FrameLoop::instance().run([&] {  // two fingers at once
        level.raise(Event::tap);
        level.raise(Event::tap);
    });
    player.waitFor("the stage", [] { return CopyList::instance().currentCopyData != nullptr; });
    EXPECT_EQ(CopyList::instance().currentCopyData, CopyList::instance().getCopyData(2, 1, 2));
    EXPECT_EQ(bimo.energyOnServer(), 27);
    EXPECT_EQ(PlayerDataList::instance().selfData().energy, 27);
}

TEST(CopyMaps, EnergyThatWasPaidInVainIsGoodForTheNextStage) {
    Traveller bimo("paidstage", 12, {.takesPictures = false});
    Player& player = bimo.player;
    openCopyHub(player);
    openCity(player, skyCity);
    bimo.servers.fault("game 3052", {.kind = standin::Fault::drop});
    player.tap("level1-1");
    FrameLoop::instance().run([] { Navigator::instance().activeScreen()->raise("complete"); });
    player.seconds(outOfPatience);
    // The answer was lost but the fee was taken: 60 - 3 = 57. The client must have learnt of it by
    // now.
    EXPECT_EQ(PlayerDataList::instance().selfData().energy, 57);
    openCity(player, spiderCity);
    player.tap("level1-1");
    player.waitFor("the stage", [] { return isOn("COPYGAMEWORLD"); });
    // Another city's stage opens on the fee already paid, so the server still holds 57 and not 54.
    EXPECT_EQ(bimo.energyOnServer(), 57);
}

TEST(CopyMaps, ANewcomerIsLedByTheLoadoutToTheFirstLevel) {
    Traveller bimo("firstcopy", 1);
    Player& player = bimo.player;
    _guideOptionsData().pos = "copyGame";
    openCopyHub(player);
    player.picture("city");
    player.tap("tkzc");
    player.seconds(1);
    player.picture("road");
    // The same tap closes the dialog in the first test. During the guide it must not, or the
    // newcomer would lose his way.
    player.tapAt({190, 400});
    player.tap("btnStart");  // the dialog has stayed
    Node& first = player.waitFor("level1-1");
    auto hasMenu = [] { return MainMenu::instance().rightMenu().content().touchable(); };
    // Until the loadout has been opened and closed, neither the level nor the right menu may take
    // a touch, so loadoutBtn is the way on.
    EXPECT_FALSE(first.touchable());
    EXPECT_FALSE(hasMenu());
    player.picture("map");
    player.tap("loadoutBtn");
    player.waitFor("BtSkillDlg/btnS_close");
    player.picture("loadout");
    player.tap("BtSkillDlg/btnS_close");
    player.picture("level");

    // Who has no weapon gets the bag back.
    PlayerDataList::instance().selfData().getWeapon()->place = 0;
    player.tap("level1-1");
    bimo.waitForWords(LangManager::t("noWeapon"));
    // The menu has to come back, for without it he could not reach his bag to put a weapon on. The
    // refused start must cost no energy either.
    EXPECT_TRUE(hasMenu());
    EXPECT_EQ(bimo.energyOnServer(), 60);
}

}  // namespace
}  // namespace solvane
