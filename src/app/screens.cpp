/*
 * Registers the screens by id, with the events that lead from one to another and the facts that
 * the rest of the client asks for. A fight that is left from outside goes through the leave
 * function in its facts. Some of these raise an event that the table maps to the next screen;
 * others name that screen to the navigator themselves, or dispatch a signal. Before moving on,
 * most of them close or give up the fight's server line.
 */
#include "app/screens.h"

#include "game/battlefield/battlefield.h"
#include "game/battlefield/hooks.h"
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
#include "game/data/copylist.h"
#include "game/data/pendingchanges.h"
#include "game/hall/bthallscreen.h"
#include "game/hall/btroom.h"
#include "game/hall/hall.h"
#include "game/hall/ranklistscreen.h"
#include "game/items/forge/forge.h"
#include "game/items/shop/shopscreen.h"
#include "game/net/battleserver.h"
#include "game/net/copyserver.h"
#include "game/progress/tutorial/freshgameworld.h"
#include "game/ui/screenconstants.h"
#include "game/ui/settings.h"
#include "game/union/boss/unionbossfightworld.h"
#include "game/union/unionscreen.h"

namespace solvane {

namespace {

// Several screens share a code (hall, shop and forge are all 1), so a place doesn't identify a
// screen; the id does.
constexpr int IN_HALL = 1, IN_SHOP = 1, IN_FRESHGAMEWORLD = 1, IN_FORGE = 1, IN_SHOW_UINON = 1, IN_BTROOM = 2;
constexpr int IN_COPYGAME = 5, IN_SKYCITY = 5, IN_COPYGAMEWORLD = 5, IN_TEAMLIST = 17, IN_TEAMROOM = 18;

// ---- ways out of a fight

// What a server decides about a fight that is left isn't heard any more.
void leaveBattle(const char* event) {
    // The line is closed first, and what the fight may have changed is marked stale before the
    // event is raised, so the mark is set by the time the next screen comes up.
    BattleServer::instance().close();
    PendingChanges::instance().markStale(Holding::experience | Holding::missions);
    Navigator::instance().activeScreen()->raise(event);
}
void toHall() { leaveBattle("exit"); }
// Both events are mapped for ROBOTBATTLEFIELD below: "showRank" leads to RANK, "exit" to HALL.
void toHallOrArena() { leaveBattle(FightKind::instance().isRankFight ? "showRank" : "exit"); }
void toCity() {
    ServerManager::instance().giveUpCopy();
    // COPYGAMEWORLD has no events of its own, so the target is worked out here, from the copy that
    // was being played.
    Navigator::instance().show(cityScreen(CopyList::instance().currentCopyData->cpid));
}
void toTeams() {
    CopyServer::instance().leaveFight();
    Navigator& navigator = Navigator::instance();
    // A server may tell the leaver, too, and the fight would say that he has been put out.
    CopyServer::instance().disposeRecvFun(navigator.activeScreen());
    // The id is captured now, as the wait begins. If another screen is active 0.15 seconds later,
    // the player has already been taken elsewhere and isn't pulled to the team list.
    after(0.15, &navigator, [&navigator, id = navigator.activeId()] {
        if (navigator.activeId() == id) navigator.show("TEAMLIST");  // unless the line has gone meanwhile
    });
}
// Changes no screen itself; it only sends the tower's id on the exit signal.
void toTower() { GameConfigDlg::exitSignal().dispatch("ENDLESSTOWERWORLD"); }

}  // namespace

void registerScreens(Screens& screens) {
    using enum ServerManager::Line;
    screens.add<Hall>("HALL", {}, {IN_HALL});  // its buildings name their screens themselves
    screens.add<ShopScreen>("SHOP", {{"complete", "HALL"}}, {IN_SHOP});
    screens.add<FreshGameWorld>("FRESHGAMEWORLD", {{"complete", "HALL"}}, {IN_FRESHGAMEWORLD});
    screens.add<Forge>("FORGE", {{"complete", "HALL"}}, {IN_FORGE});
    // Place 0 is also the default; it is written out here because the line comes after it in
    // ScreenFacts.
    screens.add<BtHallScreen>("SHOW_BT_HALL", {{"complete", "HALL"}}, {0, battle});
    screens.add<BtRoom>("BTROOM",
                        {{"complete", "HALL"},
                         {ScreenConstants::showBattlefield, "BATTLEFIELD"},
                         {ScreenConstants::showRobotBt, "ROBOTBATTLEFIELD"},
                         {"show2vs2RobotBt", "ROBOT_2VS2_BATTLEFIELD"}},
                        {IN_BTROOM, battle});
    screens.add<RankListScreen>("RANK", {{"complete", "HALL"}, {ScreenConstants::showRankFight, "ROBOTBATTLEFIELD"}},
                                {0, battle});
    screens.add<CopyGame>("COPYGAME", {{"complete", "HALL"}}, {IN_COPYGAME});
    screens.add<SkyCity>("SKYCITY", {{"complete", "COPYGAME"}}, {IN_SKYCITY});
    // With no facts given, leaving raises "complete", which leads back to COPYGAME.
    screens.add<SpiderCity>("SPIDERCITY", {{"complete", "COPYGAME"}});
    screens.add<SpriteCity>("SPRITECITY", {{"complete", "COPYGAME"}});
    screens.add<EndlessTowerScreen>("ENDLESSTOWER", {{"complete", "HALL"}, {"showFight", "ENDLESSTOWERWORLD"}},
                                    {0, copy});
    screens.add<EndlessTowerWorld>("ENDLESSTOWERWORLD", {{"complete", "ENDLESSTOWER"}}, {0, copy, toTower});
    screens.add<UnionScreen>("SHOW_UINON", {{"complete", "HALL"}}, {IN_SHOW_UINON});
    screens.add<UnionBossFightWorld>("UNIONBOSSWORLD", {{"complete", "SHOW_UINON"}}, {0, copy});
    // The two ways out differ: toHall raises "exit" and ends in HALL, while "complete" leads back
    // to BTROOM.
    screens.add<Battlefield>("BATTLEFIELD", {{"exit", "HALL"}, {"complete", "BTROOM"}}, {0, battle, toHall});
    screens.add<RobotBattlefield>("ROBOTBATTLEFIELD", {{"exit", "HALL"}, {"showRank", "RANK"}, {"complete", "BTROOM"}},
                                  {0, battle, toHallOrArena});
    screens.add<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD", {{"exit", "HALL"}, {"complete", "BTROOM"}},
                                      {0, battle, toHall});
    screens.add<CopyGameWorld>("COPYGAMEWORLD", {}, {IN_COPYGAMEWORLD, copy, toCity});
    screens.add<TeamList>("TEAMLIST", {}, {IN_TEAMLIST, copy});
    screens.add<TeamRoom>("TEAMROOM", {{"complete", "TEAMLIST"}}, {IN_TEAMROOM, copy});
    // No event is mapped here, so the default leave, which raises "complete", would find no target
    // in this table; toTeams shows TEAMLIST by its id instead.
    screens.add<ZhunhuangWorld>("ZHUNHUANGWORLD", {}, {0, copy, toTeams});
    screens.add<LeienWorld>("LEIENTWORLD", {}, {0, copy, toTeams});
}

}  // namespace solvane
