// Settings of the player on this device. On disk when a call returns.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace solvane {

struct LocalData {
    // "bgSoundSwitch", "actSoundSwitch" ("true", "false"), "skill" (ids joined by "|"), and one key for each mission
    // that was seen.
    static std::optional<std::string> getData(std::string_view key);
    static void setData(std::string_view key, std::string_view value);
    static void unsetData(std::string_view key);
};

}  // namespace solvane
