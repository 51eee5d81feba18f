// What a player owns: telling, wearing, selling and using it.
#pragma once
#include "game/net/messages/goods.h"
#include "servers/feature.h"

namespace solvane::standin {

class BagRules : public Feature {
  public:
    explicit BagRules(Stage& stage);

  private:
    void allGoods(Link& link, const toGame::AllGoods&);
    void bodyGoods(Link& link, const toGame::BodyGoods&);
    void wear(Link& link, const toGame::WearGoods& asked);
    void sell(Link& link, const toGame::SellGoods& asked);
    void use(Link& link, const toGame::UseGoods& asked);
};

}  // namespace solvane::standin
