// The rows of the shop's lists.
#pragma once
#include "game/data/shopdata.h"
#include "game/ui/rows.h"

namespace solvane {

// What tile and cart row both show of their Ref<ShopData>: name, picture, price and validity.
class ShopRow : public LayoutListItemRender {
  protected:
    Ref<ShopData> entry() const { return data().as<Ref<ShopData>>(); }
    void build(std::string_view layoutName, std::string_view ground);
    void showEntry(std::string_view picturePlace, std::string_view validity, int currency, bool compare);

  private:
    Ref<Node> icon_;
};

// A tile of the shop, with the price in the currency of its filter.
class ShopItemRenderer : public ShopRow {
  public:
    // `intoCart` gets the entry and the box of its picture on the stage.
    using IntoCart = Callback<const Ref<ShopData>&, const Rect&>;
    explicit ShopItemRenderer(IntoCart intoCart) : intoCart_(std::move(intoCart)) {}

  private:
    void initialize() override;
    void commitData() override;

    IntoCart intoCart_;
};

class ShopCartItemRender : public ShopRow {
    void initialize() override;
    void commitData() override;
};

// A line of the picker; its data is its text.
class PickerListItemRender : public ListItemRenderer {
    void initialize() override;
    void commitData() override { label_->setText(data().as<std::string>()); }
    void selectDraw() override { pressChanged(); }
    void pressChanged() override;

    TextBox* label_ = nullptr;
};

}  // namespace solvane
