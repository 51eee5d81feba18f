// The calendar of the daily sign-in. A tap on the day that is due signs it.
#pragma once
#include "game/progress/activity/activitybase.h"
#include "game/progress/signin/signrecord.h"
#include "game/ui/request.h"
#include "game/ui/rows.h"

namespace solvane {

struct SignDay;

class NewSignInDlg : public ActivityBase {
  public:
    NewSignInDlg() : ActivityBase("signIn", "SignInMainLayout") {}

  private:
    void init() override;
    void showRecord();
    void onDayTapped(const SignDay& day);
    void onSigned(const DayReward& reward);

    SignRecord record_;
    PlacedList* days_ = nullptr;
    Request request_;
    int vipLevel_ = 0;
};

}  // namespace solvane
