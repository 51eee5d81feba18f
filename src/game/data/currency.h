// What goods are paid with, in the numbers of price rows and requests.
#pragma once
#include <cstdint>

namespace solvane {

struct Currency {
    static constexpr int gold = 1, paidCoin = 3, contribution = 5;

    static std::int64_t balance(int currency);             // the player's own; 0 of any other
    static void spend(int currency, std::int64_t amount);  // down to 0 at most
};

}  // namespace solvane
