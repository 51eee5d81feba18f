/*
 * Tests the lobby, where rooms are listed, filtered, made, searched for and joined. Most tests
 * enter it as one player and use faults on numbered messages to delay, drop or replace the
 * server's answers. Where several players take part, the singletons belong to the client in
 * charge: the Townsman made last, or another inside as(). Much of what is checked concerns
 * failure: the loading sign must go, a word must appear, and the player must be able to try again.
 */
#include "game/ui/blockers.h"
#include "harness/patience.h"
#include "platform/kit/list.h"
#include "unit/hall/town.h"

namespace solvane {
namespace {

struct LobbyTest : HallTest {
    static List& rooms(Townsman& who) { return dynamic_cast<List&>(who.player.waitFor("rooms")); }
    // Asks the navigator of whichever client is in charge, so it takes no player.
    static std::string screen() { return Navigator::instance().activeId(); }
};

TEST_F(LobbyTest, ALockedRoomIsMadeFoundAndEntered) {
    Townsman bob(servers, "Bob");
    bob.enterLobby();
    bob.player.tap("createRoomBtn");
    bob.player.tap("choice3");
    // The field drops the letter, which leaves the password 123 checked below.
    bob.player.type("inputPW", "12a3");
    bob.player.picture("createroom");
    bob.player.tap("btnS_btHallCreateButton");
    bob.player.waitFor("the room", [] { return screen() == "BTROOM"; });
    EXPECT_EQ(BattleServer::instance()._btRoomOptionsData.pk_type, 1);
    EXPECT_EQ(BattleServer::instance()._btRoomOptionsData.pk_mode, 1);
    EXPECT_EQ(BattleServer::instance()._btRoomOptionsData.password, "123");

    // From here on the instances are Ann's, and Bob merely keeps his room open.
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    // The steps below need Bob's room in the list, so the test stops here without it.
    ASSERT_EQ(rooms(ann).size(), 1);
    EXPECT_TRUE(ann.player.reads("1/4"));

    ann.player.tap("pickerButton");
    ann.player.picture("lobby");
    ann.player.tapText("Acak");  // matching rooms
    ann.player.waitFor("no rooms of this kind", [&] { return rooms(ann).size() == 0; });
    EXPECT_FALSE(ann.player.see("modes"));
    // Refreshing also drops the chosen kind, as Bob's room comes back.
    ann.player.tap("refreshBtn");
    ann.player.waitFor("all rooms", [&] { return rooms(ann).size() == 1; });
    for (int i = 0; i < 2; ++i) {  // the same kind again closes the list, too
        ann.player.tap("pickerButton");
        // Both passes pick the same entry. In the second the kind doesn't change, and the picker
        // must close all the same.
        ann.player.tap("modes");  // in its middle
        EXPECT_FALSE(ann.player.see("modes"));
        ann.player.waitFor("no rooms of this kind", [&] { return rooms(ann).size() == 0; });
    }
    ann.player.tap("pickerButton");
    ann.player.tapText("Semua");
    ann.player.waitFor("all rooms", [&] { return rooms(ann).size() == 1; });
    // The button rests after the list was asked for; a little more than 15 seconds later it can be
    // pressed again.
    EXPECT_FALSE(ann.player.see("refreshBtn")->touchable());
    ann.player.seconds(15.2);
    EXPECT_TRUE(ann.player.see("refreshBtn")->touchable());

    ann.player.tap("joinButton");
    // A wrong password keeps the dialog open and turns the hint red.
    ann.player.type("password", "9");
    ann.player.tap("okBtn");
    auto& hint = dynamic_cast<TextBox&>(ann.player.waitFor("info1"));
    ann.player.waitFor("a red hint", [&] { return hint.colour() == 0xFF0000; });
    ann.player.picture("searchroom");
    // One backspace is enough to remove the 9; otherwise the next try would send 9123.
    ann.player.press(EditKey::backspace);
    ann.player.type("password", "123");
    ann.player.tap("okBtn");
    ann.player.waitFor("the room", [] { return screen() == "BTROOM"; });
}

TEST_F(LobbyTest, WhoeverComesTooLateForARoomSeesWhatThereIsNow) {
    Townsman bob(servers, "Bob"), carl(servers, "Carl"), ann(servers, "Ann");
    // Runs as the given player and returns to Ann afterwards, since she was made last and stays in
    // charge.
    const auto create = [](Townsman& who) {
        who.as([&] {
            who.enterLobby();
            who.player.tap("createRoomBtn");
            who.player.tap("btnS_btHallCreateButton");
            who.player.waitFor("backButton");
        });
    };
    create(bob);
    ann.enterLobby();
    ASSERT_TRUE(ann.player.reads("Bob"));
    // Ann's list was fetched before this, so she still sees Bob's room and knows nothing of
    // Carl's.
    create(carl);
    bob.as([&] { bob.player.tap("backButton"); });
    // Joins a room that is gone. The refusal must bring both a tip and a fresh list.
    ann.player.tap("joinButton");
    ann.player.waitFor("the new room", [&] { return ann.player.reads("Carl"); });
    EXPECT_FALSE(ann.player.reads("Bob"));
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("net_notroom"));
}

TEST_F(LobbyTest, ARefusalLeavesTheListWhereItStands) {
    Townsman ann(servers, "Ann");
    std::vector<BtRoomData> many(40);
    for (std::size_t i = 0; i < many.size(); ++i) many[i].roomId = static_cast<int>(i) + 1;
    // One answer serves the entry into the lobby, the other the fresh list that follows a refusal.
    // Both hold the same 40 rooms, so the position can be compared.
    for (int i = 0; i < 2; ++i)
        servers.fault("battle 3007", {.kind = standin::Fault::say, .body = writeBody(fromBattle::RoomList{many})});
    ann.enterLobby();
    // The list must be away from its top, or a jump back to 0 would go unnoticed.
    rooms(ann).scrollToIndex(30);
    const double at = rooms(ann).position().y;
    EXPECT_GT(at, 0);
    // The list has rooms 1 to 40, so 77 is refused.
    BattleServer::instance().seekRoom(77);
    ann.player.waitFor("the refusal", [&] { return ann.player.reads(LangManager::t("net_notroom")); });
    // Leaves time for the fresh list to come in, which is what could move the position.
    ann.player.seconds(1);
    EXPECT_EQ(rooms(ann).position().y, at);
}

// A chosen row looks pressed because its button shows the same picture for up and down. The first
// pass chooses an open room. The second puts a full one in the same row: the pressed look must go,
// and choosing the row again must not bring it back.
TEST_F(LobbyTest, ARoomThatFillsUpNoLongerLooksChosen) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    BtRoomData room;
    room.roomName = "Ibu\nRatu";
    for (const bool open : {true, false}) {
        room.isJoin = open;
        rooms(ann).setData(std::vector{room});
        ann.player.frames();
        const auto& ground = dynamic_cast<Button&>(ann.player.waitFor("rooms/button"));
        // The line break in the name is shown as a space, so that it fits one line.
        EXPECT_TRUE(ann.player.reads("Ibu Ratu"));
        EXPECT_NE(ground.up(), ground.down());
        rooms(ann).setSelectedIndex(0);
        ann.player.frames();
        EXPECT_EQ(ground.up() == ground.down(), open);
    }
}

