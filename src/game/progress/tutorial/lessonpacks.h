// What the gateway gives a newcomer for the first lesson. It is booked whoever listens then.
#pragma once
#include "game/shell/reply.h"

namespace solvane {

void takeLessonWeapons(const Reply<bool>& done);  // with whether there were any
void openLessonPack();                            // after a victory

}  // namespace solvane
