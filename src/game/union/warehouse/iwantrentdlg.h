// Putting a piece of equipment from the own store up for rent: which, for how long, at what price.
#pragma once
#include "game/items/controls.h"
#include "game/union/common/unioncoredlg.h"
#include "game/union/warehouse/cells.h"

namespace solvane {

class IwantRentDlg : public UnionCoreDlg {
  public:
    IwantRentDlg() : UnionCoreDlg("warehouse", "IwantRentLayout", Entry::atOnce) {}

    // At this moment, in seconds since 1970.
    static bool canBeOffered(const GoodsData& item, std::int64_t now);

  private:
    void loadAssetDone() override;
    void onclose() override { deActiveDone(); }
    void showGrid();
    void setChosen(const GoodsList::Item& item);
    void choose(const WarehouseCell& cell);
    void chooseTerm();
    void offer();

    GoodsList::Item chosen_;  // or none
    RentTerm term_;
    Choice terms_;
    PlacedList* grid_ = nullptr;
    GoodsSlot* chosenSlot_ = nullptr;
    TextInput* price_ = nullptr;
};

}  // namespace solvane
