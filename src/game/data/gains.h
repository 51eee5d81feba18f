// What a server tells by itself that a player has won, when a screen has come to show it.
#pragma once
#include "game/data/playerdatalist.h"

namespace solvane {

inline void gainExp(int points) { selfData().setExp(selfData().exp() + points); }

}  // namespace solvane
