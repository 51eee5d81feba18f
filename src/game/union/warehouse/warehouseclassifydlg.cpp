/*
 * Opens the own store or the rent hall, built anew at each tap, or offers the next level. The
 * level shown is set at once and again at each UNION_DATA_REFRESH.
 */
#include "game/union/warehouse/warehouseclassifydlg.h"

#include "game/union/warehouse/mywarehousedlg.h"
#include "game/union/warehouse/unionwarehousedlg.h"

namespace solvane {

void WarehouseClassifyDlg::loadAssetDone() {
    onTap("btnS_myware", this, [this] { add(make<MyWarehouseDlg>()); });
    onTap("btnS_rent", this, [this] { add(make<UnionWarehouseDlg>()); });
    onTap("btnS_unionLevelBtn", this, [this] { levelUp_.offer(); });
    UnionManager::getInstance().add(UnionEvent::UNION_DATA_REFRESH, this, &WarehouseClassifyDlg::showLevel);
    showLevel();
}

}  // namespace solvane
