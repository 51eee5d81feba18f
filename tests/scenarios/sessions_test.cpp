// Logins, log-outs and lost connections. Look at the pictures.
#include <gtest/gtest.h>

#include "app/startup.h"
#include "game/data/playerdatalist.h"
#include "game/net/vipmanager.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "harness/memory.h"
#include "platform/base/log.h"
#include "platform/display/display.h"
#include "platform/display/window.h"
#include "platform/kit/navigator.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

// Each test begins in the hall as Bimo, with servers and a client of its own. Being an Owner lets
// a test pass itself along with a callback. `player` refers into `evening`, so it must stay
// declared after it.
struct Sessions : testing::Test, Owner {
    Evening evening{"sessions"};
    Player& player = evening.player;

    void SetUp() override {
        evening.start();
        evening.enter("Bimo");
    }
    // The login screen is there, and from there the way leads to a hall in which things can be touched.
    void comeBack() {
        // The way to the lobby and back shows that the hall takes touches; that it is the active
        // screen wouldn't prove it.
        player.tap("devicelogin");
        player.waitFor("the hall", [] { return isOn("HALL"); });
        EXPECT_FALSE(player.tryTap("yxdt")) << "it can't be seen yet";
        player.seconds(3);
        player.tap("yxdt");
        player.waitFor("the lobby", [] { return isOn("SHOW_BT_HALL"); });
        player.tap("backBtn");
        player.waitFor("the hall", [] { return isOn("HALL"); });
    }
    // Counts how often the text stands in all that can be read now. So a toast that is shown twice
    // gives 2, and one that has gone gives 0.
    int toasts(const std::string& key) const {
        const std::string text = LangManager::t(key), all = player.texts();
        int n = 0;
        for (std::size_t at = all.find(text); at != std::string::npos; at = all.find(text, at + 1)) ++n;
        return n;
    }
    void setGameServer(bool up) {
        evening.servers.run([up](standin::Stage& stage) { stage.game.setUp(up); });
    }
};

