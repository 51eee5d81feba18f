// The friends dialog, the cards, the choosers and the arena's pop-up.
#include "game/gateway/friends.h"

#include <gtest/gtest.h>

#include "game/shell/lang.h"
#include "game/social/friends/choosers.h"
#include "game/social/friends/playerlist.h"
#include "game/ui/blockers.h"
#include "game/ui/texttip.h"
#include "scenarios/missionways.h"
#include "scenarios/socialways.h"
#include "servers/features/chat.h"

namespace solvane {
namespace {

// Brings Bimo into the hall and notes the chat's regulars, other ants that the tests can rely on.
// The base level is 10; a derived fixture can pass another.
struct FriendsTest : testing::Test {
    explicit FriendsTest(int level = 10) {
        evening.start();
        evening.enter("Bimo", level);
        // The regulars are read on the servers' side and copied as id and name, so the tests keep
        // no pointer into the world.
        evening.servers.run([&](standin::Stage& stage) {
            for (std::uint32_t mid : stage.features.get<standin::ChatRules>().regulars()) {
                regulars.push_back({mid, stage.world.find(mid)->babyName});
            }
        });
    }
    // The numbers of the pop-up's buttons, after a tap on a row.
    std::string offered(const std::string& row) {
        // Waits for the pop-up before looking, since a button not yet shown would count as not
        // offered. "013" means that btn2 is absent. The pop-up stays open, so a caller can go on
        // to press one of its buttons. In these tests 0 opens the chat, 1 the profile, 2 adds a
        // friend and 3 removes one.
        player.tap(row);
        player.waitFor("playerActions");
        std::string numbers;
        for (char i : {'0', '1', '2', '3'}) {
            if (player.see(std::string("playerActions/btn") + i)) numbers += i;
        }
        return numbers;
    }
    void waitForToast(const std::string& text) {
        // The whole text must match. It also serves as the name of the wait.
        player.waitFor(text, [&] { return TextTip::instance().text() == text; });
    }

