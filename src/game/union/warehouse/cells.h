// The cells in which the warehouse's dialogs show bag and store, and the tip of what lies in one.
#pragma once
#include "game/data/goodslist.h"
#include "game/union/common/unionrow.h"

namespace solvane {

class GoodsSlot;

struct WarehouseCell {
    GoodsList::Item item;  // none: empty or locked
    bool locked = false;
    bool isLent() const { return item && item->rentStatus == 1; }
};

std::vector<WarehouseCell> bagCells();
// These items, then the empty cells that the warehouse's level opens, then locked ones up to a dozen in all.
std::vector<WarehouseCell> storeCells(const GoodsList::Items& items);

class MyWarehouseListItemRender : public UnionRow<WarehouseCell> {
  public:
    MyWarehouseListItemRender();
    static PlacedList* listAt(const Parts& view, std::string_view place);

  private:
    void show(const WarehouseCell& cell) override;
    void pressChanged() override;
    GoodsSlot* slot_;
};

// In the middle of the stage, with a button like `model`, unless there is none.
void showWarehouseTip(Node& opener, const GoodsData& item, const Button* model = nullptr, Callback<> action = {});

}  // namespace solvane
