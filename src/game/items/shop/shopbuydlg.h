// Buying one catalogue entry, wherever in the game: how many, and for what. ShopManager opens it.
#pragma once
#include "game/items/shop/shopmanager.h"
#include "game/ui/basedlg.h"
#include "platform/loop.h"

namespace solvane {

class ShopBuyDlg : public BaseDlg {
  public:
    explicit ShopBuyDlg(const Ref<ShopData>& entry);
    Signal<> buySignal;  // after its purchase, before it closes

  private:
    void showMissingLevel();
    void addStepper(std::string_view partName, int step);
    void hold(int step);
    void letGo(int step);
    void repeat();
    void setAmount(int amount);
    void buy();
    void buyCallBack(bool bought);
    void close();

    Order order_;
    // A held plus or minus repeats, ever faster.
    static constexpr int slowest = 4;
    Timer holding_;
    int heldStep_ = 0, heldFrames_ = 0, interval_ = slowest;
};

}  // namespace solvane
