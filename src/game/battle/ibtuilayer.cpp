/*
 * Keeps the anger gauge within 0 to 100 and, once full, empties it before telling listeners of the
 * shot.
 */
#include "game/battle/ibtuilayer.h"

#include "game/battle/sounds.h"
#include "platform/base/numbers.h"

namespace solvane {

void IBtUILayer::setBombValue(double value) { bombValue_ = std::clamp(cutToInt(value), 0, fullGauge); }

void IBtUILayer::fireBomb() {
    if (bombValue_ < fullGauge) return;
    battleSound("sound 17");
    setBombValue(0);
    bombSignal.dispatch();
}

}  // namespace solvane
