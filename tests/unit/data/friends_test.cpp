/*
 * Checks how a friends list is built from the gateway's replies and then changed by single
 * additions and removals. A reply that is a list replaces what was there, while an error leaves
 * the old state, including whether loading is still needed. Beside the friends, the list keeps one
 * card for each player, which a new list or forget() throws away.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/friendslist.h"

namespace solvane {
namespace {

std::vector<int> idsOf(const FriendsList::Players& players) {
    std::vector<int> ids;
    for (const FriendData& player : players) ids.push_back(player.antId);
    return ids;
}

TEST(Friends, OnlyAListReplacesTheList) {
    FriendsList list;
    EXPECT_FALSE(list.addData(*parseJson(R"({"error": 110})")));
    EXPECT_TRUE(list.needLoad());
    list.addFriends({9, "Early", 1});
    // A row holds id, level, name, sex and state, in another order than FriendData. Numbers may
    // come as text and a name as a number; what a short row lacks keeps its default. The early
    // friend 9 is gone afterwards.
    EXPECT_TRUE(
        list.addData(*parseJson(R"([["7", "12", "Bo", 1, "3"], [8, "x", 44, 0, 3], [5], [6, 1, "Di", 1, 2]])")));
    EXPECT_FALSE(list.needLoad());
    EXPECT_FALSE(list.addData(*parseJson(R"({"error": 119})")));
    EXPECT_EQ(idsOf(list.getFriendListData()), (std::vector{7, 8, 5, 6}));
    EXPECT_EQ(*list.getFriendByUID(7), (FriendData{7, "Bo", 12, FriendData::single, 1}));
    EXPECT_EQ(*list.getFriendByUID(8), (FriendData{8, "44", 0}));
    EXPECT_EQ(idsOf(list.getNoMarryFriendListData()), (std::vector{7, 8}));
    // Given sex 0, only friend 7 is left, whose sex is 1. Friends 5 and 6 are missing from both
    // selections, as they are not told as single.
    EXPECT_EQ(idsOf(list.getNoMarryFriendListData(0)), (std::vector{7}));

    // In an object the keys decide the order, not their place in the text: "0" stands last but
    // comes first.
    EXPECT_TRUE(list.addData(*parseJson(R"({"1": [8, 0, "x"], "2": [5], "3": [6], "0": [7]})"))) << "with a gap";
    EXPECT_EQ(idsOf(list.getFriendListData()), (std::vector{7, 8, 5, 6}));
    list.addFriends({7, "Bo", 12});
    list.addFriends({9, "Late", 1});
    list.removeFriends(8);
    EXPECT_EQ(idsOf(list.getFriendListData()), (std::vector{7, 5, 6, 9}));
}

TEST(Friends, TheFirstCardOfAPlayerIsKeptUntilTheNextList) {
    FriendsList list;
    for (const char* reply : {R"({"error": 110})", R"(["7", "first"])", R"([7, "second"])"})
        list.addDataAboutme(*parseJson(reply));
    // The error reply came first and must not be filed as a card of player 0.
    EXPECT_FALSE(list.isLoadedAboutMe(0));
    EXPECT_EQ(entry(*list.getDataAboutme(7), 1), "first");
    list.addData(*parseJson(R"([[7, 1, "Bo", 0, 3]])"));
    EXPECT_FALSE(list.isLoadedAboutMe(7));
    list.addDataAboutme(*parseJson(R"([7, "second"])"));
    list.forget();
    EXPECT_TRUE(list.needLoad());
    EXPECT_FALSE(list.isFriend(7) || list.isLoadedAboutMe(7));
}

}  // namespace
}  // namespace solvane
