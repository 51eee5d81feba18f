/*
 * Turns bytes into text forms and back: MD5 as hex digits, base64, percent encoding and the mail
 * links built on it. md5Hex runs digestBlock over the full blocks of its input and then over a
 * padded tail. The two decoders treat bad input differently: base64Decode gives none, while
 * percentDecode copies what it can't decode as it stands.
 */
#include "platform/base/hash.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>

#include "platform/base/bytes.h"
#include "platform/base/text.h"

namespace solvane {

namespace {

using Digest = std::array<std::uint32_t, 4>;

// One block of 64 bytes (RFC 1321).
void digestBlock(Digest& digest, std::string_view block) {
    // Computed on the first call only. The angle is in radians: sin(1) = 0.84147… times 2^32, cut
    // to a whole number, is 0xd76aa478.
    static const std::array<std::uint32_t, 64> sines = [] {
        std::array<std::uint32_t, 64> table{};
        for (int i = 0; i < 64; ++i) table[i] = static_cast<std::uint32_t>(std::fabs(std::sin(i + 1.0)) * 4294967296.0);
        return table;
    }();
    static const int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    std::uint32_t words[16];
    // MD5 reads its words with the low byte first, which is the reader's default order.
    ByteReader reader(block);
    for (std::uint32_t& word : words) word = reader.u32();

    // These are copies; the old digest is still needed for the sums at the end.
    auto [a, b, c, d] = digest;
    for (int i = 0; i < 64; ++i) {
        std::uint32_t mixed = 0;
        int word = 0;
        switch (i / 16) {
            case 0:
                mixed = (b & c) | (~b & d), word = i;
                break;
            case 1:
                // The index may pass 15 and is wrapped by `% 16` below: i = 16 gives 81, which is
                // word 1.
                mixed = (d & b) | (~d & c), word = 5 * i + 1;
                break;
            case 2:
                mixed = b ^ c ^ d, word = 3 * i + 5;
                break;
            default:
                mixed = c ^ (b | ~d), word = 7 * i;
                break;
        }
        std::uint32_t turned = std::rotl(a + mixed + sines[i] + words[word % 16], turns[i / 16][i % 4]);
        // The order matters: each variable is handed on before it is overwritten, and b is still
        // the old one when `turned` is added.
        a = d, d = c, c = b, b += turned;
    }
    digest = {digest[0] + a, digest[1] + b, digest[2] + c, digest[3] + d};
}

constexpr std::string_view hexDigits = "0123456789abcdef";
constexpr std::string_view base64Digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

void appendHex(std::string& text, char byte) {
    // A char may be negative; without the cast the shift would give an index outside of the
    // digits.
    text += hexDigits[static_cast<unsigned char>(byte) >> 4];
    text += hexDigits[byte & 15];
}

int hexValue(char digit) {
    if (digit >= 'A' && digit <= 'F') digit += 'a' - 'A';
    std::size_t value = hexDigits.find(digit);
    return value == std::string_view::npos ? -1 : static_cast<int>(value);
}

}  // namespace

std::string md5Hex(std::string_view bytes) {
    Digest digest{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    std::string_view rest = bytes;
    for (; rest.size() >= 64; rest.remove_prefix(64)) digestBlock(digest, rest.substr(0, 64));

    ByteWriter end;
    end.raw(rest);
    // A byte 0x80 and then zeros fill up to 56, leaving 8 bytes of the block for the length. A
    // rest of 55 bytes fits into one block, one of 56 needs two.
    end.i8(0x80);
    while (end.bytes().size() % 64 != 56) end.i8(0);
    // The length is that of the whole input in bits, not of the rest, and its low half goes first.
    std::uint64_t bits = std::uint64_t(bytes.size()) * 8;
    end.u32(static_cast<std::uint32_t>(bits));
    end.u32(static_cast<std::uint32_t>(bits >> 32));
    std::string_view blocks = end.bytes();
    for (; !blocks.empty(); blocks.remove_prefix(64)) digestBlock(digest, blocks.substr(0, 64));

    ByteWriter out;
    for (std::uint32_t word : digest) out.u32(word);
    std::string text;
    for (char byte : out.bytes()) appendHex(text, byte);
    return text;
}

std::string base64Encode(std::string_view bytes) {
    std::string text;
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        std::uint32_t three = 0;
        for (std::size_t j = i; j < i + 3; ++j) {
            // Bytes missing from the last group count as 0.
            three = three << 8 | (j < bytes.size() ? static_cast<unsigned char>(bytes[j]) : 0);
        }
        for (std::size_t digit = 0; digit < 4; ++digit) {
            // A group with n bytes gives n + 1 digits, and '=' for the others: "M" becomes "TQ==".
            text += i + digit <= bytes.size() ? base64Digits[three >> (18 - 6 * digit) & 63] : '=';
        }
    }
    return text;
}

std::optional<std::string> base64Decode(std::string_view text) {
    std::string bytes;
    std::uint32_t bits = 0;
    int count = 0, digits = 0, padding = 0;
    for (char c : text) {
        if (c == ' ' || c == '\n' || c == '\r' || c == '\t') continue;
        // A third '=' goes on to the search below, isn't found there and fails.
        if (c == '=' && ++padding <= 2) continue;
        std::size_t value = base64Digits.find(c);
        // Nothing but '=' and blanks may follow the first '='.
        if (value == std::string_view::npos || padding > 0) return std::nullopt;
        // Old bits fall off the top, which does no harm: only the lowest `count` bits are still
        // wanted.
        bits = bits << 6 | static_cast<std::uint32_t>(value);
        ++digits;
        count += 6;
        if (count >= 8) {
            count -= 8;
            bytes += static_cast<char>(bits >> count);
        }
    }
    // A single digit over holds just 6 bits, too few for a byte. Missing '=' are accepted.
    if (digits % 4 == 1) return std::nullopt;
    return bytes;
}

std::string percentEncode(std::string_view text) {
    std::string out;
    for (char c : text) {
        // Works byte by byte, so a character of several UTF-8 bytes becomes several escapes: "é"
        // gives "%c3%a9".
        bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
                     c == '_' || c == '.' || c == '~';
        if (plain) {
            out += c;
        } else {
            out += '%';
            appendHex(out, c);
        }
    }
    return out;
}

std::string percentDecode(std::string_view text) {
    std::string out;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Both digits must lie within the text. In "100%" or "%4" the percent sign is therefore
        // copied like any other character.
        int high = text[i] == '%' && i + 2 < text.size() ? hexValue(text[i + 1]) : -1;
        int low = high >= 0 ? hexValue(text[i + 2]) : -1;
        if (low >= 0) {
            out += static_cast<char>(high << 4 | low);
            i += 2;
        } else {
            out += text[i];
        }
    }
    return out;
}

std::string mailLink(std::string_view address, std::string_view subject, std::string_view body) {
    auto lines = [](std::string_view text) {
        // Goes to "\n" first, or an existing "\r\n" would end up as "\r\r\n".
        return percentEncode(replaceAll(replaceAll(std::string(text), "\r\n", "\n"), "\n", "\r\n"));
    };
    // Gives the address back its "@"; other reserved characters stay encoded, so they can't begin
    // the query early.
    std::string to = replaceAll(percentEncode(address), "%40", "@");
    return "mailto:" + to + "?subject=" + lines(subject) + "&body=" + lines(body);
}

}  // namespace solvane
