// The way into the game: refusals, the name of the ant, a second login, and the other editions.
#include <gtest/gtest.h>

#include "app/startup.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/net/gameserver.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/display/display.h"
#include "platform/native/extension.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

using standin::Fault;
using standin::Stage;

bool isInHall() { return isOn("HALL"); }

// The two replies queued below are used up in order: the first tap meets mid 0 and shows
// "loginFailure", the second meets HTML and shows "jsonerror". The loop must name its messages in
// that same order, and "sure" has to close each one before the login can be tapped again.
TEST(WayIn, ARefusalLeadsBackToTheLoginAndTheAntGetsItsName) {
    Evening evening("wayin");
    Player& player = evening.player;
    evening.servers.fault("devicelogin.php", {.kind = Fault::say, .body = R"({"data":{"mid":0,"key":"k"}})"});
    evening.servers.fault("devicelogin.php", {.kind = Fault::say, .body = "<html>busy</html>"});
    player.complaints.expect("[login] no JSON");
    evening.start();
    for (const char* message : {"loginFailure", "jsonerror"}) {
        player.tap("devicelogin");
        player.waitFor(message, [&] { return player.reads(LangManager::t(message)); });
        player.seconds(1);
        player.picture(message);
        player.tap("sure");
    }
    // Slow answers let a player read what is going on.
    for (const char* slow : {"devicelogin.php", "GameMember.load", "GameMember.create", "game 3014"}) {
        evening.servers.fault(slow, {.kind = Fault::delay, .seconds = 0.3});
    }
    // Waits for the texts one after another, so the order of the keys is the order of the steps on
    // the way in. A text that has gone by before its turn would let the wait run out, which is why
    // the answers are slowed first.
    auto readsInTurn = [&](std::initializer_list<const char*> keys) {
        for (const char* key : keys) player.waitFor(key, [&] { return player.reads(LangManager::t(key)); });
    };
    player.tap("devicelogin");
    readsInTurn({"login", "loadData"});
    player.waitFor("enterGame");
    player.tap("female");
    // "Kang" leaves the caret at 4 and three steps left bring it to 1. Then "e" makes "Keang", "n"
    // makes "Kenang", and "x" finds the name full at six letters and is dropped.
    player.type("roleName", "Kang");
    for (int i = 0; i < 3; ++i) player.press(EditKey::left);
    for (const char* letter : {"e", "n", "x"})
        Keyboard::instance().typed.dispatch(letter);  // where the caret is, while there is room
    player.press(EditKey::enter);
    readsInTurn({"createRole", "connectServer"});
    player.waitFor("the hall", isInHall, 60);
    evening.servers.run([](Stage& stage) {
        const standin::Account* made = stage.world.named("Kenang");  // six letters
        ASSERT_TRUE(made);
        // The tap on "female" is what the server keeps as 1.
        EXPECT_EQ(made->babySex, 1);
    });
}

TEST(WayIn, ASecondLoginOfTheAccountEndsTheFirst) {
    Evening evening("second");
    evening.start();
    evening.enter("Bimo");
    // Both are copied out before the second client is made, because inside the block
    // LoginData::instance() is filled for that client.
    const std::uint32_t mid = LoginData::instance().mid;
    const std::string key = LoginData::instance().key;
    int port = 0;
    evening.servers.run([&](Stage& stage) { port = stage.game.port(); });
    {
        // Built on the first evening, so both clients talk to the same servers. The block ends the
        // second client before the first is looked at again.
        Evening other("second-elsewhere", evening);
        // Goes in without the login page: the first client's mid and key are taken over, and the
        // connection is made straight to the port of the running game server.
        LoginData::instance().login(mid, key);
        GameServer::instance().init("127.0.0.1", port);
        GameServer::instance().connect();
        Owner ear;
        bool isIn = false;
        // A negative number of minutes leaves isIn false, so the wait below ends with a real
        // answer from the game server and not with the mere connection.
        GameServer::instance().online.add(&ear, [&](int minutes) { isIn = minutes >= 0; });
        other.player.waitFor("the other login", [&] { return isIn; });
    }
    evening.player.waitFor("the reason", [&] { return evening.player.reads(LangManager::t("changePassword")); });
    evening.player.waitFor("devicelogin");
    evening.player.seconds(10);  // nobody connects again
    EXPECT_FALSE(GameServer::instance().isConnect());
    // Being put out does not lock the account: the same client can enter with it again.
    evening.enter("Bimo");
}

