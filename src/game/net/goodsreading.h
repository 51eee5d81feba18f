// Asks the game server for all that the player owns and wears, and files it in the bag.
//
//     reading_.begin({{this, &DataInit::complete}, {this, &DataInit::again}});
#pragma once
#include "game/net/gameserver.h"

namespace solvane {

class GoodsReading : public Owner {
  public:
    // `known` when the bag is the server's; `lost` when the line has ended before. What the server reports meanwhile
    // makes it ask again, or is for `changed` to hear of. Begun anew, the last reading is forgotten.
    void begin(Callback<> known, Callback<> lost, Callback<> changed = {});

  private:
    void ask();
    void askBody(const std::vector<GoodsRecord>& goods, int revision);

    Callback<> known_, lost_, changed_;
};

}  // namespace solvane
