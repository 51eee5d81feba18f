// The exchange center. All is refused yet.
#pragma once
#include "game/net/messages/directory.h"
#include "servers/feature.h"

namespace solvane::standin {

class ExchangeRules : public Feature {
  public:
    explicit ExchangeRules(Stage& stage);

  private:
    void exchange(Link& link, const toGame::Exchange&);
};

}  // namespace solvane::standin
