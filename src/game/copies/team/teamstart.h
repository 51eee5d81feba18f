// How a team gets under way: members say that they are ready, the owner starts, or a countdown does it once all others
// are. With it goes the row of skills and props, which is locked while the player is ready.
#pragma once
#include "game/battlefield/numbers.h"
#include "game/copies/team/teamseat.h"
#include "game/hall/btskilldlg.h"
#include "game/ui/request.h"

namespace solvane {

class TeamStart : public Owner {
  public:
    // Gives life to the room's start controls and loadout. Dialogs come over `screen`.
    TeamStart(Group& screen, const Parts& room, const TeamSeats& seats);

    // ---- what the room has just drawn
    void roomShown();
    void playerJoined();
    void playerLeft();
    void becameOwner();

  private:
    // One of five controls is shown at a time.
    void showStartGameBtn() { showControl("btnS_fight"); }
    void showStopGameBtn() { showControl("btnS_stopFight"); }
    void disableStartGameBtn() { showControl("image_disFight"); }
    void showStartReadyBtn() { showControl("readyBtn"); }
    void showStopReadyBtn() { showControl("cancelBtn"); }
    void showControl(std::string_view shown);
    enum class Lock { none, butChat, all };
    void lock(Lock what);  // loadout and menu bar

    void pressedStart();
    void goOn();
    void pressedStop();
    void setOwnReady(bool ready);
    bool checkEnergy();
    void onReady(bool ready, int seat);
    void startCountdown();
    void stopCountdown();

    void showLoadout();
    void openLoadout();

    Request request_{"connectFail"};
    Group& screen_;
    const Parts& room_;
    const TeamSeats& seats_;
    Ref<TimerSecond> timerSecond_;  // from the first countdown on
    Ref<Group> items_;
    Ref<BtSkillDlg> btSkillDlg_;
};

}  // namespace solvane