    // The name carries that of the running test, which keeps the evenings of the tests apart. It
    // must stand before player, a reference into it, because members are initialised in the order
    // of their declaration.
    Evening evening{std::string("friends-") + testing::UnitTest::GetInstance()->current_test_info()->name()};
    Player& player = evening.player;
    std::vector<FriendData> regulars;
};

// Follows one regular from stranger to friend and back by the buttons offered: "012" for a
// stranger, "01" for a friend among those online, "013" in the list of friends.
TEST_F(FriendsTest, AreFoundLookedAtAndLeft) {
    const FriendData& other = regulars.at(1);
    const std::string row = rowOf(other.antId);
    openFriends(player);
    EXPECT_TRUE(player.reads(LangManager::t("noFriends")));
    player.tap("onlineBtn");
    EXPECT_EQ(offered(row), "012");
    player.seconds(0.6);
    player.picture("online");
    player.tap("playerActions/btn2");
    waitForToast(LangManager::t("teamList6"));
    EXPECT_EQ(offered(row), "01");

    // The second way to a friend leads over the profile. The new entry must be complete enough to
    // tell the marriage state.
    const int third = regulars.at(2).antId;
    offered(rowOf(third));
    player.tap("playerActions/btn1");
    player.tap("profile/btn_addFriend");
    player.waitFor("another friend", [&] { return FriendsList::instance().isFriend(third); });
    EXPECT_EQ(FriendsList::instance().getFriendByUID(third)->marrayState, FriendData::single);

    player.tap("friends/friendBtn");
    EXPECT_EQ(offered(row), "013");
    player.tap("playerActions/btn1");
    EXPECT_EQ(dynamic_cast<TextBox&>(player.waitFor("profile/txtName")).text(), other.nickName);
    // A friend's profile has no button to add him again.
    EXPECT_FALSE(player.see("btn_addFriend"));
    player.tap("profile/btnS_close");
    offered(row);
    player.tap("playerActions/btn0");
    player.waitFor("txtFriend");
    EXPECT_FALSE(player.see("friends"));
    closeWindow(player, "chatRoom");

    // A refusal keeps the list, and ends the wait.
    for (const char* method : {"GameFriends.getFrds", "GameFriends.deleteFriend"}) {
        // Each fault spoils one answer: the first is used up when the dialog opens, the second by
        // the first attempt to remove. The next attempt therefore succeeds.
        evening.servers.fault(method, {.kind = standin::Fault::say, .body = "false"});
    }
    openFriends(player);
    EXPECT_FALSE(LoadData::isUp());
    offered(row);
    player.tap("playerActions/btn3");
    waitForToast("error code:110");
    evening.servers.run([&](standin::Stage& stage) {  // only the answer was spoilt
        // The removal did take place at the server, so the friendship is put back there for the
        // second attempt to have something to remove.
        stage.world.named("Bimo")->friends = {other.antId};
    });
    offered(row);
    player.tap("playerActions/btn3");
    waitForToast(LangManager::t("teamList7"));
    player.frames(2);
    EXPECT_FALSE(player.see(row));
    closeWindow(player, "friends");
}

TEST_F(FriendsTest, AListStaysInPlaceWhenSomebodyLeaves) {
    evening.servers.run([](standin::Stage& stage) {
        const auto& ranks = stage.world.ranks;
        // Ten friends make the list long enough to scroll. The world must have at least ten ranks
        // for this.
        stage.world.named("Bimo")->friends.assign(ranks.begin(), ranks.begin() + 10);
    });
    openFriends(player);
    List& list = dynamic_cast<PlayerList&>(player.waitFor("friends/players")).list();
    list.scrollToIndex(7);
    const double place = list.position().y;
    offered(rowOf(list.item(7).as<FriendData>().antId));
    player.tap("playerActions/btn3");
    waitForToast(LangManager::t("teamList7"));
    player.frames(2);
    EXPECT_EQ(list.size(), 9);
    // The row at index 7 is gone and the next one has moved into its place. The list must neither
    // jump to the top nor shift.
    EXPECT_EQ(list.position().y, place);
    const std::uint32_t other = list.item(7).as<FriendData>().antId;
    evening.servers.fault("GameFriends.getFrds", {.kind = standin::Fault::delay, .seconds = 3});
    resetMyFriendsList();  // the answer is older than what follows
    offered(rowOf(other));
    player.tap("playerActions/btn3");
    player.waitFor("one friend less", [&] { return !FriendsList::instance().isFriend(other); });
    // Four seconds outlast the delay of three. By then the old list, which still names the removed
    // friend, has come in and must not bring him back.
    player.seconds(4);
    EXPECT_FALSE(FriendsList::instance().isFriend(other));
    for (const char* tab : {"onlineBtn", "friendBtn"}) {
        // Scrolled to the end first, so that a position of 0 after the change of tab shows a real
        // return to the top.
        list.scrollToIndex(list.size() - 1);
        EXPECT_GT(list.position().y, 0);
        player.tap(tab);
        player.waitFor("its players", [&] { return list.size() > 0; });
        player.frames(2);
        EXPECT_EQ(list.position().y, 0) << tab;
    }
}

struct FirstFriendTest : FriendsTest {
    FirstFriendTest() : FriendsTest(4) {}  // the level of its mission
};

TEST_F(FirstFriendTest, IsFoundWithTheGuide) {
    chooseMission(player, 1101);
    player.tap("goBtn");
    for (const char* control : {"friendBtn", "onlineBtn"}) {
        player.seconds(1);
        EXPECT_EQ(evening.pointedAt(), control);
        evening.tapPointed();
    }
    player.seconds(1);
    player.picture("guide");
    // The finger is on the list as a whole and not on a row, so the test picks the player itself.
    EXPECT_TRUE(dynamic_cast<List*>(evening.pointed()));
    offered(rowOf(regulars.at(1).antId));
    player.seconds(1);
    player.picture("guide2");
    player.tap("playerActions/btn2");
    waitForToast(LangManager::t("teamList6"));
    closeWindow(player, "friends");
    chooseMission(player, 1101);
    EXPECT_TRUE(mission(1101).isFinished());
}

TEST_F(FriendsTest, CardAndChooserShowTheRightPlayer) {
    const FriendData& other = regulars.at(0);
    evening.servers.run([&](standin::Stage& stage) {
        standin::Account& account = *stage.world.find(other.antId);
        // The games add up to 3000000000, more than a signed 32-bit number holds (2147483647). The
        // share won is 66.67 percent and is shown cut off as 66.
        account.win = 2'000'000'000;
        account.fail = 1'000'000'000;
        account.exp = 200'000;
        account.vipLevel = 3;
    });
    evening.servers.fault("GameFriends.getMemStatus", {.kind = standin::Fault::delay, .seconds = 2});
    openCard(player, other.antId);
    // The delayed answer leaves the card open without its numbers. Until they come the field must
    // be empty and not show another player's.
    EXPECT_EQ(dynamic_cast<TextBox&>(player.waitFor("playerCard/txtId")).text(), "");
    player.waitFor("the numbers", [&] { return player.reads("Menang: 66%") && player.reads("Main: 3000000000"); });
    EXPECT_EQ(dynamic_cast<TextBox&>(player.waitFor("playerCard/txtExp")).text(), "200000");  // of the highest level
    player.frames(5);
    player.picture("card");
    player.tap("btnAddFriend");
    waitForToast(LangManager::t("teamList6"));
    openCard(player, other.antId);
    EXPECT_TRUE(player.see("noAddFriend") && !player.see("btnAddFriend"));
    player.tap("playerCard/btnClose");
    player.seconds(2);

    auto chooser = make<SelectFriendView>();
    std::string chosen;
    // Names are appended and not assigned, so a signal sent twice, or sent by the tap beside the
    // chooser, would show in the text.
    chooser->signal.add(chooser.get(), [&](const FriendData& one) { chosen += one.nickName; });
    chooser->show();
    player.waitFor(rowOf(other.antId));
    player.picture("chooser");
    player.tapAt({300, 300});
    EXPECT_FALSE(chooser->stage());
    // The same chooser is shown twice, to prove that it can be used again after a choice.
    for (int i = 0; i < 2; ++i) {
        chooser->show();
        player.tap(rowOf(other.antId));
    }
    EXPECT_EQ(chosen, other.nickName + other.nickName);
    chooser->dispose();

    // Makes the next chooser ask the gateway anew. The friend made above still exists there, so
    // the words about having none come from the spoilt answer.
    FriendsList::instance().forget();
    chooser = make<SelectFriendView>();
    evening.servers.fault("GameFriends.getFrds", {.kind = standin::Fault::say, .body = "false"});
    chooser->show();  // some gateways say so to whoever has no friends
    player.waitFor("a word of it", [&] { return player.reads(LangManager::t("noFriends")); });
    chooser->dispose();
}

TEST_F(FriendsTest, TheArenaOffersWhatFitsARival) {
    player.tap("mrt");
    auto& rows = dynamic_cast<List&>(player.waitFor("rows"));
    player.waitFor("a rival", [&] { return rows.rowAt(1) != nullptr; });
    // The rows get names here so that offered() can find them. Both must exist by then, hence the
    // wait for the second.
    rows.rowAt(0)->name = "first";
    rows.rowAt(1)->name = "second";
    EXPECT_EQ(offered("second"), "012");
    player.picture("arena");
    player.tap("playerActions/btn2");
    player.waitFor("the friend's name", [] {
        const auto& friends = FriendsList::instance().getFriendListData();
        // The entry may be there before its name, so both are waited for.
        return friends.size() == 1 && !friends[0].nickName.empty();
    });
    offered("first");
    evening.servers.fault("GameFriends.getMemStatus", {.kind = standin::Fault::delay, .seconds = 2});
    player.tap("playerActions/btn1");
    player.seconds(0.7);
    // The profile's answer is still under way. The tap must not keep the profile from opening, as
    // the next line closes it.
    player.tapAt({600, 700});  // out of impatience
    player.tap("profile/btnS_close");
    EXPECT_EQ(offered("second"), "01");
    player.tap("playerActions/btn0");
    sayInChat(player, "halo");
    player.waitFor("an answer", [&] { return player.reads("mengangkut gula"); });
    // No wait may be left over from the delayed answer, the closed profile or the chat.
    EXPECT_FALSE(LoadData::isUp());
}

}  // namespace
}  // namespace solvane
