// The cart of the shop: its entries and totals, to be thinned out, emptied or bought.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/rows.h"

namespace solvane {

class ShoppingCartDlg : public BaseDlg {
  public:
    ShoppingCartDlg();

  private:
    void refresh();
    void buyAll();
    void close();

    PlacedList* list_ = nullptr;
};

}  // namespace solvane
