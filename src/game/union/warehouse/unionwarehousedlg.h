// The rent hall. One page has what the members offer, by kind or by name; the other the player's own offers.
#pragma once
#include "game/items/controls.h"
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class PlacedList;

class UnionWarehouseDlg : public UnionCoreDlg {
  public:
    UnionWarehouseDlg() : UnionCoreDlg("warehouse", "RentGoodsLayout", Entry::atOnce) {}

  private:
    enum Page { rentPage, myRentals };

    void loadAssetDone() override;
    void addKinds();
    void showPage(Page page);
    void showKind(int kind);
    void showOffers();
    void showEntries(const GoodsList::Items& entries);
    void onRentalSignal(int change);
    void showContribution() { setNumber("txt_contribution", myContribution()); }
    void search();
    void choose(const GoodsList::Item& entry);
    void askToRent(const GoodsList::Item& entry);
    void rent(const GoodsData& agreed);

    Page page_ = rentPage;
    int kind_ = 0;
    std::string wanted_;  // what was searched for; "": the page shows the kind
    Choice pages_, kinds_;
    PlacedList* list_ = nullptr;
    TextInput* search_ = nullptr;
};

}  // namespace solvane
