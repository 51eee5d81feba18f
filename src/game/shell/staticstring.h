// Names and numbers that several features agree on.
#pragma once

namespace solvane {

struct StaticString {
    static constexpr int GUIDE_LEVEL = 5;  // from this level on the hall shows the way by an arrow only
    static constexpr const char *LEFT = "left", *RIGHT = "right";
    // How a battle room came about: its players were matched, or met by their own will and stay together.
    static constexpr int FIGHT_MODE_RANDOM = 0, FIGHT_MODE_FREE = 1;
    static constexpr const char *PRIVATE_CHAT = "private", *SYSTEM_CHAT = "system", *BATTLE_CHAT = "battle",
                                *UNION_CHAT = "union", *WORLD_CHAT = "world";
    static constexpr int MAX_PROP_NUM = 8;  // places of the battle loadout
};

}  // namespace solvane