TEST_F(LobbyTest, WhoAsksForARoomSeesThatItTakesTimeAndAsksOnlyOnce) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    ann.player.tap("createRoomBtn");
    // Answers the request for a room with error 2, which the player reads as a full room. The
    // dialog stays open for the next try.
    servers.run([](standin::Stage& s) { s.battle.refuse<toBattle::CreateRoom>(fromBattle::FindRoomError{2}); });
    ann.player.tap("btnS_btHallCreateButton");
    ann.player.waitFor("the refusal", [&] { return ann.player.reads(LangManager::t("net_roomfull")); });
    EXPECT_FALSE(LoadData::isUp());

    ann.player.type("inputPW", "1");
    // Half a second without an answer lets the second Enter fall into the time of waiting.
    servers.fault("battle 5", {.kind = standin::Fault::delay, .seconds = 0.5});
    for (int i = 0; i < 2; ++i) ann.player.press(EditKey::enter);
    EXPECT_TRUE(LoadData::isUp());
    ann.player.waitFor("seat0");
    ann.player.seconds(1);
    // Still room 1 after another second: the second Enter has made no further room.
    EXPECT_EQ(BattleServer::instance()._btRoomOptionsData.roomid, 1);
    EXPECT_FALSE(LoadData::isUp());
}

TEST_F(LobbyTest, WhoeverHearsNothingOfHisRoomCanAskAgain) {
    Townsman ann(servers, "Ann");
    ann.enterLobby();
    // Follows a request whose answer doesn't come in time: the loading sign is up, a word appears,
    // the sign goes and the lobby is still there. The tip is reset, so that the next call can't be
    // satisfied by the old one.
    const auto hearsNothing = [&] {
        EXPECT_TRUE(LoadData::isUp());
        ann.player.waitFor("a word on the silence", [&] { return ann.player.reads(LangManager::t("noAnswer")); });
        EXPECT_FALSE(LoadData::isUp());
        EXPECT_EQ(screen(), "SHOW_BT_HALL");
        TextTip::instance().reset();
    };
    servers.fault("battle 5", {.kind = standin::Fault::drop});
    ann.player.tap("fightButton");
    hearsNothing();

    ann.player.tap("searchRoomBtn");
    ann.player.type("searchCode", "77");
    servers.fault("battle 3000", {.kind = standin::Fault::drop});
    ann.player.press(EditKey::enter);
    hearsNothing();
    // The search dialog has kept the 77, so the same question can be put again and now gets its
    // answer.
    ann.player.tap("okBtn");
    ann.player.waitFor("the refusal", [&] { return ann.player.reads(LangManager::t("net_notroom")); });
    ann.player.tap("btnS_close");

    // Two rooms open one after the other: he ends in the one for which he has asked last, and the server knows.
    ann.player.tap("createRoomBtn");
    // This answer comes a second after the client has given up, when the second room has already
    // been asked for.
    servers.fault("battle 5", {.kind = standin::Fault::delay, .seconds = outOfPatience + 1});
    ann.player.tap("btnS_btHallCreateButton");
    hearsNothing();
    ann.player.tap("choice3");
    ann.player.tap("btnS_btHallCreateButton");
    ann.player.waitFor("the room", [] { return screen() == "BTROOM"; });
    // Long enough for the late answer to arrive. The first room must not replace the second, whose
    // pk_type is 1.
    ann.player.seconds(2);
    EXPECT_EQ(BattleServer::instance()._btRoomOptionsData.pk_type, 1);
    std::vector<BtRoomData> all;
    // Asks the server itself. One room in its list means that the first was given up there, too,
    // and not just forgotten by the client.
    BattleServer::instance().getFightList({&ann, [&](const fromBattle::RoomList& told) { all = told.roomArr; }});
    ann.player.waitFor("the rooms", [&] { return !all.empty(); });
    ASSERT_EQ(all.size(), 1u);
    EXPECT_EQ(all[0].roomId, BattleServer::instance()._btRoomOptionsData.roomid);
}

