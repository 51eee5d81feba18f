// What a fight sounds like.
#pragma once
#include <string_view>

#include "platform/sound/sound.h"

namespace solvane {

// 0 and 1 play it once. None, also as a channel, while effects are switched off.
Ref<Channel> battleSound(std::string_view name, int repeats = 0);
void battleMusic(std::string_view name);

}  // namespace solvane
