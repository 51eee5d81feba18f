// UTF-8 texts. "Characters" are Unicode characters, never bytes. Damaged UTF-8 reads as U+FFFD, one for each bad byte.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

// Takes one character from the front of a text that isn't empty.
char32_t takeCharacter(std::string_view& text);
std::u32string characters(std::string_view text);
void appendUtf8(std::string& text, char32_t character);
std::string utf8(std::u32string_view characters);

int countCharacters(std::string_view text);
std::string firstCharacters(std::string_view text, int most);
// At most so many 16-bit units, of which a character above U+FFFF takes two; never half of one.
std::string firstUnits(std::string_view text, int most);
// The text with its damaged parts replaced, safe to hand to libraries.
std::string validUtf8(std::string_view text);

// n separators give n + 1 pieces; "" gives one empty piece.
std::vector<std::string> split(std::string_view text, std::string_view separator);
// The same without empty and blank pieces.
std::vector<std::string> splitFilled(std::string_view text, std::string_view separator);
std::string join(const std::vector<std::string>& pieces, std::string_view separator);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);

// White space as the texts of the game know it: blanks, line ends, U+00A0, U+3000 and their kin.
bool isBlank(char32_t character);
std::string_view trim(std::string_view text);

// Plain < on std::string already orders by Unicode value. This one takes A–Z as a–z; equal texts in different case are
// ordered by value, so that every order is the same on every run.
bool lessNoCase(std::string_view a, std::string_view b);
std::string lowerCase(std::string_view text);  // A–Z only

}  // namespace solvane
