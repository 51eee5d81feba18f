// The energy that a stage for one costs. It is taken before the stage begins, whoever asks for it and whatever the line
// does; what was paid for a stage that didn't begin is good for the next one.
#pragma once
#include "game/net/messages/directory.h"
#include "game/ui/paidstep.h"
#include "platform/client.h"

namespace solvane {

class StageFee : public Owner {
  public:
    static StageFee& instance() { return Client::of<StageFee>(); }

    // `enter` is called when it is paid, `refused` when the player has too little. Nothing happens while somebody waits
    // for that already.
    void pay(Callback<> enter, Callback<> refused);

  private:
    void onAnswer(const fromGame::ConsumeEnergy& reply);
    void decided(bool isPaid);

    PaidStep step_{{this, &StageFee::decided}};
    Callback<> enter_, refused_;
};

}  // namespace solvane
