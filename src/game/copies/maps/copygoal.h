// Where the guide's arrow leads in the copies.
#pragma once
#include <algorithm>
#include <optional>

#include "game/copies/maps/cities.h"
#include "game/data/playerdatalist.h"
#include "game/ui/guidehooks.h"

namespace solvane {

struct CopyGoal {
    int city = 1;  // its cpid; may be of none that exists
    bool isHero = false;
    int stage = 1;

    bool isIn(const City& place) const { return place.cpid == city; }

    // None unless a mission in the copies is being guided. Its frame has the road in the tens, two for each city, and
    // the stage behind them: 0 is the boss, the tenth. The frame 0 is any stage: the last that is open leads on.
    static std::optional<CopyGoal> current() {
        HallGuide& guide = HallGuide::instance();
        const std::optional<GuideGoal> goal = guide.getUnCompleteSubMissions();
        if (!goal || guide.getMissionFlag() != MissionKind::copyMission) return {};
        constexpr int boss = 10, lastForOne = 9;
        if (goal->pframe == 0) {
            const auto isOpen = [](const City& city) { return city.minLevel <= selfData().level(); };
            return CopyGoal{static_cast<int>(std::ranges::count_if(cities, isOpen)), false, lastForOne};
        }
        const int road = goal->pframe / 10, stage = goal->pframe % 10;
        return CopyGoal{road / 2 + 1, road % 2 == 1, stage > 0 ? stage : boss};
    }
};

// The finger leads a newcomer to the first stage.
inline bool isFirstCopyGuided() { return _guideOptionsData().pos == "copyGame"; }

}  // namespace solvane
