// Rooms of teams and their fights against bosses. All is refused yet.
#pragma once
#include "game/net/messages/boss.h"
#include "game/net/messages/teamroom.h"
#include "servers/feature.h"

namespace solvane::standin {

class TeamRoomRules : public Feature {
  public:
    explicit TeamRoomRules(Stage& stage);

  private:
    void roomList(Link& link, const toCopy::RoomList&);
    void createRoom(Link& link, const toCopy::CreateRoom&);
    void joinRoom(Link& link, const toCopy::JoinRoom&);
    void quickMatch(Link& link, const toCopy::QuickMatch&);
    void findRoom(Link& link, const toCopy::FindRoom& asked);
    void backToRoom(Link& link, const toCopy::BackToRoom&);
    void bornPoints(Link& link, const toCopy::BornPoints&);
    void bossBornPoints(Link& link, const toCopy::BossBornPoints&);
    void reliveInBossRoom(Link& link, const toCopy::ReliveInBossRoom&);
};

}  // namespace solvane::standin
