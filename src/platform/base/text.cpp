/*
 * Decodes, encodes, cuts and compares UTF-8 texts. Whatever must know where a character ends goes
 * through takeCharacter(), which moves a view on by at least one byte, so the loops that run until
 * the view is empty come to an end. Searching, splitting and replacing work on plain bytes. No
 * state is kept between calls.
 */
#include "platform/base/text.h"

#include <algorithm>

namespace solvane {

namespace {

constexpr char32_t replacement = 0xFFFD;

bool follows(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

char lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; }

}  // namespace

char32_t takeCharacter(std::string_view& text) {
    auto first = static_cast<unsigned char>(text[0]);
    // How many bytes must follow, or -1 for a byte that can't begin a character. 0xC0 and 0xC1 are
    // among these, since they could only spell values below 0x80 in two bytes.
    int more = first < 0x80                    ? 0
               : first >= 0xC2 && first < 0xE0 ? 1
               : (first & 0xF0) == 0xE0        ? 2
               : (first & 0xF8) == 0xF0        ? 3
                                               : -1;
    // The mask leaves the value bits of the first byte: 5, 4 or 3 of them when 1, 2 or 3 bytes
    // follow.
    char32_t character = more <= 0 ? first : first & (0x3F >> more);
    for (int i = 1; i <= more; ++i) {
        if (static_cast<std::size_t>(i) >= text.size() || !follows(text[i])) {
            more = -1;
            break;
        }
        character = character << 6 | (text[i] & 0x3F);
    }
    // Also refused: spellings longer than needed, surrogates, and values above U+10FFFF.
    bool bad = more < 0 || (more == 2 && character < 0x800) || (more == 3 && character < 0x10000) ||
               (character >= 0xD800 && character < 0xE000) || character > 0x10FFFF;
    // A bad character costs one byte only, so that a good one right behind it isn't lost: E2 82 41
    // gives U+FFFD twice, then "A".
    text.remove_prefix(bad ? 1 : more + 1);
    return bad ? replacement : character;
}

std::u32string characters(std::string_view text) {
    std::u32string all;
    while (!text.empty()) all += takeCharacter(text);
    return all;
}

void appendUtf8(std::string& text, char32_t c) {
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = replacement;
    if (c < 0x80) {
        text += static_cast<char>(c);
        return;
    }
    int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
    // The low byte of the shifted 0xFF00 is C0, E0 or F0 for 1, 2 or 3 following bytes. U+20AC has
    // two: 0xE0 | 2 is E2, then come 82 and AC.
    text += static_cast<char>(0xFF00 >> (more + 1) | c >> (6 * more));
    while (more-- > 0) text += static_cast<char>(0x80 | (c >> (6 * more) & 0x3F));
}

std::string utf8(std::u32string_view all) {
    std::string text;
    for (char32_t c : all) appendUtf8(text, c);
    return text;
}

int countCharacters(std::string_view text) {
    int count = 0;
    for (; !text.empty(); ++count) takeCharacter(text);
    return count;
}

std::string firstCharacters(std::string_view text, int most) {
    std::string_view rest = text;
    while (most-- > 0 && !rest.empty()) takeCharacter(rest);
    // Cuts the original bytes, so damaged ones in the kept part stay as they are.
    return std::string(text.substr(0, text.size() - rest.size()));
}

std::string firstUnits(std::string_view text, int most) {
    std::string_view rest = text, kept = text;
    while (!rest.empty()) {
        // With most = 2, "a" and a character above U+FFFF give just "a": after "a" one unit is
        // left, and the next character needs two.
        most -= takeCharacter(rest) > 0xFFFF ? 2 : 1;
        if (most < 0) break;
        kept = rest;
    }
    return std::string(text.substr(0, text.size() - kept.size()));
}

std::string validUtf8(std::string_view text) { return utf8(characters(text)); }

std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    // An empty separator would be found at once each time without using up any text, and the loop
    // would never end.
    if (separator.empty()) return {std::string(text)};
    for (;;) {
        std::size_t end = text.find(separator);
        pieces.emplace_back(text.substr(0, end));
        if (end == text.npos) return pieces;
        text.remove_prefix(end + separator.size());
    }
}

std::vector<std::string> splitFilled(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces = split(text, separator);
    // trim() only serves the test; the pieces that stay keep their blanks.
    std::erase_if(pieces, [](const std::string& piece) { return trim(piece).empty(); });
    return pieces;
}

std::string join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (i > 0) text += separator;
        text += pieces[i];
    }
    return text;
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with) {
    if (what.empty()) return text;
    // The search goes on behind the inserted text, so "a" may be replaced by "aa" without finding
    // its own result again.
    for (std::size_t at = text.find(what); at != text.npos; at = text.find(what, at + with.size())) {
        text.replace(at, what.size(), with);
    }
    return text;
}

bool isBlank(char32_t c) {
    return c == ' ' || (c >= 9 && c <= 13) || c == 0xA0 || c == 0x1680 || (c >= 0x2000 && c <= 0x200A) || c == 0x2028 ||
           c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000 || c == 0xFEFF;
}

// The result is a view into the given text and lives no longer than that. U+FFFD isn't blank, so
// damaged bytes stop the trimming at either end.
std::string_view trim(std::string_view text) {
    while (!text.empty()) {
        std::string_view rest = text;
        if (!isBlank(takeCharacter(rest))) break;
        text = rest;
    }
    while (!text.empty()) {
        std::size_t start = text.size() - 1;
        while (start > 0 && follows(text[start])) --start;
        std::string_view last = text.substr(start);
        // The last character must use up all bytes from `start` on. In E3 80 80 80 the first three
        // are U+3000, but a stray byte is left over, so nothing is cut.
        if (!isBlank(takeCharacter(last)) || !last.empty()) break;
        text = text.substr(0, start);
    }
    return text;
}

std::string lowerCase(std::string_view text) {
    std::string out(text);
    std::transform(out.begin(), out.end(), out.begin(), lower);
    return out;
}

bool lessNoCase(std::string_view a, std::string_view b) {
    for (std::size_t i = 0; i < std::min(a.size(), b.size()); ++i) {
        // Compared as unsigned, so that bytes from 0x80 on sort behind ASCII, as their characters
        // do by value.
        auto x = static_cast<unsigned char>(lower(a[i])), y = static_cast<unsigned char>(lower(b[i]));
        if (x != y) return x < y;
    }
    // Without the last comparison "A" and "a" would count as equal, and a sort could leave them in
    // either order.
    return a.size() != b.size() ? a.size() < b.size() : a < b;
}

}  // namespace solvane
