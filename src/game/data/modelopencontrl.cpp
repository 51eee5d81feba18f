/*
 * Looks up the level at which a named feature opens and compares it with the level of the
 * logged-in player.
 */
#include "game/data/modelopencontrl.h"

#include "game/data/playerdatalist.h"

namespace solvane {

int ModelOpenContrl::getModelValue(std::string_view name) {
    return name == ModelConstants::OPEN_ACTIVITY || name == ModelConstants::OPEN_MOPAY ? 7 : 0;
}

bool ModelOpenContrl::checkIsOpen(std::string_view name) {
    const int level = getModelValue(name);
    return level != 0 && selfData().level() >= level;
}

}  // namespace solvane
