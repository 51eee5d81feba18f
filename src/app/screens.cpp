#include "app/screens.h"

#include "game/battlefield/battlefield.h"
#include "game/battlefield/robot2vs2battlefield.h"
#include "game/battlefield/robotbattlefield.h"
#include "game/copies/boss/leienworld.h"
#include "game/copies/boss/zhunhuangworld.h"
#include "game/copies/maps/cityworld.h"
#include "game/copies/maps/copygame.h"
#include "game/copies/single/copygameworld.h"
#include "game/copies/team/teamlist.h"
#include "game/copies/team/teamroom.h"
#include "game/copies/tower/endlesstowerscreen.h"
#include "game/copies/tower/endlesstowerworld.h"
#include "game/hall/bthallscreen.h"
#include "game/hall/btroom.h"
#include "game/hall/hall.h"
#include "game/hall/ranklistscreen.h"
#include "game/items/forge/forge.h"
#include "game/items/shop/shopscreen.h"
#include "game/progress/tutorial/freshgameworld.h"
#include "game/ui/screenconstants.h"
#include "game/union/boss/unionbossfightworld.h"
#include "game/union/unionscreen.h"
#include "platform/kit/navigator.h"

namespace solvane {

void registerScreens(Navigator& screens) {
    screens.add<Hall>("HALL");  // its buildings name their screens themselves
    screens.add<ShopScreen>("SHOP", {{"complete", "HALL"}});
    screens.add<FreshGameWorld>("FRESHGAMEWORLD", {{"complete", "HALL"}});
    screens.add<Forge>("FORGE", {{"complete", "HALL"}});
    screens.add<BtHallScreen>("SHOW_BT_HALL", {{"complete", "HALL"}});
    screens.add<BtRoom>("BTROOM", {{"complete", "HALL"},
                                   {ScreenConstants::showBattlefield, "BATTLEFIELD"},
                                   {ScreenConstants::showRobotBt, "ROBOTBATTLEFIELD"},
                                   {"show2vs2RobotBt", "ROBOT_2VS2_BATTLEFIELD"}});
    screens.add<RankListScreen>("RANK", {{"complete", "HALL"}, {ScreenConstants::showRankFight, "ROBOTBATTLEFIELD"}});
    screens.add<CopyGame>("COPYGAME", {{"complete", "HALL"}});
    screens.add<SkyCity>("SKYCITY", {{"complete", "COPYGAME"}});
    screens.add<SpiderCity>("SPIDERCITY", {{"complete", "COPYGAME"}});
    screens.add<SpriteCity>("SPRITECITY", {{"complete", "COPYGAME"}});
    screens.add<EndlessTowerScreen>("ENDLESSTOWER", {{"complete", "HALL"}, {"showFight", "ENDLESSTOWERWORLD"}});
    screens.add<EndlessTowerWorld>("ENDLESSTOWERWORLD", {{"complete", "ENDLESSTOWER"}});
    screens.add<UnionScreen>("SHOW_UINON", {{"complete", "HALL"}});
    screens.add<UnionBossFightWorld>("UNIONBOSSWORLD", {{"complete", "SHOW_UINON"}});
    screens.add<Battlefield>("BATTLEFIELD", {{"exit", "HALL"}, {"complete", "BTROOM"}});
    screens.add<RobotBattlefield>("ROBOTBATTLEFIELD", {{"exit", "HALL"}, {"showRank", "RANK"}, {"complete", "BTROOM"}});
    screens.add<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD", {{"exit", "HALL"}, {"complete", "BTROOM"}});
    screens.add<CopyGameWorld>("COPYGAMEWORLD");
    screens.add<TeamList>("TEAMLIST");
    screens.add<TeamRoom>("TEAMROOM", {{"complete", "TEAMLIST"}});
    screens.add<ZhunhuangWorld>("ZHUNHUANGWORLD");
    screens.add<LeienWorld>("LEIENTWORLD");
}

}  // namespace solvane
