// Features that open at a level.
#pragma once
#include <string_view>

namespace solvane {

struct ModelConstants {
    static constexpr std::string_view OPEN_ACTIVITY = "open_activity", OPEN_MOPAY = "open_mopay";
};

struct ModelOpenContrl {
    static int getModelValue(std::string_view name);  // the level; 0 for an unknown feature
    static bool checkIsOpen(std::string_view name);   // for the player who is logged in; an unknown feature is closed
};

}  // namespace solvane
