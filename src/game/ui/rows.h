// Lists in laid-out views, and the bases of their rows.
#pragma once
#include <vector>

#include "game/ui/layoututil.h"
#include "game/ui/parts.h"
#include "platform/kit/list.h"

namespace solvane {

// A row with a background that shows whether a finger is down on it. A row makes its parts in initialize(), the
// background among them, and shows data() in commitData().
class ListItemRenderer : public ListRow {
  protected:
    // The background gives the row its size, and is its lowest child where it is to be seen.
    Ref<Picture> bg;
    Ref<Texture> bgNormalTexture, bgFocusTexture;  // without and with a finger
    void setBackground(std::string_view normal, std::string_view touched);

    Point naturalSize() const override { return bg ? Point{bg->width(), bg->height()} : Point{}; }
    void pressChanged() override {
        if (bg) bg->setTexture(touchId() < 0 ? bgNormalTexture : bgFocusTexture);
    }
};

// A row whose look is a layout.
class LayoutListItemRender : public ListItemRenderer, public Parts {
  public:
    LayoutListItemRender();
    // A gray row takes no touches.
    bool isGray() const { return gray_; }
    void setGray(bool gray);

  protected:
    // From the shared assets. Without a background of its own the row is as large as its layout.
    void buildLayoutByName(std::string_view data, std::string_view layout);
    Point naturalSize() const override { return bg ? ListItemRenderer::naturalSize() : size_; }

  private:
    Point size_;
    bool gray_ = false;
};

// Puts a list in the place of a part, at its depth and under its name.
void placeList(List& list, Node* place, const ListLayout& layout);

// A list for which a layout has left a place. A bar beside it tells that there is more.
class PlacedList : public List {
  public:
    // In the place of a part of `view`, under its name. `nothing` names the text that is seen while there are no rows,
    // from the first show() on. The rows are made with `forRows`.
    template <class Row, class... A>
    static PlacedList* at(std::string_view place, Group& view, const ListLayout& layout,
                          std::string_view nothing = "txt_nothing", A... forRows) {
        PlacedList* list = view.add(make<PlacedList>());
        list->setRowMaker([forRows...] { return Ref<ListRow>(make<Row>(forRows...)); });
        list->settle(view, place, layout, nothing);
        return list;
    }

    template <class Item>
    void show(const std::vector<Item>& items) {
        setData(items);
        if (nothing_) nothing_->setVisible(items.empty());
    }
    // The same where the list stands.
    template <class Item>
    void refresh(const std::vector<Item>& items) {
        refill(items);
        if (nothing_) nothing_->setVisible(items.empty());
    }
    // Words in the list itself while there are no rows, for one whose layout has none.
    void setNothing(std::string_view words);
    // Calls back with the entry of a row that is tapped. No row stays selected, so the same can be tapped again.
    template <class Item, class Dialog>
    void onPick(Dialog* dialog, void (Dialog::*picked)(const Item&)) {
        on(Event::change).add(dialog, [this, dialog, picked] {
            const RowData row = selectedItem();
            setSelectedIndex(-1);
            if (const Item* entry = row.get<Item>()) (dialog->*picked)(*entry);
        });
    }

  private:
    void settle(const Group& view, std::string_view place, const ListLayout& layout, std::string_view nothing);
    Ref<Node> nothing_;
};

}  // namespace solvane
