// A row of the wedding hall's page on which a ring and roses become a finer ring.
#pragma once
#include "game/data/weddinggoods.h"
#include "game/ui/views.h"

namespace solvane {

class ExchangeLayout : public EasyFunctions {
  public:
    ExchangeLayout(Group& row, const WeddingGoods::Exchange& terms);

  private:
    void showGoods(std::string_view place, int typeID, int frameID);
    void exchange();

    WeddingGoods::Exchange terms_;
};

}  // namespace solvane
