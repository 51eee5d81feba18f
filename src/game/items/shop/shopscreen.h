// The shop: five tabs of goods in a row, the player's ant to try them on, and the cart. Leaves by "complete".
#pragma once
#include <optional>

#include "game/battle/character.h"
#include "game/data/smelting.h"
#include "game/items/controls.h"
#include "game/ui/uiexportscreen.h"
#include "platform/kit/dropdown.h"

namespace solvane {

class ShopScreen : public UIExportScreen {
  public:
    void dispose() override;

  private:
    void initialize() override;
    void build();
    void addCharacter();
    void addList();
    void addPicker();

    void changeTab(bool moved);
    void changeFilter(bool moved);
    void showGoods();
    void fadeInGoods();
    void tryOn(const Ref<ShopData>& entry);
    void flyIntoCart(const Ref<ShopData>& entry, const Rect& from);
    void openCart();
    void askToLeave();

    void beginGuide();
    void lockForGuide(bool locked);
    void guideToExit();

    Choice tabs_, filter_;
    PlacedList* list_ = nullptr;
    Ref<DropDown> picker_;
    Ref<Character> character_;
    std::optional<ItemKind> triedOn_;  // last
};

}  // namespace solvane
