// The wedding hall's page on which a ring and roses become a finer ring.
#pragma once
#include "game/data/weddinggoods.h"
#include "game/ui/views.h"

namespace solvane {

// One row of it.
class ExchangeLayout : public EasyFunctions {
  public:
    ExchangeLayout(Group& row, const WeddingGoods::Exchange& terms);

  private:
    void showGoods(std::string_view place, int typeID, int frameID);
    void exchange();

    WeddingGoods::Exchange terms_;
};

class WeddingExchangeRing {
  public:
    explicit WeddingExchangeRing(const Group& panel);

  private:
    std::vector<Ref<ExchangeLayout>> rows_;
};

}  // namespace solvane
