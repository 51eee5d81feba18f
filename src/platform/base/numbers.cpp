/*
 * Reads decimal texts into doubles, cuts doubles to 32 bits, writes them back as text and draws
 * random numbers. toReal() checks the characters of a text before the library parses it, and
 * toInt() is that result put through cutToInt(). The seeded draw uses the same cut, so its state
 * stays a 32-bit whole number from one draw to the next.
 */
#include "platform/base/numbers.h"

#include <charconv>
#include <limits>
#include <random>
#include <sstream>

#include "platform/base/text.h"

namespace solvane {

// Apple's and Android's libraries read no reals by from_chars.
static std::from_chars_result readReal(std::string_view text, double& value) {
#ifdef __cpp_lib_to_chars
    return std::from_chars(text.data(), text.data() + text.size(), value);
#else
    std::istringstream stream{std::string(text)};
    stream.imbue(std::locale::classic());
    const bool good = static_cast<bool>(stream >> value);
    constexpr const char* digits = "0123456789";
    // A stream also fails on numbers beyond the range. They are told from bad texts by a digit
    // before any exponent, a digit at the end and a result of zero or nearly the largest double:
    // "1e999" passes, "1e" doesn't.
    const bool isExtreme = text.find_first_of(digits) < text.find_first_of("eE") &&
                           text.find_last_of(digits) == text.size() - 1 && (value == 0 || value > 1e308);
    if (!stream.eof() || !(good || isExtreme)) return {text.data(), std::errc::invalid_argument};
    return {text.data() + text.size(), good ? std::errc() : std::errc::result_out_of_range};
#endif
}

double toReal(std::string_view text) {
    constexpr double none = std::numeric_limits<double>::quiet_NaN();
    text = trim(text);
    bool negative = text.starts_with('-');
    if (negative || text.starts_with('+')) text.remove_prefix(1);
    if (text.empty() || text.find_first_not_of("0123456789.eE+-") != text.npos) return none;  // "inf", "nan"
    // A second sign must be refused here: the parser takes a minus itself, so "--5" would come out
    // as 5.
    if (text[0] == '-' || text[0] == '+') return none;
    double value = 0;
    auto [end, error] = readReal(text, value);
    if (end != text.data() + text.size() || error == std::errc::invalid_argument) return none;
    if (error == std::errc::result_out_of_range) {
        // The parser may leave no usable value when out of range, so the exponent's sign decides:
        // "1e-999" gives 0, "1e999" infinity.
        bool tiny = text.find("e-") != text.npos || text.find("E-") != text.npos;
        value = tiny ? 0 : std::numeric_limits<double>::infinity();
    }
    return negative ? -value : value;
}

std::int32_t toInt(std::string_view text) { return cutToInt(toReal(text)); }

std::int32_t cutToInt(double value) {
    if (!std::isfinite(value)) return 0;
    // The remainder lies within ±2^32, so the cast to 64 bits is defined; the unsigned cast then
    // wraps it. 4294967297.0 gives 1, 2147483648.0 gives -2147483648.
    auto low = static_cast<std::int64_t>(std::fmod(std::trunc(value), 4294967296.0));
    return static_cast<std::int32_t>(static_cast<std::uint32_t>(low));
}

std::string numberText(double value) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
    if (value == 0) return "0";

    char buffer[32];
    // The scientific form yields the shortest digits and the exponent, from which the text is laid
    // out anew: 1234.5 is written "1.2345e+03", so digits "12345" and exponent 3 put the point
    // behind the fourth digit.
    char* end = std::to_chars(buffer, buffer + sizeof buffer, std::fabs(value), std::chars_format::scientific).ptr;
    std::string_view written(buffer, end);  // d.ddde±xx
    std::size_t mark = written.find('e');
    std::string digits(1, written[0]);
    if (mark > 2) digits += written.substr(2, mark - 2);
    int exponent = 0;
    std::from_chars(written.data() + mark + (written[mark + 1] == '+' ? 2 : 1), end, exponent);

    std::string text;
    int count = static_cast<int>(digits.size());
    if (exponent < -6 || exponent >= 21) {
        text = digits.substr(0, 1) + (count > 1 ? "." + digits.substr(1) : "") + (exponent < 0 ? "e-" : "e+") +
               std::to_string(std::abs(exponent));
    } else if (exponent < 0) {
        text = "0." + std::string(-exponent - 1, '0') + digits;
    } else if (count <= exponent + 1) {
        text = digits + std::string(exponent + 1 - count, '0');
    } else {
        text = digits.substr(0, exponent + 1) + "." + digits.substr(exponent + 1);
    }
    return value < 0 ? "-" + text : text;
}

namespace {
class SystemRandom : public Random {
  public:
    // The upper 53 bits fill a double exactly, so the result can't round up to 1.
    double next() override { return static_cast<double>(engine_() >> 11) * 0x1p-53; }

  private:
    std::mt19937_64 engine_{std::random_device{}() ^ std::uint64_t(std::random_device{}()) << 32};
};
}  // namespace

std::unique_ptr<Random> Random::makeDefault() { return std::make_unique<SystemRandom>(); }

std::int32_t SeededRandom::draw(std::int32_t least, std::int32_t most) {
    double product = state_ * 1103515245.0;
    double sum = product + 12345.0;
    state_ = cutToInt(sum);
    // Zero when most is least - 1, which would otherwise divide by zero below. With state 1,
    // draw(1, 6) makes the state 1103527590; its upper part 16838 modulo 6 is 2, and the result 3.
    std::int64_t span = std::abs(std::int64_t(most) - least + 1);
    if (span == 0) return 0;
    return cutToInt(static_cast<double>(cutToUnsigned(state_ / 65536.0) % span + least));
}

}  // namespace solvane
