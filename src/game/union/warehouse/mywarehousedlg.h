// The bag and the own store in the union's warehouse, side by side. The tip of an item moves it across.
#pragma once
#include "game/union/common/levelup.h"
#include "game/union/common/unioncoredlg.h"
#include "game/union/warehouse/cells.h"

namespace solvane {

class MyWarehouseDlg : public UnionCoreDlg {
  public:
    MyWarehouseDlg() : UnionCoreDlg("warehouse", "MyWarehouseLayout", Entry::atOnce) {}

  private:
    void loadAssetDone() override;
    void showGoods();
    void chooseInBag(const WarehouseCell& cell);
    void chooseInStore(const WarehouseCell& cell);
    void store(int onlyID);

    PlacedList *bag_ = nullptr, *store_ = nullptr;
};

}  // namespace solvane
