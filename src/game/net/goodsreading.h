// Asks the game server for all that the player owns and wears, and files it in the bag.
//
//     reading_.begin({{this, &DataInit::complete}, {this, &DataInit::again}});
#pragma once
#include "game/net/gameserver.h"

namespace solvane {

class GoodsReading : public Owner {
  public:
    // `known` when the bag is the server's; `lost` when the line has ended before. What the server reports meanwhile
    // makes it ask again. Begun anew, the last reading is forgotten.
    void begin(Callback<> known, Callback<> lost);
    void remind();  // asks again for what is missing: an answer may be lost on a line that lives

  private:
    void ask();
    void askGoods();
    void askBody();

    Callback<> known_, lost_;
    std::optional<std::vector<GoodsRecord>> goods_;  // while it is asked what is worn
    int revision_ = 0;                               // of the bag, when it was asked for
};

}  // namespace solvane
