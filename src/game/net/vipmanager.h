// What the player's VIP level allows, and how much of it is left today. The servers decide the level and every grant.
//
//     if (VipManager::instance().getVipPowerTimes(VipManager::BT_TURN_CARD) > 0) …
#pragma once
#include <string>

#include "game/data/viptable.h"
#include "platform/client.h"

namespace solvane {

// Uses left, each as a server last told the feature that spends it.
struct VipPowerData {
    int autoFightTime = 0;
    int copyReliveTime = 0;  // in copies and boss copies
    int endlessReliveTime = 0;
    int freeEnterEndlessTime = 0;
};

class VipManager : public VipTable {
  public:
    static VipManager& instance() { return Client::of<VipManager>(); }
    static constexpr int ownLevel = -1;

    int getVipPowerTimes(Power power, int level = ownLevel) const;
    struct LevelTip {
        int threshold;
        std::string powerList;  // a numbered line for each power of the level
    };
    LevelTip getLevelTipInfo(int level) const;

    VipPowerData vipPowerData;
};

}  // namespace solvane
