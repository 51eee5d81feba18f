// The base of rows in a union's dialogs.
#pragma once
#include "game/ui/rows.h"

namespace solvane {

// Shows entries of one type, by a layout.
template <class Item>
class UnionRow : public LayoutListItemRender {
  protected:
    UnionRow(std::string_view data, std::string_view layout) {
        name = layout;
        buildLayoutByName(data, layout);
    }
    virtual void show(const Item& shown) = 0;
    Item item() const { return data().template as<Item>(); }

  private:
    void commitData() final {
        if (const Item* shown = data().template get<Item>()) show(*shown);
    }
};

}  // namespace solvane
