// The props that the player has paid for the next fight.
#pragma once

namespace solvane {

// Asks the gateway which they are; the answer goes into GoodsList::payPorpIdArr. For screens that open the loadout.
void fetchPayProps();

}  // namespace solvane
