// Whatever a player pays for in copies and in the tower, and what cards bring, on a bad line: it is booked, and he gets
// it.
#include <gtest/gtest.h>

#include "game/battle/autofight.h"
#include "game/battlefield/loadout.h"
#include "game/data/playerdatalist.h"
#include "game/hall/payprops.h"
#include "game/net/messages/all.h"
#include "game/net/vipmanager.h"
#include "game/shell/eventcenter.h"
#include "game/ui/blockers.h"
#include "scenarios/copyways.h"
#include "scenarios/marksman.h"
#include "scenarios/mishaps.h"
#include "scenarios/raider.h"
#include "scenarios/teamway.h"
#include "servers/features/bossfights.h"
#include "servers/features/tower.h"

namespace solvane {
namespace {

// Leads one player through stages, boss fights, duels and the tower up to the moment when
// something is paid for or handed out, and then disturbs the server answer that decides it. The
// Books tests take the disturbance from GetParam() and give the deed, with the name of that
// answer, to keepsBooks. The plain tests set their own fault on the servers, or none, and look at
// the outcome themselves. Adventurer holds the common steps, which build on each other: a fight
// must be on the screen before its turn can be awaited, and a question must be open before its
// button can be pressed.
struct Adventurer : Raider {
    explicit Adventurer(const std::string& name) : Raider(name, 20, 4, {.takesPictures = false}) {}

