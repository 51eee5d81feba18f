// The client's sessions against the stand-ins, over real sockets.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "game/data/accountdata.h"
#include "game/data/allroomdata.h"
#include "game/data/goodslist.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/data/staticdata.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/net/messagenames.h"
#include "game/net/messages/all.h"
#include "game/net/servermanager.h"
#include "game/shell/constants.h"
#include "game/shell/settings.h"
#include "harness/arrivals.h"
#include "platform/base/xml.h"
#include "platform/client.h"
#include "platform/net/http.h"
#include "servers/features/shop.h"
#include "servers/loopback.h"
#include "servers/table.h"

namespace solvane {
namespace {

using standin::Fault;
using Servers = standin::LoopbackServers;
using standin::Stage;

// Runs clients without screens against servers inside the test's own process, over loopback
// sockets, and checks the answers. Each test drives one or two Player objects, and whatever
// touches a singleton such as GameServer or BattleServer must run inside `as`, so that it reaches
// the right client. `enter` takes a player from device login to the game server and `enterLobby`
// takes him on to the battle server; battle messages come after both. The server side is reached
// through `servers.run`, which hands the test a Stage. Waiting is by condition: callbacks set
// locals or optionals, which waitUntil or `wait` look at again and again.
const std::string package = SOLVANE_BUILD "/package/3";

// A client as far as it has got without screens.
struct Player : Owner {
    // Settings and static data belong to the current client, so both are filled inside its scope.
    // The web address has to be set before the first request builds its URL.
    explicit Player(Servers& servers) {
        Client::Scope scope(client);
        Settings::instance().web = servers.web();
        ReadStaticXMLData::read(standin::readFile(package + "/res/xml.data"));
    }
    // Runs `deed` as this client.
    template <class F>
    auto as(F deed) {
        // The scope lasts as long as the deed, and scopes nest: `enter` runs `call`, which runs
        // `post`, each opening its own. A plain `auto` return type drops references, so the caller
        // gets a copy even if the deed ends in a reference.
        Client::Scope scope(client);
        return deed();
    }
    // Makes a blocking call out of a callback request. "?" stands for no answer yet, so the wait
    // ends when either callback has replaced it. A failed request comes back as the text "failed",
    // which is no JSON either.
    std::string post(const std::string& address, const HttpForm& form) {
        return as([&] {
            std::string answer = "?";
            Ref<HttpRequest> request = HttpRequest::post(address, form);
            request->done.add(this, [&](int, const std::string& body) { answer = body; });
            request->failed.add(this, [&] { answer = "failed"; });
            waitUntil("an answer of " + address, [&] { return answer != "?"; });
            return answer;
        });
    }
    // Sends a gateway method with the mid and key that LoginData holds at this moment. A test can
    // therefore spoil the key and see the next call refused, and `enter` can move from the login
    // key to the session key between two calls.
    Value call(const std::string& method, const Value& param = nullptr) {
        return as([&] {
            const Value envelope = {{"mid", LoginData::instance().mid},
                                    {"key", LoginData::instance().key},
                                    {"method", method},
                                    {"param", param}};
            // A failed request and an unreadable body both end as the text "not JSON", an ordinary
            // value that a test can compare.
            return parseJson(post(Constants::WebGateway(), {{"sid", "111"}, {"win_param", writeJson(envelope)}}))
                .value_or("not JSON");
        });
    }
    // Device login, role, game server.
    void enter(const std::string& name) {
        // The order matters: the device login yields the mid and key that the gateway calls carry,
        // the role's answer yields the session key, and the server list yields the port to connect
        // to.
        as([&] {
            const std::string answer =
                post(Constants::DeviceLoginURL(), {{"sid", name}, {"name", ""}, {"loginMethod", "1"}});
            const Value login = parseJson(answer).value_or(nullptr);
            const Value& data = member(login, "data");
            LoginData::instance().login(asInt(member(data, "mid")), asText(member(data, "key")));
            Value start = call("GameMember.load", {""});
            // A zero in entry 8 of the user means that there is no role yet. `update` then lays
            // the answer of the creation over that of the load: keys in both take the newer value,
            // the others stay.
            if (asInt(entry(member(start, "user"), 8)) == 0)
                start.update(call("GameMember.create", {name, 1, "1|1|1|1"}));
            // Replaces the key of the device login, so the calls from here on, beginning with the
            // server list, go out with the session's key.
            LoginData::instance().key = asText(member(start, "sessionkey"));
            self().addOtherInfo(member(start, "role"));
            AccountData::instance().updateAccount(member(start, "account"));
            const Value servers = call("GameSAR.getCenterSever", Value::array());
            GameServer::instance().init("127.0.0.1", asInt(member(entry(member(servers, "list"), 0), "svport")));
            GameServer::instance().connect();
            waitUntil("the game server", [] { return GameServer::instance().isConnect(); });
            // Just the directory is waited for. The goods go into GoodsList whenever they arrive,
            // and their callback uses nothing local to this function, so it may run after `enter`
            // has returned.
            bool isKnown = false;
            GameServer::instance().getServerList({this, [&] { isKnown = true; }});
            GameServer::instance().getAllGoods(
                {this, [&](const fromGame::AllGoods& all) { GoodsList::instance().addGoodsByAry(all.list); }});
            waitUntil("the servers' directory", [&] { return isKnown; });
        });
    }
    // Returns once connectServer has called back, so a test can send battle messages straight
    // away.
    void enterLobby() {
        as([&] {
            bool isIn = false;
            ServerManager::instance().connectServer({this, [&] { isIn = true; }});
            waitUntil("the lobby", [&] { return isIn; });
        });
    }
    PlayerData& self() { return PlayerDataList::instance().selfData(); }
    // Remembers the next message of this kind.
    template <class M>
    std::shared_ptr<std::optional<M>> expect() {
        // The optional is empty until the message comes. Caller and handler share it, so it lives
        // on when the caller puts another `expect` into the same variable, as the fight's loop
        // does with `turn`. The handler fires once and keeps the first message after this call;
        // hence `expect` goes before the action that brings the message about.
        auto seen = std::make_shared<std::optional<M>>();
        as([&] { BattleServer::instance().once<M>({this, [seen](const M& message) { *seen = message; }}); });
        return seen;
    }
    Client client;
};

class StandIns : public testing::Test {
  protected:
    // These servers run in real time: they never lose patience with a client on a busy machine.
    StandIns() {
        // Larger than any wait in these tests. A test may change a single field afterwards, as
        // those do that set `opponents` to 0 to be given a robot at once.
        constexpr double never = 3600;
        servers.run([](Stage& stage) { stage.battle.patience = {never, 0, never, never, never, never}; });
    }
    // The test framework builds a new fixture for each test, so every test starts with servers of
    // its own and may use the names Ann and Bo again.
    Servers servers{{.resources = SOLVANE_SOURCE "/res", .package = package}};

