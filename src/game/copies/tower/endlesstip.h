// The panel after a won floor of the tower: on, or back? It answers no by itself after ten seconds, and ends with
// either answer. Lies in the middle of the stage.
#pragma once
#include "game/ui/views.h"

namespace solvane {

class ShopData;

class EndlessTip : public UIExportSprite {
  public:
    static constexpr const char* atlas = "BT/endlessTip";

    EndlessTip(Callback<> yes, Callback<> no);
    void showShopData(const ShopData& gift);
    void setCurrentLevel(int floor);
    void setGiftLevel(int floorsToGo);  // 0: this floor's

  private:
    void tick();
    void answer(Callback<> given);

    Callback<> no_;
    int seconds_ = 10;
};

}  // namespace solvane
