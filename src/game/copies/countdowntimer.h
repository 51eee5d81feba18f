// The large seconds in the middle of the stage, at whose end a copy that is over is left.
#pragma once
#include "game/battlefield/numbers.h"

namespace solvane {

class CountDownTimer : public Countdown {
  public:
    // Ten seconds show 9 first. `onEnd` is called a moment after 0, unless the timer is disposed.
    static Ref<CountDownTimer> show(Group& parent, int seconds, Callback<> onEnd);
    CountDownTimer();
    // Stands still behind dialogs, and while an answer is awaited: it would lead away from what the player is buying.
    void advance(double seconds) override;

  protected:
    void show(int left) override { number_->setNumber(left); }

  private:
    NumberView* number_;
};

}  // namespace solvane
