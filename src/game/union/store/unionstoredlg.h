// The union's store: five tiers of goods, which its level opens one by one, beside an ant that tries them on.
#pragma once
#include "game/items/controls.h"
#include "game/union/common/levelup.h"
#include "game/union/common/unioncoredlg.h"

namespace solvane {

class Character;
class LabelBar;
class PlacedList;

class UnionStoreDlg : public UnionCoreDlg {
  public:
    UnionStoreDlg() : UnionCoreDlg("UnionStore", "UnionStoreLayout") {}
    void dispose() override;

  private:
    void loadAssetDone() override;
    void addAvatar();
    void showTab();
    void showBalances();
    void onRefresh();
    void choose(const UnionShopData& row);
    void buy(const Ref<ShopData>& entry);
    void tryOn(const Ref<ShopData>& entry);

    Choice tabs_;
    PlacedList* list_ = nullptr;
    LabelBar* popUp_ = nullptr;
    Character* avatar_ = nullptr;
    bool buying_ = false;  // its buy dialog is open
    UnionLevelUp levelUp_{GameTable::store};
};

}  // namespace solvane
