/*
 * Follows players through a battle room: taking seats, getting ready, the search for opponents,
 * the loadout, the fight and the way back. Tests with several players run one client for each, and
 * the singletons are those of the client in charge, so helpers switch with as() before they read a
 * screen. wait() is given the players who must move on together, because one client's step shows
 * in another only through the server. Other tests delay, drop or cut the connection and expect the
 * room or the hall to be usable afterwards. The last repeats a visit many times and compares what
 * is still held.
 */
#include "game/data/localdata.h"
#include "game/hall/btskilldlg.h"
#include "game/shell/staticstring.h"
#include "harness/memory.h"
#include "harness/patience.h"
#include "platform/kit/list.h"
#include "platform/tween/tween.h"
#include "unit/hall/town.h"

namespace solvane {
namespace {

// Counts what lies at all depths below the group, without the group itself.
int nodesIn(const Group& group) {
    int nodes = group.count();
    for (int i = 0; i < group.count(); ++i) {
        if (auto* inner = dynamic_cast<Group*>(group.at(i))) nodes += nodesIn(*inner);
    }
    return nodes;
}

// The ways into a room and the questions put to it. createRoom and joinRoom act in the client in
// charge, so callers wrap them in as() for another player.
struct RoomTest : HallTest {
    static void createRoom(Townsman& who) {
        who.enterLobby();
        who.player.tap("createRoomBtn");
        who.player.tap("btnS_btHallCreateButton");
        who.player.waitFor("seat0");
    }
    // Takes a room from the lobby's list, so an open one must exist before.
    static void joinRoom(Townsman& who) {
        who.enterLobby();
        who.player.tap("joinButton");
        who.player.waitFor("seat0");
    }
    // The room of the client in charge. The cast throws if another screen is up.
    static BtRoom& room() { return dynamic_cast<BtRoom&>(*Navigator::instance().activeScreen()); }
    // Gives an empty text while the seat has no name on show, so that it can be asked again and
    // again within a wait.
    static std::string nameIn(Townsman& who, const char* seat) {
        return who.as([&] {
            Node* text = who.player.see(std::string(seat) + "/nameText");
            return text ? dynamic_cast<TextBox&>(*text).text() : "";
        });
    }
    // The middle of the start button, for presses that must hit this place whatever lies there by
    // then. It waits for the button, so it also serves to wait for the room.
    static Point startPlace(Townsman& who) {
        const Node& button = who.player.waitFor("startButton");
        return button.pointTo(nullptr, {button.width() / 2, button.height() / 2});
    }
    // A missing button counts like a disabled one, so the answer is also false outside a room.
    static bool canStart(Townsman& who) {
        return who.as([&] {
            Node* button = who.player.see("startButton");
            return button && button->touchable();
        });
    }
};

TEST_F(RoomTest, TwoPlayersMeetFightAndPart) {
    Townsman bob(servers, "Bob");
    const auto& finger = bob.player.client.use<HallGuide>(std::make_unique<Finger>());
    // The guide is asked to point within the room. As Bob can't start alone, it must not point at
    // the start button.
    _guideOptionsData().pos = "btRoom";
    createRoom(bob);
    EXPECT_FALSE(canStart(bob));
    EXPECT_FALSE(finger.at.starts_with("startButton")) << finger.at;
    EXPECT_TRUE(bob.player.reads(LangManager::t("waitForReady")));
    // At 0.5 the sign is there; at 1.0 it has to be gone.
    for (double share : {0.5, 1.0}) {  // two digits can't say 100
        room().boxOfSeat(0)->setLoadingRatio(share);
        EXPECT_EQ(bob.player.see("seat0/sign") != nullptr, share < 1);
    }
    room().boxOfSeat(0)->hideLoading();
    Townsman ann(servers, "Ann");
    joinRoom(ann);
    EXPECT_EQ(nameIn(ann, "seat0"), "Bob");  // his team's seat
    EXPECT_EQ(nameIn(ann, "seat1"), "Ann");
    // Ann sees her own seat at once, but Bob learns of it through the server, so both clients have
    // to run.
    wait("Ann in Bob's room", {&bob, &ann}, [&] { return nameIn(bob, "seat1") == "Ann"; });
    EXPECT_FALSE(canStart(bob));

    ann.player.tap("readyButton");
    // Her word changes both rooms: Bob's start button comes alive, and Ann's ready button gives
    // way to one for cancelling. While she is ready she can't leave.
    wait("Ann's word", {&bob, &ann}, [&] { return canStart(bob) && ann.player.see("cancelButton"); });
    EXPECT_FALSE(ann.player.see("backButton")->touchable());
    EXPECT_FALSE(bob.as([&] { return bob.player.reads(LangManager::t("waitForReady")); }));
    bob.as([&] { bob.player.picture("room"); });
    bob.as([&] { bob.player.tap("startButton"); });
    wait("the fight", {&bob, &ann}, [&] { return bob.screen() == "BATTLEFIELD" && ann.screen() == "BATTLEFIELD"; });
    EXPECT_EQ(PlayerDataList::instance().bornPoint.size(), 4u);
    EXPECT_TRUE(StandInFight::shown().hasMap);

    // Ends the fight in both clients; they must find themselves in the same room with their seats.
    for (Townsman* who : {&bob, &ann}) who->as([&] { Navigator::instance().activeScreen()->raise(Event::complete); });
    wait("the room again", {&bob, &ann},
         [&] { return nameIn(bob, "seat1") == "Ann" && nameIn(ann, "seat1") == "Ann"; });
    ann.player.tap("backButton");
    EXPECT_EQ(ann.screen(), "SHOW_BT_HALL");
    // Ann's leaving must reach Bob, whose second seat then says "waiting" again.
    wait("an empty seat", {&bob, &ann}, [&] { return nameIn(bob, "seat1") == "waiting"; });
}

// A room opened by fightButton can be started alone. The test goes through refusals first, then a
// search that ends with a robot.
TEST_F(RoomTest, WithoutOpponentsRobotsCome) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    ann.player.tap("fightButton");
    ann.player.waitFor("startButton");
    EXPECT_TRUE(canStart(ann));
    const Node& invite = *ann.player.see("inviteButton");
    EXPECT_FALSE(invite.touchable());
    // The button isn't touchable, so the press goes to its place; a tip must still say why nothing
    // happens.
    ann.player.tapAt(invite.pointTo(nullptr, {invite.width() / 2, invite.height() / 2}));
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("inviteToFreeRoom"));
    const Ref<GoodsData> weapon = ann.self().getWeapon();
    // Start is refused without a weapon, and the room must stay as it is. Putting the weapon back
    // makes the same button work.
    weapon->place = 0;  // taken off
    ann.player.tap("startButton");
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("noWeapon"));
    ann.player.seconds(0.5);
    EXPECT_TRUE(ann.player.see("startButton"));
    weapon->place = 1;
    ann.player.tap("startButton");
    // The seat says "matching" during the search and takes the robot's name afterwards.
    ann.player.waitFor("the search", [&] { return nameIn(ann, "seat1") == "matching"; });
    ann.player.frames(5);
    ann.player.picture("matching");
    ann.player.waitFor("a robot", [&] { return nameIn(ann, "seat1") != "matching"; });
    EXPECT_TRUE(PlayerDataList::instance().getRobotData()->isrobot);
    // No frames are shown for two minutes while time runs on. The fight must still be reached
    // after the display starts again.
    Display::game().stop();  // her phone rings
    ann.player.seconds(120);
    Display::game().start();
    ann.player.waitFor("the fight", [&] { return ann.screen() == "ROBOTBATTLEFIELD"; });
}

