// Whatever a mission counts is done here once, on the screens that have it: the client must count it by itself, and
// come to the same numbers as the stand-ins.
#include <gtest/gtest.h>

#include <set>

#include "game/data/accountdata.h"
#include "game/data/basevalues.h"
#include "game/data/playerdatalist.h"
#include "game/items/items.h"
#include "game/progress/missions/missionmanager.h"
#include "game/shell/missionreport.h"
#include "platform/native/extension.h"
#include "scenarios/copyways.h"
#include "scenarios/follower.h"
#include "scenarios/itemsway.h"
#include "scenarios/missionways.h"
#include "scenarios/socialways.h"
#include "scenarios/unionist.h"
#include "servers/features/chat.h"

namespace solvane {
namespace {

using Code = MissionReport;

// A newcomer for whom all kinds of missions are open.
struct Doer : Follower {
    // The account gets its role, its experience for level 19 and two items between start and
    // enter, so the client already finds them when Bimo comes in.
    explicit Doer(const std::string& name) : Follower(name) {
        start();
        // The device's name is worked out while the lambda is built, before run is called, and
        // goes along as a copy.
        servers.run([device = "1 " + deviceIdentifier("")](standin::Stage& stage) {
            standin::Account& account = stage.world.login(device);
            stage.world.giveRole(account, "Bimo", 0);
            account.exp = BaseValues::getScoreByLevel(19);
            for (const standin::ItemCount item : {standin::ItemCount{7, 1031}, {36, 1071}})
                stage.world.giveAll(account, item);
        });
        enter("Bimo");
    }
    // Looks the account up by name on each call, so it works only once the role has been given.
    // Callers such as befriend read what their lambda wrote as soon as this returns, so run has to
    // be done with the call by then.
    void atServer(const std::function<void(standin::World&, standin::Account&)>& call) {
        servers.run([&](standin::Stage& stage) { call(stage.world, *stage.world.named("Bimo")); });
    }
    // The goods go into the account first, and arrived then gets what giveAll returned. The short
    // wait matters to useInBag, which looks for the item in the client's own list right
    // afterwards.
    void give(standin::ItemCount item) {
        atServer([&](auto& world, auto& account) { world.arrived(account, world.giveAll(account, item)); });
        player.seconds(0.2);
    }
    void useInBag(const char* tab, standin::ItemCount item, const char* button) {
        give(item);
        openBackpack(player);
        player.tap(tab);
        // Rows are named by onlyID, which the test does not know beforehand, so it is looked up by
        // type and frame. The constructor has already given a 7/1031, so there the row may be that
        // of either one.
        player.tap("list/item" + std::to_string(GoodsList::instance().getGoodsById(item.typeID, item.frameID)->onlyID));
        player.tap(button);
    }
    // The screen is looked up and cast anew at each check, because it can change during the wait.
    // Another kind of screen gives null and counts as not yet. The reference that comes back is
    // good only while that screen lives.
    template <class World>
    World& awaitOwnTurn() {
        auto world = [] { return dynamic_cast<World*>(Navigator::instance().activeScreen()); };
        player.waitFor(
            "the own turn",
            [&] { return world() && world()->localController() && world()->localController()->isCtrl(); }, 90);
        return *world();
    }
    // Puts the foes' hp to zero on the player's own turn, then waits for the cards and for the
    // room's start button. Both the duel and the team fight end this way. A seat without a
    // controller is passed over.
    void beatRobots() {
        BattleScene& scene = awaitOwnTurn<GameWorld>().scene();
        FrameLoop::instance().run([&] {
            for (int seat : {2, 3}) {
                if (ICharacterCtrl* foe = scene.controllerOf(seat)) foe->setHp(0);
            }
        });
        // The shot is fired only if its button is still on the screen; with or without it, the
        // cards have to come.
        if (player.see("shootBtn")) player.hold("shootBtn", 0.5);
        player.waitFor("card11", 60);
        player.waitFor("startButton");
    }
    // Empties every monster's hp and passes the turn, again and again until the world is over, so
    // monsters that come in a later turn are met too. The caller names the control that shows the
    // end: card5 for a stage, endlessTip for a tower floor.
    void beatMonsters(const char* end) {
        MonsterWorld& world = awaitOwnTurn<MonsterWorld>();
        while (!world.isOver()) {
            FrameLoop::instance().run([&] {
                // The loop goes over a copy of the list, so it stays valid even if setHp takes a
                // monster out of the original.
                for (const auto& monster : std::vector(world.monsters().all())) monster->setHp(0);
            });
            player.tap("passBtn");
            // Being over must end this wait as well: after the last round no further turn of his
            // own need come.
            player.waitFor("the next turn", [&] { return world.isOver() || world.localController()->isCtrl(); });
        }
        player.waitFor(end);
    }
};

// The kind of money is set before the dialog is opened, and it stays set in the shared ShopManager
// afterwards.
void buyWithGold(Doer& bimo) {
    ShopManager::instance().buyType = Currency::gold;
    ShopManager::instance().showBuyDlgByTypeID(42, 1011);
    bimo.player.tap("btnS_Buy");
}

// The payment is made at the server alone: the purse grows by 110 and the same 110 are noted as a
// deed. The wait gives the client time to learn of it.
void topUp(Doer& bimo) {
    bimo.atServer([](standin::World& world, standin::Account& account) {
        account.coin += 110;
        world.did(account, {standin::Deed::coinsPaid, 0, 0, 110});
    });
    bimo.player.seconds(15);
}

// Takes the first of the chat's regulars whose babySex is not 0; the value 0 in other means that
// none is found yet. The choice matters later, because propose turns to the first friend in the
// list.
void befriend(Doer& bimo) {
    std::uint32_t other = 0;
    bimo.servers.run([&](standin::Stage& stage) {
        for (std::uint32_t mid : stage.features.get<standin::ChatRules>().regulars()) {
            if (other == 0 && stage.world.find(mid)->babySex != 0) other = mid;
        }
    });
    openFriends(bimo.player);
    for (const std::string& control : {std::string("onlineBtn"), rowOf(other), std::string("playerActions/btn2")})
        bimo.player.tap(control);
    closeWindow(bimo.player, "friends");
    chooseMission(bimo.player, 1101);
}

// Needs befriend to have run, since at(0) throws on an empty list of friends. It ends when the
// client's own data say engaged, which is the state that marry starts from.
void propose(Doer& bimo) {
    bimo.give({36, 1071});
    openWeddingHall(bimo.player);
    writeProposal(bimo.player, FriendsList::instance().getFriendListData().at(0).antId, "Mau?");
    bimo.player.tap("popInputLayout/okBtn");
    bimo.player.waitFor("her yes",
                        [] { return PlayerDataList::instance().selfData().marryState() == FriendData::engaged; });
    closeWeddingHall(bimo.player);
}

void marry(Doer& bimo) {
    openWeddingHall(bimo.player, "weddingBtn");
    bimo.player.tap("weddingSprite/okBtn");
    bimo.player.seconds(0.4);
    bimo.player.tap("btnYes");
    bimo.player.waitFor("firework");
    // A tap at a bare point has no control to wait for, so the time is waited out first.
    bimo.player.seconds(3.5);
    for (int taps = 0; taps < 2; ++taps) bimo.player.tapAt({682, 400});
    closeWeddingHall(bimo.player);
}

void foundUnion(Doer& bimo) {
    // The gold is set on both sides by hand, so that client and server agree on what the founder
    // can pay.
    bimo.atServer([](standin::World&, standin::Account& account) { account.gold = 200000; });
    AccountData::instance().setGameGold(200000);
    enterUnion(bimo.player);
    openRoom(bimo.player, founding);
    bimo.player.type("createUnionLayOut/unionNameTF", "SemutRajin");
    bimo.player.tap("btnS_createByCoinBtn");
    awaitDialog(bimo.player, "unionMainLayOut");
    leaveUnion(bimo.player);
}

// One fight serves three codes. The skill is put in place before the room opens and used on the
// first own turn, before beatRobots ends the duel.
void winDuel(Doer& bimo) {
    GoodsList::instance().setBTPropAndSkill({}, {1});
    bimo.openRoom();
    bimo.player.tap("startButton");
    bimo.awaitOwnTurn<GameWorld>();
    for (const char* control : {"skillBtn", "skill1", "picker/closeBtn"}) bimo.player.tap(control);
    bimo.beatRobots();
}

void winTeamFight(Doer& bimo) {
    for (const char* control : {"yxdt", "createRoomBtn", "choice1", "choice3", "btnS_btHallCreateButton"})
        bimo.player.tap(control);
    bimo.player.waitFor("startButton");
    {
        // Joko is a second client on the same servers. He lives only in this block and is gone
        // before Bimo finishes the fight.
        Evening joko("counting-joko", bimo, {.package = {}, .pictures = {}, .takesPictures = false});
        joko.start();
        joko.enter("Joko", 20);
        for (const char* control : {"yxdt", "joinButton", "readyButton"}) joko.player.tap(control);
        // Two clients are alive here, so Bimo's steps are run under his own name.
        bimo.player.as([&] {
            bimo.player.seconds(0.5);
            bimo.player.tap("startButton");
        });
        // Both clients get their frames together, until the fight is on Joko's screen too; only
        // then can he leave it.
        Player::waitFor({&bimo.player, &joko.player}, "the fight", [&] { return joko.player.see("setButton"); });
        Player::frames({&bimo.player, &joko.player}, 60);
        joko.leaveFight();
    }
    bimo.beatRobots();
}

// Follows the pointing finger from the mission to the stage, one step a second, and closes the
// skill window whenever it is in the way. The limit of 600 is on the player's clock, not on this
// loop. FAIL leaves only this function, so takeAll still makes its checks.
void winGuidedStage(Doer& bimo) {
    bimo.claimAll();  // else the finger leads there first
    chooseMission(bimo.player, 1012);
    bimo.player.tap("goBtn");
    while (!isOn("COPYGAMEWORLD")) {
        bimo.player.seconds(1);
        if (bimo.player.see("BtSkillDlg")) bimo.player.tap("btnS_close");
        if (bimo.pointer()) bimo.tapPointed();
        if (bimo.player.time->now > 600) FAIL() << "the finger leads nowhere";
    }
    bimo.beatMonsters("card5");
    bimo.turnCards();
    bimo.player.waitFor("energyBar");
}

void winFloor(Doer& bimo) {
    openTower(bimo.player);
    // Returns only when living monsters are there, so beatMonsters has something to beat on its
    // first turn.
    enterTowerFloor(bimo.player);
    bimo.beatMonsters("endlessTip");
    bimo.player.waitFor("limitTxt");
}

// One deed and all the codes that it must raise. The function pointer takes named functions and
// lambdas without captures alike.
struct Way {
    std::vector<int> codes;
    void (*take)(Doer&);
};
// The order counts, because one Doer takes all these ways in turn: a friend comes before the
// proposal, and the proposal before the wedding.
const std::vector<Way> inTown = {
    {{Code::tutorialStarted, Code::levelReached}, [](Doer&) {}},  // the lesson has a test of its own
    {{Code::boughtWithCoins}, [](Doer& bimo) { bimo.tryMission(1023); }},
    {{Code::boughtWithGold}, buyWithGold},
    {{Code::strengthened}, [](Doer& bimo) { bimo.tryMission(1024); }},
    {{Code::itemWorn},
     [](Doer& bimo) {
         bimo.useInBag("tab1", {7, 1031}, "btnWear");
     }},
    {{Code::itemUsed},
     [](Doer& bimo) {
         bimo.useInBag("tab2", {26, 1}, "btnUse");
     }},
    {{Code::itemHeld},
     [](Doer& bimo) {
         bimo.give({34, 1011, 3});
     }},
    {{Code::coinsBought}, topUp},
    {{Code::friendsHad}, befriend},
    {{Code::engaged}, propose},
    {{Code::married}, marry},
    {{Code::unionJoined}, foundUnion},
    {{Code::minutesOnline}, [](Doer& bimo) {
         // The limit is one second above the minute, so it is enough even if the count begins only
         // now.
         bimo.player.waitFor(
             "a minute", [] { return mission(2007).submissions[0].completed; }, 61);
     }}};
const std::vector<Way> inFights = {{{Code::skillUsed, Code::duelPlayed, Code::duelWon}, winDuel},
                                   {{Code::teamFightWon}, winTeamFight},
                                   {{Code::stageCleared, Code::starsEarned}, winGuidedStage},
                                   {{Code::towerFloorWon}, winFloor}};

// Adds up the progress of every goal with this code over all missions: two such goals at 1 and 2
// give 3, and goals with other codes add nothing.
int countedOf(int code) {
    int sum = 0;
    for (const Ref<MissionData>& one : MissionDataList::getInstance().missionStore) {
        for (const SubMissionData& goal : one->submissions) sum += goal.actioncode == code ? goal.completed : 0;
    }
    return sum;
}

void takeAll(Doer& bimo, const std::vector<Way>& ways) {
    for (const Way& way : ways) {
        SCOPED_TRACE("the way of " + std::to_string(way.codes.front()));
        way.take(bimo);
        bimo.goHome();
        // Compared before the states are asked for again, so the client's own count is what is
        // tested. Minutes are left out because they go on by themselves.
        EXPECT_EQ(countedOtherwise(bimo.player, {Code::minutesOnline}), "");
        MissionManager::instance().getMissionState();  // as the missions do when they are opened
        bimo.player.seconds(0.5);
        // Equal counts are not enough, since both sides would also agree at zero.
        for (int code : way.codes) EXPECT_GT(countedOf(code), 0) << code;
    }
}

TEST(Counting, InTownClientAndServerAgreeAndEveryCodeHasItsWay) {
    Doer bimo("counting-town");
    takeAll(bimo, inTown);
    bimo.claimAll();

    // Gathers every code that a mission uses and strikes out those that have a way in either list.
    // A mission with a new code therefore fails here until a way is added for it.
    std::set<int> codes;
    for (const Ref<MissionData>& one : MissionDataList::getInstance().missionStore) {
        for (const SubMissionData& goal : one->submissions) codes.insert(goal.actioncode);
    }
    for (const auto* ways : {&inTown, &inFights}) {
        for (const Way& way : *ways) {
            for (int code : way.codes) codes.erase(code);
        }
    }
    EXPECT_EQ(codes, std::set<int>());
}

// A second Doer starts afresh, so nothing done in town is counted here.
TEST(Counting, InFightsClientAndServerAgree) {
    Doer bimo("counting-fights");
    takeAll(bimo, inFights);
}

}  // namespace
}  // namespace solvane