// Each new login would only add to the work of a server that is slow, say after a night's maintenance.
TEST(WayIn, ASlowServerIsWaitedForAndALineThatBreaksIsTakenUpAgain) {
    Evening evening("slow-start");
    evening.start();
    evening.enter("Bimo");
    // A slow reply takes 50 seconds and the hall is given 55 below, which leaves 5 for the rest of
    // the way in.
    const standin::Fault slow{.kind = standin::Fault::delay, .seconds = 50}, cut{.kind = standin::Fault::refuse};
    const standin::Fault damaged{.kind = standin::Fault::damage};
    evening.player.complaints.expect("a damaged reply");
    for (const auto& [what, fault] : {std::pair{"devicelogin.php", slow},
                                      {"GameMember.load", slow},
                                      {"game 3014", slow},
                                      {"game 3016", slow},
                                      {"game 3014", cut},
                                      {"game 3014", damaged},
                                      {"game 3016", damaged}}) {
        SCOPED_TRACE(what);
        // The logout comes before the fault is set, so that the fault meets the new login and not
        // the session that is ending.
        evening.logout();
        evening.servers.fault(what, fault);
        evening.player.tap("devicelogin");
        evening.player.waitFor("the hall", isInHall, 55);
        evening.player.seconds(2);
    }
}

TEST(WayIn, TheVipLevelIsKnownThoughTheLineEndsAtTheLogin) {
    Evening evening("vip-at-login");
    evening.start();
    // Set before the login. The answer would take 60 seconds and the wait at the end lasts 30, so
    // the level must come from somewhere else than this delayed reply.
    evening.servers.fault("game 3110", {.kind = Fault::delay, .seconds = 60});
    evening.enter("Bimo", 10, 3);
    evening.servers.run([](Stage& stage) { stage.game.links().front()->close(); });
    evening.player.waitFor(
        "the VIP level", [] { return selfData().vipLevel == 3; }, 30);
}

// Edition 1 lets a device in, edition 2 the accounts of its publisher.
TEST(WayIn, EveryEditionHasItsLogin) {
    {
        Evening evening("edition1", {}, 1);
        // Looks at the topmost child of the stage. If that is no group, or holds no login button,
        // something else lies above the login; a login on top makes this false.
        const auto isCovered = [] {
            auto* top = dynamic_cast<Group*>(Display::native().stage().at(-1));
            return !top || !top->findDeep("devicelogin");
        };
        // Called directly instead of through evening.start(), so that the moment when the splash
        // still covers the login can be seen.
        launchGame();
        evening.player.waitFor("the login", [] { return Display::native().stage().findDeep("devicelogin"); });
        EXPECT_TRUE(isCovered()) << "by the splash";
        evening.player.seconds(3);
        evening.enter("小明");
        // The logout brings the login back and the toast follows it. The reason has to end up
        // above the new login, or the player would not read why he is there.
        SessionControl::instance().logout();
        toastByLang("netError");
        evening.player.frames(5);
        evening.player.picture("thrown-out");
        evening.player.waitFor("devicelogin");
        EXPECT_TRUE(isCovered()) << "by the reason";
        EXPECT_EQ(Display::native().stage().at(-1)->width(), 1365) << "from edge to edge";
    }
    Evening evening("edition2", {}, 2);
    Player& player = evening.player;
    player.device->makerText = "Android";
    // Takes the place of the extension host before the game is launched, so that the login finds
    // the scripted answer.
    auto& kits = player.client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
    // The event is raised inside the call, so the game hears of the user before the call has
    // returned its empty result.
    kits.answers["PellamGameLogin"] = [](Extension& kit, auto&) {
        kit.raise("PellamLoginEvent", R"({"user_id":9,"username":"An"})");
        return ExtensionResult{};
    };
    launchGame();
    player.waitFor("weibologin");
    player.picture("login");
    player.tap("weibologin");
    player.waitFor("enterGame");
    player.type("roleName", "Hiền");
    player.picture("role");
    player.tap("enterGame");
    player.waitFor("the hall", isInHall, 60);
    player.seconds(3);
    player.picture("hall");
}

}  // namespace
}  // namespace solvane
