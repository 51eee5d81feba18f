// The gateway's records, held against texts written by hand: client and stand-ins share the descriptions.
#include "game/data/gatewayrecords.h"

#include <gtest/gtest.h>

#include "game/data/friendslist.h"
#include "game/data/valuewire.h"

namespace solvane {
namespace {

// Writes the record, then reads the text and writes it again. Comparing texts means that the
// records need no comparison of their own, and a field lost in reading shows up as its default in
// the second text.
template <class Record>
void expectTold(const Record& record, const std::string& text) {
    EXPECT_EQ(writeJson(record), text);
    EXPECT_EQ(writeJson(readValue<Record>(*parseJson(text))), text);
}

TEST(GatewayRecords, AreToldInTheGatewaysOrder) {
    const GoodsRecord hat{1, 2, 3, 4, "a", "b", 5, 6, 7, 8, 9, 10, "c"};
    const std::string told = R"([1,2,3,4,"a","b",5,6,7,8,9,10,"c"])";
    expectTold(
        UserRecord{.mid = 7, .name = "Ann", .sex = 1, .firstLogTime = 123, .hasRole = 0, .webSid = "s", .loginDays = 4},
        R"([7,"Ann",1,0,0,0,123,0,0,0,"s",0,0,"保密",0,4])");
    // The id is above 2147483647, the largest signed 32-bit number, so it would not survive being
    // read as one. The level stands before the name in the row, though the record has them the
    // other way round.
    expectTold(FriendData{.antId = 3000000000, .nickName = "Ann", .level = 12, .marrayState = 2, .sex = 1},
               R"([3000000000,12,"Ann",1,2])");
    // Unset balances are written as 0 and not left out, because the place in the row tells which
    // balance it is.
    expectTold(BalanceList{{.gold = 4000000000, .freeCoin = 2, .kestuCoin = 3, .aucteCoin = 4}},
               "[4000000000,0,2,3,0,4]");
    // Each pair of counts becomes a row of three with a 0 in front, so {3, 4} is told as [0,3,4].
    expectTold(MissionRow{.dataBaseID = 1, .msid = 2, .state = MissionRow::rewarded, .counts = {{3, 4}}},
               "[1,2,2,0,[[0,3,4]]]");
    // Here the rewards are objects within a row: their members go by name, and the order of the
    // keys in the text is not that of the record.
    expectTold(SignCalendar{.marks = "10", .lastDay = "5", .today = "6", .signedDays = 1, .rewards = {{1, 2, 3, 4, 5}}},
               R"(["10","5","6",1,[{"count":3,"days":1,"pcate":4,"pframe":5,"reward_type":2}]])");
    // The role is an object too and leaves out what is unset, so just two of its members appear.
    // Each worn item is told as the same row that stands alone above.
    expectTold(PlayerCard{.mid = 7, .role = {.babyName = "Ann", .exp = 9}, .worn = {hat}},
               R"([7,{"mpoint":9,"mrolename":"Ann"},[)" + told + "]]");
    // An empty optional part is written as null, not dropped, so that the membership and the worn
    // items after it keep their places.
    expectTold(MemberRow{.mid = 7,
                         .name = "N",
                         .sex = 1,
                         .img = "i",
                         .babyName = "B",
                         .babySex = 2,
                         .appearance = "1|1",
                         .exp = 3,
                         .win = 4,
                         .fail = 5,
                         .runaway = 6,
                         .online = 1,
                         .born = 8,
                         .reside = "R",
                         .webSid = "w",
                         .concerned = {},
                         .own = UnionMembership{9, "U", 1, 10, 11},
                         .worn = {hat}},
               R"([7,"N",1,"i","B",2,"1|1",3,4,5,6,1,8,"R","w",null,)"
               R"({"cid":9,"cname":"U","mdevote":10,"mhonour":11,"position":1},[)" +
                   told + "]]");
}

TEST(GatewayRecords, WhatIsMissingOrDamagedKeepsItsDefault) {
    for (const char* text : {"null", "7", "[]", "{}", R"([null,[],{}])", R"([{"a":1}])"}) {
        SCOPED_TRACE(text);
        const Value told = *parseJson(text);
        // The default here is 1, not 0, which shows that a missing value leaves the field alone
        // instead of clearing it.
        EXPECT_EQ(readValue<UserRecord>(told).hasRole, 1);
        EXPECT_EQ(readValue<MissionRow>(told).counts.size(), 0u);
        EXPECT_FALSE(readValue<Balances>(told).gold || readValue<PlayerCard>(told).role.exp);
    }
    for (const char* refusal : {R"({"error":1})", "[[],[]]", "[0,0]"}) {  // the gateway's empty objects are lists
        const auto gains = readValue<Gains>(*parseJson(refusal));
        EXPECT_FALSE(gains.role || gains.account) << refusal;
    }
    // Text that is no number leaves the balance unset, while "12" is read as 12.
    EXPECT_FALSE(readValue<Balances>(*parseJson(R"({"currency":"much"})")).gold);
    EXPECT_EQ(readValue<Balances>(*parseJson(R"({"currency":"12"})")).gold, 12);
}

}  // namespace
}  // namespace solvane
