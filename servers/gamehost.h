// The game server. It lets players in and knows where the other servers are; all else is the features' to answer.
#pragma once
#include "game/data/allroomdata.h"
#include "host.h"
#include "world.h"

namespace solvane::standin {

class GameHost : public RuledHost {
  public:
    GameHost(Engine& engine, Faults& faults, World& world);

    std::vector<ServerData> servers;  // told to every client

  protected:
    void received(Link& link, int id, const std::string& body) override;
    void left(Link& link) override;

  private:
    void logIn(Link& link, const std::string& body);

    World& world_;
};

}  // namespace solvane::standin
