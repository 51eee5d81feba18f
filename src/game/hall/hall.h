// "HALL": the town whose buildings lead everywhere.
#pragma once
#include "game/hall/mainmenu.h"
#include "platform/kit/navigator.h"

namespace solvane {

class Hall : public Screen, public IMainMenu {};

}  // namespace solvane
