// The duel against a robot, from its first turn to the cards.
#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/hud.h"
#include "game/battlefield/robot2vs2battlefield.h"
#include "game/battlefield/robotbattlefield.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "platform/display/display.h"
#include "platform/native/runtime.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// Shared ground of the tests below: a lone player at seat 0 against the robot with uid 1002 at
// seat 2. gtest builds the fixture anew for each test, so the robot is seated again without help;
// a test that opens the fight a second time must seat her itself.
struct RobotFight : testing::Test {
    RobotFight() {
        arena.addPlayer(1002, 2, "Sekar", true);
        // The first two points are the same and so are the last two, 240 apart, so the distance of
        // the shots below stays fixed.
        PlayerDataList::instance().bornPoint = {{620, 100}, {620, 100}, {860, 100}, {860, 100}};
    }
    RobotBattlefield& begin() { return arena.show<RobotBattlefield>("ROBOTBATTLEFIELD"); }
    // The seat must be taken, for the pointer is dereferenced at once. A controller of another
    // class would throw std::bad_cast and fail the test.
    CharacterCtrl& fighter(int seat) { return dynamic_cast<CharacterCtrl&>(*arena.world().scene().controllerOf(seat)); }
    // The winner is a side and not a seat: the robot sits at seat 2, yet her victory is told as
    // over(1). The list does go by seats, and its 128 for seat 0 is what the first test reads as
    // "+128".
    fromBattle::GameOver over(int winner) {
        fromBattle::GameOver record;
        record.winner = winner;
        record.list = {{0, 128, 24, {}}, {2, 42, 0, {}}};
        return record;
    }
    Arena arena{"robotfight"};
    // Must stay below arena: members are initialised in the order of their declaration, and this
    // one refers into it.
    Player& player = arena.player;
};

TEST_F(RobotFight, FromTheFirstTurnToTheCards) {
    begin();
    player.waitFor("shootBtn");
    EXPECT_TRUE(fighter(0).isCtrl());
    player.picture("turn");
    // The card that stirs up anger, refused and used; then the full gauge.
    IBtUILayer& controls = arena.world().UILayer();
    const int anger = controls.bombValue();
    // The refusal comes first, so both passes compare with the same starting value: it stays at
    // anger with false, and becomes anger + 50 with true.
    for (bool free : {false, true}) {
        fighter(0).setWhatCanIDo(true, true, free);
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{15});
        EXPECT_EQ(controls.bombValue(), free ? anger + 50 : anger);
    }
    controls.setBombValue(100);
    // The first tap takes the gauge from 100 to 0. The second then meets an empty gauge and must
    // not bring up the notice that anger isn't full.
    for (int taps = 0; taps < 2; ++taps) player.tapAt({1290, 436});
    EXPECT_EQ(controls.bombValue(), 0);
    EXPECT_TRUE(fighter(0).isUseAnger());
    EXPECT_FALSE(player.reads(LangManager::t("angerNotFull"))) << "it has just been fired";
    arena.fire(0.14);
    player.waitFor("the robot's turn", [&] { return fighter(2).isCtrl(); });
    EXPECT_LT(fighter(2).hp(), fighter(2).maxHp());
    EXPECT_FALSE(player.see("shootBtn"));
    // Who drums where the button will be is heard at once.
    const auto tap = [] {
        for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) touchDisplays(1, phase, 50, 550);
    };
    // The comma operator taps and then yields false, so each check that finds the player without
    // control taps once more. The drumming thus lasts right up to the moment when control comes.
    player.waitFor("the player's turn", [&] { return fighter(0).isCtrl() || (tap(), false); });
    tap();
    player.frames(5);
    EXPECT_FALSE(fighter(0).isCtrl());
    player.waitFor("the robot's second turn", [&] { return fighter(2).isCtrl(); });
    player.waitFor("shootBtn");
    // With one point left, whatever the automatic shot takes is enough to kill.
    fighter(2).setHp(1);
    FrameLoop::instance().run([&] { arena.world().localController()->shootTargetInAuto(fighter(2).icharacter()); });
    player.waitFor("the robot's death", [&] { return fighter(2).isDie(); });
    // Time for a next turn to begin, which the dead robot must not get.
    player.seconds(3);
    EXPECT_FALSE(fighter(2).isCtrl());

    // Emptied so that the comparison below sees just what the end of the fight brings. Though the
    // end is told twice, 103, 134 and 135 may stand there once each.
    arena.missions->actions.clear();
    fromBattle::LuckyDraw card;
    card.uid = 1002;
    card.cardNum = 4;
    card.goldCount = 250;
    arena.tell(over(0));
    arena.tell(over(0));  // said twice
    arena.tell(card);     // comes before the cards
    // Input is blocked from the end of the fight until the result can be read, and must be free
    // again by then.
    EXPECT_TRUE(DisableAll::instance().enabled());
    player.waitFor("the result", [&] { return player.reads("+128"); });
    EXPECT_FALSE(DisableAll::instance().enabled());
    EXPECT_EQ(arena.missions->actions, (std::vector{103, 134, 135}));
    player.seconds(1);
    player.picture("result");
    player.waitFor("the early card", [&] { return player.reads("250"); });
    EXPECT_TRUE(player.reads("Sekar"));  // though she has left the room's list
    player.seconds(1);
    player.picture("cards");
    player.seconds(12);
    EXPECT_EQ(Navigator::instance().activeId(), "ROBOTBATTLEFIELD");  // until the server opens the room
}

