// Strengthening, transfer, synthesis and addition. All is refused yet.
#pragma once
#include "game/net/messages/goods.h"
#include "servers/feature.h"

namespace solvane::standin {

class ForgeRules : public Feature {
  public:
    explicit ForgeRules(Stage& stage);

  private:
    void strengthen(Link& link, const toGame::Strengthen&);
    void transfer(Link& link, const toGame::Transfer&);
    void synthesis(Link& link, const toGame::Synthesis&);
    void addition(Link& link, const toGame::Addition&);
};

}  // namespace solvane::standin
