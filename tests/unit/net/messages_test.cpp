/*
 * Checks the bodies of the game's network messages byte for byte. Small helpers build a body by
 * hand, and read turns it into a message, tries it again one byte short and writes it back, so one
 * line covers both directions. Messages that are only sent are compared with what writeBody gives.
 * The last test feeds damaged bodies to all the lists of messages. No server or connection takes
 * part.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <random>
#include <set>

#include "game/net/messagenames.h"
#include "game/net/messages/all.h"

using namespace std::string_literals;

namespace solvane {
namespace {

// i32 and i16 in hand-written bodies.
std::string n32(std::uint32_t n) {
    std::string bytes;
    // The lowest byte goes first: 300 becomes 2C 01 00 00.
    for (int i = 0; i < 4; ++i) bytes += static_cast<char>(n >> (8 * i));
    return bytes;
}
std::string n32(std::initializer_list<int> numbers) {
    std::string bytes;
    for (int n : numbers) bytes += n32(static_cast<std::uint32_t>(n));
    return bytes;
}
// Keeps the two low bytes, which also suits negative numbers: -6 becomes FA FF.
std::string n16(int n) { return n32(static_cast<std::uint32_t>(n)).substr(0, 2); }
// The length counts the zero at the end, so "hat" is sent as 4 and four bytes, and an empty text
// as 1 and a single zero.
std::string text(const std::string& s) { return n32(static_cast<std::uint32_t>(s.size() + 1)) + s + '\0'; }

// One record of goods, as it is embedded in many replies. Tests rely on its 11 as typeID, 30 as
// termofvalidity and the last "0" as color.
std::string goods(int onlyID) {
    return n32({onlyID, 11, 1082, 1}) + text("1|2") + text("") + n32({1700000000, 5, 0, 30, 1, 0}) + text("0");
}

template <class M>
M read(const std::string& body) {
    M message;
    EXPECT_TRUE(readBody(body, message));
    // All of it is needed, nothing is left over, and writing gives the same.
    M shorter;
    // A reader that stops early would still accept this, so refusing it proves that the last byte
    // is used. Bodies given here must not be empty.
    EXPECT_FALSE(readBody(std::string_view(body).substr(0, body.size() - 1), shorter));
    EXPECT_EQ(writeBody(message), body);
    return message;
}

TEST(Messages, EachServerReadsAnIdOneWay) {
    // A multiset keeps ids that occur twice and a set doesn't, so the sizes differ if two messages
    // of one list share an id. The same id in two lists is allowed.
    auto ids = []<class... M>(MessageList<M...>) { return std::multiset<int>{M::id...}; };
    for (const auto& all : {ids(GameRequests{}), ids(GameReplies{}), ids(BattleRequests{}), ids(BattleReplies{}),
                            ids(CopyRequests{}), ids(CopyReplies{})}) {
        EXPECT_EQ(std::set<int>(all.begin(), all.end()).size(), all.size());
    }
}

TEST(Messages, TheJournalCallsThemByTheirNames) {
    EXPECT_EQ(requestName("GameServer", toGame::AllGoods::id), "toGame::AllGoods 3014");  // an alias
    EXPECT_EQ(replyName("CopyServer", fromCopy::GameOver::id),
              "fromCopy::GameOver " + std::to_string(fromCopy::GameOver::id));
    // A number that no message has is given as it is, so the journal can still show it.
    EXPECT_EQ(replyName("GameServer", 77), "77");
}

TEST(Messages, Goods) {
    // Result 0 is followed by the money, a count of 1 and that many goods. With the result 7
    // below, the body ends right there.
    auto bought = read<fromGame::Buy>(n32({7}) + n16(0) + n32({100, 0, 3, 0, 0, 1}) + goods(55));
    EXPECT_EQ(bought.money.kestuCoin, 3);
    EXPECT_EQ(bought.goodsAry.at(0).onlyID, 55);
    EXPECT_EQ(bought.goodsAry.at(0).termofvalidity, 30);
    EXPECT_EQ(read<fromGame::Buy>(n32({7}) + n16(7)).ret, 7);

    // The number after the position tells whether goods follow: 0 ends the body, 9 brings a
    // record.
    EXPECT_EQ(read<fromGame::WearGoods>(n32({7}) + n16(0) + text("hat") + n32({0})).position, "hat");
    EXPECT_EQ(read<fromGame::WearGoods>(n32({7}) + n16(0) + text("hat") + n32({9}) + goods(9)).goods.typeID, 11);
    EXPECT_EQ(
        read<fromGame::BodyGoods>(n32({7}) + n16(0) + n32({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13}) + text("1|2"))
            .worn[11],
        12);
    // Anything but a finished transfer ends after its result, and done tells the two apart.
    EXPECT_FALSE(read<fromGame::Transfer>(n32({7}) + n16(2)).done());
    EXPECT_EQ(read<fromGame::Transfer>(n32({7}) + n16(1) + n32({1}) + text("a") + n32({2}) + text("b")).toSynthesis,
              "b");
    EXPECT_EQ(read<fromGame::Synthesis>(n32({7}) + n16(-6)).reply, -6);

    // The zeros are the fields that the message leaves unset. They are written all the same, since
    // the reader goes by position.
    EXPECT_EQ(writeBody(toGame::Synthesis{.uid = 7, .onlyID = 8, .stoneOnlyID = 9, .pay = 3}),
              n32({7, 8, 9, 0}) + n16(0) + n16(3));
    // 3000000000 is more than a signed 32 bit number holds and must go out unchanged in four
    // bytes. The 1 before the row is the count of goods.
    EXPECT_EQ(writeBody(toGame::Buy{3000000000, 2, {{3, 11, 1082, 30, 1, ""}}}),
              n32(3000000000) + n16(2) + n16(1) + n32({3, 11, 1082, 30, 1}) + text(""));
}

TEST(Messages, BroadcastsByType) {
    // The first number is the type, which decides what follows. The second half of each pair is
    // the body's last text, which lands in a different field for different types; type 13 has
    // nothing more.
    const std::pair<std::string, std::string> bodies[] = {
        {n32({1}) + text("Ann") + text("11|1082") + text("9") + n32({5}), "9"},
        {n32({2}) + text("") + n32({1, 2, 3}) + text("Ants"), "Ants"},
        {n32({7}) + text("2|Ann"), "2|Ann"},
        {n32({8}) + text("Ann") + n32({5}) + "\x02" + text("Rain"), "Rain"},
        {n32({11}) + text("11|1082"), "11|1082"},
        {n32({13}), ""},
    };
    for (const auto& [body, last] : bodies) {
        auto told = read<fromGame::SystemMessage>(body);
        EXPECT_TRUE(last.empty() || last == told.place || last == told.unionName || last == told.str ||
                    last == told.actName || last == told.item)
            << told.type;
    }
}

TEST(Messages, Fights) {
    // The empty comments set off the row of eight numbers from what stands before and after it.
    auto over = read<fromBattle::GameOver>(n32({1, 1, /**/ 2, 90, 30, 4, 5, 6, 7, 8, /**/ 1}));
    EXPECT_EQ(over.list.at(0).siteID, 2);
    EXPECT_EQ(over.list.at(0).exp, 90);
    EXPECT_EQ(over.list.at(0).expApart, 30);
    EXPECT_EQ(over.isDoubleExp, 1);

    // The 1 after the first four numbers is the count of rows and is added in writing.
    EXPECT_EQ(writeBody(toBattle::BombPoint{10, -3, 5, 0, {{0, 1, 2, 3, 4, 5, 6}}}),
              n32({10, -3, 5, 0, 1, 0, 1, 2, 3, 4, 5, 6}));
    auto bomb = read<fromBattle::BombPoint>(n32({10, -3, 5, 1, /**/ 2, 300, 0, 0, 0, 0, /**/ 1}));
    EXPECT_EQ(bomb.hitArr.at(0)[1], 300);
    EXPECT_EQ(bomb.senderSiteID, 1);
    // The relayed form has longer rows than the one above, and ends in 16 bit numbers instead of a
    // 32 bit one.
    auto relayed = read<fromCopy::BombPoint>(n32({10, -3, 5, 1, /**/ 4, 0, 1, 1, 0, 9, 9, 0, 250}) + n16(1) + n16(2));
    EXPECT_EQ(relayed.hitArr.at(0).dropHp, 250);
    EXPECT_EQ(relayed.hitArr.at(0).isPow, 1);
    EXPECT_EQ(relayed.senderSiteID, 2);

    // A card number of -1 ends the body, while a real card is followed by four more numbers.
    EXPECT_EQ(read<fromBattle::LuckyDraw>(n32({7, -1})).cardNum, -1);
    EXPECT_EQ(read<fromBattle::LuckyDraw>(n32({7, 3, 42, 1011, 1, 50})).goldCount, 50);
    EXPECT_EQ(read<fromBattle::ChangeWeapon>(n32({0, 7}) + goods(9)).weaponArr.onlyID, 9);
    EXPECT_EQ(read<fromBattle::ChangeWeapon>(n32({3})).ret, 3);
    EXPECT_EQ(writeBody(toBattle::TeamRobotFightOver{1, {1, 2, 3, 4}}), n32({1, 1, 2, 3, 4}));
    EXPECT_EQ(read<fromBattle::RankEquip>(n32({7}) + text("{}") + text("") + n32({100, 1, 2, 1})).siteID, 2);
    // The eight numbers at the end form four pairs, so the last pair's second number is 8.
    EXPECT_EQ(
        read<fromBattle::AllReady>(n32({1001}) + text("") + text("") + n32({0, 1, 2, 3, 4, 5, 6, 7, 8})).born[3][1], 8);
}

