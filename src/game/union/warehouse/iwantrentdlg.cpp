/*
 * Lets the player choose equipment from the own store, a term and a price, and hands the three to
 * UnionStorage. The grid is rebuilt whenever goods or the union's record change, and the choice is
 * looked up again each time, so chosen_ follows the current list. The contribution is only
 * compared with the fee here, not reduced.
 */
#include "game/union/warehouse/iwantrentdlg.h"

#include <algorithm>

#include "game/items/tips/goodsviews.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "game/union/common/typednumber.h"
#include "game/union/warehouse/unionstorage.h"
#include "platform/kit/textinput.h"
#include "platform/loop.h"

namespace solvane {

// A lefttime of 0 skips the test of time; otherwise at least INDATE seconds must remain, so
// expired items fail as well. Items already lent can pass: they stay in the grid, and showGrid()
// and choose() keep them from being chosen.
bool IwantRentDlg::canBeOffered(const GoodsData& item, std::int64_t now) {
    const bool endsSoon = item.lefttime != 0 && item.lefttime - now < RentTerm::INDATE;
    return item.isEquipment && item.isbind != 1 && !GoodsData::isRentFromOther(item.onlyID) && !endsSoon;
}

void IwantRentDlg::loadAssetDone() {
    grid_ = MyWarehouseListItemRender::listAt(*this, "rect");
    grid_->onPick(this, &IwantRentDlg::choose);
    chosenSlot_ = content().add(make<GoodsSlot>(boxOf(part("goods_frame_bg"))));
    terms_.wrap(content(), {"btn_hour3", "btn_hour7"}, {this, &IwantRentDlg::chooseTerm});
    price_ = &inputFor("txt_rentprice", LangManager::t("rent_price"));
    price_->allowed = "0-9.";  // a fraction is cut
    onTap("btnS_ok", this, &IwantRentDlg::offer);
    showHelpOn("btnS_helpbtn", LangManager::t("iwant_rent_help"));
    GoodsList::instance().changed.add(this, &IwantRentDlg::showGrid);
    GoodsList::instance().rentalSiganl.add(this, [this](int change) {
        if (change == UnionStorage::cameBack) showGrid();
    });
    UnionManager::getInstance().refreshed.add(this, &IwantRentDlg::showGrid);
    // Sets term_ and the fee shown for the term selected at the start; it reads terms_, so the
    // buttons must be wrapped before.
    chooseTerm();
    showGrid();
}

// What was chosen stays so for as long as it can be offered.
void IwantRentDlg::showGrid() {
    // canBeOffered() counts in seconds, the clock in milliseconds.
    const std::int64_t now = Client::of<TimeSource>().wallMilliseconds() / 1000;
    GoodsList::Items items = GoodsList::instance().storageList();
    std::erase_if(items, [now](const GoodsList::Item& item) { return !canBeOffered(*item, now); });
    // Items that can't be offered leave empty cells: with 6 open cells and 6 items, 2 of them
    // unfit, 4 items, 2 empty and 6 locked cells are shown.
    grid_->refresh(storeCells(items));
    // Compared by onlyID, so the choice survives a list with new objects. Once the item is lent,
    // the choice is dropped.
    const auto chosen = std::ranges::find_if(items, [this](const GoodsList::Item& item) {
        return chosen_ && item->onlyID == chosen_->onlyID && item->rentStatus != 1;
    });
    setChosen(chosen == items.end() ? nullptr : *chosen);
}

void IwantRentDlg::setChosen(const GoodsList::Item& item) {
    chosen_ = item;
    chosenSlot_->show(item.get());
}

void IwantRentDlg::choose(const WarehouseCell& cell) {
    // A lent, empty or locked cell clears the earlier choice and opens no tip.
    setChosen(cell.isLent() ? nullptr : cell.item);
    if (chosen_) showWarehouseTip(*this, *chosen_);
}

void IwantRentDlg::chooseTerm() {
    // The button's position is the index into RentTerm::all, so the names given to wrap() must
    // keep that order.
    term_ = RentTerm::all.at(static_cast<std::size_t>(terms_.chosen()));
    setNumber("txt_storageFee", term_.fee);
}

void IwantRentDlg::offer() {
    TextTip& tip = TextTip::instance();
    const int price = typedNumber(price_->text());
    // The field lets several dots through, so its text may still be no number. A price of 0 is
    // accepted. The first check that fails gives its tip and ends the attempt.
    if (std::isnan(toReal(price_->text())) || price < 0) return tip.showByLang("rent_price");
    if (!chosen_) return tip.showByLang("select_goods");
    if (myContribution() < term_.fee) return tip.showByLang("union_storage_rent_no");
    UnionStorage::instance().offer(chosen_->onlyID, term_, price);
}

}  // namespace solvane
