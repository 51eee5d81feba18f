// How skills, props and weapons for the next fight are shown: in a room's row, in the places of the loadout dialog and
// in its list.
#pragma once
#include "game/data/goodslist.h"
#include "game/ui/rows.h"
#include "game/ui/views.h"

namespace solvane {

// A skill, a prop or a weapon, or a place without any.
struct LoadoutItem {
    // A VIP opens a `lock`; nothing opens a place that is `closed`.
    enum Kind { add, lock, closed, fightGoods, weapon } kind = add;
    int id = 0;  // of the skill or prop
    Ref<GoodsData> goods;
    static LoadoutItem of(int fightGoods) { return {LoadoutItem::fightGoods, fightGoods, nullptr}; }
    static LoadoutItem of(const Ref<GoodsData>& weapon) { return {LoadoutItem::weapon, 0, weapon}; }
    friend bool operator==(const LoadoutItem&, const LoadoutItem&) = default;
};

// In the row of a room.
class BtRoomPropItemListRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;

  private:
    Ref<Node> picture_;
};

// A row of what can be added.
class BtSkillDlgItemRender : public LayoutListItemRender {
  protected:
    void initialize() override;
    void commitData() override;

  private:
    Ref<Node> picture_;
};

// One of the eight places. A tap is raised on it.
class BtSelectItem : public UIExportSprite {
  public:
    BtSelectItem();
    const LoadoutItem& item() const { return item_; }
    bool isEmpty() const { return item_.kind == LoadoutItem::add; }  // and open
    void setItem(const LoadoutItem& item);

  private:
    LoadoutItem item_;
    Ref<Node> picture_;
};

}  // namespace solvane
