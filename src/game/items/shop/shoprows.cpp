/*
 * Draws the shop's tiles, the rows of its cart and the lines of its picker. Tiles and cart rows
 * build their layout once in initialize() and fill it through showEntry() whenever commitData()
 * runs. A row can be given other goods later, so its tap handlers ask for entry() at the moment of
 * the tap instead of keeping one. Purchases and cart removals go to ShopManager, while a tile
 * leaves the way into the cart to the callback it was given.
 */
#include "game/items/shop/shoprows.h"

#include "game/data/forging.h"
#include "game/items/shop/shopmanager.h"
#include "game/items/tips/goodsviews.h"
#include "game/shell/lang.h"
#include "game/ui/buttons.h"

namespace solvane {

// ---- ShopRow

void ShopRow::build(std::string_view layoutName, std::string_view ground) {
    setBackground(ground, ground);
    buildLayoutByName("shop", layoutName);
}

void ShopRow::showEntry(std::string_view picturePlace, std::string_view validity, int currency, bool compare) {
    const Ref<ShopData> goods = entry();
    name = "goods" + std::to_string(goods->typeID) + "_" + std::to_string(goods->frameID);
    setText("txt_name", goods->name);
    // One of the two coin pictures shows at a time; whatever is not gold gets the second.
    showPart("coint_type0", currency == Currency::gold);
    showPart("coint_type1", currency != Currency::gold);
    setText("txt_coin", priceText(*goods, currency));
    setText(validity, goods->isEquipment ? std::to_string(goods->validperiod()) + LangManager::t("shopDays")
                                         : LangManager::t("shopForever"));
    // A redraw makes a new picture, so the old one must go first or they would pile up in the row.
    if (icon_) icon_->dispose();
    Node* place = part(picturePlace);
    if (!place) return;
    auto icon = make<GoodsDetailView>(boxOf(place), goods, compare);
    icon->addEvent();
    content().insertBelow(icon.get(), place);
    icon_ = icon;
}

// ---- ShopItemRenderer

void ShopItemRenderer::initialize() {
    build("ShopItemRender", "item_bg");
    onTap("btnS_buy", this, [this] {
        if (entry()) ShopManager::instance().showBuyDlgByData(entry());
    });
    onTap("btnS_intocart", this, [this] {
        const Node* place = part("goods_bg");
        // The box is taken in stage coordinates, because the picture that flies off from it is
        // placed outside this row.
        if (place && entry()) intoCart_(entry(), place->bounds(stage()));
    });
}

void ShopItemRenderer::commitData() {
    constexpr int stars = 3;
    if (!entry()) return;
    showEntry("goods_bg", "txt_num", ShopManager::instance().buyType, true);
    // Quality 2 shows star0 and star1 and hides star2; a quality above 3 shows no more than the
    // three. Hiding matters too, as the row may have shown better goods before.
    for (int i = 0; i < stars; ++i) showPart("star" + std::to_string(i), i < entry()->quality);
    const bool inGuide = ShopManager::instance().inGuide;
    // In the guide just the strength stone can be bought, and nothing goes into the cart. The flag
    // is read only here, so the rows must be redrawn whenever it changes.
    setGrey(part("btnS_buy"), inGuide && ItemKind{entry()->typeID, entry()->frameID} != Forging::strengthStone);
    setGrey(part("btnS_intocart"), inGuide);
}

// ---- ShopCartItemRender

void ShopCartItemRender::initialize() {
    build("ShopCartItem", "cart_item_bg");
    onTap("btn_close", this, [this] {
        // The local Ref keeps the entry alive while deleteItem() erases it from the cart and the
        // list is refreshed.
        if (const Ref<ShopData> goods = entry()) ShopManager::instance().deleteItem(*goods);
    });
}

void ShopCartItemRender::commitData() {
    const Ref<ShopData> goods = entry();
    if (!goods) return;
    showEntry("goods_rect", "txt_day", goods->buyTypeInCar, false);
    // Amount counts the pieces beyond the first: 0 shows nothing, 2 shows "X3".
    setText("txt_num", goods->amount > 0 ? "X" + std::to_string(goods->amount + 1) : "");
}

// ---- PickerListItemRender

void PickerListItemRender::initialize() {
    constexpr double inset = 22;
    setBackground("btnS_pickerListItem1", "btnS_pickerListItem2");
    // The label takes its size from the ground, which therefore has to be set first; it is 44
    // narrower, 22 on each side.
    label_ = add(make<TextBox>(bg->width() - 2 * inset, bg->height(), "", 22, 0x442405));
    label_->setX(inset);
    label_->setBold(true);
    label_->setAlign(HAlign::left);
    label_->setFit(TextBox::Fit::shrink);
}

void PickerListItemRender::pressChanged() {
    // A chosen line stays lit after the finger has left it.
    if (bg) bg->setTexture(isSelected() || touchId() >= 0 ? bgFocusTexture : bgNormalTexture);
}

}  // namespace solvane
