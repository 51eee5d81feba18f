// For how long a test plays on until a wait without an answer is over.
#pragma once
#include "game/shell/reply.h"

namespace solvane {

constexpr double outOfPatience = patienceMilliseconds / 1000.0 + 0.5;  // s

}  // namespace solvane
