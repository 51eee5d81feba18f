// "BTROOM": players get ready for a fight.
#pragma once
#include "game/hall/mainmenu.h"
#include "platform/kit/navigator.h"

namespace solvane {

class BtRoom : public Screen, public IMainMenu {};

}  // namespace solvane