// A list of two numbers as another writer packs it: stored, not compressed; the small whole numbers 1 and −1.
TEST(Messages, RecordsOfAnotherWriter) {
    std::string list = "\x09\x05\x01\x04\x01\x04\xFF\xFF\xFF\xFF"s;
    unsigned a = 1, b = 0;
    // The Adler-32 sum that closes a zlib stream, taken over the unpacked bytes. It is added below
    // with its highest byte first, unlike the numbers of the messages.
    for (unsigned char c : list) a = (a + c) % 65521, b = (b + a) % 65521;
    // A stored block gives its length in two bytes and then the complement: 10 becomes 0A 00 F5
    // FF. The s after the zero matters, as a plain literal would end before it and add nothing.
    std::string stream = "\x78\x01\x01"s + static_cast<char>(list.size()) + "\0"s + static_cast<char>(~list.size()) +
                         "\xFF"s + list + static_cast<char>(b >> 8) + static_cast<char>(b) + static_cast<char>(a >> 8) +
                         static_cast<char>(a);
    // The length is doubled and one is added: the stream's 21 bytes are written as 43.
    std::string object = "\x0C"s + static_cast<char>(stream.size() * 2 + 1) + stream;
    fromBattle::Move move;
    ASSERT_TRUE(readBody(n32(static_cast<std::uint32_t>(object.size())) + object + n32({3}), move));
    EXPECT_EQ(*move.records, Value::parse("[1,-1]"));
    EXPECT_EQ(move.siteID, 3);
    // Lengths that agree are not enough: the single byte "x" is no zlib stream, and the message is
    // refused as a whole.
    EXPECT_FALSE(readBody(n32({3}) + "\x0C\x03x" + n32({3}), move));
}

