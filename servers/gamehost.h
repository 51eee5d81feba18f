// The game server. It lets players in and knows where the other servers are; all else is the features' to answer.
#pragma once
#include "game/data/allroomdata.h"
#include "game/net/messages/login.h"
#include "host.h"
#include "world.h"

namespace solvane::standin {

class GameHost : public SocketHost {
  public:
    GameHost(Engine& engine, Faults& faults, World& world);

    std::vector<ServerData> servers;  // told to every client

  protected:
    void early(Link& link, int id, const std::string& body) override;
    void left(Link& link) override;

  private:
    void logIn(Link& link, const toGame::Login& asked);
};

}  // namespace solvane::standin
