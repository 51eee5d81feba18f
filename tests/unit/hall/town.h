// A player in the town, with the stand-in servers behind it and the finished package of the game on the screen.
#pragma once
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/remoting.h"
#include "game/hall/bthallscreen.h"
#include "game/hall/btroom.h"
#include "game/hall/hall.h"
#include "game/hall/ranklistscreen.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/hooks.h"
#include "game/shell/settings.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "harness/game.h"
#include "platform/net/http.h"
#include "servers/servers.h"

namespace solvane {

// In a fight's place: notes what it would begin with.
struct StandInFight : Screen {
    // The cast is to a reference, so it throws when the active screen is of another kind, and a
    // test stops here instead of reading the wrong object. Some screen has to be active before the
    // call.
    static StandInFight& shown() { return dynamic_cast<StandInFight&>(*Navigator::instance().activeScreen()); }
    // Worked out once, while the screen is being built, from the mapId the player list holds at
    // that moment. A later change of mapId doesn't show here.
    const bool hasMap = static_cast<bool>(Assets::btAsset().getMapTexture(PlayerDataList::instance().mapId));
};

// Remembers where the finger points.
struct Finger : HallGuide {
    // Keeps only the latest hint, such as "yxdt: some words"; stop() empties it, so an empty
    // string means that no finger is shown.
    void guide(Node& target, const std::string& text) override { at = target.name + ": " + text; }
    void stop() override { at = ""; }
    std::string at;
};

// A whole client that has been taken through the login by the time its constructor returns. It is
// an Owner because its callbacks are registered under it.
struct Townsman : Owner {
    struct Overlay : LoadingOverlay {
        // Only a flag, which waits can poll without anything being drawn.
        void showLoading() override { up = true; }
        void hiddenLoading() override { up = false; }
        bool isShow() override { return up; }
        bool up = false;
    };
    struct Session : SessionControl {
        void logout() override { loggedOut = true; }
        bool loggedOut = false;
    };

    Townsman(standin::Servers& servers, const std::string& name, const Player::Options& options = {})
        : player(name, options) {
        // The overlay and the session are put in place before the start and the login, so whatever
        // those show or log out ends up in the flags here. The raw pointers are borrowed, as the
        // client is handed the objects themselves.
        Client& client = player.client;
        overlay = &client.use<LoadingOverlay>(std::make_unique<Overlay>());
        session = &client.use<SessionControl>(std::make_unique<Session>());
        servers.admit(client);
        startWithoutLogin(player);
        enter(name);
    }

    Value post(const std::string& address, const HttpForm& form) {
        std::optional<std::string> answer;
        Ref<HttpRequest> request = HttpRequest::post(address, form);
        // The callback writes to a local of this call, which is sound because the wait below keeps
        // the call open until the answer has come. The status is ignored, and a body that isn't
        // JSON comes back as null.
        request->done.add(this, [&](int, const std::string& body) { answer = body; });
        player.waitFor("an answer", [&] { return answer.has_value(); });
        return parseJson(*answer).value_or(nullptr);
    }

