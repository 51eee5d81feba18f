// What an automatic fight costs: a free one of the day, or a ticket. What was paid for one that has played no turn,
// since the fight was over by then, is good for the next.
#pragma once
#include "game/ui/paidstep.h"
#include "platform/client.h"

namespace solvane {

class AutoFightFee : public Owner {
  public:
    static AutoFightFee& instance() { return Client::of<AutoFightFee>(); }
    AutoFightFee();

    bool isFree() const;
    std::string question() const;  // with the price, if there is one
    // `begin` is called when it is paid. Who has neither is offered a ticket.
    void pay(Callback<> begin);

  private:
    void paid();

    PaidStep freeFight_{{this, [this](bool isGranted) {
                             if (isGranted) paid();
                         }}};
    Callback<> begin_;
};

}  // namespace solvane
