// "TEAMROOM": up to four players wait for the boss stage CopyList::currentCopyData. The owner opens and closes seats
// and sends players away; teamstart.h says how the fight begins. Which room it is stands in copymodeoptions.h.
//
// Leads back to the list by "complete". Whichever way the player goes, but into the fight, the seat is given up.
#pragma once
#include <memory>

#include "game/copies/team/profileview.h"
#include "game/copies/team/teamseat.h"
#include "game/hall/mainmenu.h"
#include "game/net/messages/teamroom.h"
#include "game/ui/request.h"
#include "game/ui/uiexportscreen.h"

namespace solvane {

class TeamStart;

class TeamRoom : public UIExportScreen, public IMainMenu {
  public:
    TeamRoom();
    ~TeamRoom() override;
    void exit() override;  // gives up the seat
    void dispose() override;

  protected:
    void initialize() override;

  private:
    // ---- the view
    void build();
    void showBoss();
    void showRoomTexts();
    void addSeats();
    void addSeatMenu();

    // ---- the way in and out
    void enter();
    void onJoined(const fromCopy::JoinRoom& reply);
    void showRoom(const TeamSeating& room);
    void seat(const CopyRoomPlayerRecord& player);
    void askToLeave();
    void leave();

    // ---- what the server tells
    void bindServer();
    void onLeft(const fromCopy::LeaveRoom& told);
    void onKicked(int seat);
    void onClothes(const fromCopy::ChangeClothes& told);
    void onGameStart(const fromCopy::StartGame& told);
    void unseat(TeamSeat& seat);

    // ---- what the player does
    void setSeatOpen(TeamSeat& seat, bool open);
    void touched(const Touch& touch);
    void check();
    void kick();
    void invite();

    TeamSeats seats_;
    std::unique_ptr<TeamStart> start_;
    Ref<Group> seatMenu_;
    std::uint32_t picked_ = 0;  // member id of the player at whom the menu stands
    ProfileView profile_;
    bool isReturn_ = false;
    bool holdsSeat_ = true;  // that this screen must give up
    Request request_{"connectFail"};
};

}  // namespace solvane
