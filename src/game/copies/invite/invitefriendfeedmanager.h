// Turns each invitation into a battle room that comes from the game server into a question.
#pragma once
#include <map>
#include <string>

#include "game/net/messages/chat.h"
#include "game/ui/waiting.h"
#include "platform/client.h"

namespace solvane {

class InviteFriendFeedManager : public Owner {
  public:
    using BattleInviteRecord = fromGame::InvitedToFight;
    static InviteFriendFeedManager& instance() { return Client::of<InviteFriendFeedManager>(); }
    InviteFriendFeedManager();

    void listen();  // to the game server; again after each login

  private:
    static bool isBusy();
    void ask(const BattleInviteRecord& invitation);
    bool isMuted(std::uint32_t inviter) const;
    void accept();
    void refuse();
    void seekRoom();
    void stayOut();

    static constexpr double pause = 60;  // s
    struct No {
        double at = -pause;     // s, of the loop
        bool isSecond = false;  // within the pause
    };
    std::map<std::uint32_t, No> refused_;    // by their ids: the last to each inviter
    BattleInviteRecord invitation_;          // the last that was shown
    int before_ = 0;                         // at which battle server "yes" found the player; 0 = at none
    Waiting waiting_{"connectFail", false};  // from "yes" until the room opens
};

}  // namespace solvane
