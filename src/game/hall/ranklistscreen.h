// "RANK": the arena, where players climb by fighting each other's ants.
#pragma once
#include "platform/kit/navigator.h"

namespace solvane {

class RankListScreen : public Screen {};

}  // namespace solvane
