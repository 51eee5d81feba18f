// The road from the launch to the cards, with each of its answers lost, cut, refused and damaged in turn: a player who
// does what the screen offers always gets on.
#include <gtest/gtest.h>

#include "app/startup.h"
#include "game/battle/battlescene.h"
#include "game/battle/gameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/data/logindata.h"
#include "game/net/messages/all.h"
#include "game/shell/lang.h"
#include "harness/patience.h"
#include "platform/kit/navigator.h"
#include "platform/native/alert.h"
#include "scenarios/marksman.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

using standin::Fault;

template <class M>
std::string game() {
    // The prefix keeps the two servers apart, as both number their messages: an id of 7 gives
    // "game 7" here and "battle 7" below.
    return "game " + std::to_string(M::id);
}
template <class M>
std::string battle() {
    return "battle " + std::to_string(M::id);
}

// Follows no fixed script. Once a second it looks at the screen and does the next thing on offer,
// so the same walk copes with an answer that fails at any point and throws the player back.
class Walker {
  public:
    explicit Walker(const std::string& name) : evening(name) {}
    Evening evening;
    Player& player = evening.player;

    // From wherever the player is through the login to a lobby that works.
    void toLobby() {
        walk("the lobby", [&] { return isOn("SHOW_BT_HALL") && player.see("createRoomBtn") && isFree(); });
    }
    // On through a fight and its cards, until the room is there again.
    void throughFight() {
        // Without this reset the cards of an earlier fight would count, and a walk that begins in
        // the room would be over at once.
        sawCards_ = false;
        walk("the room after the cards", [&] { return sawCards_ && isOn("BTROOM") && isFree(); });
    }
    bool hasMet(const std::string& what) {
        bool left = false;
        // Asks for the fault itself: if the stage still holds it, no request has run into it.
        // Taking it also keeps it from striking a later walk.
        evening.servers.run([&](standin::Stage& stage) { left = stage.faults.take(what).has_value(); });
        return !left;
    }

  private:
    bool isFree() const { return !LoadingOverlay::instance().isShow() && !alertIsUp(); }

    void walk(const std::string& what, const std::function<bool()>& there) {
        constexpr int mostSeconds = 240;
        // The goal is checked before each step, so nothing more is tapped once it is reached.
        // After 240 rounds of one second the wait below, which has no time left, has only the
        // goal's last check to go by.
        for (int second = 0; second < mostSeconds && !there(); ++second) {
            step();
            player.seconds(1);
        }
        player.waitFor(what, there, 0);
    }

    void step() {
        // An alert is answered before all else and takes up the whole step.
        if (alertIsUp()) return player.tapText(LangManager::t("sure"));
        // Noted before the loop below may tap the card, since throughFight() accepts the room only
        // after the cards have been seen.
        sawCards_ = sawCards_ || player.see("card2");
        if (isOn("ROBOTBATTLEFIELD")) beatRobot();
        // The choice and its confirmation belong to one step. If no choice is open, the buttons
        // below get their turn.
        if (player.tryTap("choice1")) player.tryTap("btnS_btHallCreateButton");
        // At most one of these is tapped per step, the first that can be, so the next look sees
        // what came of it.
        for (const char* button : {"enterGame", "devicelogin", "yxdt", "createRoomBtn", "startButton", "card2"}) {
            if (player.tryTap(button)) return;
        }
    }

    // The fight itself asks no server: the robot is left with so little that any hit ends it.
    void beatRobot() {
        auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
        ICharacterCtrl* robot = world->scene().controllerOf(Evening::robot);
        // Nothing to do while the robot is missing or already beaten, or while it is not the
        // player's turn. A later step looks again.
        if (!robot || robot->hp() <= 0 || !world->localController()->isCtrl()) return;
        robot->setHp(1);
        FrameLoop::instance().run([&] { Marksman(*world).playTurn(); });
    }

    bool sawCards_ = false;
};

