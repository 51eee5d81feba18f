// What players say to each other, who is online, and invitations to a fight.
#pragma once
#include "game/net/messages/chat.h"
#include "servers/feature.h"

namespace solvane::standin {

class ChatRules : public Feature {
  public:
    explicit ChatRules(Stage& stage);

  private:
    void chatToFriend(Link& link, const toGame::ChatToFriend& said);
    void loudSpeaker(Link& link, const toGame::LoudSpeaker& said);
    void onlinePlayers(Link& link, const toGame::OnlinePlayers&);
    void inviteToFight(Link& link, const toGame::InviteToFight& asked);
};

}  // namespace solvane::standin
