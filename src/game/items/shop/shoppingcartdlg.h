// The cart of the shop: its entries and totals, to be thinned out, emptied or bought.
#pragma once
#include <memory>

#include "game/ui/basedlg.h"
#include "platform/kit/list.h"

namespace solvane {

class ShoppingCartDlg : public BaseDlg {
  public:
    ShoppingCartDlg();

  private:
    void refresh();
    void buyAll();
    void close();

    Ref<List> list_ = make<List>();
    std::shared_ptr<List::Data> entries_ = std::make_shared<List::Data>();
};

}  // namespace solvane
