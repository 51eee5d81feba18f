/*
 * Answers from the VipTable amounts how often a power may be used, and lists a level's powers as
 * numbered text.
 */
#include "game/net/vipmanager.h"

#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"

namespace solvane {

int VipManager::getVipPowerTimes(Power power, int level) const {
    return amount(power, level == ownLevel ? selfData().vipLevel : level);
}

VipManager::LevelTip VipManager::getLevelTipInfo(int level) const {
    LevelTip tip{threshold(level), {}};
    int lines = 0;
    for (int power = 0; power < powers; ++power) {
        const int given = amount(static_cast<Power>(power), level);
        if (given == 0) continue;
        // Counts granted powers only: if just powers 0 and 2 are given, the lines are 1 and 2,
        // with texts vipPowerTip0 and vipPowerTip2.
        tip.powerList += std::to_string(++lines) + ".";
        tip.powerList += LangManager::t("vipPowerTip" + std::to_string(power), {given}) + "\n";
    }
    return tip;
}

}  // namespace solvane
