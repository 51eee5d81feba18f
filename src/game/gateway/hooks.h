// What login, start-up and payment ask of the features above them. Each does nothing until src/app puts the real one in
// place (Client::use).
#pragma once
#include "platform/base/xml.h"
#include "platform/client.h"

namespace solvane {

// Data that the start-up reads for features of their own.
class StartupData {
  public:
    static StartupData& instance() { return Client::of<StartupData>(); }
    virtual ~StartupData() = default;
    virtual void readMissions(const XmlNode& /*missiondefine*/) {}  // the catalogue is there already
    virtual void loadGuide() {}                                     // nobody waits for it
    virtual void askUnion() {}                                      // whether the player is in one
};

// What follows a payment.
class PaymentHooks {
  public:
    static PaymentHooks& instance() { return Client::of<PaymentHooks>(); }
    virtual ~PaymentHooks() = default;
    virtual void getActivityState() {}  // asks for the balance now, not at the next round
};

}  // namespace solvane
