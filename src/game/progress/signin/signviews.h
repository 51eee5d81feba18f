// A day of the sign-in, as a cell of the calendar and as the prize that was taken.
#pragma once
#include "game/progress/signin/signrecord.h"
#include "game/ui/rows.h"
#include "game/ui/views.h"

namespace solvane {

struct SignDay {
    enum State { waiting, due, signedAlready };
    DayReward reward;
    State state = waiting;
    int vipLevel = 0;
};

class SignInDayItemRender : public LayoutListItemRender {  // of a SignDay
  protected:
    void initialize() override;
    void commitData() override;

  private:
    void pulse(double scale);
    Ref<Picture> picture_;
};

// Grows in the middle of the stage, and stays until its button is pressed. A VIP sees the prize twice.
class RewardsDlg : public UIExportSprite {
  public:
    RewardsDlg(const DayReward& row, int vipLevel);

  private:
    void onCloseHandle() override;
};

}  // namespace solvane
