/*
 * Covers text work where bytes, characters and UTF-16 units differ, along with local time and
 * regular expressions. Expected results are spelled out, including those for damaged UTF-8 and for
 * a pattern that doesn't compile. The time test changes the zone of the whole process and unsets
 * it at its end.
 */
#include "platform/base/text.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include <ctime>

#include "platform/base/calendar.h"
#include "platform/base/pattern.h"

namespace solvane {
namespace {

using Pieces = std::vector<std::string>;

TEST(Text, LengthsCountCharactersAndNamesCountUnits) {
    EXPECT_EQ(countCharacters("Thỏ蚂蚁🐜"), 6);
    EXPECT_EQ(firstCharacters("Thỏ蚂蚁🐜", 4), "Thỏ蚂");
    // Five units are taken and the ant needs two, which would make seven, so it is left out whole.
    EXPECT_EQ(firstUnits("蚂蚁蚂蚁蚂🐜", 6), "蚂蚁蚂蚁蚂");  // half a pair would be left
    EXPECT_EQ(firstUnits("蚂蚁蚂蚁🐜蚂", 6), "蚂蚁蚂蚁🐜");
    EXPECT_EQ(utf8(characters("aỏ蚁🐜")), "aỏ蚁🐜");
}

TEST(Text, DamagedUtf8IsReplacedByteByByte) {
    // Each damaged byte counts as one character. The last literal is split because the "a" would
    // otherwise be read as part of the hex escape.
    std::pair<std::string, int> cases[] = {
        {"\xFF", 1},
        {"a\xE8\x9A", 3},
        {"\xC0\x80", 2},
        {"\xED\xA0\x80", 3},
        {"\xF4\x90\x80\x80", 4},
        {"\xE8"
         "a",
         2},
    };
    for (auto& [text, count] : cases) {
        EXPECT_EQ(countCharacters(text), count);
        // Repairing a repaired text must change nothing.
        EXPECT_EQ(validUtf8(validUtf8(text)), validUtf8(text));
    }
    EXPECT_EQ(validUtf8("a\xFF"
                        "b"),
              "a\uFFFDb");
}

TEST(Text, SplittingTrimmingAndOrder) {
    EXPECT_EQ(split("1|3||10", "|"), (Pieces{"1", "3", "", "10"}));
    EXPECT_EQ(split("", "|"), (Pieces{""}));
    EXPECT_EQ(splitFilled("|1| |3|", "|"), (Pieces{"1", "3"}));
    EXPECT_EQ(join({"a", "", "b"}, ","), "a,,b");
    EXPECT_EQ(replaceAll("aaa", "a", "ba"), "bababa");
    EXPECT_EQ(trim("\u3000\r\n a b \u00A0"), "a b");
    EXPECT_EQ(trim(" \u3000 "), "");
    EXPECT_TRUE(lessNoCase("btn_a", "BTN_b"));
    EXPECT_FALSE(lessNoCase("btn_B", "BTN_a"));
    // Texts that differ only in case still have a fixed order, with the capital first.
    EXPECT_TRUE(lessNoCase("A", "a") && !lessNoCase("a", "A"));
}

TEST(Text, MomentsInTheZoneOfTheDevice) {
    setenv("TZ", "UTC", 1);
    tzset();
    CalendarTime day = localTime(86400), later = localTime(1408010288);
    // Months count from 1 and weekday 5 is a Friday, as 2 January 1970 was.
    EXPECT_EQ(std::tie(day.day, day.month, day.weekday), std::make_tuple(2, 1, 5));
    EXPECT_EQ(std::tie(later.year, later.month, later.day, later.hour, later.minute),
              std::make_tuple(2014, 8, 14, 9, 58));
    // In TZ the sign is reversed: WIB-7 lies seven hours ahead of UTC, so 9 becomes 16.
    setenv("TZ", "WIB-7", 1);
    tzset();
    EXPECT_EQ(localTime(1408010288).hour, 16);
    unsetenv("TZ");
    tzset();
}

TEST(Pattern, FirstAlternativeWinsOnUnicodeCharacters) {
    Pattern words("(ant)|(ants)|(\\u8682\\u8681)|(b.{0,2}d)", Pattern::ignoreCase);
    EXPECT_EQ(words.replace("ANTS 蚂蚁 b蚂蚁d", "*"), "*S * *");
    EXPECT_FALSE(words.matches("ạnt"));
    // Empty matches count too: before "b", after the run of "a" and at the end.
    EXPECT_EQ(Pattern("a*").replace("baaac", "x"), "xbxxcx");

    Pattern lines("^[\\s|]*(.*)[\\s|]*$", Pattern::multiline);
    auto middle = [](const Pattern::Match& match) { return std::string(match.groups[1]); };
    EXPECT_EQ(lines.replace("  abc  ", middle), "abc  ");
    // The class \s takes line breaks as well: the first match swallows one, the second the other
    // with the indent.
    EXPECT_EQ(lines.replace("a\n\n  b", middle), "ab");
    EXPECT_EQ(lines.replace("x\n  y  \n", middle), "x\ny  ");

    EXPECT_FALSE(Pattern("(open").valid());
    EXPECT_EQ(Pattern("(open").replace("(open", "*"), "(open");
    // A byte that isn't UTF-8 passes through unchanged, unlike in validUtf8.
    EXPECT_EQ(Pattern("b").replace("a\xFF"
                                   "b",
                                   "*"),
              "a\xFF*");
}

}  // namespace
}  // namespace solvane
