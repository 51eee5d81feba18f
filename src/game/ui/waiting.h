// "Loading" over the screen while an answer is awaited. It never stays: after a while it gives up, and it ends with its
// owner.
#pragma once
#include "platform/loop.h"

namespace solvane {

class Waiting : public Owner {
  public:
    ~Waiting() override { end(); }
    // From now on, for at most 15 seconds; then the player is told and `givenUp` called. Again while it waits: anew.
    void begin(Callback<> givenUp = {});
    void end();
    bool running() const { return running_; }

  private:
    void giveUp();
    Callback<> givenUp_;
    Timer timer_;
    bool running_ = false;
};

}  // namespace solvane