TEST(Messages, CopiesBranch) {
    std::string head = n32({300, 0}) + n16(0);
    // Puts the skill and the city around the same beginning, as these two together decide what the
    // rest consists of.
    auto attack = [&](int skill, int city, const std::string& rest) {
        return read<fromCopy::BossAttack>(n16(1) + n16(skill) + head + n16(city) + rest);
    };
    EXPECT_EQ(attack(0, 2, n16(2) + n16(11) + n16(12) + n32({900})).monsterArr, (std::vector{11, 12}));
    EXPECT_EQ(attack(4, 2, n16(1) + n16(0) + n32({70, 1})).playerHitArr.at(0).dropHp, 70);
    // With this skill nothing follows the city, and the loss of 300 comes from the shared
    // beginning. In city 3 skill 0 brings one position and skill 2 brings two.
    EXPECT_EQ(attack(3, 2, "").dropHp, 300);
    EXPECT_EQ(attack(0, 3, n32({5, 6})).bossPos[1], 6);
    EXPECT_EQ(attack(2, 3, n32({5, 6, 7, 8})).newPos[0], 7);
    EXPECT_EQ(attack(2, 1, "").skill, 2);

    EXPECT_EQ(read<fromCopy::CreateRoom>(n16(0) + n16(2) + n16(1) + n16(0) + n16(2)).siteArr, (std::vector{1, 0}));
    EXPECT_EQ(read<fromCopy::JoinRoom>(n16(0)).flag, 0);
    EXPECT_EQ(read<fromCopy::FindRoom>(n16(1) + n32({5}) + n16(1) + n16(0)).status, 1);
    EXPECT_EQ(read<fromCopy::TowerNext>(n32({1, 9})).challenge_level, 9);
    // A flag of 0 brings a whole floor where 1 ends after the level. The number checked is the
    // very last, so any field misplaced before it would show.
    EXPECT_EQ(read<fromCopy::TowerNext>(n32({0, 9, 10, 42, 1011, 1, 13, 1, 2, 3, 4, 5, 6, 7, 99})).floor.randNum, 99);
    EXPECT_EQ(read<fromCopy::UnionFightInfo>(n32({0})).flag, 0);
    EXPECT_EQ(read<fromCopy::UnionFightInfo>(n32({1, 1, 2, 3, 4, 5, 6, 27, 8, 9})).bossHp, 9);
    // Kind 2 is sent alone: the other fields are set here too, but they must not be written.
    EXPECT_EQ(writeBody(toGame::Divorce{2, 5, "bye"}), n32({2}));
    EXPECT_EQ(writeBody(toGame::Divorce{1, 5, "bye"}), n32({1, 5}) + text("bye"));
}