TEST_F(RobotFight, AServerThatFallsSilentHoldsNobodyInAFightThatIsOver) {
    Navigator::instance().add<Screen>("HALL");
    // In the first pass the server doesn't even tell the end, in the second it tells it but opens
    // no room. Both must stay on the battlefield for a while and then reach the hall by
    // themselves.
    for (bool tellsTheEnd : {false, true}) {
        SCOPED_TRACE(tellsTheEnd);
        begin();
        fighter(2).setHp(0);
        bool asksAnew = false;  // what the fight has brought may be unheard
        // The callback refers to a variable of this pass, so it has to be removed before the pass
        // ends.
        PendingChanges::instance().stale.add(&arena, "stale", [&] { asksAnew = true; });
        player.seconds(10);
        if (tellsTheEnd) {
            arena.tell(over(0));
            player.waitFor("card11");
            player.seconds(12);
        }
        EXPECT_EQ(Navigator::instance().activeId(), "ROBOTBATTLEFIELD");
        player.waitFor("the hall", [] { return Navigator::instance().activeId() == "HALL"; });
        EXPECT_TRUE(asksAnew);
        PendingChanges::instance().stale.remove(&arena, "stale");
        arena.addPlayer(1002, 2, "Sekar", true);
    }
}

TEST_F(RobotFight, WhoDiesDuringHisOwnShotStaysDead) {
    begin();
    player.waitFor("shootBtn");
    // The death falls into the shot that has just begun. What the shot does when it ends must not
    // overwrite the state DOWN or put the figure back: five seconds later it still has no parent.
    arena.fire(0.3);
    fighter(0).setHp(0);
    player.seconds(5);
    EXPECT_EQ(fighter(0).status(), CharacterCtrl::DOWN);
    EXPECT_FALSE(fighter(0).character()->armature()->parent());
}

TEST_F(RobotFight, AChallengeEndsWithoutCards) {
    Navigator::instance().add<Screen>("RANK");
    // Set before the battlefield opens. The flag sits in a singleton and would outlive this fight,
    // which is why its reset is checked at the end.
    FightKind::instance().isRankFight = true;
    begin();
    player.waitFor("shootBtn");
    fighter(0).setHp(0);
    arena.tell(over(1));
    player.waitFor("the list", [] { return Navigator::instance().activeId() == "RANK"; });
    EXPECT_FALSE(FightKind::instance().isRankFight);
    EXPECT_FALSE(DisableAll::instance().enabled());
}