    // The account is looked up as "Bimo" and dereferenced unchecked, so it must exist by then. The
    // name given to the constructor goes to Raider and plays no part in this lookup.
    template <class F>
    void atServer(F deed) {
        servers.run([&](standin::Stage& stage) { deed(stage, *stage.world.named("Bimo")); });
    }
    static void clear() {
        FrameLoop::instance().run([] { Navigator::instance().clear(); });
    }
    // Clears the navigator in a run of its own before the screen is asked for, and returns once
    // `until` is there, so that a caller may tap at once.
    void show(const char* screen, const char* until) {
        clear();
        FrameLoop::instance().run([&] { Navigator::instance().show(screen); });
        player.waitFor(until);
    }
    // The button is looked up when the returned function runs, not when it is made, so a deed can
    // be prepared before its button exists. It must be on the screen by then, as the result is
    // dereferenced unchecked. The name is kept as a bare pointer and has to outlive the function,
    // as a literal does.
    std::function<void()> press(const char* button) {
        return [this, button] { player.see(button)->raise(Event::tap); };
    }
    // Throws std::bad_cast when another screen is active. isAlive() casts to a pointer instead, so
    // having been thrown out of the fight counts there as not being alive.
    MonsterWorld& fight() { return dynamic_cast<MonsterWorld&>(*Navigator::instance().activeScreen()); }
    bool isAlive() {
        auto* world = dynamic_cast<MonsterWorld*>(Navigator::instance().activeScreen());
        return world && !world->localController()->isDie();
    }
    // Needs a fight on the screen whose local controller already exists, for it is dereferenced on
    // each look. Hence meetBoss() waits for the controller before it calls this.
    void awaitOwnTurn() {
        player.waitFor(
            "the own turn", [&] { return fight().localController()->isCtrl(); }, 60);
    }
    // Takes the hit points away without running a frame, so a caller can put further steps, such
    // as the tap on passBtn, into the same run.
    void killAll() {
        for (const auto& monster : fight().monsters().all()) monster->setHp(0);
    }
    // Up to the question whether he wants to live again.
    void die() {
        awaitOwnTurn();
        FrameLoop::instance().run([&] { fight().localController()->setHp(0); });
        // A stage shows a tip first, and its relive button leads to the question. Elsewhere, as in
        // the tower, btnYes is awaited directly.
        if (isOn("COPYGAMEWORLD")) player.tap("copyGameTip/relive");
        player.waitFor("btnYes");
        player.seconds(0.4);
    }
    // Alone against the spider, up to the own turn.
    void meetBoss() {
        // A second call goes on with a boss fight that is still open. After a refused or cut life
        // the player may be elsewhere, and then the whole way through hall, hub, team list and
        // room is taken again.
        if (!dynamic_cast<BossWorld*>(Navigator::instance().activeScreen())) {
            clear();
            FrameLoop::instance().run([] { Navigator::instance().show("HALL"); });
            player.waitFor("mwsl");
            openCopyHub(player);
            openTeamList(player, spiderCity);
            createTeamRoom(player);
            player.tap("btnS_fight");
        }
        // The screen can be active before its fight has begun, so the start and the controller are
        // awaited too; awaitOwnTurn() would otherwise dereference a missing controller.
        player.waitFor("the boss", [] {
            auto* world = dynamic_cast<BossWorld*>(Navigator::instance().activeScreen());
            return world && world->hasStarted() && world->localController();
        });
        awaitOwnTurn();
    }
    // Kills by position instead of hit points: the character is set to y 3000 and the tip of the
    // lost fight is awaited. It ends like die(), with btnYes open and not yet pressed.
    void fall() {
        fight().localController()->character()->setY(3000);
        player.waitFor("copyGameTip");
        player.tap("reliveBtn");
        player.waitFor("btnYes");
        player.seconds(0.4);
    }
    // Plays a single turn, so the opponent must be weak enough beforehand; the boss test sets its
    // hit points to 1 at the server.
    void win() {
        FrameLoop::instance().run([&] { Marksman(fight()).playTurn(); });
    }
    // From the start of a duel on; its end is told after `before`.
    void winAgainstRobot(const std::function<void()>& before = [] {}) {
        player.waitFor("the robot", [] { return isOn("ROBOTBATTLEFIELD"); });
        auto& world = dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen());
        player.waitFor("the own turn", [&] { return world.localController() && world.localController()->isCtrl(); });
        // With one hit point left the robot falls to a single hit, so the one turn played below
        // can end the duel.
        world.scene().controllerOf(robot)->setHp(1);
        // Runs after the own turn has come and before the shot. A fault set here is in place just
        // before the message about the end is sent.
        before();
        FrameLoop::instance().run([&] { Marksman(world).playTurn(); });
    }
    // The climber is written at the server before the screen is opened, so that the screen starts
    // from these values. The whole record is replaced, not just the two fields named.
    void enterTower(int floor, int peak = 8) {
        atServer([&](standin::Stage& stage, standin::Account& account) {
            stage.features.get<standin::TowerRules>().climber(account) = {.floor = floor, .peak = peak};
        });
        show("ENDLESSTOWER", "limitTxt");
    }
    void enterFloor() {
        enterTower(0);
        enterTowerFloor(player);
    }
};

// Makes the answer that refuses a draw: default values except for the card number -1. The copy
// draw and both duel draws share it, as each answer type has a cardNum.
template <class Card>
Card noCard() {
    Card card;
    card.cardNum = -1;
    return card;
}

TEST_P(Books, OfStages) {
    Adventurer bimo("books-stages-" + GetParam().name);
    openCopyHub(bimo.player);
    openCity(bimo.player, spiderCity);
    keepsBooks(bimo, {{"the way into a stage", "game 3052", bimo.press("level1-1")}});
    ASSERT_TRUE(isOn("COPYGAMEWORLD"));
    // Both rounds press the same btnYes, and nothing but the round tells which answer is expected.
    // The order of the pairs therefore matters: the free life has to come before the paid one.
    for (const auto& [name, answer] : {std::pair{"a free life", "copy 4123"}, {"a paid life", "copy 4120"}}) {
        bimo.openStage(21);
        bimo.die();
        keepsBooks(bimo, {{name, answer, bimo.press("btnYes"), PlayersDeed::forGood}});
        // Staying dead is accepted when the server refuses. After any other mishap he must be
        // alive again, or he would have paid for nothing.
        EXPECT_TRUE(bimo.isAlive() || GetParam().isRefusal) << name;
    }
    bimo.openStage(21);
    bimo.awaitOwnTurn();
    keepsBooks(bimo, {{"a prize", "GameCopys.getMobileCopyPrize",
                       [&] {
                           // Killing the monsters and pressing passBtn belong to one deed, so the
                           // request for the prize is made while keepsBooks is watching.
                           bimo.killAll();
                           bimo.press("passBtn")();
                       },
                       PlayersDeed::forGood}});
}

// The answer to the stage fee is dropped, and the player logs out with the matter still open.
// After the new login the same level must open, which it would not if the old session's unanswered
// fee still blocked the way.
TEST(StageFee, IsForgottenWithTheSessionInWhichItWasLost) {
    Adventurer bimo("fee-of-another-session");
    bimo.player.complaints.expectBadLine();
    const auto enterStage = [&] {
        openCopyHub(bimo.player);
        openCity(bimo.player, spiderCity);
        bimo.player.tap("level1-1");
    };
    bimo.servers.fault("game 3052", {.kind = standin::Fault::drop});
    enterStage();
    bimo.player.seconds(1);
    bimo.logout();
    bimo.enter("Bimo");
    enterStage();
    bimo.player.waitFor("the stage", [] { return isOn("COPYGAMEWORLD"); });
}

TEST_P(Books, OfAPropThatIsUsed) {
    constexpr int heart = 11;
    Adventurer bimo("books-prop-" + GetParam().name);
    // The prop is bought half a second before the stage is opened, so that the purchase is over
    // and the mishap meets the use of the prop alone.
    PayProps::instance().buy(heart, {});
    bimo.player.seconds(0.5);
    bimo.openStage(21);
    bimo.awaitOwnTurn();
    keepsBooks(bimo, {{"a prop used", "GameCopys.useProp", [&] { bimo.fight().localController()->useSkillById(heart); },
                       PlayersDeed::forGood}});
}

TEST(AutomaticFights, ArePaidForOnceUntilOneHasPlayedATurn) {
    Adventurer bimo("automatic-at-the-end");
    // Asks for an automatic fight but answers the question only after the stage has been won, so
    // the yes comes too late for a turn to be played. Returns the counter of automatic fights as
    // it stands afterwards.
    const auto payAndWin = [&] {
        bimo.openStage(21);
        bimo.awaitOwnTurn();
        bimo.player.tap("autoFightBtn");
        bimo.player.waitFor("btnYes");
        FrameLoop::instance().run([&] {
            bimo.killAll();
            bimo.press("passBtn")();
        });
        bimo.player.seconds(3);
        bimo.player.tap("btnYes");
        bimo.player.seconds(1);
        return VipManager::instance().vipPowerData.autoFightTime;
    };
    const int left = payAndWin();
    // The first call has already settled its price, so the second must leave the counter alone: if
    // `left` is 4, it must be 4 again. A different number would mean that the unused fight was
    // charged twice.
    EXPECT_EQ(payAndWin(), left);
}

// The weapon changes hands at two servers, one after the other.
TEST_P(Books, OfAChangedWeapon) {
    Adventurer bimo("books-weapon-" + GetParam().name);
    WeaponChangeManager& box = WeaponChangeManager::instance();
    bimo.atServer([](standin::Stage& stage, standin::Account& account) {
        for (const int frame : {1082, 1061}) stage.world.arrived(account, {stage.world.give(account, {11, frame})});
    });
    bimo.player.seconds(0.5);
    // The weapons are packed one at a time, with a pause after each, because the deeds below need
    // both places of the box filled.
    for (const int frame : {1082, 1061}) {
        box.pack(GoodsList::instance().getGoodsById(11, frame), {});
        bimo.player.seconds(0.5);
    }
    bimo.openStage(21);
    bimo.awaitOwnTurn();
    // The weapon is read from the box when the function runs, since an earlier change may have
    // altered what lies at that place. at() throws if the place is empty.
    const auto take = [&](std::size_t place) {
        return [&box, place] {
            EventCenter::GameEvent().dispatch(GameEvent::CHANGE_WEAPON, WeaponWish{box.weaponVec().at(place)});
        };
    };
    // Each deed ends at a different server call, so each has its own answer to disturb. The first
    // also brings its own refusal, a WearGoods answer with result 1.
    for (const PlayersDeed& deed :
         std::vector<PlayersDeed>{{"a weapon taken in hand", "game 3005", take(0), PlayersDeed::thenAgain,
                                   refusal<&standin::Stage::game, toGame::WearGoods>(fromGame::WearGoods{.result = 1})},
                                  {"a weapon put into the box", "GameProps.exchange_fight_weapons", take(1)}}) {
        keepsBooks(bimo, {deed});
        // The id is noted before the change, because afterwards another weapon may lie at place 0.
        // The further change shows that the mishap has not left weapon changing stuck.
        const int chosen = box.weaponVec().at(0)->onlyID;
        FrameLoop::instance().run(take(0));
        bimo.player.seconds(2);
        EXPECT_EQ(bimo.fight().localController()->character()->wqGoods()->onlyID, chosen) << "after " << deed.name;
    }
}

TEST_P(Books, OfAutomaticFights) {
    Adventurer bimo("books-automatic-" + GetParam().name);
    AutoFightManager& automatic = AutoFightManager::instance();
    bimo.atServer([](standin::Stage& stage, standin::Account& account) {
        stage.world.arrived(account, {stage.world.give(account, {34, 1091, 2})});
    });
    // The VIP level decides which answer is disturbed: level 1 fights for free through "game
    // 3115", level 0 gives a ticket through "game 3006". The goods for it were handed over above.
    for (const auto& [name, answer, vipLevel] :
         {std::tuple{"a free one", "game 3115", 1}, {"one for a ticket", "game 3006", 0}}) {
        bimo.atServer([level = vipLevel](auto&, standin::Account& account) { account.vipLevel = level; });
        bimo.enterFloor();
        bimo.awaitOwnTurn();
        bimo.player.tap("autoFightBtn");
        bimo.player.waitFor("btnYes");
        bimo.player.seconds(0.4);
        // Tapping the button must do no more than ask; the automatic fight may not start before
        // the yes.
        EXPECT_FALSE(automatic.isRunning);
        keepsBooks(bimo, {{name, answer, bimo.press("btnYes"), PlayersDeed::forGood}});
        // A refusal must leave the automatic fight off, while a merely disturbed line must still
        // end with it running.
        EXPECT_EQ(automatic.isRunning, !GetParam().isRefusal) << name;
    }
}

TEST_P(Books, OfABossFight) {
    constexpr int boss = 4;
    Adventurer bimo("books-boss-" + GetParam().name);
    const bool isCut = GetParam().outage > 0;  // which ends the fight
    for (const auto& [name, answer] : {std::pair{"a free life", "copy 4123"}, {"a paid life", "copy 4119"}}) {
        bimo.meetBoss();
        bimo.fall();
        keepsBooks(bimo, {{name, answer, bimo.press("btnYes"), PlayersDeed::forGood}});
        // Besides a refusal, an outage excuses him from being alive, because it ends the fight
        // itself. meetBoss() then finds a way back in for the next round.
        EXPECT_TRUE(bimo.isAlive() || isCut || GetParam().isRefusal) << name;
    }
    bimo.meetBoss();
    // The server's combatant is weakened, not a figure on the client's screen, so that one turn is
    // enough to win.
    bimo.atServer([](standin::Stage& stage, standin::Account& account) {
        stage.features.get<standin::BossFightRules>().combatant(account, boss)->hp = 1;
    });
    bimo.win();
    bimo.player.waitFor("card5");
    bimo.player.seconds(1);
    keepsBooks(bimo,
               {{"a card", "copy " + std::to_string(fromCopy::LuckyDraw::id), bimo.press("card2"), PlayersDeed::forGood,
                 refusal<&standin::Stage::copy, toCopy::LuckyDraw>(noCard<fromCopy::LuckyDraw>())}});
}

TEST(Mixtures, AFightBeginsWhileAnAnswerIsMissing) {
    constexpr int heart = 11;
    // The prop is bought in the room and the fight started at once. A dropped answer never comes;
    // a delayed one comes after 20 seconds, well within the 40 waited below. In both cases client
    // and server must agree in the end.
    for (const auto kind : {standin::Fault::drop, standin::Fault::delay}) {
        Adventurer bimo("mixture-start-" + std::to_string(kind));
        bimo.player.complaints.expectBadLine();
        bimo.openRoom();
        bimo.servers.fault("battle " + std::to_string(fromBattle::BuyPayProp::id), {.kind = kind, .seconds = 20});
        PayProps::instance().buy(heart, {});
        bimo.player.tap("startButton");
        bimo.player.waitFor("the robot", [] { return isOn("ROBOTBATTLEFIELD"); });
        bimo.player.seconds(40);
        EXPECT_EQ(differences(bimo.servers), "");
    }
}

// What a fight brings is told by itself: in time while all is being asked for anew, when that has been read, twice or
// never.
TEST(Mixtures, AFightEndsOnABadLine) {
    for (const standin::Fault& fault :
         std::initializer_list<standin::Fault>{{.kind = standin::Fault::delay, .seconds = 0.1},
                                               {.kind = standin::Fault::delay, .seconds = 5},
                                               {.kind = standin::Fault::twice},
                                               {.kind = standin::Fault::drop}}) {
        SCOPED_TRACE(std::to_string(fault.kind) + " " + std::to_string(fault.seconds));
        Adventurer bimo("mixture-end");
        bimo.player.complaints.expectBadLine();
        bimo.openRoom();
        bimo.player.tap("startButton");
        const std::string end = "battle " + std::to_string(fromBattle::GameOver::id);
        bimo.winAgainstRobot([&] { bimo.servers.fault(end, fault); });
        const auto isTold = [&] {
            bool isOnItsWay = false;
            bimo.servers.run([&](standin::Stage& stage) { isOnItsWay = !stage.faults.has(end); });
            // With the 5 second delay the wait ends as soon as the fault has been used up, that
            // is, while the message is still travelling. For the other faults it ends when input
            // is enabled again or the hall is shown.
            return fault.seconds > 1 ? isOnItsWay : DisableAll::instance().enabled() || isOn("HALL");
        };
        bimo.player.waitFor("the end", isTold, 100);
        // Marks everything as stale so that it is asked for anew. In the 5 second case the late
        // message then arrives after newer data has been read, and what the fight brought must not
        // be counted twice.
        PendingChanges::instance().markStale(Holding::all);
        bimo.player.waitFor(
            "the room", [] { return isOn("BTROOM") || isOn("HALL"); }, 100);
        bimo.player.seconds(30);
        EXPECT_EQ(differences(bimo.servers), "");
    }
}

TEST(Mixtures, ATowerGiftIsToldWhenTheTowerHasBeenLeft) {
    Adventurer bimo("mixture-gift");
    for (const bool isLate : {false, true}) {
        const int below = isLate ? 4 : 2;
        bimo.enterTower(below, below);
        enterTowerFloor(bimo.player);
        bimo.awaitOwnTurn();
        // The delay of 20 seconds outlasts the three taps that leave the tower, yet ends within
        // the 30 seconds waited after them.
        if (isLate) bimo.servers.fault("copy 4309", {.kind = standin::Fault::delay, .seconds = 20});
        FrameLoop::instance().run([&] { bimo.killAll(); });
        Owner ear;
        Holdings stale = 0;
        // Gathers the parts marked stale from here on; `stale` starts at zero in each round, so
        // one round can't colour the other.
        PendingChanges::instance().stale.add(&ear, [&](Holdings parts) { stale |= parts; });
        for (const char* button : {"passBtn", "cancelBtn", "btnS_close"}) {
            bimo.player.waitFor(button);
            bimo.player.seconds(0.6);
            bimo.player.tap(button);
        }
        bimo.player.seconds(30);
        // A gift told in time needs nothing read again. One told after leaving must mark the goods
        // and nothing else, since the comparison is exact.
        EXPECT_EQ(stale, isLate ? Holding::goods : 0);
        EXPECT_EQ(differences(bimo.servers), "");
    }
}

TEST_P(Books, OfADuel) {
    Adventurer bimo("books-duel-" + GetParam().name);
    for (const auto& [name, answer, card] : {std::tuple{"a card", fromBattle::LuckyDraw::id, "card2"},
                                             {"a card for VIPs", fromBattle::VipLuckyDraw::id, "card8"}}) {
        // After the first round he may still be in the room, which must be left before another is
        // opened.
        if (!isOn("HALL")) bimo.leaveRoom();
        bimo.openRoom();
        bimo.player.tap("startButton");
        bimo.winAgainstRobot();
        bimo.player.waitFor("card11");
        bimo.player.seconds(1);
        // The two draws answer with different message types, so each needs a refusal of its own
        // type; one built for the other draw would not fit the request.
        const auto refused =
            answer == fromBattle::LuckyDraw::id
                ? refusal<&standin::Stage::battle, toBattle::LuckyDraw>(noCard<fromBattle::LuckyDraw>())
                : refusal<&standin::Stage::battle, toBattle::VipLuckyDraw>(noCard<fromBattle::VipLuckyDraw>());
        keepsBooks(bimo, {{name, "battle " + std::to_string(answer), bimo.press(card), PlayersDeed::forGood, refused}});
    }
}

TEST_P(Books, OfTheTower) {
    Adventurer bimo("books-tower-" + GetParam().name);
    for (const auto& [name, answer, button] :
         {std::tuple{"a flight", "copy 4306", "flyBtn"}, {"a try", "copy 4308", "addBtn"}}) {
        // Floor 2 lies below the default peak of 8, which leaves room to fly upwards. The tower is
        // entered anew for each purchase, so the second doesn't depend on how the first ended.
        bimo.enterTower(2);
        bimo.player.tap(button);
        bimo.player.seconds(0.4);
        keepsBooks(bimo, {{name, answer, bimo.press("btnYes"), PlayersDeed::forGood}});
    }
    const bool isCut = GetParam().outage > 0;  // which ends the climb
    // The levels lie on both sides of a limit: at VIP level 5 the life is free, at 4 it is paid
    // for. Each is set before the floor is entered.
    for (const auto& [name, answer, vipLevel] :
         {std::tuple{"a free life", "copy 4310", 5}, {"a paid life", "copy 4304", 4}}) {
        bimo.atServer([level = vipLevel](auto&, standin::Account& account) { account.vipLevel = level; });
        bimo.enterFloor();
        bimo.die();
        keepsBooks(bimo, {{name, answer, bimo.press("btnYes"), PlayersDeed::forGood}});
        EXPECT_TRUE(bimo.isAlive() || isCut || GetParam().isRefusal) << name;
    }
    bimo.enterTower(0);
    bimo.player.tap("fightBtn");
    bimo.player.tap("BtSkillDlg/btnS_close");
    bimo.player.waitFor("the way into the tower", [] { return isOn("ENDLESSTOWERWORLD"); });
    // The deed is empty because closing the loadout has already sent him on his way; just the
    // answer that brings the first floor remains to be disturbed.
    keepsBooks(bimo, {{"the first floor", "copy 4301", [] {}, PlayersDeed::never}});
    // Living monsters prove that the floor was really filled, not merely that the tower's screen
    // was opened.
    EXPECT_GT(bimo.fight().monsters().living(), 0);

    bimo.enterFloor();
    bimo.awaitOwnTurn();
    FrameLoop::instance().run([&] { bimo.killAll(); });
    bimo.player.tap("passBtn");
    bimo.player.waitFor("endlessTip");
    bimo.player.seconds(0.6);
    // Who is refused it goes back, and the last one is won all the same.
    keepsBooks(bimo, {{"the next floor", "copy 4302", bimo.press("okBtn"), PlayersDeed::never}});
}

}  // namespace
}  // namespace solvane