void walkWith(const std::string& name, const Fault& fault) {
    // What each login asks for anew. One logout is therefore enough to bring the player past any
    // of them again.
    const std::string wayIn[] = {"ChangerLog.xml",
                                 "devicelogin.php",
                                 "GameMember.load",
                                 "GameSAR.getCenterSever",
                                 game<fromGame::LoginDone>(),
                                 game<fromGame::AllGoods>(),
                                 game<fromGame::BodyGoods>(),
                                 game<fromGame::ServerList>(),
                                 "GameCopys.backProp",
                                 game<fromGame::AllocateServer>(),
                                 battle<fromBattle::Login>(),
                                 battle<fromBattle::RoomList>()};
    // What is asked between the lobby and the end of the cards, so each of them needs a new room
    // and a whole fight.
    const std::string fight[] = {battle<fromBattle::EnterRoom>(), battle<fromBattle::RobotComes>(),
                                 battle<fromBattle::StartRobotFight>(), battle<fromBattle::GameOver>(),
                                 battle<fromBattle::LuckyDraw>()};
    Walker walker(name);
    standin::Servers& servers = walker.evening.servers;
    Complaints& complaints = walker.player.complaints;
    // Complaints that the faults themselves call forth are announced beforehand. A damaged reply
    // is expected only where something false is delivered, not where the answer is dropped or the
    // line refused.
    complaints.expectBadLine();
    complaints.expect("lan.xml");
    if (fault.kind == Fault::say || fault.kind == Fault::damage) complaints.expect("a damaged reply");

    // Both faults must be in place before the launch, because no later login would ask for these
    // two again.
    for (const char* what : {"lan.xml", "GameMember.create"}) servers.fault(what, fault);  // asked for once in a life
    launchGame();
    walker.toLobby();
    for (const char* what : {"lan.xml", "GameMember.create"}) EXPECT_TRUE(walker.hasMet(what)) << what;

    for (const std::string& what : wayIn) {
        SCOPED_TRACE(what);
        // Set before the logout, so that the login which follows is sure to meet it.
        servers.fault(what, fault);
        FrameLoop::instance().run([] { SessionControl::instance().logout(); });
        walker.toLobby();
        EXPECT_TRUE(walker.hasMet(what));
    }
    for (const std::string& what : fight) {
        SCOPED_TRACE(what);
        servers.fault(what, fault);
        walker.throughFight();
        EXPECT_TRUE(walker.hasMet(what));
        // Back to the lobby, so that the next round enters a room again and can meet a fault in
        // the answer to that too.
        walker.evening.leaveRoom();
    }
}

TEST(Faults, EveryAnswerMayBeLost) { walkWith("lost", {.kind = Fault::drop}); }
TEST(Faults, EveryLineMayBeCut) { walkWith("cut-off", {.kind = Fault::refuse}); }
// Here an answer does arrive, but its whole body is the word false.
TEST(Faults, EveryAnswerMayBeARefusal) { walkWith("refused", {.kind = Fault::say, .body = "false"}); }
TEST(Faults, EveryAnswerMayBeDamaged) { walkWith("damaged", {.kind = Fault::damage}); }

TEST(Faults, NoWaitOfTheLastPlayerEndsBehindTheLogin) {
    Evening evening("behind");
    evening.start();
    evening.enter("Bimo");
    // The battle server's answer to the login is dropped, so the client is still waiting for it
    // when the player logs out two seconds later. The test then sits out the full patience to see
    // what that old wait does.
    evening.servers.fault(battle<fromBattle::Login>(), {.kind = Fault::drop});
    evening.player.tap("yxdt");
    evening.player.seconds(2);
    evening.logout();
    evening.player.seconds(outOfPatience);
    EXPECT_EQ(Navigator::instance().activeId(), "");
}

TEST(Faults, AServerThatAcceptsAndClosesIsGivenUp) {
    Evening evening("closes");
    evening.start();
    evening.enter("Bimo");
    const std::string login = game<fromGame::LoginDone>();
    // The game server goes down and comes back, which breaks the line, and the next ten logins on
    // it are refused. After 8 seconds the account must still be there, as the client is still
    // trying; within 10 more it must have given up and show the login.
    evening.servers.fault(login, {.kind = Fault::refuse, .times = 10});
    evening.servers.run([](standin::Stage& stage) {
        stage.game.setUp(false);
        stage.game.setUp(true);
    });
    evening.player.seconds(8);
    EXPECT_NE(LoginData::instance().mid, 0u);
    evening.player.waitFor("devicelogin", 10);
}

}  // namespace
}  // namespace solvane