// Robots have time, also when the mate has left, be it only in this turn.
TEST(RobotFights, ACallCostsNoTurn) {
    // The robot alone, two robots against a player without a mate, and the same with a mate who
    // leaves during the player's turn.
    enum Fight { duel, team, teamWithAMate };
    for (const Fight fight : {duel, team, teamWithAMate}) {
        SCOPED_TRACE(fight);
        // Built anew in each pass, so that no fight inherits seats or clock from the one before;
        // hence no fixture here.
        Arena arena("call");
        Player& player = arena.player;
        PlayerDataList::instance().bornPoint = {{620, 100}, {620, 100}, {860, 100}, {860, 100}};
        arena.addPlayer(1002, 2, "Sekar", true);
        selfData().houseOwner = 1;
        if (fight == teamWithAMate) arena.addPlayer(8, 1, "Joko");
        if (fight == duel) {
            arena.show<RobotBattlefield>("ROBOTBATTLEFIELD");
        } else {
            arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
        }
        const SelfCharacterCtrl& self = *arena.world().localController();
        // A minute goes by on the clock while the display stands still, and just a few frames are
        // run around it.
        auto call = [&] {
            Display::game().stop();
            player.time->now += 60;
            player.frames();
            Display::game().start();
            player.frames(2);
        };
        // Without a mate a call comes after every second of waiting, so the robots' turns are
        // interrupted too. With a mate there is none until he has left.
        for (int seconds = 0; seconds < 180 && !self.isCtrl(); ++seconds) {
            player.seconds(1);
            if (fight != teamWithAMate) call();
        }
        // The turn is measured without the call: 10 + 15 = 25 seconds leave the player in control,
        // 6 more make 31 and end it. Were the minute counted, control would be gone right after
        // the call.
        player.seconds(10);
        if (fight == teamWithAMate) arena.tell(fromBattle::LeaveRobotFight{.uid = 8, .siteID = 1});
        call();
        EXPECT_TRUE(self.isCtrl());
        player.seconds(15);
        EXPECT_TRUE(self.isCtrl());
        player.seconds(6);
        EXPECT_FALSE(self.isCtrl());
    }
}

// Whoever leaves, or loses the connection, leaves nothing behind.
TEST_F(RobotFight, CanBeLeftAtAnyMoment) {
    Navigator::instance().add<Screen>("HALL");
    // Stays -1 until the first departure has been counted; later departures must leave the same
    // number, or something piles up from fight to fight.
    int bindings = -1;
    for (double moment : {0.0, 0.5, 1.2, 2.0, 3.0, 4.5, 6.0, 7.0, 9.0, 11.0, 17.0, 21.0}) {
        SCOPED_TRACE(moment);
        begin();
        int fired = 0;
        // Moment 0.0 runs no frame at all, so the battlefield is left as soon as it is shown. The
        // prop, the shot and the end of the fight happen just in passes that last beyond their
        // frames.
        for (int frame = 0; frame < moment * framesPerSecond; ++frame) {
            player.frames();
            if (frame == 90) fighter(0).useProp(99);
            if (frame == 91)
                FrameLoop::instance().run([&] { fired = 1, arena.world().localController()->shootInControlBar(); });
            if (frame == 170) arena.tell(over(1));
        }
        FrameLoop::instance().run([] { Navigator::instance().show("HALL"); });
        player.frames(3);
        EXPECT_FALSE(DisableAll::instance().enabled());
        EXPECT_FALSE(PlayerDataList::instance().selfData().inFight());
        if (bindings < 0) bindings = arena.server->bindings();
        EXPECT_EQ(arena.server->bindings(), bindings);
        arena.addPlayer(1002, 2, "Sekar", true);
    }
    // Whatever was put off during the fights gets time to show itself before the stage is counted.
    player.seconds(5);
    EXPECT_EQ(Display::game().stage().count(), 1);  // the screens
}

}  // namespace
}  // namespace solvane
