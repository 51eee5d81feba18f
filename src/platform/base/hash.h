// Digests and text forms of bytes.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace solvane {

std::string md5Hex(std::string_view bytes);  // 32 lower-case hex digits

std::string base64Encode(std::string_view bytes);
// Blanks and line breaks are skipped, missing padding is allowed; anything else outside the alphabet gives none.
std::optional<std::string> base64Decode(std::string_view text);

// Every byte but letters, digits and - _ . ~ becomes % and two lower-case hex digits.
std::string percentEncode(std::string_view text);
std::string percentDecode(std::string_view text);  // a % without two hex digits stays as it is

// mailto: address with subject and body (RFC 6068); line breaks become CR LF.
std::string mailLink(std::string_view address, std::string_view subject, std::string_view body);

}  // namespace solvane
