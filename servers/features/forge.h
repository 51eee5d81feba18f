// Strengthening, transfer, synthesis and addition.
#pragma once
#include "game/data/smelting.h"
#include "game/net/messages/goods.h"
#include "servers/feature.h"

namespace solvane::standin {

class ForgeRules : public Feature {
  public:
    explicit ForgeRules(Stage& stage);

  private:
    void strengthen(Link& link, const toGame::Strengthen& asked);
    void transfer(Link& link, const toGame::Transfer& asked);
    void synthesis(Link& link, const toGame::Synthesis& asked);
    void addition(Link& link, const toGame::Addition& asked);

    // Takes all of them, or none when one isn't of this kind or isn't there. Gives how many it has taken.
    int takeStones(Account& owner, const std::vector<toGame::Stones>& stones, ItemKind kind);
    int unlessRented(int onlyID);  // 0, which is no item, for what the player has only rented
    bool pay(Account& owner, int currency, int price);
};

}  // namespace solvane::standin
