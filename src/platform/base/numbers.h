// Numbers as the game counts them: texts to numbers and back, reals to whole numbers, random draws.
#pragma once
#include <cmath>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "platform/client.h"

namespace solvane {

// The whole text must be a decimal number, blanks around it aside: "12.9" 12, "0042" 42. Cut toward zero and wrapped to
// 32 bits; 0 for anything else ("12a", "").
std::int32_t toInt(std::string_view text);
// The same, but not-a-number for anything else.
double toReal(std::string_view text);

// Cut toward zero, then taken modulo 2^32; 0 for not-a-number and infinity. Use it wherever a real enters a
// whole-number field: a plain cast is undefined outside the range.
std::int32_t cutToInt(double value);
inline std::uint32_t cutToUnsigned(double value) { return static_cast<std::uint32_t>(cutToInt(value)); }

// Halves go up: 2.5 → 3, −2.5 → −2.
inline double nearest(double value) { return std::floor(value + 0.5); }
// Half of the number cut to 32 bits, rounded down: (1365 − 1425) → −30, −5 → −3.
inline std::int32_t half(double value) { return cutToInt(value) >> 1; }

// The shortest decimal that reads back equal: "0.5", "100", "2.5"; an exponent only below 1e−6 and from 1e21 on.
std::string numberText(double value);

// Numbers that no two clients share: Random::instance().next(). Tests put a scripted kind into the Client.
class Random {
  public:
    static Random& instance() { return Client::of<Random>(); }
    static std::unique_ptr<Random> makeDefault();  // seeded by the system
    virtual ~Random() = default;
    virtual double next() = 0;  // uniform, 0 ≤ r < 1
};

// Numbers that all clients share once they were given the same seed. The products and sums are rounded doubles on
// purpose: exact integers would give other spawn points than the peers pick.
class SeededRandom {
  public:
    void setNext(std::int32_t seed) { state_ = seed; }
    // A whole number from least to most, both included.
    std::int32_t draw(std::int32_t least, std::int32_t most);

  private:
    std::int32_t state_ = 1;
};

}  // namespace solvane
