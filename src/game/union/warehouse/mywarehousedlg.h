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

// The door to the union's warehouse: to the own store, to the rent hall, and to the warehouse's next level.
class WarehouseClassifyDlg : public UnionCoreDlg {
  public:
    WarehouseClassifyDlg() : UnionCoreDlg("warehouse", "WarehouseClassify") {}

  private:
    void loadAssetDone() override;
    void onclose() override { deActiveDone(); }
    void showLevel() { setNumber("LevelTF", myUnion().storelevel); }

    UnionLevelUp levelUp_{GameTable::warehouse};
};

}  // namespace solvane
