// Ants as screens show them: dressed as their players are.
#pragma once
#include "game/battle/character.h"
#include "game/data/playerdata.h"

namespace solvane {

// As tall as the box; stands on its lower edge, in the middle, and stays there when it is given another scale.
Ref<Character> getCharcterByData(const PlayerData& player, const Node& box);
// The head alone, fitted into the place.
Ref<Node> headOf(const PlayerData& player, const Node& place);

}  // namespace solvane
