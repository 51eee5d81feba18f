#include "game/progress/guide/jumpsceneinguide.h"

#include "game/copies/copymodeoptions.h"
#include "game/data/playerdatalist.h"
#include "game/ui/doors.h"
#include "game/ui/guidehooks.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {

// The tens of a stage's id are twice its city, and one more for heroes.
bool isOnMapOf(int stage) {
    constexpr std::string_view cities[] = {"SKYCITY", "SPIDERCITY", "SPRITECITY"};
    const auto city = static_cast<std::size_t>(stage / 20);
    const bool isHero = stage / 10 % 2 == 1;
    return city < std::size(cities) && _copyModeOptionsData().isHero() == isHero &&
           Navigator::instance().activeId() == cities[city];
}

bool isInRoomOf(int type) {
    return Navigator::instance().activeId() == "BTROOM" && PlayerDataList::instance().pk_type == type;
}

}  // namespace

void JumpSceneInGuide::jump() {
    if (Navigator::instance().activeId() == "HALL") return;
    HallGuide& guide = HallGuide::instance();
    const MissionKind kind = guide.getMissionFlag();
    if (kind == MissionKind::copyMission) {
        if (!isOnMapOf(guide.getUnCompleteSubMissions()->pframe)) openScreen("COPYGAME");
        return;
    }
    if (kind == MissionKind::fight1v1Mission && isInRoomOf(0)) return;
    if (kind == MissionKind::fight2v2Mission && isInRoomOf(1)) return;
    openScreen("HALL");
}

}  // namespace solvane
