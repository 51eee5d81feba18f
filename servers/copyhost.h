// The copy server: team rooms, bosses, tower and union boss. It lets players in; all else is the features' to answer.
#pragma once
#include "host.h"
#include "world.h"

namespace solvane::standin {

class CopyHost : public SocketHost {
  public:
    CopyHost(Engine& engine, Faults& faults, World& world);

  protected:
    void left(Link& link) override;
};

}  // namespace solvane::standin
