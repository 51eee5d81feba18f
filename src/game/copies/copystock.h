// What servers keep of a player's copies, asked anew: on the way into them, and whenever it is in doubt.
#pragma once
#include "game/gateway/resync.h"

namespace solvane {

void askStars(const Resync::Ends& ends = {});
// Free relives, or the state of the tower, while the player is there.
void askLivesAndTries(const Resync::Ends& ends);

}  // namespace solvane