TEST_F(Sessions, TenLogoutsLeaveNothingBehind) {
    std::vector<std::size_t> memory;
    std::vector<int> bindings;
    // Every round is measured at the same point, three seconds after the hall is there, or else
    // the numbers couldn't be compared.
    for (int i = 0; i < 10; ++i) {
        evening.logout();
        player.tap("devicelogin");
        player.waitFor("the hall", [] { return isOn("HALL"); });
        player.seconds(3);
        Window::instance().draw(1);  // the renderer holds on to what it has drawn last
        memory.push_back(heldMemory());
        bindings.push_back(GameServer::instance().bindings());
    }
    EXPECT_EQ(bindings.front(), bindings.back());
    // Measured from the second round, so that what the first ones load once and keep doesn't
    // count. Eight rounds lie between the two values: growth of 6,250 in each makes 50,000 and
    // fails.
    EXPECT_LT(memory.back(), memory[1] + 50'000) << "each login keeps something";
}

TEST_F(Sessions, TheHallIsUsableAfterALogoutFromAnywhere) {
    // While the player's record is on its way, and while the game server is silent.
    for (const char* slow : {"GameMember.load", "game 3014"}) {
        evening.logout();
        // The answer is held back for a second, but the logout comes after half of one. So it is
        // still due when its session ends, and mustn't disturb the next login.
        evening.servers.fault(slow, {.kind = standin::Fault::delay, .seconds = 1});
        player.tap("devicelogin");
        player.seconds(0.5);
        evening.logout();
        comeBack();
    }
    // The next player may be another one.
    PlayerDataList::instance().selfData().cid = 7;
    // The 7 has to be wiped by the logout: afterwards the id is 0 again, while the name has been
    // read anew from the servers.
    evening.logout();
    comeBack();
    EXPECT_EQ(PlayerDataList::instance().selfData().cid, 0);
    EXPECT_EQ(PlayerDataList::instance().selfData().babyName, "Bimo");
    // From a fight with everything on top of it that can be there.
    evening.openRoom();
    player.tap("startButton");
    player.waitFor(
        "the fight", [] { return isOn("ROBOTBATTLEFIELD"); }, 60);
    player.seconds(1);
    player.tap("setButton");
    player.seconds(1);
    player.picture("settings-in-fight");
    Display::game().stage().add(make<Quad>(stageWidth, stageHeight, 0xFF0000));  // any dialog
    LoadingOverlay::instance().showLoading();
    LoadData::show();
    DisableAll::instance().setEnabled(true);
    // If the logout left the question or its countdown alive, its answer would run FAIL() behind
    // the login screen.
    SystemTip::instance().showSystemAlert("?", {}, {this, [] { FAIL() << "a question of the last player"; }}, true);
    TextTip::instance().show("sticky", false, false);
    player.seconds(0.5);
    player.picture("everything");
    // All that was put on top has to go with this logout, or else comeBack() couldn't touch its
    // way to the hall.
    evening.logout();
    player.picture("login-again");
    player.seconds(12);  // past the question's countdown
    comeBack();
    player.picture("hall-again");
}

// Until the servers have told what the next one has.
TEST_F(Sessions, NobodyIsOfferedTheFreeFightsOfWhoeverPlayedBefore) {
    // With a 1 in each, a single value that outlives the logout already makes the sum below differ
    // from 0.
    VipManager::instance().vipPowerData = {1, 1, 1, 1};
    evening.logout();
    // Bimo's account moves to another device. Otherwise enter() would find it under this one, keep
    // its role, and Sari would never be made.
    evening.servers.run([](standin::Stage& stage) { stage.world.named("Bimo")->device = "sold"; });
    // The message gets lost, so that zeros below come from the logout and not from the server's
    // news.
    evening.servers.fault("game 3114", {.kind = standin::Fault::drop});
    evening.enter("Sari", 10);
    const VipPowerData& left = VipManager::instance().vipPowerData;
    EXPECT_EQ(left.autoFightTime + left.copyReliveTime + left.endlessReliveTime + left.freeEnterEndlessTime, 0);
}

TEST_F(Sessions, ALostGameServerIsWaitedForOrLeadsToTheLogin) {
    setGameServer(false);
    player.seconds(1);
    EXPECT_EQ(toasts("reconnect"), 1);
    player.picture("reconnect");
    player.seconds(4);
    // Back after five seconds in all, while the client is still trying; so it stays in the hall
    // and the notice goes away.
    setGameServer(true);
    player.waitFor("the connection", [] { return GameServer::instance().isConnect(); });
    player.seconds(2.5);
    EXPECT_EQ(toasts("reconnect"), 0);
    player.tap("yxdt");
    player.waitFor("the lobby", [] { return isOn("SHOW_BT_HALL"); });

    // This time the server stays away until the client gives up and shows the login. It has to be
    // up again before comeBack().
    setGameServer(false);
    player.waitFor("devicelogin");
    EXPECT_EQ(toasts("netError"), 1);
    player.picture("neterror");
    setGameServer(true);
    comeBack();
}

TEST_F(Sessions, WhoIsLoggedOutWhileHeIsAwayReadsWhyWhenHeComesBack) {
    // Takes one of NativeApp's methods without parameters and calls it inside the frame loop.
    const auto inLoop = [](void (NativeApp::*change)()) {
        FrameLoop::instance().run([change] { (NativeApp::instance().*change)(); });
    };
    inLoop(&NativeApp::deactivate);
    // Goes down only after the app is in the background, so that the connection is lost while the
    // player is away.
    setGameServer(false);
    player.seconds(60);
    inLoop(&NativeApp::activate);
    player.frames(3);
    // A minute has passed since the loss, yet the toast is there three frames after the return.
    // Its time runs from then on, and five seconds later it is gone.
    EXPECT_EQ(toasts("netError"), 1);
    player.seconds(5);
    EXPECT_EQ(toasts("netError"), 0);
    setGameServer(true);
    comeBack();
}

TEST_F(Sessions, WhatTheGatewayRefusesLeadsBackToTheLogin) {
    evening.logout();
    player.complaints.expectBadLine();
    // The sink isn't taken away at the end of the test, so it shares the string and keeps it
    // alive.
    const auto log = std::make_shared<std::string>();
    addLogSink([log](LogLevel, std::string_view, std::string_view line) { *log += line; });
    struct Case {
        const char *answer, *body, *toast;
    };
    for (const Case& refused : {Case{"GameSAR.getCenterSever", R"({"ret":0,"list":[]})", "netError"},
                                {"GameSAR.getCenterSever", "", "netError"},
                                {"GameMember.load", "", "NetError"}}) {
        // A case without a body becomes a refusal, one with a body is given as the answer. So the
        // first case says an empty list, and the other two are refused.
        const auto kind = *refused.body ? standin::Fault::say : standin::Fault::refuse;
        evening.servers.fault(refused.answer, {.kind = kind, .body = refused.body, .times = 3});
        player.tap("devicelogin");
        player.waitFor("the toast", [&] { return toasts(refused.toast) > 0; });
        // The fault holds for up to three requests, but the player may be told just once.
        EXPECT_EQ(toasts(refused.toast), 1) << refused.answer;
        player.waitFor("devicelogin");
        player.seconds(3);
        // What is left of the three would otherwise strike the next case.
        evening.servers.run([](standin::Stage& stage) { stage.faults = {}; });
    }
    EXPECT_NE(log->find("given up: the gateway names no game server"), std::string::npos);
    // Here the login itself is turned down. That brings an alert, which has to be closed before
    // the login button can be used again.
    evening.servers.fault("devicelogin.php", {.kind = standin::Fault::say, .body = R"({"ret":1})"});
    player.tap("devicelogin");
    player.waitFor("the alert", [&] { return toasts("loginFailure") == 1; });
    player.picture("refused");
    player.tapText(LangManager::t("sure"));
    comeBack();
}

TEST(FirstSession, MayEndBeforeTheGameHasBegun) {
    Evening evening("interrupted");
    Player& player = evening.player;
    evening.start();
    player.tap("devicelogin");
    player.waitFor("enterGame");
    // The first logout falls while the role form is open, and the form has to go with it.
    evening.logout();
    EXPECT_FALSE(player.see("enterGame"));

    player.tap("devicelogin");
    player.type("roleName", "Bimo");
    player.tap("enterGame");
    // Doesn't wait for the hall: the second logout has to strike just after the display has
    // started.
    player.waitFor("the game's display", [] { return Display::game().running(); });
    evening.logout();
    player.tap("devicelogin");
    player.waitFor("the hall", [] { return isOn("HALL"); });
    player.seconds(3);
    player.picture("hall");
    LoadingOverlay::instance().showLoading();
    LoadingOverlay::instance().showLoadingRatio(0.64);
    player.seconds(1);
    player.picture("overlay");
}

// A phone that rings on the way in, and then in the hall.
TEST(FirstSession, WaitsForWhoIsCalledAway) {
    Evening evening("called");
    Player& player = evening.player;
    player.device->makerText = "Android";
    evening.start();
    evening.enter("Bimo", 20);
    evening.logout();
    player.tap("devicelogin");
    NativeApp::instance().deactivate();
    player.seconds(5);
    // The login was tapped before the app went away, but the game may begin only after activate().
    EXPECT_FALSE(Display::game().running());
    NativeApp::instance().activate();
    player.waitFor("the hall", [] { return isOn("HALL") && Display::game().running(); });
    player.seconds(3);

    NativeApp::instance().deactivate();
    // Comes up while the app is away. The thirty seconds there mustn't use up its time, as it has
    // to be readable half a second after the return.
    toastByLang("kickedOut");
    player.seconds(30);
    NativeApp::instance().activate();
    player.seconds(0.5);
    EXPECT_TRUE(player.reads(LangManager::t("kickedOut")));
}

}  // namespace
}  // namespace solvane
