// Two real clients and a real server between them: players against each other, and side by side.
#include <array>
#include <map>
#include <set>

#include "game/battle/battlescene.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/battlefield/battlefield.h"
#include "game/battlefield/robot2vs2battlefield.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/shell/randomnum.h"
#include "servers/servers.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// What the room does between the players' coming and the fight, without its looks.
struct QuietRoom : Screen {
    // The listeners stand before selfReady, which sets off what they wait for: the map is loaded,
    // the server hears of it, and its start message shows the fight.
    void initialize() override {
        BattleServer& server = BattleServer::instance();
        server.on<fromBattle::AllReady>({this, [this](const fromBattle::AllReady& start) { load(start); }});
        server.on<fromBattle::StartRobotFight>(
            {this, [this](const fromBattle::StartRobotFight& start) { load(start); }});
        server.on<fromBattle::GameStart>({this, [](const fromBattle::GameStart& start) {
                                              // Both clients get the same seed, and before the
                                              // screen is shown, so that they draw the same
                                              // numbers from the fight's first moment.
                                              RandomNum::setNext(start.seed);
                                              Navigator::instance().show("BATTLEFIELD");
                                          }});
        server.on<fromBattle::RobotComes>({this, [](const fromBattle::RobotComes& robot) {
                                               PlayerDataList::instance().addPlayer(robot)->isrobot = true;
                                           }});
        server.on<fromBattle::TeamRobotFightStart>(
            {this, [] { Navigator::instance().show("ROBOT_2VS2_BATTLEFIELD"); }});
        server.selfReady(true);
    }
    void load(const MapStart& start) {
        PlayerDataList& players = PlayerDataList::instance();
        players.mapId = start.mapID;
        // Arena has already put four points of its own here; those of the server must replace
        // them, not follow them.
        players.bornPoint.clear();
        for (const auto& [x, y] : start.born) players.bornPoint.push_back({double(x), double(y)});
        Assets::sAsset().enqueueMap("map_" + std::to_string(start.mapID));
        Assets::sAsset().load(this, [](double share) {
            // Called with the share loaded so far, so the server is told only at the full 1.
            if (share == 1) BattleServer::instance().sendLoadMapComplete();
        });
    }
};

// One player with a client of his own, known to the servers and on his way into the lobby. The
// constructor only starts the login; isIn turns true when frames have run and the answer is there.
struct Contender {
    Contender(standin::Servers& servers, const std::string& name, int team) : arena(name) {
        // The instances below belong to the client in scope, and two clients live in this process,
        // so this must come before the first of them.
        Client::Scope here(arena.player.client);
        servers.admit(arena.player.client);
        Navigator& screens = Navigator::instance();
        screens.add<Screen>("HALL");
        screens.add<QuietRoom>("BTROOM");
        screens.add<Battlefield>("BATTLEFIELD");
        screens.add<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
        PlayerDataList::instance().pk_type = team;
        int port = 0;
        // Taken here because an instance asked for inside servers.run would be that of the
        // servers' client; the reference carries mid and key out to the player's.
        LoginData& login = LoginData::instance();  // the servers have a client of their own
        servers.run([&](standin::Stage& stage) {
            standin::Account& account = stage.world.create(name, 0, 2000);
            account.sessionKey = stage.world.newKey();
            // The account gets and wears a weapon on the server's side too; the one Arena puts on
            // is known only to the client.
            const int weapon = stage.world.give(account, {11, 1011}).onlyID;
            stage.world.wear(account, "weapon", weapon);
            login.mid = account.mid;
            login.key = account.sessionKey;
            port = stage.battle.port();
        });
        PlayerDataList::instance().selfData().uid = login.mid;
        PlayerDataList::instance().selfData().babyName = name;
        BattleServer& server = BattleServer::instance();
        server.init("127.0.0.1", port);
        server.connect();
        server.login({&arena, [this] { isIn = true; }});
    }
    template <class F>
    auto as(F deed) {
        return arena.player.as(deed);
    }
    std::string screen() {
        return as([] { return Navigator::instance().activeId(); });
    }
    Arena arena;
    bool isIn = false;
};

class Match : public testing::Test {
  protected:
    standin::Servers servers{{.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_BUILD "/package/3"}};