TEST_F(RoomTest, ARobotMaySitDownBeforeTheSearch) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    ann.player.tap("fightButton");
    ann.player.waitFor("startButton");
    servers.run([](standin::Stage& stage) {
        fromBattle::RobotComes robot;
        robot.siteID = 2;
        robot.team = 1;
        robot.charInfo = "{}";
        stage.battle.linkOf(stage.world.named("Ann"))->send(robot);
        // Keeps the server's own search from ending during the test, so the robot sent above is
        // the one that counts.
        stage.battle.patience.opponents = 60;
    });
    // A robot in the seat must not start a fight by itself as long as she hasn't asked for one.
    ann.player.seconds(20);
    EXPECT_EQ(ann.screen(), "BTROOM");
    ann.player.tap("startButton");  // now the fight is due
    // No fight comes, so the client gives up and returns to the hall within outOfPatience.
    ann.player.waitFor(
        "the hall", [&] { return ann.screen() == "HALL"; }, outOfPatience);
}

TEST_F(RoomTest, WhoeverThinksBetterOfASearchStaysInHisRoom) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    ann.player.tap("fightButton");
    ann.player.tap("startButton");
    // The two are Ann and the robot, so the search has already found someone when she cancels.
    ann.player.waitFor("a robot", [&] { return PlayerDataList::instance().list().size() == 2; });
    ann.player.tap("cancelButton");
    // Time enough for a fight still on its way to show up. The robot must be gone from the list,
    // and a new start possible.
    ann.player.seconds(20);
    EXPECT_EQ(ann.screen(), "BTROOM");
    EXPECT_EQ(PlayerDataList::instance().list().size(), 1u);
    EXPECT_TRUE(canStart(ann));
}