TEST_F(LobbyTest, WithoutAnAnswerThePlayerGetsBackToAHallThatWorks) {
    Townsman ann(servers, "Ann");
    const standin::Fault silence{.kind = standin::Fault::drop};
    // The length is given because the body contains zero bytes, at the first of which a plain
    // literal would end.
    const standin::Fault unknownServer{.kind = standin::Fault::say, .body = std::string("\0\0\0\0\x63\0\0\0", 8)};
    const standin::Fault tooLate{.kind = standin::Fault::delay, .seconds = outOfPatience + 0.5};
    // After a lost answer the next is asked for twice, so that of a strange server comes first.
    const std::pair<const char*, standin::Fault> faults[] = {{"game 4", unknownServer},
                                                             {"game 4", silence},
                                                             {"game 4", tooLate},
                                                             {"battle 1", silence},
                                                             {"battle 3007", silence}};
    for (const auto& [lost, fault] : faults) {
        servers.fault(lost, fault);
        // Opens the town in the first pass only; later passes must go on from the hall they were
        // sent back to.
        if (!Navigator::instance().knows("HALL")) ann.openTown();
        ann.player.tap("yxdt");
        ann.player.waitFor(std::string("the hall after a lost ") + lost, [] { return screen() == "HALL"; });
        EXPECT_FALSE(ann.overlay->up) << lost;
        // The answer that is half a second late arrives within this time and must not open a
        // connection any more.
        ann.player.seconds(2);
        EXPECT_FALSE(BattleServer::instance().isConnect()) << lost;
    }
    // With no fault left, the same client reaches the lobby and comes back, so none of the
    // failures has left it stuck.
    ann.player.tap("yxdt");
    ann.player.waitFor("refreshBtn");
    ann.player.tap("backBtn");
    EXPECT_EQ(screen(), "HALL");
}

}  // namespace
}  // namespace solvane
