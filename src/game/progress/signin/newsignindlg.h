// The calendar of the daily sign-in. A tap on the day that is due signs it.
#pragma once
#include "game/progress/activity/activitybase.h"
#include "game/progress/signin/signrecord.h"
#include "game/ui/request.h"
#include "platform/kit/list.h"

namespace solvane {

class NewSignInDlg : public ActivityBase {
  public:
    NewSignInDlg() : ActivityBase("signIn", "SignInMainLayout") {}

  private:
    void init() override;
    void loadRecord();
    void showRecord();
    void onDayTapped();
    void onSigned(const DayReward& reward);
    void startAnew();

    SignRecord record_;
    Ref<List> days_ = make<List>();
    Request request_;
    int vipLevel_ = 0;
};

}  // namespace solvane
