// What the tests of floods have in common: a changed client says whatever a line can carry, and others mustn't notice
// more than a frame's delay.
#pragma once
#include <gtest/gtest.h>

#include <climits>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "harness/memory.h"
#include "platform/base/numbers.h"

namespace solvane {

// What players, things and places are called, and what nothing is called.
inline int anyNumber(SeededRandom& chance) {
    constexpr int numbers[] = {0, 1, 2, 3, 4, -1, 99, 400, 1000, 65536, INT_MAX, INT_MIN};
    return numbers[chance.draw(0, static_cast<int>(std::size(numbers)) - 1)];
}

// `slowest`: the processor time of a frame, s, which others on the machine don't lengthen much.
inline void expectAFrame(double slowest, const std::string& kind) {
#ifdef SOLVANE_ADDRESS_CHECKER
    constexpr double most = 2;  // all takes many times as long
#else
    constexpr double most = 0.033;
#endif
    EXPECT_LT(slowest, most) << kind;
    if (std::getenv("TIMES")) std::printf("%7.1f ms %s\n", slowest * 1000, kind.c_str());
}

}  // namespace solvane
