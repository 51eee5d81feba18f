// Chance that a seed repeats, with every compiler and library.
#pragma once
#include <iterator>
#include <random>

namespace solvane::monkey {

class Dice {
  public:
    explicit Dice(unsigned seed) : engine_(seed) {}
    unsigned seed() { return static_cast<unsigned>(engine_()); }        // for other dice
    double share() { return static_cast<double>(engine_()) / 0x1p32; }  // 0 … below 1
    bool chance(double of) { return share() < of; }
    int between(int least, int most) { return least + static_cast<int>(share() * (most - least + 1)); }
    template <class List>
    auto oneOf(const List& list) {
        return list[static_cast<std::size_t>(between(0, static_cast<int>(std::size(list)) - 1))];
    }

  private:
    std::mt19937 engine_;
};

}  // namespace solvane::monkey
