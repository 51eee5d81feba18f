// The table of the dialogs that are opened by name (game/ui/doors.h).
#pragma once

namespace solvane {

class Doors;

void registerDoors(Doors& doors);

}  // namespace solvane