// Where a result decides what follows, and rows whose numbers have different widths.
TEST(Messages, ResultsSayWhatFollows) {
    const std::string record = goods(9);
    EXPECT_EQ(read<fromGame::AllGoods>(n32({7}) + n16(0) + n32({1}) + record).list.at(0).color, "0");
    EXPECT_EQ(read<fromGame::AllGoods>(n32({7}) + n16(1)).status, 1);
    // The last number has 16 bits although the one before the text has 32. Read at the wrong
    // width, the body would not come out even.
    EXPECT_EQ(read<fromGame::Strengthen>(n32({7}) + n16(1) + n32({9}) + text("3|0") + n16(40)).exp, 40);
    EXPECT_EQ(read<fromGame::Strengthen>(n32({7}) + n16(0)).flag, 0);
    EXPECT_EQ(read<fromGame::UseGoods>(n32({7}) + n16(1) + n32({9}) + n16(55)).value, 55);
    EXPECT_EQ(read<fromGame::UseGoods>(n32({7}) + n16(0)).flag, 0);
    EXPECT_EQ(read<fromGame::Exchange>(n32({7}) + n16(1) + record).goods.onlyID, 9);
    EXPECT_EQ(read<fromGame::Exchange>(n32({7}) + n16(0)).ret, 0);
    EXPECT_EQ(read<fromGame::VipGifts>(n32({7, 1, 2, 25, 26})).giftArr.at(1), 26);
    EXPECT_EQ(read<fromGame::VipGifts>(n32({7, 0})).flag, 0);
    EXPECT_EQ(read<fromGame::RentGoods>(n32({7}) + n16(0) + record + n32({12})).onlyID, 12);
    EXPECT_EQ(read<fromGame::RentGoods>(n32({7}) + n16(-5)).result, -5);
    EXPECT_EQ(read<fromGame::RentList>(n32({0, 1, 3, 0, 4, 5, 180, 9, 50, 2}) + record).offers.at(0).info.rental_price,
              50);
    EXPECT_EQ(read<fromGame::RingExchanged>(n32({7}) + n16(1) + n32({2}) + record).goods.typeID, 11);
    EXPECT_EQ(read<fromGame::RingExchanged>(n32({7}) + n16(0)).isSuccess, 0);
    EXPECT_EQ(read<fromGame::Energy>(n32({7}) + n16(-1) + n16(2)).energy, 2);

    // One player as the rooms list them, with 16 and 32 bit numbers mixed. The replies below embed
    // it after a count, so a wrong width inside it would spoil whatever follows.
    const std::string member = n32({7}) + text("Ann") + n16(1) + n16(12) + n16(1) + text("") + n16(3) + text("[]") +
                               n32({60}) + n16(1) + text("{}") + n32({900});
    EXPECT_EQ(read<fromCopy::OtherJoins>(member).exp, 900);
    auto joined = read<fromCopy::JoinRoom>(n16(1) + n32({5}) + text("room") + n16(1) + member + n16(2) + n16(0) +
                                           n16(1) + n16(2));
    EXPECT_EQ(joined.players.at(0).siteID, 3);
    EXPECT_EQ(joined.siteArr, (std::vector{0, 1}));
    EXPECT_EQ(read<fromCopy::BackToRoom>(n16(0) + n16(1) + member + n16(1) + n16(1)).players.at(0).energy, 60);
    EXPECT_EQ(read<fromCopy::LeaveRoom>(n16(1) + n32({7}) + n16(2) + n16(0)).siteId, 2);
    EXPECT_EQ(read<fromCopy::StartGame>(n16(1) + n32({7}) + n16(2) + n32({340})).playerInfoArr.at(0).hp, 340);
    EXPECT_EQ(read<fromCopy::MonsterAttack>(n16(5) + n16(2) + n32({70}) + n16(1)).dropHp, 70);
    // Coins are unsigned on the wire: four bytes of FF mean 4294967295 and not -1, so the messages
    // keep them in a wider type.
    constexpr std::int64_t mostCoins = 0xFFFFFFFF;
    EXPECT_EQ(read<fromCopy::ReliveInNormal>(n32({1, -1})).kestuCoin, mostCoins);
    EXPECT_EQ(read<fromCopy::ReliveInBossRoom>(n32({1, -1, 0, 0})).kestuCoin, mostCoins);
    EXPECT_EQ(read<fromGame::VipView>(n32({7, 10, -1, 10, 0, 1, 0, 0, 0})).kestuCoin, mostCoins);
    EXPECT_EQ(read<fromCopy::UseFreeRelive>(n32({0, 2})).freeleft, 2);
    EXPECT_EQ(read<fromCopy::UseFreeRelive>(n32({1})).flag, 1);
    EXPECT_EQ(read<fromCopy::TowerFreeRelive>(n32({1, 30})).level, 30);
    EXPECT_EQ(read<fromCopy::TowerFreeRelive>(n32({0})).flag, 0);
    EXPECT_EQ(read<fromCopy::FlyToTop>(n32({0, 30, 5, 40})).giftLevel, 40);
    EXPECT_EQ(read<fromCopy::FlyToTop>(n32({2})).flag, 2);
    EXPECT_EQ(read<fromCopy::UnionFightRanks>(n32({1, 4}) + text("Ants") + n32({0, 0, 61, 1, 3, 1})).rankNum, 3);
    EXPECT_EQ(read<fromCopy::UnionFightRanks>(n32({0, 0})).isRank, 0);
    EXPECT_EQ(read<fromCopy::UnionFightReward>(n32({0, 90})).devote, 90);
    EXPECT_EQ(read<fromCopy::UnionFightReward>(n32({1})).flag, 1);

    // Players and robots begin alike; a player has four more numbers, a robot only two.
    const std::string ant = n32({7, 2, 1, 1, 0}) + text("{}") + text("[]");
    EXPECT_EQ(read<fromBattle::PlayerComes>(ant + n32({900, 4, 5, 30})).win, 5);
    EXPECT_EQ(read<fromBattle::RobotComes>(ant + n32({900, 4})).fail, 4);
    EXPECT_EQ(writeBody(toCopy::CloseSite{1, 3}), n16(1) + n32({3}));
    // Above the signed range, so the highest bit has to survive the writing.
    EXPECT_EQ(writeBody(toBattle::RankReward{7, 0xF0000000u}), n32({7}) + n32(0xF0000000u));
}

