// The ten VIP levels, a page each: powers, condition and gift. Above them, how far the player has come.
#pragma once
#include <vector>

#include "game/net/gameserver.h"
#include "game/progress/activity/activitybase.h"
#include "game/ui/request.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

class VipViewDlg : public ActivityBase {
  public:
    VipViewDlg() : ActivityBase("vipView", "vipMainViewLayout") {}

  private:
    using Gifts = std::vector<fromGame::VipView::Gift>;

    void init() override;
    void addPowerList();
    void turn(int pages);
    void showLevel(int level);
    void onVipViewInfo(const fromGame::VipView& view);
    void showStanding(const fromGame::VipView& view);
    void showGifts(const Gifts& gifts, bool mayClaim);
    void claim();
    void onClaimed(const fromGame::VipGifts& reply);
    static void write(Group* in, std::string_view name, const std::string& text);

    Group *info_ = nullptr, *reward_ = nullptr, *icons_ = nullptr;
    ScrollText* powers_ = nullptr;
    Request page_{"netSafetyError"}, claim_;
    Gifts gifts_;                // that are shown
    int level_ = 1;              // likewise
    bool followsPlayer_ = true;  // until the own level is known, or the player has turned a page
};

}  // namespace solvane
