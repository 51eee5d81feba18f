#include "game/battle/sounds.h"

#include "game/shell/assets.h"

namespace solvane {

Ref<Channel> battleSound(std::string_view name, int repeats) {
    return play(Assets::sAsset().sound(name), repeats + 1, 0.5);
}

void battleMusic(std::string_view) {}

}  // namespace solvane