// Bodies that are cut, lengthened, changed or made up: whatever can't be read is refused, and costs no more memory than
// it has bytes. SOLVANE_FRAMES names how many; the long run takes a million.
TEST(Messages, DamagedBodiesAreRefused) {
    const char* asked = std::getenv("SOLVANE_FRAMES");
    const int frames = asked ? std::atoi(asked) : 20000;
    // A fixed seed gives the same damage in each run, so a failure can be repeated.
    std::minstd_rand chance(1);
    // Both ends are included: roll(3) gives 0 to 3, and is 0 once in four times.
    auto roll = [&](std::size_t most) { return std::uniform_int_distribution<std::size_t>(0, most)(chance); };
    int made = 0, read = 0;
    auto damage = [&]<class M>() {
        // Starts from a body that can be read, so much of the damage gets past the first fields.
        // One in four is replaced by up to 200 zeros.
        std::string body = writeBody(M{});
        if (roll(3) == 0) body.assign(roll(200), '\0');
        for (std::size_t n = roll(6); n > 0 && !body.empty(); --n) {
            // Two out of three changes put in 0 to 3, which work as small counts and flags and
            // lead deeper into a reader than a random byte would.
            body[roll(body.size() - 1)] = static_cast<char>(roll(2) ? roll(3) : roll(255));
        }
        // Half of the bodies keep their length. The others are cut anywhere or, as resize fills up
        // with zeros, lengthened by up to 20 bytes.
        body.resize(roll(1) ? body.size() : roll(body.size() + 20));
        M message;
        read += readBody(body, message);
        ++made;
    };
    while (made < frames) {
        // Each round goes through all the messages of all six lists, so the number made may end
        // somewhat above the one asked for.
        GameReplies::each(damage);
        BattleReplies::each(damage);
        CopyReplies::each(damage);
        GameRequests::each(damage);
        BattleRequests::each(damage);
        CopyRequests::each(damage);
    }
    // Some must be read and some refused. If all went one way, the damage would be too weak or too
    // strong to test anything.
    EXPECT_GT(read, 0);
    EXPECT_LT(read, made);
}

}  // namespace
}  // namespace solvane
