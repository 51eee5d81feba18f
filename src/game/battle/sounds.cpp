/*
 * Passes the sound effects and background music of a fight on to the shared sound manager.
 */
#include "game/battle/sounds.h"

#include "game/ui/soundmanager.h"

namespace solvane {

Ref<Channel> battleSound(std::string_view name, int repeats) {
    return SoundManager::instance().playSound(name, repeats);
}

void battleMusic(std::string_view name) { SoundManager::instance().playBgSound(std::string(name)); }

}  // namespace solvane