// Whatever two who are put together press around that moment, each fights or can go on.
TEST_F(RoomTest, NobodyIsStuckWhateverIsPressedWhileAMatchIsMade) {
    // Four presses, three choices of who presses and three moments make 36 rounds, so pictures are
    // left out.
    const Player::Options unseen = {.takesPictures = false};
    Townsman ann(servers, "Ann", unseen), bob(servers, "Bob", unseen);
    // Player::frames moves both clients on by the same number of frames.
    const Player::Company both = {&ann.player, &bob.player};
    for (Townsman* who : {&ann, &bob}) who->as([&] { who->enterLobby(); });
    struct Press {
        const char* name;
        std::function<void(Townsman&)> press;
    };
    // Sends the word straight to the server, past the buttons, which might not offer it at this
    // moment.
    const auto ready = [](bool is) { return [is](Townsman&) { BattleServer::instance().selfReady(is); }; };
    // Filled in by openRoom in each round. The press below holds a reference to it and so finds
    // the current value.
    Point start;
    const Press presses[] = {
        {"the start's place", [&](Townsman& who) { who.player.tapAt(start); }},
        {"ready", ready(true)},  // of a client that takes its room for a new one
        {"cancel", ready(false)},
        {"back", [](Townsman&) { room().exit(); }},
    };
    // A round can end in the lobby or in a fight. From the lobby the button opens a room; from a
    // fight the old room is released first and a new one joined without the screens.
    const auto openRoom = [&](Townsman& who) {
        who.as([&] {
            if (who.screen() == "SHOW_BT_HALL") {
                who.player.tap("fightButton");
            } else {
                BattleServer::instance().release();  // the fight is there
                BattleServer::instance().quickJoin(0);
            }
            start = startPlace(who);
        });
    };
    // Looks for a part of the name, so "BATTLEFIELD" also matches "ROBOTBATTLEFIELD".
    const auto isIn = [](Townsman& who, std::string_view part) { return who.screen().find(part) != std::string::npos; };
    for (const Press& press : presses) {
        for (const std::vector<Townsman*>& pressing : {std::vector{&ann}, {&bob}, {&ann, &bob}}) {
            for (const int frame : {0, 8, 16}) {  // after the second has begun to search
                SCOPED_TRACE(std::string(press.name) + " pressed by " + (pressing[0] == &ann ? "the first" : "") +
                             (pressing.back() == &bob ? "the second" : "") + " in frame " + std::to_string(frame));
                for (Townsman* who : {&ann, &bob}) openRoom(*who);
                for (Townsman* who : {&ann, &bob}) who->as([&] { who->player.tap("startButton"); });
                Player::frames(both, frame);
                for (Townsman* who : pressing) {
                    who->as([&] {
                        // After 8 or 16 frames a player may already have left the room, and then
                        // there is nothing to press.
                        if (who->screen() == "BTROOM") press.press(*who);
                    });
                }
                const auto goesOn = [&](Townsman& who) {
                    // Whoever has stopped his search starts it again. The button may vanish in
                    // between, hence tryTap.
                    if (canStart(who)) who.as([&] { who.player.tryTap("startButton"); });
                    return isIn(who, "BATTLEFIELD") || isIn(who, "SHOW_BT_HALL");
                };
                // Both are asked, so that both press.
                wait("a fight for both", {&ann, &bob}, [&] { return int(goesOn(ann)) + int(goesOn(bob)) == 2; });
                const bool hasLeft = isIn(ann, "SHOW_BT_HALL") || isIn(bob, "SHOW_BT_HALL");
                // If neither has left, both must be in the same kind of fight. One on
                // "BATTLEFIELD" and the other on "ROBOTBATTLEFIELD" would mean that the match was
                // kept for one of them only.
                EXPECT_TRUE(hasLeft || ann.screen() == bob.screen()) << ann.screen() << " " << bob.screen();
            }
        }
    }
}

