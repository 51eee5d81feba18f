// "Loading" over the screen while an answer is awaited. It never stays: after a while it gives up, and it ends with its
// owner.
#pragma once
#include <string>

#include "platform/loop.h"

namespace solvane {

class Waiting : public Owner {
  public:
    // `failure` is the key of the text with which it gives up.
    explicit Waiting(std::string failure = "connectFail") : failure_(std::move(failure)) {}
    ~Waiting() override { end(); }
    // From now on, for at most 15 seconds; then the player is told and `givenUp` called. Again while it waits: anew.
    void begin(Callback<> givenUp = {});
    void end();
    bool running() const { return running_; }

  private:
    void giveUp();
    std::string failure_;
    Callback<> givenUp_;
    Timer timer_;
    bool running_ = false;
    int shown_ = 0;
};

}  // namespace solvane
