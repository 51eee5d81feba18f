/*
 * Moves goods between the player's bag and the own store, and holds the small menu that leads to
 * this dialog, to the rentals and to the level-up. A pick opens a tip whose button starts the move
 * through UnionStorage. Nothing is moved in the lists here; both are filled anew from GoodsList
 * when it or the union's record signals a change.
 */
#include "game/union/warehouse/mywarehousedlg.h"

#include <algorithm>

#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/warehouse/unionstorage.h"
#include "game/union/warehouse/unionwarehousedlg.h"

namespace solvane {

void MyWarehouseDlg::loadAssetDone() {
    bag_ = MyWarehouseListItemRender::listAt(*this, "bagPos");
    store_ = MyWarehouseListItemRender::listAt(*this, "storePos");
    bag_->onPick(this, &MyWarehouseDlg::chooseInBag);
    store_->onPick(this, &MyWarehouseDlg::chooseInStore);
    // Hidden but still needed: the tips take them as models for their own buttons.
    for (const char* forTheTip : {"btnS_intoMyware", "btnS_toBag"}) showPart(forTheTip, false);
    onTap("btnS_back", this, [this] { onclose(); });
    showHelpOn("btnS_helpbtn1", LangManager::t("mywarehouse_help"));
    GoodsList::instance().changed.add(this, &MyWarehouseDlg::showGoods);
    GoodsList::instance().rentalSiganl.add(this, [this](int change) {
        if (change == UnionStorage::cameBack) showGoods();
    });
    UnionManager::getInstance().refreshed.add(this, &MyWarehouseDlg::showGoods);
    showGoods();
    const auto isLent = [](const GoodsList::Item& item) { return item->rentStatus == 1; };
    // Asked only if something is lent, as nothing else here depends on the answer.
    if (std::ranges::any_of(GoodsList::instance().storageList(), isLent))
        GameServer::instance().getAllRentingGoods({});  // it may be back without a word
}

void MyWarehouseDlg::showGoods() {
    bag_->refresh(bagCells());
    store_->refresh(storeCells(GoodsList::instance().storageList()));
}

void MyWarehouseDlg::chooseInBag(const WarehouseCell& cell) {
    // The action keeps the onlyID, not the cell, since the lists may be refilled while the tip is
    // open. bagCells() adds no empty cells, so there is no test for one as in chooseInStore().
    showWarehouseTip(*this, *cell.item, part<Button>("btnS_intoMyware"),
                     {this, [this, onlyID = cell.item->onlyID] { store(onlyID); }});
}

void MyWarehouseDlg::chooseInStore(const WarehouseCell& cell) {
    // A locked cell has no item, so it gives this hint and then ends at the next line; an empty
    // open cell does nothing.
    if (cell.locked) TextTip::instance().showByLang("union_locktip");
    if (!cell.item) return;
    auto takeOut = [onlyID = cell.item->onlyID] { UnionStorage::instance().takeOut(onlyID); };
    // For a lent item there is no model, hence a tip without the button to take it out.
    showWarehouseTip(*this, *cell.item, cell.isLent() ? nullptr : part<Button>("btnS_toBag"), {this, takeOut});
}

// What is lent keeps its cell.
void MyWarehouseDlg::store(int onlyID) {
    // Lent items are still in storageList() and so count: with 5 open cells and 5 items, one of
    // them lent, a sixth is refused before any request.
    if (std::ssize(GoodsList::instance().storageList()) >= openWarehouseCells(myUnion().storelevel)) {
        return TextTip::instance().showByLang("union_locktip");
    }
    UnionStorage::instance().store(onlyID);
}

void WarehouseClassifyDlg::loadAssetDone() {
    onTap("btnS_myware", this, [this] { add(make<MyWarehouseDlg>()); });
    onTap("btnS_rent", this, [this] { add(make<UnionWarehouseDlg>()); });
    onTap("btnS_unionLevelBtn", this, [this] { levelUp_.offer(); });
    // bookLevelUp() dispatches this signal after it has written the new level, which brings the
    // menu up to date.
    UnionManager::getInstance().refreshed.add(this, &WarehouseClassifyDlg::showLevel);
    showLevel();
}

}  // namespace solvane
