// "SHOW_BT_HALL": the rooms in which players meet to fight. Leads back by "complete"; a room that the player enters
// opens by itself.
#pragma once
#include "game/hall/entrance.h"
#include "game/hall/mainmenu.h"
#include "game/hall/roomrows.h"
#include "game/ui/uiexportscreen.h"
#include "game/ui/waiting.h"

namespace solvane {

class BtHallScreen : public UIExportScreen, public IMainMenu {
  public:
    Bar bar() const override { return Bar::lobby; }

  protected:
    void initialize() override;

  private:
    void build();
    void addButtons();
    void addPickerWord();
    void addRoomList();
    void addModeList();
    void showNoRooms(bool visible);
    void showPlayer();
    void showWay();
    void ask();
    void showRooms(const fromBattle::RoomList& reply);
    void refresh();
    void seek(int room, const std::string& password);
    void join(const BtRoomData& room);
    void refused();

    PlacedList *rooms_ = nullptr, *modes_ = nullptr;
    Ref<TextBox> pickerWord_, noRooms_;
    BattleEntrance entrance_;
    Waiting waiting_{"noAnswer"};
};

}  // namespace solvane
