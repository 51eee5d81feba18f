// The door to the union's warehouse: to the own store, to the rent hall, and to the warehouse's next level.
#pragma once
#include "game/union/common/levelup.h"
#include "game/union/common/unioncoredlg.h"

namespace solvane {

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