    // Leaves out a contender who has gone, so frames and wait still work with one player left.
    Player::Company players() const {
        Player::Company there;
        for (const auto& one : both) {
            if (one) there.push_back(&one->arena.player);
        }
        return there;
    }
    void frames(int n = 1) { Player::frames(players(), n); }
    void wait(const std::string& what, const std::function<bool()>& done, double atMost = 100) {
        Player::waitFor(players(), what, done, atMost);
    }
    void meet(int type) {
        for (const char* name : {"Bimo", "Joko"}) {
            // Bimo gets index 0 and Joko index 1; the tests rely on Bimo being the one who opens
            // the room.
            both[name[0] == 'J'] = std::make_unique<Contender>(servers, name, type);
        }
        wait("the lobby", [&] { return both[0]->isIn && both[1]->isIn; });
    }
    void meetInFight() {
        meet(0);
        both[0]->as([] { BattleServer::instance().createRoom(1, 0); });
        wait("the room", [&] { return both[0]->screen() == "BTROOM"; });
        // The room's number is known only to the client that made it, so it is read there and
        // handed to the other, who joins by it.
        const int room = both[0]->as([] { return BattleServer::instance()._btRoomOptionsData.roomid; });
        both[1]->as([&] { BattleServer::instance().seekRoom(room); });
        wait("the fight", [&] { return both[0]->screen() == "BATTLEFIELD" && both[1]->screen() == "BATTLEFIELD"; });
    }
    void meetRobots() {
        meet(1);
        both[0]->as([] { BattleServer::instance().createRoom(0, 1); });
        wait("the room", [&] { return both[0]->screen() == "BTROOM"; });
        const int room = both[0]->as([] { return BattleServer::instance()._btRoomOptionsData.roomid; });
        both[1]->as([&] { BattleServer::instance().seekRoom(room); });
        auto isFighting = [&](int i) { return both[i]->screen() == "ROBOT_2VS2_BATTLEFIELD"; };
        wait("the fight", [&] { return isFighting(0) && isFighting(1); });
    }
    GameWorld& world(int i) { return both[i]->arena.world(); }
    // The ant on a seat as client i sees it, or null if that client has none there. Comparing
    // fighter(0, seat) with fighter(1, seat) compares two pictures of one ant.
    CharacterCtrl* fighter(int i, int seat) {
        return both[i]->as([&] { return dynamic_cast<CharacterCtrl*>(world(i).scene().controllerOf(seat)); });
    }

    // Declared after servers and therefore destroyed first, while the servers they are connected
    // to still exist.
    std::array<std::unique_ptr<Contender>, 2> both;
};

TEST_F(Match, WhoeverWinsWithoutAShotReadsWhyNoCardIsHis) {
    meetInFight();
    // The rival leaves before anybody has shot, so the one who stays wins without having earned a
    // card.
    both[1]->as([] { BattleServer::instance().close(); });
    Player& winner = both[0]->arena.player;
    wait("the cards", [&] { return both[0]->as([&] { return winner.see("card11") != nullptr; }); });
    both[0]->as([&] {
        EXPECT_TRUE(winner.reads(LangManager::t("unPoker")));
        winner.picture("no-cards");
    });
}

TEST_F(Match, TwoPlayersSeeOneFight) {
    meetInFight();

    for (int turn = 0; turn < 10; ++turn) {
        SCOPED_TRACE(turn);
        int now = -1;
        wait("a turn", [&] {
            for (int i : {0, 1}) {
                // Bimo sits on seat 0 and Joko on seat 2. Each is asked through his own client, so
                // a turn counts once its owner can act in it.
                const CharacterCtrl* own = fighter(i, i * 2);
                if (own && own->isCtrl()) now = i;
            }
            return now >= 0;
        });
        both[now]->as([&] {
            SelfCharacterCtrl& self = *world(now).localController();
            EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{true, now == 0 ? 3 : 2});
            frames(10);
            EventCenter::GameEvent().dispatch(GameEvent::MOVE_CONTROL, PadMove{false, now == 0 ? 3 : 2});
            frames(3);
            self.controlCircle().setAngle(45);
            // From 24 in the first turn to 33 in the tenth, so that the shots land in different
            // places.
            self.character()->velocity = 24 + turn;
            self.shootInControlBar();
        });
        wait("the end of the shot", [&] { return fighter(now, now * 2)->status() != CharacterCtrl::SHOOT; });
        // The shot has ended only for the one who fired it; these frames let the other client see
        // it through before the two are compared.
        frames(90);
        if (turn < 3) both[1 - now]->as([&] { both[1 - now]->arena.player.picture("turn" + std::to_string(turn)); });
        for (int seat : {0, 2}) {
            // Exactly equal, not nearly: each client reckons the fight itself, and the smallest
            // difference would grow with the turns.
            EXPECT_EQ(fighter(0, seat)->character()->position(), fighter(1, seat)->character()->position());
            EXPECT_EQ(fighter(0, seat)->hp(), fighter(1, seat)->hp());
        }
        EXPECT_EQ(world(0).scene().terrain().hash(), world(1).scene().terrain().hash());
        // Once the two fights have parted, each later turn would only repeat the failure.
        if (HasFailure()) return;
    }
    both[1]->as([] { BattleServer::instance().close(); });
    wait("the room again", [&] { return both[0]->screen() == "BTROOM"; });
}