TEST_F(RoomTest, OfThreeWhoSearchAtOnceTwoMeet) {
    Townsman ann(servers, "Ann"), bob(servers, "Bob"), carl(servers, "Carl");
    for (Townsman* who : {&ann, &bob, &carl}) {
        who->as([&] {
            who->enterLobby();
            who->player.tap("fightButton");
            who->player.waitFor("startButton");
            who->player.seconds(0.6);
        });
    }
    // The three start without a frame in between; the rooms were made ready before for this.
    for (Townsman* who : {&ann, &bob, &carl}) who->as([&] { who->player.tap("startButton"); });
    std::map<std::string, int> screens;
    wait("their fights", {&ann, &bob, &carl}, [&] {
        // The condition is asked many times, and without clearing the counts would add up over the
        // tries.
        screens.clear();
        for (Townsman* who : {&ann, &bob, &carl}) ++screens[who->screen()];
        return screens["BATTLEFIELD"] + screens["ROBOTBATTLEFIELD"] == 3;
    });
    // Two share a fight, so the third must have got a robot.
    EXPECT_EQ(screens["BATTLEFIELD"], 2);
}

TEST_F(RoomTest, ADoubleClickOnStartSearches) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    ann.player.tap("fightButton");
    // The second click must neither cancel the search nor start another.
    ann.player.tapTwice("startButton");
    ann.player.waitFor("the fight", [&] { return ann.screen() == "ROBOTBATTLEFIELD"; });
}

TEST_F(RoomTest, AStartWithoutAnAnswerEndsInTheHall) {
    // No robot is to come meanwhile, so that the lost answer alone decides how this ends.
    servers.run([](standin::Stage& stage) { stage.battle.patience.opponents = 60; });
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    ann.player.tap("fightButton");
    ann.player.waitFor("startButton");
    // Set after the room is there, so that it is the start whose answer gets lost.
    servers.fault("battle 8", {.kind = standin::Fault::drop});
    ann.player.tap("startButton");
    ann.player.waitFor(
        "the hall", [&] { return ann.screen() == "HALL"; }, outOfPatience);
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("connectFail"));
}

// The owner comes last from the cards, and his mate is ready by then.
TEST_F(RoomTest, WhoeverFindsHisMateReadyCanStart) {
    Townsman bob(servers, "Bob");
    createRoom(bob);
    Townsman ann(servers, "Ann");
    joinRoom(ann);
    ann.player.tap("readyButton");
    wait("Ann's word", {&bob, &ann}, [&] { return canStart(bob); });
    // The room that comes anew has to carry Ann's word with it; a client that took her for not
    // ready would lock the start.
    bob.as([] { BattleServer::instance().overFlop(); });  // the server tells him the room anew
    bob.as([&] { bob.player.seconds(1); });
    EXPECT_TRUE(canStart(bob));
}

