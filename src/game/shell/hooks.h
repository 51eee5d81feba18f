// What the lower folders ask of those above them. Each does nothing until src/app puts the real one in place
// (Client::use); tests put in their own.
#pragma once
#include <string>

#include "platform/base/owner.h"
#include "platform/client.h"

namespace solvane {

// Tells the player something. Texts are shown as they are.
class Notifier {
  public:
    static Notifier& instance() { return Client::of<Notifier>(); }
    virtual ~Notifier() = default;
    virtual void toast(const std::string& /*text*/) {}
    // Stays until it is hidden, takes all touches and drops every other toast: the connection is being made again.
    virtual void sticky(const std::string& /*text*/) {}
    virtual void hideSticky() {}
    virtual void question(const std::string& /*text*/, Callback<> /*yes*/, Callback<> /*no*/ = {}) {}
    // "Loading" above everything. One end for each beginning.
    virtual void beginWaiting() {}
    virtual void endWaiting() {}
};

// Ends the session and goes back to the login.
class SessionControl {
  public:
    static SessionControl& instance() { return Client::of<SessionControl>(); }
    virtual ~SessionControl() = default;
    virtual void logout() {}
};

// Tells the missions what the player has done. `action` is the code that the mission tables use; `category` and `frame`
// name the item that it was done with; `amount` counts for actions that come in numbers.
class MissionReport {
  public:
    static MissionReport& instance() { return Client::of<MissionReport>(); }
    virtual ~MissionReport() = default;
    virtual void report(int /*action*/, int /*category*/ = 0, int /*frame*/ = 0, int /*amount*/ = 0) {}
};

}  // namespace solvane
