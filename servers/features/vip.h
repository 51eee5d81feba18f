// VIP levels, their gifts and free automatic fights. Only the level is told yet.
#pragma once
#include "game/net/messages/directory.h"
#include "servers/feature.h"

namespace solvane::standin {

class VipRules : public Feature {
  public:
    explicit VipRules(Stage& stage);

  private:
    void level(Link& link, const toGame::VipLevel& asked);
    void view(Link& link, const toGame::VipView& asked);
    void gifts(Link& link, const toGame::VipGifts&);
    void autoFightTimes(Link& link, const toGame::AutoFightTimes&);
    void useAutoFight(Link& link, const toGame::UseAutoFight&);
};

}  // namespace solvane::standin
