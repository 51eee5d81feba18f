/*
 * Cleans and checks texts by several independent rules. The banned words are joined into a few
 * large patterns when the filter is built, and runFilter() then sends a text through them in turn.
 * The other functions keep no state between calls and either refuse a text, cut it down or pick a
 * part of it.
 */
#include "game/shell/textfilters.h"

#include "platform/base/pattern.h"
#include "platform/base/text.h"
#include "platform/client.h"
#include "platform/files/files.h"

namespace solvane {
namespace {

constexpr std::size_t wordsInGroup = 10, mostGroups = 700;

std::string withoutBlanks(std::string_view line) {
    std::string word;
    while (!line.empty()) {
        const char32_t character = takeCharacter(line);
        if (!isBlank(character)) appendUtf8(word, character);
    }
    return word;
}

RegExpFilter::Checked refuse(std::string_view text, std::string_view characters) {
    if (text.find_first_of(characters) != std::string_view::npos) return {};
    // The length is in bytes, not characters: "abc" gives 2 + 3 = 5. An empty text passes with 2,
    // which tells it from a refused one with 0.
    return {std::string(text), 2 + static_cast<int>(text.size())};
}

}  // namespace

DirtyWordFilter& DirtyWordFilter::getInstance() { return Client::of<DirtyWordFilter>(); }

DirtyWordFilter::DirtyWordFilter()
    : DirtyWordFilter(std::string_view(Files::instance().read("package:native/banned.txt").value_or(""))) {}

// In groups, one after the other: what a word of an early group has masked no later one can match.
DirtyWordFilter::DirtyWordFilter(std::string_view list) {
    std::string group;
    std::size_t words = 0;
    auto close = [&] {
        // Holds at most 700 groups of 10, so words after the 7000th are left out.
        if (!group.empty() && groups_.size() < mostGroups) groups_.emplace_back(group, Pattern::ignoreCase);
        group.clear();
    };
    for (const std::string& line : split(list, "\n")) {
        const std::string word = withoutBlanks(line);
        if (word.empty()) continue;
        // Parentheses keep each line's expression whole: "a|b" and "c" become "(a|b)|(c)".
        group += (group.empty() ? "(" : "|(") + word + ")";
        if (++words % wordsInGroup == 0) close();
    }
    // The last group is seldom full; without this its words would be lost.
    close();
}
DirtyWordFilter::~DirtyWordFilter() = default;

std::string DirtyWordFilter::runFilter(std::string_view words) const {
    std::string text(words);
    for (const Pattern& group : groups_) text = group.replace(text, "*");
    return text;
}

RegExpFilter::Checked RegExpFilter::filter(std::string_view text) { return refuse(text, ";:'\"{}[]\\|,./<>? "); }
RegExpFilter::Checked RegExpFilter::expectSpace(std::string_view text) { return refuse(text, ";:'\"{}[]\\|,./<>?"); }

// Stored ids were hashed with exactly these rules, ends of lines included.
std::string StringUtil::trim(std::string_view text) {
    // The greedy (.*) takes blanks at the end along, so "  |ab  " becomes "ab  ".
    static const Pattern line(R"(^[\s|]*(.*)[\s|]*$)", Pattern::multiline);
    return line.replace(text, [](const Pattern::Match& match) { return std::string(match.groups[1]); });
}

std::string StringUtil::getQueryStringVar(std::string_view query, std::string_view name) {
    for (const std::string& pair : split(query, "&")) {
        const auto parts = split(pair, "=");
        // The first pair of that name decides; without a "=" its value is "".
        if (parts[0] == name) return parts.size() > 1 ? parts[1] : "";
    }
    return "";
}

// Qualified, since plain trim would find this method and call itself for ever.
std::string Trim::trim(std::string_view text) { return std::string(solvane::trim(text)); }

std::string oneLine(std::string_view text, int most) {
    std::string line;
    // Counts characters, not bytes, so the cut never splits one; a `most` of 0 or less gives "".
    for (; !text.empty() && most > 0; --most) {
        const char32_t character = takeCharacter(text);
        const bool control = character < 0x20 || (character >= 0x7F && character < 0xA0);
        appendUtf8(line, control || character == 0x2028 || character == 0x2029 ? U' ' : character);
    }
    return line;
}

std::string shortName(std::string_view name) { return oneLine(name, 24); }

}  // namespace solvane
