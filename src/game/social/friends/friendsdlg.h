// Friends and who is online, with what can be done with each. Opened by adding it to a screen.
#pragma once
#include "game/social/friends/playeractions.h"
#include "game/social/friends/playerlist.h"
#include "game/social/growingdlg.h"
#include "game/ui/request.h"

namespace solvane {

namespace fromGame {
struct OnlinePlayersEnd;
}

class FriendsDlg : public GrowingDlg, public IGuideProcess {
  public:
    FriendsDlg();
    void guideProcess(std::string_view step = {}) override;
    void onCloseHandle() override;

  private:
    void resetFriendData();
    bool isOnline() const { return tabs_.chosen() == 1; }
    void showFriendsTab();
    void showOnlineTab();
    void showOnline(const fromGame::OnlinePlayersEnd& reply);
    void leaveOnlineTab();
    void showFriends();
    void offer(const FriendData& player);
    void act(PlayerActions::Action action);
    void opened() override { guideProcess(); }

    Ref<PlayerList> players_;
    Choice tabs_;  // friends, and who is online
    Ref<PlayerActions> actions_ = make<PlayerActions>();
    FriendData chosen_;
    Waiting waiting_{"netSafetyError"};
    Request asking_{"netSafetyError"};  // who is online, and about somebody
};

}  // namespace solvane
