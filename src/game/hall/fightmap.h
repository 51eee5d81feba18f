// The map that a room or the arena loads for its fight. The fight uses it up; where the player goes elsewhere instead,
// it is dropped.
#pragma once
#include "platform/assets/assets.h"

namespace solvane {

void loadFightMap(int mapId, AssetManager::Progress progress);

}  // namespace solvane
