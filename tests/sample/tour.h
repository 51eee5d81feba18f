// Plays the sample scene as a visitor would.
#pragma once
#include "harness/player.h"
#include "sample/scene.h"

namespace solvane {

void tourSample(Player& player);  // throws when something doesn't answer

}  // namespace solvane