    // Login, role, game server, goods.
    void enter(const std::string& name) {
        const Value login = post(Constants::DeviceLoginURL(), {{"sid", name}, {"name", ""}, {"loginMethod", "1"}});
        const Value& data = member(login, "data");
        LoginData::instance().login(asInt(member(data, "mid")), asText(member(data, "key")));
        bool done = false;
        auto isDone = [&] { return done; };
        Value start;
        // Merges every answer into one object: a later answer replaces equal keys and leaves the
        // others. The session key, role, account and servers can therefore be read from start
        // whichever request brought them.
        auto keep = [&](const Value& answer) {
            start.update(answer);
            done = true;
        };
        start = Value::object();
        Remoting::instance().load({this, keep});
        player.waitFor("the player's record", isDone);
        // Must be reset before each request; otherwise the next wait would see the flag of the
        // previous answer and end at once.
        done = false;
        Remoting::instance().create(name, 0, "1|1|1|1", {this, keep});
        player.waitFor("a role", isDone);
        // From here on the session key stands in place of the key from the login. It is set before
        // the next request goes out.
        LoginData::instance().key = asText(member(start, "sessionkey"));
        self().addOtherInfo(member(start, "role"));
        AccountData::instance().updateAccount(member(start, "account"));
        done = false;
        Remoting::instance().getCenterSever({this, keep});
        player.waitFor("the servers", isDone);
        const auto address = gameServerIn(start);
        GameServer& game = GameServer::instance();
        game.init(address->ip, address->port);
        game.connect();
        player.waitFor("the game server", [&] { return game.isConnect(); });
        done = false;
        game.getServerList({this, [&] { done = true; }});
        player.waitFor("the directory", isDone);
        done = false;
        // The goods are in the shared list before done is set, so they can be looked up as soon as
        // enter() returns.
        game.getAllGoods({this, [&](const fromGame::AllGoods& all) {
                              GoodsList::instance().addGoodsByAry(all.list);
                              done = true;
                          }});
        player.waitFor("the goods", isDone);
    }

    // Each screen is registered with the events that lead away from it. "showRobotBt" raised in
    // BTROOM opens ROBOTBATTLEFIELD, for example, and "complete" raised there leads back to
    // BTROOM.
    void openTown() {
        Navigator& navigator = Navigator::instance();
        navigator.add<Hall>("HALL");
        navigator.add<BtHallScreen>("SHOW_BT_HALL", {{"complete", "HALL"}});
        navigator.add<BtRoom>("BTROOM", {{"complete", "HALL"},
                                         {"showBattlefield", "BATTLEFIELD"},
                                         {"showRobotBt", "ROBOTBATTLEFIELD"},
                                         {"show2vs2RobotBt", "ROBOT_2VS2_BATTLEFIELD"}});
        navigator.add<RankListScreen>("RANK", {{"complete", "HALL"}, {"showRankFight", "ROBOTBATTLEFIELD"}});
        // The fights have tests of their own.
        for (const char* fight : {"BATTLEFIELD", "ROBOTBATTLEFIELD", "ROBOT_2VS2_BATTLEFIELD"})
            navigator.add<StandInFight>(fight, {{"complete", "BTROOM"}, {"showRank", "RANK"}});
        // Comes last because the navigator ignores an id it doesn't know.
        navigator.show("HALL");
    }

    void enterLobby() {
        // Registers the screens on the first visit only. The tap below needs the hall on the
        // screen.
        if (!Navigator::instance().knows("HALL")) openTown();
        player.tap("yxdt");
        // Waits for both, since the button may be there while the overlay still covers it.
        player.waitFor("the lobby's rooms", [&] { return player.see("refreshBtn") && !overlay->up; });
    }

    // Does something as this player, when there are several.
    template <class F>
    auto as(F deed) {
        return player.as(deed);
    }
    std::string screen() {
        return as([] { return Navigator::instance().activeId(); });
    }

    // Goes to the shared instance directly, not through as(), so with several players it belongs
    // inside a deed given to as().
    static PlayerData& self() { return PlayerDataList::instance().selfData(); }

    Player player;
    Overlay* overlay;
    Session* session;
};

class HallTest : public testing::Test {
  protected:
    // A member of the fixture, so the servers outlive each Townsman that a test body holds as a
    // local.
    standin::Servers servers{{.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_BUILD "/package/3"}};

    // Lets all of them live until it is so.
    static void wait(const std::string& what, std::initializer_list<Townsman*> all, const std::function<bool()>& done) {
        // Everyone is handed to a single wait, so something that needs a move from two players can
        // come about.
        Player::Company players;
        for (Townsman* who : all) players.push_back(&who->player);
        Player::waitFor(players, what, done, 50);
    }
};

}  // namespace solvane
