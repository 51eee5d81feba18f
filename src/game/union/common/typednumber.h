#pragma once
#include <algorithm>
#include <cmath>
#include <limits>
#include <string_view>

#include "platform/base/numbers.h"

namespace solvane {

// What a player has typed, as a whole number: a fraction is cut, what is no number is 0, what is too large the largest.
inline int typedNumber(std::string_view text) {
    constexpr double most = std::numeric_limits<int>::max();
    const double number = toReal(text);
    return std::isnan(number) ? 0 : static_cast<int>(std::clamp(number, -most, most));
}

}  // namespace solvane
