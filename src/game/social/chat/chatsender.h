// The rules by which a typed line leaves: which server takes it, what it costs, how often it may be said. Refusals are
// told; `left` hears that it has gone, which for a line to the world may take an answer of the player. No line enters a
// history here: the servers send them back, and the window keeps the private ones.
#pragma once
#include <string>

#include "platform/loop.h"

namespace solvane {

class ChatSender : public Owner {
  public:
    static constexpr int LIMIT_TIME = 30;    // seconds between two lines to those near, outside of rooms
    static constexpr int LOUDER_COIN = 500;  // gold for a line to the world

    void sendCurrent(const std::string& message, const Callback<>& left);
    // Asks before the first one, and whenever it may be meant for others (not isMeant).
    void sendWorld(const std::string& message, bool isMeant, const Callback<>& left);
    void sendUnion(const std::string& message, const Callback<>& left);
    void unionHeard() { unionSilence_.stop(); }  // a line of his own has come back

  private:
    bool canPay() const;
    void pay(const std::string& message, const Callback<>& left);

    Timer pause_, unionSilence_;
    bool hasPaid_ = false;
};

}  // namespace solvane
