/*
 * Checks the loose value type and the XML reader, both of which answer a failed lookup with
 * something empty so that lookups can be chained. JSON is parsed and written back, converted to
 * numbers, texts and truth, and compared across types. For XML the tests separate what is absent
 * from what is present but empty. Bad input of either kind must give an empty result, not an
 * exception.
 */
#include "platform/base/value.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "platform/base/xml.h"

namespace solvane {
namespace {

TEST(Value, AnyTopLevelValueIsReadAndBadTextIsAResult) {
    // These texts have no blanks to lose, so writing must give them back unchanged.
    for (const char* text : {"{\"a\":[1,2.5,null]}", "[]", "{}", "12", "true", "null", "\"t\""}) {
        auto value = parseJson(text);
        ASSERT_TRUE(value) << text;
        EXPECT_EQ(writeJson(*value), text);
    }
    for (const char* bad : {"", "{", "{a:1}", "[1,]", "1 2", "\"\xFF\""}) EXPECT_FALSE(parseJson(bad)) << bad;
    EXPECT_TRUE(parseJson(std::string(200, '[') + std::string(200, ']')));
    // Nesting this deep must be refused before it can exhaust the stack.
    EXPECT_FALSE(parseJson(std::string(100000, '[') + std::string(100000, ']')));
}

TEST(Value, WritingKeepsOrderAndNeverThrows) {
    OrderedValue ordered;
    ordered["name"] = "a\xFF\"";
    ordered["level"] = 100.0;
    ordered["half"] = 0.5;
    ordered["bad"] = NAN;
    // Writing mends what reading refuses: the bad byte becomes U+FFFD and NaN becomes null. A
    // whole real loses its fraction, so 100.0 is written as 100.
    EXPECT_EQ(writeJson(ordered), "{\"name\":\"a\uFFFD\\\"\",\"level\":100,\"half\":0.5,\"bad\":null}");
    // A plain Value sorts its names, so "a" comes first though "z" was given first. Binary data
    // has no JSON form and becomes null.
    EXPECT_EQ(writeJson(Value{{"z", Value::binary({1})}, {"a", Value::array()}}), "{\"a\":[],\"z\":null}");
}

TEST(Value, NumbersAndTheirTextsAreEqual) {
    // Truth doesn't follow the number: the text "0" is true because it isn't empty, and arrays and
    // objects are true even when empty, though their number is 0.
    struct {
        const char* json;
        int whole;
        const char* text;
        bool truth;
    } cases[] = {
        {"\"42\"", 42, "42", true},   {"42.9", 42, "42.9", true}, {"7.0", 7, "7", true},   {"true", 1, "true", true},
        {"false", 0, "false", false}, {"null", 0, "", false},     {"\"\"", 0, "", false},  {"0", 0, "0", false},
        {"\"0\"", 0, "0", true},      {"\"x\"", 0, "x", true},    {"[1]", 0, "[1]", true}, {"{}", 0, "{}", true},
    };
    for (auto& c : cases) {
        Value value = *parseJson(c.json);
        EXPECT_EQ(asInt(value), c.whole) << c.json;
        EXPECT_EQ(asText(value), c.text) << c.json;
        EXPECT_EQ(truthy(value), c.truth) << c.json;
    }
    EXPECT_FALSE(truthy(Value(NAN)));
    EXPECT_TRUE(sameValue("0", 0) && sameValue(1, "1") && sameValue(1, 1.0) && sameValue("a", "a"));
    // Null is not zero, and two texts are compared as texts, so "1" and "1.0" differ.
    EXPECT_FALSE(sameValue(nullptr, 0) || sameValue("a", 0) || sameValue("1", "1.0"));

    Value row = *parseJson("{\"list\":[5]}");
    EXPECT_EQ(asInt(entry(member(row, "list"), 0)), 5);
    // A missing entry or member is null, and looking inside null gives null again.
    EXPECT_TRUE(entry(member(row, "list"), 1).is_null() && member(member(row, "none"), "deeper").is_null());
}

TEST(Xml, LookupsTellAbsentFromEmpty) {
    // The byte order mark, the declaration and the comment before the root must all be passed
    // over.
    auto document = XmlDocument::parse(
        "\xEF\xBB\xBF<?xml version=\"1.0\"?><!-- a --><screens>"
        "<Screen name='hall'><g><Item name='a' x='1.5' w=''/></g><Item name='b'>te<!-- b -->xt &amp; "
        "<i>no</i></Item></Screen>"
        "<Screen name='room'/><version> 161 </version></screens>");
    ASSERT_TRUE(document);
    XmlNode hall = document->root().child("Screen");
    EXPECT_EQ(hall.textOf("name"), "hall");
    EXPECT_EQ(document->root().children("Screen").size(), 2u);
    EXPECT_EQ(document->root().children().size(), 3u);
    // Descendants are found at any depth: the first Item sits inside a g.
    auto items = hall.descendants("Item");
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0].realOf("x"), 1.5);
    // As a number, an absent attribute and an empty one are both NaN; only attribute() tells them
    // apart.
    EXPECT_TRUE(std::isnan(items[0].realOf("y")) && std::isnan(items[0].realOf("w")));
    EXPECT_EQ(items[0].attribute("w"), "");
    EXPECT_EQ(items[0].attribute("h"), std::nullopt);
    // The text around a comment is joined and the entity decoded, but the text of the nested
    // element is left out.
    EXPECT_EQ(items[1].text(), "text & ");
    EXPECT_TRUE(document->root().children("Screen")[1].descendants("Item").empty());
    EXPECT_FALSE(hall.child("none").child("deeper"));
    EXPECT_EQ(hall.child("none").textOf("x", "-"), "-");
}

TEST(Xml, WhatIsNotWellFormedGivesNoDocument) {
    for (const char* bad : {"", "text", "<a>", "<a></b>", "<a/><b/>", "<a/>tail", "<a x=1/>", "<a><b></a></b>"}) {
        // Fresh for each input, so a reason left from the one before can't hide a missing one.
        std::string why;
        EXPECT_FALSE(XmlDocument::parse(bad, &why)) << bad;
        EXPECT_FALSE(why.empty()) << bad;
    }
}

}  // namespace
}  // namespace solvane
