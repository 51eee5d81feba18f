/*
 * Checks a compact binary format for values in both directions, then its reader against damaged
 * and hostile-looking input, and the limit of zlib unpacking. Messages are written as hex, turned
 * into bytes by fromHex and compared with what the encoder gives or fed to the decoder. Refusal
 * shows as an empty result, so the tests need no exceptions. The fuzz loop also watches how much
 * memory is asked for at once.
 */
#include "platform/base/typed.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <random>

#include "harness/memory.h"
#include "platform/base/hash.h"

namespace solvane {
namespace {

std::string fromHex(std::string_view hex) {
    std::string coded;
    for (char c : hex) {
        // The text so far has a multiple of three characters just when a new pair begins, so
        // "0905" becomes "%09%05". The digits must come in pairs.
        if (c != ' ') coded += (coded.size() % 3 == 0 ? "%" : "") + std::string(1, c);
    }
    return percentDecode(coded);
}

TEST(Typed, VectorsBothWays) {
    // The first byte of a value tells its type. A length is written doubled plus one, so "a" is 06
    // 03 61, and an even number refers back: the second "ab" is 06 00. The empty text is written
    // as 06 01 each time. Whole numbers outside -(1 << 28) to (1 << 28) - 1 go out as reals.
    std::pair<Value, const char*> cases[] = {
        {Value{1, "a"}, "09 05 01 04 01 06 03 61"},
        {127, "04 7F"},
        {128, "04 81 00"},
        {16384, "04 81 80 00"},
        {2097152, "04 80 C0 80 00"},
        {(1 << 28) - 1, "04 BF FF FF FF"},
        {-(1 << 28), "04 C0 80 80 00"},
        {-1, "04 FF FF FF FF"},
        {1 << 28, "05 41 B0 00 00 00 00 00 00"},
        {0.5, "05 3F E0 00 00 00 00 00 00"},
        {nullptr, "01"},
        {Value{true, false, ""}, "09 07 01 03 02 06 01"},
        {Value{"ab", "ab", ""}, "09 07 01 06 05 61 62 06 00 06 01"},
        {Value{{{"x", 1}}, {{"x", 2}}}, "09 05 01 0A 0B 01 03 78 04 01 01 0A 01 00 04 02 01"},
        {Value::binary({9, 8}), "0C 05 09 08"},
    };
    for (auto& [value, hex] : cases) {
        EXPECT_EQ(typedEncode(value), fromHex(hex)) << hex;
        auto read = typedDecode(fromHex(hex));
        ASSERT_TRUE(read) << hex;
        EXPECT_EQ(*read, value) << hex;
    }
}

TEST(Typed, ReadsWhatOnlyPeersWrite) {
    // These forms are accepted though the encoder would write the same values differently. In the
    // third row 09 02 means array number 1, the outer one being number 0. A named member beside an
    // array's entries is dropped.
    std::pair<const char*, Value> good[] = {
        {"00", nullptr},
        {"08 01 40 59 00 00 00 00 00 00", 100},
        {"09 05 01 09 03 01 04 07 09 02", Value{{7}, {7}}},                 // the second is the first
        {"09 03 03 61 04 05 01 04 06", Value::array({6})},                  // a named member beside
        {"09 05 01 0A 23 03 43 03 78 03 79 04 01 04 02 0A 01 04 03 04 04",  // a class with two members
         Value{{{"x", 1}, {"y", 2}}, {{"x", 3}, {"y", 4}}}},
    };
    for (auto& [hex, value] : good) {
        auto read = typedDecode(fromHex(hex));
        ASSERT_TRUE(read) << hex;
        EXPECT_EQ(*read, value) << hex;
    }
    const char* bad[] = {
        "",
        "07",                                // an unknown marker
        "09 03 01 09 00",                    // an array that holds itself
        "06 04",                             // an unknown text
        "0A 07 01",                          // an external class
        "09 BF FF FF FF 01",                 // more entries than bytes
        "0A 0B 01 03 61 04 01 00 04 01 01",  // a member twice
    };
    for (const char* hex : bad) EXPECT_FALSE(typedDecode(fromHex(hex))) << hex;

    Value deep = 1;
    // The encoder writes this depth without complaint; the limit lies with the reader.
    for (int i = 0; i < 40; ++i) deep = Value::array({deep});
    EXPECT_FALSE(typedDecode(typedEncode(deep)));
    // Entry i + 1 holds array i through the reference 2 * i. With the outer array that makes n + 1
    // levels, so 31 pass and 32 don't. The count has to fit one byte, which holds for n up to 63.
    auto nesting = [](int n) {  // each array holds the one before: short, and deeper than it looks
        std::string bytes = fromHex("09") + char(2 * n + 1) + fromHex("01 09 03 01 04 01");
        for (int i = 1; i < n; ++i) bytes += fromHex("09 03 01 09") + char(2 * i);
        return bytes;
    };
    EXPECT_TRUE(typedDecode(nesting(30)));
    EXPECT_FALSE(typedDecode(nesting(31)));
    // Array i stands for 2^i numbers, so 25 entries of a few bytes each would unfold into more
    // than 33 million. The depth is within the limit here, so the reader must bound the unfolded
    // size too.
    auto doubling = [](int n) {  // each array holds the one before twice
        std::string bytes = fromHex("09") + char(2 * n + 1) + fromHex("01 09 05 01 04 01 04 01");
        for (int i = 1; i < n; ++i) bytes += fromHex("09 05 01 09") + char(2 * i) + fromHex("09") + char(2 * i);
        return bytes;
    };
    EXPECT_TRUE(typedDecode(doubling(10)));
    EXPECT_FALSE(typedDecode(doubling(25)));
}

TEST(Typed, CutOrChangedMessagesAreRefusedOrHarmless) {
    Value records{{1, 100.5, 200, true}, {"shoot", 45, 26.25, "shoot"}, {{"id", 3}, {"name", "Thỏ"}}};
    std::string packed = typedPack(records), plain = typedEncode(records);
    EXPECT_EQ(*typedUnpack(packed), records);
    // No shorter piece may pass for a whole message, packed or plain.
    for (std::size_t i = 0; i < packed.size(); ++i) EXPECT_FALSE(typedUnpack(packed.substr(0, i)));
    for (std::size_t i = 0; i < plain.size(); ++i) EXPECT_FALSE(typedDecode(plain.substr(0, i)));
    // The fixed seed changes the same bytes in each run, so a failure can be repeated.
    std::mt19937 random(1);
    largestAllocation();
    for (int i = 0; i < 10000; ++i) {
        std::string changed = plain;
        for (int n = 0; n < 3; ++n) changed[random() % changed.size()] = static_cast<char>(random());
        // What still decodes is also written out, so that the writer meets odd values too.
        if (auto value = typedDecode(changed)) writeJson(*value);
    }
    // A changed byte may announce a huge count, and the reader must not reserve room on its word.
    EXPECT_LT(largestAllocation(), 10000u);
}

TEST(Zlib, LimitsWhatItUnpacks) {
    std::string text(100000, 'a');
    // The limit is inclusive: a text of exactly that size unpacks, and one byte less refuses it.
    EXPECT_EQ(zlibUnpack(zlibPack(text), text.size()), text);
    EXPECT_EQ(zlibUnpack(zlibPack(""), 0), "");
    EXPECT_FALSE(zlibUnpack(zlibPack(text), text.size() - 1));
    EXPECT_FALSE(zlibUnpack("not zlib", 100));
    EXPECT_FALSE(zlibUnpack("", 100));
}

}  // namespace
}  // namespace solvane
