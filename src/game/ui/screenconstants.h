// Events by which screens are left; app/screens.cpp says where each leads.
#pragma once

namespace solvane {

struct ScreenConstants {
    static constexpr const char* showBattlefield = "showBattlefield";
    static constexpr const char* showRobotBt = "showRobotBt";
    static constexpr const char* showRankFight = "showRankFight";
};

}  // namespace solvane
