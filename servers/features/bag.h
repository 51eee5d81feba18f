// What a player owns: telling, wearing, selling and using it.
#pragma once
#include "game/net/messages/goods.h"
#include "servers/feature.h"

namespace solvane::standin {

class BagRules : public Feature {
  public:
    explicit BagRules(Stage& stage);
    // Goods whose days are over expire. What is worn stays on: the client takes it off, and tells the player.
    void tick() override;

  private:
    void allGoods(Link& link, const toGame::AllGoods&);
    void bodyGoods(Link& link, const toGame::BodyGoods&);
    void wear(Link& link, const toGame::WearGoods& asked);
    void sell(Link& link, const toGame::SellGoods& asked);
    void use(Link& link, const toGame::UseGoods& asked);
};

}  // namespace solvane::standin
