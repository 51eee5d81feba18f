// The card of a player, as team rooms show it. Opened by adding it; it fetches what it shows, is blank until then, and
// ends when it is closed or the screen changes.
#pragma once
#include "game/data/friendslist.h"
#include "game/data/playerdata.h"
#include "game/social/growingdlg.h"
#include "game/ui/screenfiles.h"

namespace solvane {

class AboutMe : public GrowingDlg {
  public:
    explicit AboutMe(FriendData player);

  private:
    void build();
    void showPlayerInfo(const Value& reply);
    void showPlayerInfoByPlayerData(PlayerData& player);
    void showNumbers(PlayerData& player);
    void showVipLevel();
    void addFriend();

    FriendData player_;
    ScreenFiles files_;
};

}  // namespace solvane
