// "BTROOM": the players of a room get ready for a fight. Made anew each time that the battle server lets the player
// into a room (BattleServer::_btRoomOptionsData), and after each fight.
//
// Leads on by "showBattlefield", "showRobotBt" and "show2vs2RobotBt"; "complete" to the hall.
#pragma once
#include <functional>

#include "game/hall/mainmenu.h"
#include "game/hall/seatbox.h"
#include "game/net/messages/fight.h"
#include "game/net/messages/robots.h"
#include "game/shell/reply.h"
#include "game/ui/buttons.h"
#include "game/ui/rows.h"
#include "game/ui/uiexportscreen.h"
#include "game/ui/waiting.h"
#include "platform/loop.h"

namespace solvane {

class BtRoom : public UIExportScreen, public IMainMenu, public IGuideProcess {
  public:
    Bar bar() const override { return Bar::room; }
    void exit() override;                                    // to the lobby; the connection ends
    void guideProcess(std::string_view step = {}) override;  // "gameStart": the loadout has been chosen
    BtRoomPlayerBox* boxOfSeat(int seat) const;              // or none

  protected:
    void initialize() override;

  private:
    // ---- the view
    void build();
    bool isBuilt() const { return !start_.empty(); }
    void whenBuilt(std::function<void()> call);
    void showNumber(int number);
    void addButtons();
    void addSeats();
    void addLoadout();
    void updatePropAndSkill();
    void openLoadout();
    void drawStart(bool isReady);
    void checkStart();
    int readyCount() const;
    void lock(bool locked);
    bool isMatchedDuel() const;  // to which nobody can be invited
    void pressedStart(int button);

    // ---- who is there
    void bindServer();
    void bindFight();
    BtRoomPlayerBox* seat(const Ref<PlayerData>& player);
    void onPlayerComes(std::uint32_t uid, bool isRobot);
    void onPlayerLeaves(std::uint32_t uid);
    void onReady(const fromBattle::PlayerReady& told);
    void onOwner(std::uint32_t uid);
    void onFace(const fromBattle::Face& shown);
    void onClothes(const fromBattle::SyncBody& told);

    // ---- the way into the fight
    void askLevels();
    void loadMap(const MapStart& map, Callback<> loaded);
    void expectServer(int seconds = patienceMilliseconds / 1000);
    void expectRobotFight();
    void dropMap();
    void backToRoom();
    void goTo(const char* event);
    void checkCoupleFight();
    void onGameOver();
    void onMapTimeout(const fromBattle::MapTimeout& told);

    std::vector<Ref<BtRoomPlayerBox>> boxes_;
    std::vector<Node*> start_;  // the buttons for start, ready and cancel, on one spot; none before the room is built
    Choice loadoutTabs_;        // by BtSkillDlg::Page
    PlacedList* loadout_ = nullptr;
    int type_ = 0, mode_ = 0;
    int silence_ = 0;                           // the delayed call that leaves a server that says no more
    Waiting answer_;                            // to "ready" and "cancel"
    bool isMapComing_ = false;                  // a fight follows
    std::vector<std::function<void()>> early_;  // until the room is built
};

}  // namespace solvane
