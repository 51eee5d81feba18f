// The bag: what the player owns in three tabs, beside the ant as it is dressed and its abilities. It follows the
// models; what can be done with an item is GoodsActions'.
#pragma once
#include "game/battle/character.h"
#include "game/items/backpack/bagpopup.h"
#include "game/items/backpack/equipedlistframe.h"
#include "game/ui/guidehooks.h"

namespace solvane {

class Backpack : public UIExportSprite, public IGuideProcess {
  public:
    Backpack();
    // Steps: "weaponInfo", "equipInfo", "propInfo" when a tab is shown; "useWeapon", "useProp" when an item is picked.
    void guideProcess(std::string_view step = {}) override;

  private:
    enum Tab { weapons, equipment, props };
    void addCharacter();
    void addList();
    void opened();
    void onCloseHandle() override;
    void goShopping();

    GoodsList::Items itemsOfTab() const;
    void showTab(bool moves);
    void updateData();
    void rest(const ListRow& tile);
    void showPlayer();
    void pick(const GoodsList::Item& item);
    void showEquipList();
    void hideEquipList();

    void beginFirstGuide();
    void guideToWearing(const GoodsData& item);
    void guideToItem(const GuideGoal& goal);

    Choice tabs_;
    PlacedList* list_ = nullptr;
    Ref<BagPopup> popup_ = make<BagPopup>();
    Ref<EquipedListFrame> worn_ = make<EquipedListFrame>();
    Ref<Character> character_;
    Ref<GoodsSlot> weapon_;
    bool inGuide_ = false;  // a newcomer is led to wear a first item
};

}  // namespace solvane
