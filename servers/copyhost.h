// The copy server: team rooms, bosses, tower and union boss. It lets players in; all else is the features' to answer.
#pragma once
#include "host.h"
#include "world.h"

namespace solvane::standin {

class CopyHost : public RuledHost {
  public:
    CopyHost(Engine& engine, Faults& faults, World& world);

  protected:
    void received(Link& link, int id, const std::string& body) override;
    void left(Link& link) override;

  private:
    World& world_;
};

}  // namespace solvane::standin