// The one whose client decides goes away in the middle of the fight.
TEST_F(Match, TwoPlayersAgainstRobots) {
    meetRobots();

    // Plays until so many turns have begun here; players aim at a robot.
    auto play = [&](int i, int turns) {
        std::set<int> seats;
        int seat = -1;
        wait(
            "turns",
            [&] {
                for (int site = 0; site < 4; ++site) {
                    CharacterCtrl* ctrl = fighter(i, site);
                    if (!ctrl || !ctrl->isCtrl()) continue;
                    // A turn is counted when the seat in control changes. With -1 before the
                    // first, a turn already going on counts as one, while two in a row on the same
                    // seat count as one.
                    if (site != seat) --turns;
                    seat = site;
                    seats.insert(site);
                }
                for (auto& one : both) {
                    if (!one) continue;
                    one->as([&] {
                        SelfCharacterCtrl* self = one->arena.world().localController();
                        if (self && self->isCtrl()) {
                            // Asked in each round of the wait, for whichever player is in control;
                            // seat 2 is a robot.
                            self->shootTargetInAuto(one->arena.world().scene().controllerOf(2)->icharacter());
                        }
                    });
                }
                return turns <= 0;
            },
            300);
        return seats;
    };
    // Five turns among four fighters have to bring each of them into control.
    EXPECT_EQ(play(0, 5).size(), 4u);
    frames(30);
    for (int seat = 0; seat < 4; ++seat) {
        EXPECT_EQ(fighter(0, seat)->character()->position(), fighter(1, seat)->character()->position()) << seat;
        EXPECT_EQ(fighter(0, seat)->hp(), fighter(1, seat)->hp()) << seat;
    }
    EXPECT_EQ(world(0).scene().terrain().hash(), world(1).scene().terrain().hash());
    both[1]->as([&] { both[1]->arena.player.picture("robots"); });

    both[0]->as([] { BattleServer::instance().close(); });
    both[0] = nullptr;
    // The mate's client must take the owner's ant out of the fight, and then carry on with the
    // robots without him: five more turns go round among the three seats left.
    wait("the news", [&] { return !fighter(1, 0); });
    EXPECT_EQ(play(1, 5).size(), 3u);
}

// The owner's patience ends while his mate's last shot is still on the line to him.
TEST_F(Match, AShotCountsForBothOrForNobody) {
    meetRobots();
    std::map<int, std::uint64_t> grounds[2];  // by turn
    for (int i : {0, 1}) {
        both[i]->as([&] {
            auto& fight = dynamic_cast<TurnWorld&>(world(i));
            // The reference to grounds[i] is bound now, as i is gone when the signal comes. The
            // ground is noted as a turn begins, so the entry of a turn shows it before that turn's
            // shot and the next entry shows it after.
            fight.turnSignal.add(&both[i]->arena, "ground", [&fight, &ground = grounds[i]] {
                ground[fight.turn()] = fight.scene().terrain().hash();
            });
        });
    }
    wait("the mate's turn", [&] { return fighter(1, 1)->isCtrl(); });
    // Uses up most of the time for the turn, so that the stall below outlasts what is left of it.
    frames(20 * framesPerSecond);
    servers.run([&](standin::Stage& stage) {
        const std::uint32_t owner = stage.world.named("Bimo")->mid;
        stage.faults.otherwise = [owner](const std::string& what, std::uint32_t who) -> std::optional<standin::Fault> {
            // Only battle traffic of the owner is held up; the mate's goes through as usual.
            if (!what.starts_with("battle") || who != owner) return std::nullopt;
            return standin::Fault{.kind = standin::Fault::stall, .seconds = 30};
        };
    });
    both[1]->as([&] { world(1).localController()->shootTargetInAuto(world(1).scene().controllerOf(2)->icharacter()); });
    frames(10);
    // What is sent from here on is no longer held up, so the owner can hear how the turn ended.
    servers.run([](standin::Stage& stage) { stage.faults.otherwise = nullptr; });
    // The map is sorted by turn, so its last key is the turn in which the mate has just shot.
    const int turn = grounds[1].rbegin()->first;
    wait("the next turn", [&] { return grounds[0].contains(turn + 1) && grounds[1].contains(turn + 1); });
    // The shot must have left its mark on the mate's ground, and the owner's must then be the
    // same, although the shot reached him late.
    EXPECT_NE(grounds[1][turn], grounds[1][turn + 1]);
    EXPECT_EQ(grounds[0][turn + 1], grounds[1][turn + 1]);
}

}  // namespace
}  // namespace solvane