    // Lets both clients run until it is so.
    template <class F>
    void wait(const std::string& what, std::initializer_list<Player*> players, F done) {
        // The first player's client is current while waiting, and the list must not be empty,
        // since its first element is read unasked. Each look at the condition first gives every
        // listed client one pass of its frame loop. A client left out gets no pass here, which is
        // why tests drop a player who has closed his connection.
        Client::Scope first((*players.begin())->client);
        waitUntil(what, [&] {
            for (Player* player : players) player->as([] { FrameLoop::instance().pass(); });
            return done();
        });
    }
};

TEST_F(StandIns, ResourcesAreOneVersionAheadAndPlayersLogIn) {
    Player ann(servers);
    ann.as([&] {
        std::string log, texts;
        HttpRequest::get(Constants::ResUrl() + "/ChangerLog.xml")->done.add(&ann, [&](int, const std::string& b) {
            log = b;
        });
        HttpRequest::get(Constants::ResUrl() + "/lan.xml")->done.add(&ann, [&](int, const std::string& b) {
            texts = b;
        });
        // Both requests are under way before the wait, and their answers may come in either order.
        // Text that is no longer empty marks an answer as arrived.
        waitUntil("resources", [&] { return !log.empty() && !texts.empty(); });
        EXPECT_NE(log.find("<file>lan.xml</file>"), std::string::npos);
        EXPECT_EQ(texts, standin::readFile(package + "/res/lan.xml"));
        int status = 0;
        // This path climbs out of the resource folder. It has to end in a 404 and not in the
        // file's contents.
        HttpRequest::get(Constants::ResUrl() + "/../../package.json")->done.add(&ann, [&](int s) { status = s; });
        waitUntil("a refusal", [&] { return status != 0; });
        EXPECT_EQ(status, 404);
    });
    ann.enter("Ann");
    EXPECT_EQ(ann.as([&] { return ann.self().babyName; }), "Ann");
    // A new role's gold, on which the purchases in the tests below depend.
    EXPECT_EQ(ann.as([] { return AccountData::instance().gameGold(); }), 2000);
    // With a wrong key the gateway answers a plain JSON `false`. A null or an unreadable body
    // would not pass the comparison.
    ann.as([] { LoginData::instance().key = "wrong"; });
    EXPECT_EQ(ann.call("GameMember.getAccount"), Value(false));
}

TEST_F(StandIns, BuyingWearingAndSelling) {
    Player ann(servers);
    ann.enter("Ann");
    ann.as([&] {
        GameServer& game = GameServer::instance();
        fromGame::Buy bought;
        auto buy = [&](int currency, int count) {
            // Puts `ret` back to a value that no expected answer has. Without this the wait would
            // end at once on the answer to the previous purchase.
            bought.ret = -1;
            game.buy(0, {{currency, 11, 1082, 30, count, ""}}, {&ann, [&](const fromGame::Buy& r) { bought = r; }});
            waitUntil("the purchase", [&] { return bought.ret != -1; });
        };
        buy(1, 1);
        EXPECT_EQ(bought.ret, 0);
        EXPECT_EQ(bought.money.gameGold, 1200);
        // The same order once more: the gold of a new role pays for one such purchase but not for
        // two.
        buy(1, 1);
        EXPECT_EQ(bought.ret, standin::ShopRules::tooPoor);
        // Two orders the shop does not know, refused with the same code: a currency these goods
        // have no price in, and 101 pieces at once. Two pieces in that second order's currency do
        // go through below.
        buy(5, 1);
        EXPECT_EQ(bought.ret, standin::ShopRules::notSold);
        buy(3, 101);
        EXPECT_EQ(bought.ret, standin::ShopRules::notSold);
        buy(3, 2);
        // Two pieces arrive as two entries, each with an id of its own. The check has to stop the
        // test on failure, because the next step reads the first entry.
        ASSERT_EQ(bought.goodsAry.size(), 2u);  // they lie in no heap
        const int weapon = bought.goodsAry.at(0).onlyID;

        fromGame::WearGoods worn;
        // Nothing waits for this answer by itself. Wearing is asked before selling on the same
        // connection, so its answer has to be there once the sale's is.
        game.setMemBody("weapon", true, weapon, {&ann, [&](const fromGame::WearGoods& r) { worn = r; }});
        fromGame::SellGoods sold;
        game.sellGoods(weapon, 1, {&ann, [&](const fromGame::SellGoods& r) { sold = r; }});
        // `uid` is 0 in a fresh SellGoods, so any other value shows that the answer has come.
        waitUntil("the sale", [&] { return sold.uid != 0; });
        EXPECT_EQ(worn.goods.onlyID, weapon);
        EXPECT_GT(sold.money, 0);
        // The piece is gone, so selling it again brings no money. `sold` still holds the first
        // sale's positive sum, which means that a zero can only come from the new answer.
        game.sellGoods(weapon, 1, {&ann, [&](const fromGame::SellGoods& r) { sold = r; }});
        waitUntil("the refusal", [&] { return sold.money == 0; });
    });
}

TEST_F(StandIns, APotionIsBoughtAndDrunk) {
    Player ann(servers);
    ann.enter("Ann");
    // Lowers the energy in the server's account; the client's own copy is set to the same 50
    // below. The two are separate values and must start out equal for the comparison at the end.
    servers.run([](Stage& stage) { stage.world.named("Ann")->energy = 50; });
    ann.as([&] {
        GameServer& game = GameServer::instance();
        GoodsList& bag = GoodsList::instance();
        PlayerDataList::instance().selfData().energy = 50;
        auto potions = [&] { return bag.getConsumeGoods(42, 1011).total; };
        bool isBought = false, isDrunk = false;
        game.buy(0, {{1, 42, 1011, 0, 1, ""}}, {&ann, [&](const fromGame::Buy& bought) {
                                                    EXPECT_EQ(bought.money.gameGold, 1200);

                                                    isBought = true;
                                                }});
        waitUntil("the potion", [&] { return isBought; });
        ASSERT_EQ(potions(), 1);
        game.useGoods(bag.getGoodsById(42, 1011)->onlyID, {&ann, [&] { isDrunk = true; }});
        waitUntil("the end of the glass", [&] { return isDrunk; });
        EXPECT_EQ(potions(), 0);
        // The potion is worth 10 points: 50 + 10 = 60. The client's number is checked here and the
        // server's after it, so that neither drifts from the other.
        EXPECT_EQ(PlayerDataList::instance().selfData().energy, 60);
    });
    servers.run([](Stage& stage) { EXPECT_EQ(stage.world.named("Ann")->energy, 60); });
}

// Plays a whole fight by hand: Bo's every shot hits Ann.
TEST_F(StandIns, TwoPlayersMeetFightAndTurnCards) {
    Player ann(servers), bo(servers);
    ann.enter("Ann");
    bo.enter("Bo");
    ann.enterLobby();
    bo.enterLobby();
    // `battle` does a deed with one player's battle session, `both` does it for Ann and then for
    // Bo.
    auto battle = [](Player& player, auto deed) { player.as([&] { deed(BattleServer::instance()); }); };
    auto both = [&](auto deed) {
        battle(ann, deed);
        battle(bo, deed);
    };

    auto entered = ann.expect<fromBattle::EnterRoom>();
    battle(ann, [](BattleServer& b) { b.createRoom(1, 0, "12"); });
    wait("Ann's room", {&ann}, [&] { return entered->has_value(); });
    // Bo tries a wrong password and then the right one without waiting in between. The refusal is
    // read only after the two have met, which relies on the answers coming in the order of the
    // questions.
    auto wrong = bo.expect<fromBattle::FindRoomError>();
    battle(bo, [&](BattleServer& b) { b.seekRoom((*entered)->roomid, "13"); });
    auto met = ann.expect<fromBattle::PlayerComes>(), sees = bo.expect<fromBattle::PlayerComes>();
    battle(bo, [&](BattleServer& b) { b.seekRoom((*entered)->roomid, "12"); });
    wait("the two to meet", {&ann, &bo}, [&] { return met->has_value() && sees->has_value(); });
    EXPECT_EQ((*wrong)->code, 4);
    // Ann sits at 0 and Bo at 2. Half the seat number gives the side: 0 / 2 = 0 for Ann and 2 / 2
    // = 1 for Bo, which is the winner expected at the end.
    EXPECT_EQ((*met)->siteID, 2);
    EXPECT_EQ((*sees)->mid, ann.as([&] { return ann.self().uid; }));

    // Words travel by two roads: to the room through the battle server, to a friend through the
    // game server. One wait covers both, since nothing fixes which arrives first.
    auto line = bo.expect<fromBattle::Chat>();
    std::string heard;
    bo.as([&] {
        GameServer::instance().on<fromGame::ChatToFriend>(
            {&bo, [&](const fromGame::ChatToFriend& said) { heard = said.name + ": " + said.text; }});
    });
    battle(ann, [](BattleServer& b) { b.sendMsg("halo"); });
    ann.as([&] { GameServer::instance().sendChatToFriend((*met)->mid, "psst"); });
    wait("Ann's words", {&ann, &bo}, [&] { return line->has_value() && !heard.empty(); });
    EXPECT_EQ((*line)->chat, "halo");
    EXPECT_EQ(heard, "Ann: psst");

    auto map = bo.expect<fromBattle::AllReady>();
    auto start = bo.expect<fromBattle::GameStart>();
    both([](BattleServer& b) { b.selfReady(true); });
    wait("the map", {&ann, &bo}, [&] { return map->has_value(); });
    // `born` is indexed by seat, so this compares Ann's place with Bo's: side 0 starts at the
    // smaller first coordinate.
    EXPECT_LT((*map)->born[0][0], (*map)->born[2][0]);
    // The start is awaited after both clients have reported their map as loaded.
    both([](BattleServer& b) { b.sendLoadMapComplete(); });
    wait("the start", {&ann, &bo}, [&] { return start->has_value(); });
    // Ann's health, counted down by hand from the hits that are announced. It is compared with the
    // end of the fight below.
    int health = (*start)->hps.at(0).hp;

    auto turn = ann.expect<fromBattle::SetSender>();
    auto over = ann.expect<fromBattle::GameOver>();
    both([](BattleServer& b) { b.sendLand(); });
    // The bound ends a fight that nobody wins, which then fails at the assertion after the loop.
    // Ann's skipped turns count towards the 60 too.
    for (int turns = 0; turns < 60 && !over->has_value(); ++turns) {
        wait("a turn", {&ann, &bo}, [&] { return turn->has_value() || over->has_value(); });
        if (over->has_value()) break;
        // Must be read before `turn` is replaced. The next turn's message is then awaited before
        // this turn is played, because the answer to the move may already bring it.
        const bool isBos = (*turn)->siteID == 2;
        turn = ann.expect<fromBattle::SetSender>();
        if (!isBos) {
            // Ann lets her turns run out, so all the damage in this fight is Bo's.
            battle(ann, [](BattleServer& b) { b.sendOvertime(); });
            continue;
        }
        auto hit = ann.expect<fromBattle::BombPoint>();
        battle(bo, [&](BattleServer& b) { b.sendCannonball(10, 20, turns, {{0, 0, 0, 0, 0, 0, 0}}); });
        wait("the hit", {&ann, &bo}, [&] { return hit->has_value(); });
        // The second number of a hit is its damage. Ann's is the first entry, as the shot strikes
        // nobody before her.
        health -= (*hit)->hitArr.at(0)[1];
        EXPECT_GT((*hit)->hitArr.at(0)[1], 0);
        // Both clients report that they have shown the shot, and the loop then waits for the next
        // turn or the end.
        both([](BattleServer& b) { b.sendComplete(); });
    }
    ASSERT_TRUE(over->has_value());
    // The announced hits must add up to at least the health at the start. The last one may take
    // more than was left, so the sum can fall below zero.
    EXPECT_LE(health, 0);
    EXPECT_EQ((*over)->winner, 1);
    EXPECT_EQ((*over)->list.at(1).exp, 38);  // as rewards.tsv says for level 1

    // Ann listens while Bo draws, so this also shows that a card is announced to the other player.
    // Its uid tells whose it is.
    auto card = ann.expect<fromBattle::LuckyDraw>();
    battle(bo, [](BattleServer& b) { b.luckyDraw(3); });
    battle(ann, [](BattleServer& b) { b.luckyDraw(3); });  // has hit nobody: no card
    wait("the card", {&ann, &bo}, [&] { return card->has_value(); });
    EXPECT_EQ((*card)->uid, (*met)->mid);
    // What the card holds is not fixed: either 260 gold or an item is right.
    EXPECT_TRUE((*card)->goldCount == 260 || (*card)->hasItem == 1);

    auto back = bo.expect<fromBattle::EnterRoom>();
    battle(bo, [](BattleServer& b) { b.overFlop(); });
    wait("the room again", {&ann, &bo}, [&] { return back->has_value(); });
    // Bo comes back to the room he fought from and keeps his seat.
    EXPECT_EQ((*back)->siteID, 2);
}

TEST_F(StandIns, RoomsThatSearchFindEachOther) {
    Player ann(servers), bo(servers);
    std::vector<Player*> both = {&ann, &bo};
    for (Player* player : both) {
        player->enter(player == &ann ? "Ann" : "Bo");
        player->enterLobby();
    }
    auto seat = [](Player& player) {
        return player.as([] { return BattleServer::instance()._btRoomOptionsData.siteID; });
    };
    // Opens a room without a password and reports ready while alone in it, which sets the room
    // looking for opponents.
    auto search = [&](Player& player) {
        player.as([] {
            BattleServer::instance().createRoom(0, 0);
            BattleServer::instance().selfReady(true);
        });
    };
    auto map = ann.expect<fromBattle::AllReady>(), other = bo.expect<fromBattle::AllReady>();
    search(ann);
    search(bo);
    wait("the same map", {&ann, &bo}, [&] { return map->has_value() && other->has_value(); });
    EXPECT_EQ((*map)->mapID, (*other)->mapID);
    // One player sits at 0 and the other at 2, but which is which is not fixed. The sum is 2
    // either way.
    EXPECT_EQ(seat(ann) + seat(bo), 2);
    for (Player* player : both) {
        player->as([] { EXPECT_EQ(PlayerDataList::instance().list().size(), 2u); });
    }
    // Whoever leaves loses, and both are alone again afterwards.
    auto over = bo.expect<fromBattle::GameOver>();
    for (Player* player : both) player->as([] { BattleServer::instance().sendLoadMapComplete(); });
    auto start = ann.expect<fromBattle::GameStart>();
    wait("the start", {&ann, &bo}, [&] { return start->has_value(); });
    // Ann drops out in the middle of the fight. From here on Bo alone is given passes.
    ann.as([] { BattleServer::instance().close(); });
    wait("the end", {&bo}, [&] { return over->has_value(); });
    // The winner is named by side, so it is worked out from Bo's seat: 0 gives side 0, 2 gives
    // side 1.
    EXPECT_EQ((*over)->winner, seat(bo) / 2);
    auto back = bo.expect<fromBattle::EnterRoom>();
    bo.as([] { BattleServer::instance().overFlop(); });
    wait("the own room", {&bo}, [&] { return back->has_value(); });
    // Back in a room of his own Bo has the first seat, even if he fought from seat 2.
    EXPECT_EQ((*back)->siteID, 0);
}

TEST_F(StandIns, WhoseMateIsCutOffWhileTheMapLoadsIsAloneAndNotReady) {
    // No patience for human opponents: the two are meant to be mates and to be given robots to
    // fight.
    servers.run([](Stage& stage) { stage.battle.patience.opponents = 0; });
    Player ann(servers), bo(servers);
    for (Player* player : {&ann, &bo}) {
        player->enter(player == &ann ? "Ann" : "Bo");
        player->enterLobby();
        // Each player is in the room before the next one joins, so Bo finds Ann's room already
        // there.
        auto room = player->expect<fromBattle::EnterRoom>();
        player->as([] { BattleServer::instance().quickJoin(1); });
        wait("a room", {player}, [&] { return room->has_value(); });
    }
    auto map = bo.expect<fromBattle::StartRobotFight>();
    for (Player* player : {&ann, &bo}) player->as([] { BattleServer::instance().selfReady(true); });
    wait("the map", {&ann, &bo}, [&] { return map->has_value(); });
    auto back = bo.expect<fromBattle::EnterRoom>();
    // Awaited only now, after the map has come, so that the messages about readiness from before
    // the fight do not count.
    auto ready = bo.expect<fromBattle::PlayerReady>();
    ann.as([] { BattleServer::instance().close(); });
    wait("the room", {&bo}, [&] { return back->has_value(); });
    // One cannot wait for a message that should not come. Bo therefore asks something else after
    // his return: once that later answer is there, a PlayerReady sent along with the room would
    // have arrived before it.
    auto later = bo.expect<fromBattle::Top50>();
    bo.as([] { BattleServer::instance().rankTop50(); });
    wait("all that comes with it", {&bo}, [&] { return later->has_value(); });
    EXPECT_FALSE(ready->has_value());
}

TEST_F(StandIns, RobotsStrikeHarderWithEachWinOfABeginner) {
    servers.run([](Stage& stage) {
        auto& ann = stage.world.create("Ann", 1, 0);
        const double own = stage.world.player(ann)->ability().damage;
        // The expected share grows by 0.07 with each win: 0.3 + 4 × 0.07 = 0.58 and 0.3 + 10 ×
        // 0.07 = 1.0. After that it stays at the player's own damage, as the row with 50 wins
        // shows. The tolerance of 0.08 leaves room for differences in what robots wear.
        for (const auto& [wins, share] : {std::pair{0, 0.3}, {4, 0.58}, {10, 1.0}, {50, 1.0}}) {
            ann.win = wins;
            const auto& robot = stage.world.makeOpponent(ann);
            EXPECT_NEAR(stage.world.player(robot)->ability().damage / own, share, 0.08) << wins << " wins";
            EXPECT_NE(robot.babySex, ann.babySex);
        }
    });
}

TEST_F(StandIns, ARobotThatHealsFallsAfterAsManyHitsAndHealsAThirdAtMost) {
    servers.run([](Stage& stage) {
        for (int level : {1, 8, 30}) {
            auto& ann = stage.world.create("Ann" + std::to_string(level), 1, 0);
            if (level > 1) stage.world.furnish(ann, level, 0);
            auto& robot = stage.world.makeOpponent(ann);
            auto toughness = [&] {
                const Ability now = stage.world.player(robot)->ability();
                // Stands for the number of hits the robot can take, so health may be traded for
                // armour without changing it: 3000 × (100 + 400) equals 3750 × (0 + 400). Working
                // in double also keeps the ratio below from being cut to a whole number.
                return double(now.HP) * (now.armour + 400);
            };
            const double before = toughness();
            stage.world.outweighHeals(robot);
            EXPECT_NEAR(toughness() / before, 1, 0.03) << "level " << level;
            EXPECT_GT(stage.world.player(robot)->ability().HP, 2950) << "level " << level;
        }
    });
}

TEST_F(StandIns, ALonelyPlayerFightsARobotAndClimbsTheArena) {
    servers.run([](Stage& stage) { stage.battle.patience.opponents = 0; });
    Player ann(servers);
    ann.enter("Ann");
    ann.enterLobby();
    auto robot = ann.expect<fromBattle::RobotComes>();
    auto map = ann.expect<fromBattle::StartRobotFight>();
    auto over = ann.expect<fromBattle::GameOver>();
    // Joining and reporting ready go out together, without waiting for the room in between.
    ann.as([] {
        BattleServer::instance().quickJoin(0);
        BattleServer::instance().selfReady(true);
    });
    wait("a robot", {&ann}, [&] { return map->has_value(); });
    EXPECT_EQ((*robot)->siteID, 2);
    EXPECT_NE((*robot)->propInfo.find("weapon"), std::string::npos);
    servers.run([&](Stage& stage) {  // dressed no better, but for its tin hat
        EXPECT_EQ(Value::parse((*robot)->propInfo)[1].size(), stage.world.named("Ann")->worn.size() + 1);
    });
    // The client itself reports how a fight against a robot ended. `false` here goes with a win
    // for side 0, which is Ann's.
    ann.as([] { BattleServer::instance().robotOver(false, 900, 300); });
    wait("the end", {&ann}, [&] { return over->has_value(); });
    EXPECT_EQ((*over)->winner, 0);

    auto around = ann.expect<fromBattle::RankAroundMe>();
    ann.as([] { BattleServer::instance().rankTop50ArrowMe(); });
    wait("rivals", {&ann}, [&] { return around->has_value(); });
    // A copy of the rival's row from before the fight. His old rank is what Ann must hold after
    // beating him.
    const fromBattle::RankRow rival = (*around)->playerArr.at(0);
    auto top = ann.expect<fromBattle::Top50>();
    auto history = ann.expect<fromBattle::RankHistory>();
    ann.as([&] {
        BattleServer::instance().sendRankFightWin(rival.uid, true, rival.name);
        BattleServer::instance().rankTop50();
        BattleServer::instance().getRankFightHistory();
    });
    // Three messages went out and only the last answer is waited for. The ladder in `top` was
    // asked for earlier and is read on the strength of that order.
    wait("the ladder", {&ann}, [&] { return history->has_value(); });
    EXPECT_EQ((*top)->rank, rival.rank);
    EXPECT_EQ((*top)->fightNum, 2);
    const std::uint32_t time = (*history)->playerArr.at(0).time;
    // Asks twice for the reward of the same fight, which is named by its time. The first request
    // is granted with 1, the second gets 0, so a reward is paid once.
    for (int expected : {1, 0}) {
        auto reward = ann.expect<fromBattle::RankReward>();
        ann.as([&] { BattleServer::instance().getRankReward(time); });
        wait("the reward", {&ann}, [&] { return reward->has_value(); });
        EXPECT_EQ((*reward)->done, expected);
    }
}

// A question without an answer leaves its screen waiting for ever. Every request is sent once, with nothing in it.
TEST_F(StandIns, EveryQuestionIsAnswered) {
    Player ann(servers);
    ann.enter("Ann");
    ann.enterLobby();
    using Names = std::set<std::string>;
    // Cuts out what lies between "::" and the blank. In the example "::" begins at 6, so `from` is
    // 8; the blank is at 11, and the 3 characters from 8 on give "Buy".
    auto bare = [](const std::string& name) {  // "toGame::Buy 3013"
        const std::size_t from = name.find("::") + 2;
        return name.substr(from, name.find(' ') - from);
    };
    // An answer bears the name of its question. Those of other names are given in `open`, and in `silent` what needs
    // more than an empty question.
    auto ask = [&]<class Requests, class Replies>(BaseServer& session, const std::string& server, Requests, Replies,
                                                  Names open, const Names& silent) {
        // Works in three steps: collect the questions' names, then add to `open` each reply of the
        // same name unless it is listed as silent, and listen for every reply, which strikes its
        // name off. The handlers stand before the first request goes out, so no answer can be
        // missed.
        Names questions;
        Requests::each([&]<class M>() { questions.insert(bare(requestName(server, M::id))); });
        Replies::each([&]<class M>() {
            const std::string reply = bare(replyName(server, M::id));
            if (questions.contains(reply) && !silent.contains(reply)) open.insert(reply);
            session.on<M>({&ann, [&open, reply] { open.erase(reply); }});
        });
        Requests::each([&]<class M>() {
            // The session is logged in already, so a Login is not sent again.
            if (M::id != toGame::Login::id && M::id != toBattle::Login::id && M::id != toCopy::Login::id) {
                session.send(M{});
            }
        });
        try {
            waitUntil("all answers", [&] { return open.empty(); });
        } catch (const std::runtime_error&) {
            // waitUntil throws when its time is up. Comparing with an empty set makes the failure
            // list the names that were never struck off.
            EXPECT_EQ(open, Names()) << server << " was asked and is silent";
        }
        // The handlers hold a reference to `open`, which is gone when this function returns, so
        // they must be removed first.
        session.disposeRecvFunAll();
    };
    ann.as([&] {
        ask(GameServer::instance(), "GameServer", GameRequests{}, GameReplies{},
            {"OnlinePlayersEnd", "PlayersWithoutUnionEnd", "RingExchanged"},
            {"ChatToFriend", "ChatToUnion", "OnlinePlayers", "AnswerProposal", "AnswerDivorce"});
        ask(BattleServer::instance(), "BattleServer", BattleRequests{}, BattleReplies{},
            {"EnterRoom", "PlayerReady", "SyncBody", "NoSuchRoom", "ChangeRoomError"},
            {"Login", "MapProgress", "Move", "BombPoint", "UseProp", "LuckyDraw", "VipLuckyDraw", "ChangeWeapon",
             "FightData", "RankFightResult", "RankEquip"});
        bool isIn = false;
        ServerManager::instance().connectCopy(ServerManager::DUPLICATE, {&ann, [&] { isIn = true; }});
        waitUntil("the copy server", [&] { return isIn; });
        ask(CopyServer::instance(), "CopyServer", CopyRequests{}, CopyReplies{}, {"UnionFightState"},
            {"Login",
             "StartGame",
             "Ready",
             "CloseSite",
             "KickPlayer",
             "LeaveRoom",
             "ChangeClothes",
             "UseEnergy",
             "MapProgress",
             "Move",
             "UseProp",
             "BombPoint",
             "ShowComplete",
             "GiveUp",
             "Dead",
             "MonsterAttack",
             "LuckyDraw",
             "ChangeWeapon",
             "UnionFightStart",
             "UnionFightBombPoint",
             "UnionFightUseProp"});
    });
}

TEST_F(StandIns, FaultsAreMadeOnDemand) {
    Player ann(servers);
    // Two faults under one name are used up in turn: the first request gets the HTML, the second
    // is refused, and the third is answered as usual. The game server's faults are named by
    // message number.
    servers.fault("GameMember.getNotice", {.kind = Fault::say, .body = "<html>"});
    servers.fault("GameMember.getNotice", {.kind = Fault::refuse});
    servers.fault("game 3014", {.kind = Fault::damage});
    servers.fault("game 3051", {.kind = Fault::refuse});
    ann.enter("Ann");
    EXPECT_EQ(ann.call("GameMember.getNotice", "1"), Value("not JSON"));
    EXPECT_EQ(ann.call("GameMember.getNotice", "1"), Value("not JSON"));
    EXPECT_EQ(asInt(member(ann.call("GameMember.getNotice", "1"), "ret")), 0);
    ann.as([&] {
        // What is asked while the client connects goes out before its login.
        bool isAnswered = false;
        int port = 0;
        servers.run([&](Stage& stage) { port = stage.game.port(); });
        GameServer::instance().init("127.0.0.1", port);
        GameServer::instance().connect();
        GameServer::instance().getAutoFightTimes({&ann, [&] { isAnswered = true; }});
        waitUntil("an early question's answer", [&] { return isAnswered; });

        bool lost = false, back = false;
        GameServer::instance().offline.add(&ann, [&] { lost = true; });
        // Coming online counts only after the connection was lost. Both handlers are in place
        // before the request that follows, so neither event can slip by.
        GameServer::instance().online.add(&ann, [&] { back = lost; });
        GameServer::instance().sentMsgToGetEnergy();
        waitUntil("the connection to come back", [&] { return back; });
    });
}

}  // namespace
}  // namespace solvane
