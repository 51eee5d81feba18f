// The lists of a union's dialogs, and the base of their rows.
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
        initOriginRenderItems();
    }
    virtual void show(const Item& shown) = 0;
    Item item() const { return data().template as<Item>(); }

    // Below the layout, and as large as the row: pictures without and with a finger on it.
    void setBackground(std::string_view normal, std::string_view touched) {
        bgNormalTexture = layoutUtil()->assets().texture(normal);
        bgFocusTexture = layoutUtil()->assets().texture(touched);
        bg = make<Picture>(bgNormalTexture);
        addAt(bg, 0);
    }

  private:
    void commitData() final {
        if (const Item* shown = data().template get<Item>()) show(*shown);
    }
};

class UnionList : public List {
  public:
    // In the place of a part of `view`, under its name. `nothing` names the text that is seen while there are no rows,
    // from the first show() on. The rows are made with `forRows`.
    template <class Row, class... A>
    static UnionList* at(const Parts& view, std::string_view place, const ListLayout& layout,
                         std::string_view nothing = "txt_nothing", A... forRows) {
        UnionList* list = view.content().add(make<UnionList>());
        list->setRowMaker([forRows...] { return Ref<ListRow>(make<Row>(forRows...)); });
        list->settle(view, place, layout, nothing);
        return list;
    }

    template <class Item>
    void show(const std::vector<Item>& items) {
        setData(items);
        if (nothing_) nothing_->setVisible(items.empty());
    }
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
    void settle(const Parts& view, std::string_view place, const ListLayout& layout, std::string_view nothing);
    Ref<Node> nothing_;
};

}  // namespace solvane