// A mate has taken his word back in the instant of the start.
TEST_F(RoomTest, AnOwnerWhoIsReadyTooSoonCanThinkAgain) {
    Townsman bob(servers, "Bob");
    bob.enterLobby();
    BattleServer::instance().createRoom(StaticString::FIGHT_MODE_FREE, 1);
    // Called for its waiting alone: the room was asked for without the dialog and comes with the
    // answer.
    startPlace(bob);
    // Makes the owner ready like a mate. Cancelling must give him back the start button and the
    // way out.
    BattleServer::instance().selfReady(true);
    bob.player.tap("cancelButton");
    bob.player.waitFor("startButton");
    EXPECT_TRUE(bob.player.see("backButton")->touchable());
}

TEST_F(RoomTest, WhoeverChangesRoomsLeavesTheOthersBehind) {
    Townsman bob(servers, "Bob");
    createRoom(bob);
    Townsman ann(servers, "Ann");
    joinRoom(ann);
    Townsman carl(servers, "Carl");
    createRoom(carl);
    // Bob's and Carl's rooms are the only ones, so a change from the one leads to the other.
    ann.as([&] { ann.player.tap("changeRoomButton"); });
    wait("Carl's room", {&bob, &ann, &carl}, [&] { return nameIn(ann, "seat0") == "Carl"; });
    wait("Ann there", {&bob, &ann, &carl}, [&] { return nameIn(carl, "seat1") == "Ann"; });
    // Ann's list holds herself and Carl. Had Bob been kept from the old room, it would be 3.
    ann.as([&] { EXPECT_EQ(PlayerDataList::instance().list().size(), 2u); });
    bob.as([&] { EXPECT_EQ(PlayerDataList::instance().list().size(), 1u); });
}

// Fills places with two skills, a prop and a weapon, closes the dialog and opens it again to see
// what was kept. Then the places are emptied one by one, and the gold must be back at its first
// value.
TEST_F(RoomTest, LoadoutIsKeptAndPaidFor) {
    Townsman ann(servers, "Ann");
    createRoom(ann);
    auto open = [&] {
        ann.player.tap("loadout");
        ann.player.waitFor("BtSkillDlg/offers");
        ann.player.seconds(0.5);  // the gateway tells which weapons are packed
    };
    // Looks the place up on each call, since its content changes with the tab: place 0 holds a
    // skill on one and a weapon on the other.
    auto place = [&](int i) -> const LoadoutItem& {
        return dynamic_cast<BtSelectItem&>(ann.player.waitFor("place" + std::to_string(i))).item();
    };
    open();
    const std::int64_t gold = AccountData::instance().gameGold();
    EXPECT_EQ(place(7).kind, LoadoutItem::lock);
    ann.player.tapText("Hujan Peluru");
    ann.player.tapText("Daya Rusak +40%");
    ann.player.tapText("Daya Rusak +40%");  // once is enough
    // Scrolls down to the prop that is tapped below. If the tab's second press sent the list back
    // to its top, that tap would miss.
    ann.player.drag("offers", 0, -400);
    ann.player.seconds(1);
    ann.player.tap("propButton");  // the chosen tab: the list stays where it is
    ann.player.frames(2);
    ann.player.tapText(GoodsList::instance().getFightDataByID(10)->name);
    // The prop takes its place only after the purchase is answered, and the gold is compared after
    // that.
    ann.player.waitFor("a prop", [&] { return place(2).id == 10; });
    EXPECT_LT(AccountData::instance().gameGold(), gold);
    ann.player.picture("loadout");
    ann.player.tap("weaponButton");
    ann.player.tapText("Meriam Bambu");
    ann.player.waitFor("a spare weapon", [&] { return place(0).kind == LoadoutItem::weapon; });
    ann.player.picture("weapons");
    ann.player.tap("BtSkillDlg/btnS_close");
    // Closing stores the ids of the two skills in the order of their places. The prop 10 isn't
    // part of this entry.
    EXPECT_EQ(LocalData::getData("skill"), "2|5");

    // Opening waits half a second, so the weapon tab is reached before the answer. The further
    // second lets it arrive while the tab is open, and the spare weapon must then appear by
    // itself.
    servers.fault("GameProps.get_fight_weapons", {.kind = standin::Fault::delay, .seconds = 1});
    open();
    ann.player.tap("weaponButton");
    ann.player.seconds(1);  // now it has told them
    EXPECT_EQ(place(0).kind, LoadoutItem::weapon);
    ann.player.tap("propButton");
    EXPECT_EQ(place(0).id, 2);
    EXPECT_EQ(place(2).id, 10);
    ann.player.tap("place2");
    // Giving back the prop returns its full price.
    EXPECT_EQ(AccountData::instance().gameGold(), gold);
    ann.player.tap("place0");
    ann.player.tap("place1");
    ann.player.tap("BtSkillDlg/btnS_close");
    open();
    // What was taken out must stay out after closing, so the first three places offer to add
    // something.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(place(i).kind, LoadoutItem::add) << i;
}

