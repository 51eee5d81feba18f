// Buying and renewing.
#pragma once
#include "game/net/messages/goods.h"
#include "servers/feature.h"

namespace solvane::standin {

class ShopRules : public Feature {
  public:
    explicit ShopRules(Stage& stage);

    enum BuyResult { bought = 0, tooPoor = 1, notSold = 2, onlyForVip = 3 };

  private:
    void buy(Link& link, const toGame::Buy& asked);
    void renew(Link& link, const toGame::Renew& asked);

    // Each gives a BuyResult. When it is `bought`, `cost` and `goods` say what it was.
    int sellTo(Account& account, int shop, const std::vector<toGame::Buy::Row>& rows, Cost& cost,
               std::vector<GoodsRecord>& goods);
    int renewFor(Account& account, const std::vector<toGame::Renew::Row>& rows, Cost& cost,
                 std::vector<GoodsRecord>& goods);
    int price(Account& account, int shop, int typeID, int frameID, int currency, int days, int count, Cost& cost) const;
};

}  // namespace solvane::standin
