// The fixed figures of unions, which client and servers share.
#pragma once
#include <array>
#include <vector>

namespace solvane {

struct UnionPosition {
    enum : int { chairman = 1, viceChairman = 2, elite = 8, member = 9 };
    static bool isOfficer(int position) { return position == chairman || position == viceChairman; }
};

struct UnionFounding {
    static constexpr int JOIN_LEVEL = 15;               // of the founder
    static constexpr int COIN = 200000, BY_COIN = 200;  // its price in gold, or in paid coin
    static constexpr int longestName = 16;              // characters
};

struct UnionBoard {
    static constexpr int longestTitle = 40, longestText = 400;  // characters
};

// The most that a union may ask of applicants.
struct UnionDemands {
    static constexpr int mostLevel = 44, mostPower = 110000;
};

// The levels of something that is raised from a union's fund. Levels come from servers: any number may be asked about.
class UnionLevels {
  public:
    static const UnionLevels &hall(), &store(), &warehouse();

    int highest() const { return static_cast<int>(UP_LEVEL_PRICE.size()); }
    // What it takes to go on from this level; 0 for one from which there is no way up.
    int price(int level) const;
    int neededUnionLevel(int level) const;

    std::vector<int> UP_LEVEL_PRICE, needLevel;
};

int openWarehouseCells(int warehouseLevel);  // of each member

struct RentTerm {
    int minutes = 0, fee = 0;  // the fee is the owner's contribution
    static const std::array<RentTerm, 2> all;
    static constexpr int INDATE = 604800;  // s for which an item must still be good to be offered
};

}  // namespace solvane
