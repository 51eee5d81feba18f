// "SHOW_BT_HALL": the rooms in which players meet to fight.
#pragma once
#include "game/hall/mainmenu.h"
#include "platform/kit/navigator.h"

namespace solvane {

class BtHallScreen : public Screen, public IMainMenu {};

}  // namespace solvane
