// Proposals, weddings and divorces. All is refused yet.
#pragma once
#include "game/net/messages/wedding.h"
#include "servers/feature.h"

namespace solvane::standin {

class WeddingRules : public Feature {
  public:
    explicit WeddingRules(Stage& stage);
    int marryState(const Account&) const { return 3; }  // 1 wedded, 2 engaged, 3 single

  private:
    void propose(Link& link, const toGame::Propose& asked);
    void marry(Link& link, const toGame::Marry&);
    void info(Link& link, const toGame::WeddingInfo&);
    void divorce(Link& link, const toGame::Divorce&);
    void exchangeRing(Link& link, const toGame::ExchangeRing&);
};

}  // namespace solvane::standin
