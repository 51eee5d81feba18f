// How a kind of shell flies while nothing stops it. What sets one apart is a field here, which Flight::step() and
// speedTo() follow (flight.cpp): whoever shoots, aims or measures maps and tables then reckons with it.
#pragma once
#include "game/shell/constants.h"

namespace solvane {

struct Course {
    double gravity = Constants::Gravity;  // points a frame, each frame
};

}  // namespace solvane
