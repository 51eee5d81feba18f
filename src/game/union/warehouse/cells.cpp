/*
 * Builds the cells that the warehouse's dialogs list, draws them, and opens the tip for an item. A
 * list of goods becomes a list of WarehouseCell, padded for the store with empty and locked cells,
 * and the renderer works from the cell alone.
 */
#include "game/union/warehouse/cells.h"

#include "game/items/tips/goodsviews.h"
#include "game/items/tips/itemtip.h"
#include "game/union/unionmanager.h"
#include "platform/display/display.h"

namespace solvane {

namespace {
std::vector<WarehouseCell> cellsOf(const GoodsList::Items& items) {
    std::vector<WarehouseCell> cells;
    for (const GoodsList::Item& item : items) cells.push_back({item});
    return cells;
}
}  // namespace

std::vector<WarehouseCell> bagCells() { return cellsOf(GoodsList::instance().getBagData()); }

// The size before each push is the index of the new cell, and from `open` on it is locked. With 3
// items and 5 open cells, 2 empty and 7 locked ones follow, 12 in all; with 14 open cells none is
// locked.
std::vector<WarehouseCell> storeCells(const GoodsList::Items& items) {
    constexpr int fewestShown = 12;
    const int open = openWarehouseCells(myUnion().storelevel);
    std::vector<WarehouseCell> cells = cellsOf(items);
    while (std::ssize(cells) < std::max(open, fewestShown)) cells.push_back({nullptr, std::ssize(cells) >= open});
    return cells;
}

MyWarehouseListItemRender::MyWarehouseListItemRender()
    : UnionRow("warehouse", "GridLayout"), slot_(addAt(make<GoodsSlot>(Rect{3, 2, 146, 140}), 0)) {}

PlacedList* MyWarehouseListItemRender::listAt(const Parts& view, std::string_view place) {
    return PlacedList::at<MyWarehouseListItemRender>(place, view.content(), ListLayout::tiledRows(0, 0), "");
}

void MyWarehouseListItemRender::show(const WarehouseCell& cell) {
    slot_->show(cell.item.get());
    // Locked and lent cells both lose their colour; the marks below tell them apart.
    slot_->setSaturation(cell.locked || cell.isLent() ? -1 : 0);
    showPart("lock", cell.locked);
    showPart("renting", cell.isLent());
}

void MyWarehouseListItemRender::pressChanged() { slot_->setChosen(touchId() >= 0); }

// Without a model the tip gets no button and `action` is never run.
void showWarehouseTip(Node& opener, const GoodsData& item, const Button* model, Callback<> action) {
    const Ref<ItemTip> tip = ItemTip::of(item);
    if (model) tip->addButtons({TipButton::like(*model, std::move(action))});
    tip->open(opener, {stageWidth / 2.0, stageHeight / 2.0}, TipEntry::growing);
}

}  // namespace solvane
