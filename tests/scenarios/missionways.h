// The way to a mission in its dialog, and a look at how the server counts.
#pragma once
#include <algorithm>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "game/gateway/remoting.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/shell/missionreport.h"
#include "harness/player.h"
#include "platform/kit/list.h"

namespace solvane {

inline MissionData& mission(int id) { return *MissionDataList::getInstance().getMissionByID(id); }

// The server's counts.
inline Value countsOfServer(Player& player) {
    Owner ear;
    std::optional<Value> rows;
    Remoting::instance().getMissionState({&ear, [&](const Value& answer) { rows = answer; }});
    player.waitFor("the server's counts", [&] { return rows.has_value(); });
    return *rows;
}

// Opens the dialog, unless it is open, and chooses a mission wherever it stands. It may have opened a moment ago.
inline void chooseMission(Player& player, int id) {
    if (!mission(id).isCurMission) {
        FrameLoop::instance().run([] { MissionReport::instance().getMissionState(); });
        player.waitFor("mission " + std::to_string(id), [id] { return mission(id).isCurMission; });
    }
    if (!player.see("MissionDlg")) {
        player.tap("missionBtn");
        player.seconds(1);
    }
    const char* tab = mission(id).isDaily() ? "activeMissionBtn" : "dailyMissionBtn";
    if (player.waitFor(tab).touchable()) player.tap(tab);
    auto& list = dynamic_cast<List&>(player.waitFor("MissionDlg/missions"));
    for (int i = 0; i < list.size(); ++i) {
        if (list.item(i).as<Ref<MissionData>>()->msid == id) list.scrollToIndex(i);
    }
    player.tap("mission" + std::to_string(id));
    player.seconds(0.2);
}

// A line for each goal that the server has counted otherwise than the client, save those of these action codes. Changes
// nothing.
inline std::string countedOtherwise(Player& player, const std::vector<int>& besides = {}) {
    std::string lines;
    for (const Value& row : countsOfServer(player)) {
        MissionData& known = mission(asInt(entry(row, 1)));
        if (!known.isCurMission) continue;  // it has just opened
        for (const Value& told : entry(row, 4)) {
            const SubMissionData& goal = *MissionDataList::getSubMissionByID(asInt(entry(told, 1)), known.submissions);
            if (std::ranges::count(besides, goal.actioncode) > 0) continue;
            const int there = asInt(entry(told, 2));
            if (std::min(there, goal.times) == std::min(goal.completed, goal.times)) continue;
            lines +=
                std::to_string(known.msid) + " " + goal.progress() + ", at the server " + std::to_string(there) + "\n";
        }
    }
    return lines;
}

}  // namespace solvane
