#include "game/battle/ibtuilayer.h"

#include "platform/base/numbers.h"

namespace solvane {

void IBtUILayer::setBombValue(double value) { bombValue_ = std::clamp(cutToInt(value), 0, 100); }

}  // namespace solvane