TEST_F(RoomTest, ALostConnectionEndsInAHallThatWorks) {
    Townsman ann(servers, "Ann");
    for (const char* last : {"startButton", "loadout"}) {  // while opponents are looked for; while the loadout is open
        ann.enterLobby();
        ann.player.tap("fightButton");
        ann.player.waitFor("startButton");
        ann.player.tap(last);
        ann.player.seconds(0.2);
        // Goes down and up again at once: the links are cut, but the next pass can connect anew.
        for (bool up : {false, true}) servers.run([up](standin::Stage& stage) { stage.battle.setUp(up); });
        ann.player.waitFor("the hall", [&] { return ann.screen() == "HALL"; });
        EXPECT_EQ(TextTip::instance().text(), LangManager::t("connectFail"));
        EXPECT_FALSE(ann.overlay->up);
        // Folds the menu to show that the hall answers to presses. The second tap below unfolds it
        // for the next pass.
        ann.player.tap("menuBtn");
        ann.player.seconds(1);
        EXPECT_TRUE(MainMenu::instance().rightMenu().folded()) << last;
        ann.player.tap("menuBtn");
    }
}

TEST_F(RoomTest, ComingAndGoingLeavesNothingBehind) {
    Townsman ann(servers, "Ann");
    auto round = [&] {
        createRoom(ann);
        ann.player.tap("backButton");
        // The lobby counts as reached only when the overlay is down as well, before the way back
        // is pressed.
        ann.player.waitFor("the lobby", [&] { return ann.player.see("refreshBtn") && !ann.overlay->up; });
        ann.player.tap("backBtn");
        ann.player.seconds(1);
    };
    // Bindings at both servers, running tweens, pending calls and nodes on the stage. One thing
    // left behind per round would raise its count by 50.
    auto held = [] {
        return std::vector{GameServer::instance().bindings(), BattleServer::instance().bindings(), tweens().count(),
                           FrameClock::instance().pendingCalls(), nodesIn(Display::game().stage())};
    };
    // The first rounds may fill caches and build what is then kept, so counting begins after them.
    for (int i = 0; i < 3; ++i) round();
    const std::vector<int> before = held();
    const std::size_t memory = heldMemory();
    for (int i = 0; i < 50; ++i) round();
    EXPECT_EQ(held(), before);
    constexpr std::size_t newLetters = 200'000;  // bytes, of texts that weren't drawn before
    // Spread over 50 rounds, the allowance comes to 4000 bytes a round.
    EXPECT_LT(heldMemory(), memory + newLetters) << "each round keeps something";
    // The menu must have its full width again and not be left partly folded by all the changes of
    // screen.
    EXPECT_EQ(MainMenu::instance().rightMenu().content().scaleX(), 1);
}

}  // namespace
}  // namespace solvane
