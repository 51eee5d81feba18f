/*
 * Opens another screen when the guided mission can't be begun from the present one. A current copy
 * goal decides first; without one, the kind of mission tells whether the present room will do, and
 * failing that the hall is opened.
 */
#include "game/progress/guide/jumpsceneinguide.h"

#include "game/copies/copymodeoptions.h"
#include "game/copies/maps/copygoal.h"
#include "game/data/copylist.h"
#include "game/data/playerdatalist.h"
#include "game/ui/doors.h"
#include "game/ui/guidehooks.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

bool isOnMapOf(const CopyGoal& goal) {
    return _copyModeOptionsData().isHero == goal.isHero && Navigator::instance().activeId() == cityScreen(goal.city);
}

bool isInRoomOf(int type) {
    return Navigator::instance().activeId() == "BTROOM" && PlayerDataList::instance().pk_type == type;
}

}  // namespace

void JumpSceneInGuide::jump() {
    if (Navigator::instance().activeId() == "HALL") return;
    // A goal settles it either way: when its map is already shown, nothing is opened.
    if (const std::optional<CopyGoal> goal = CopyGoal::current()) {
        if (!isOnMapOf(*goal)) openScreen("COPYGAME");
        return;
    }
    const MissionKind kind = HallGuide::instance().getMissionFlag();
    // pk_type 0 goes with fight1v1Mission, 1 with fight2v2Mission.
    if (kind == MissionKind::fight1v1Mission && isInRoomOf(0)) return;
    if (kind == MissionKind::fight2v2Mission && isInRoomOf(1)) return;
    openScreen("HALL");
}

}  // namespace solvane
