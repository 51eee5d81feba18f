// What a server tells by itself that a player has won, when a screen has come to show it.
#pragma once
#include "game/data/deeds.h"
#include "game/data/playerdatalist.h"

namespace solvane {

// The server knows it since the end of the fight. So it may have been read already, and is asked for anew.
inline void gainExp(int points) {
    selfData().setExp(selfData().exp() + points);
    Deeds::instance().raiseDoubt();
}

}  // namespace solvane
