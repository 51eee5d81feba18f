// The exchange center: the offers of exchange.tsv, each for exactly what it needs.
#pragma once
#include "game/net/messages/directory.h"
#include "servers/feature.h"

namespace solvane::standin {

class ExchangeRules : public Feature {
  public:
    explicit ExchangeRules(Stage& stage);

  private:
    struct Offer {
        ItemCount gives;
        int days = 0;
        std::vector<ItemCount> needs;
    };
    bool pays(const Account& account, const toGame::Exchange& asked, const Offer& offer) const;
    void exchange(Link& link, const toGame::Exchange& asked);

    std::map<int, Offer> offers_;
};

}  // namespace solvane::standin
