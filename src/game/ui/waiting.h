// "Loading" over the screen while something is awaited. It never stays: after a while it gives up, and it ends with its
// owner and with the session. For the answer to a question use a Request, which is one.
#pragma once
#include <string>

#include "platform/loop.h"

namespace solvane {

class Waiting : public Owner {
  public:
    // `failure` is the key of the text with which it gives up. Without a sign the screen shows by itself that it waits.
    explicit Waiting(std::string failure = "connectFail", bool hasSign = true)
        : failure_(std::move(failure)), hasSign_(hasSign) {}
    ~Waiting() override {
        isAsked_ = false;  // its end is no answer
        end();
    }
    // From now on, for as long as a player's patience lasts (shell/reply.h); then the player is told and `givenUp`
    // called. Again while it waits: anew.
    void begin(Callback<> givenUp = {});
    void end();
    void giveUp();  // at once: what was awaited won't come
    bool running() const;

  private:
    std::string failure_;
    bool hasSign_;
    Callback<> givenUp_;
    Timer timer_;
    bool running_ = false, isAsked_ = false;
    int shown_ = 0, session_ = 0;
};

}  // namespace solvane
