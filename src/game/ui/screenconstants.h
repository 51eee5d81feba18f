// Events by which screens are left; app/screens.cpp says where each leads.
#pragma once

namespace solvane {

struct ScreenConstants {
    static constexpr const char* gameStart = "gameStart";
    static constexpr const char* showSkyCity = "showSkyCity";
    static constexpr const char* showSpiderCity = "showSpiderCity";
    static constexpr const char* showSpriteCity = "showSpriteCity";
    static constexpr const char* goTeamList = "goTeamList";
    static constexpr const char* showBattlefield = "showBattlefield";
    static constexpr const char* showRobotBt = "showRobotBt";
    static constexpr const char* showRankFight = "showRankFight";
};

}  // namespace solvane
