// Ants as screens show them: dressed as their players are.
#pragma once
#include "game/battle/character.h"
#include "game/data/playerdata.h"

namespace solvane {

// Stands on the lower edge of the place, in its middle. `scale` below 0: faces left.
Ref<Character> figureOf(const PlayerData& player, const Node& place, double scale);
// The head alone, fitted into the place.
Ref<Node> headOf(const PlayerData& player, const Node& place);

}  // namespace solvane
