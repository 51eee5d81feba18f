/*
 * Shows the cart and its totals, and redraws when ShopManager reports a change; the buttons
 * therefore only ask for a change and leave the display to refresh().
 */
#include "game/items/shop/shoppingcartdlg.h"

#include "game/items/shop/shopmanager.h"
#include "game/items/shop/shoprows.h"

namespace solvane {

ShoppingCartDlg::ShoppingCartDlg() {
    name = "cartDlg";
    LayoutUitl("shop").buildLayout("ShoppingCart", content());
    setDisplayObjectInMiddle();
    list_ = PlacedList::at<ShopCartItemRender>("list_rect", content(), ListLayout::tiledRows(10, 10), "txt_empty");
    onTap("btnS_exit", this, &ShoppingCartDlg::close);
    onTap("btnS_clear_cart", this, [] { ShopManager::instance().clearShoppingCart(); });
    onTap("btnS_cart_buy", this, &ShoppingCartDlg::buyAll);
    ShopManager::instance().signal.add(this, &ShoppingCartDlg::refresh);
    // The signal tells of later changes only, so what is already in the cart has to be drawn once
    // here.
    refresh();
}

void ShoppingCartDlg::refresh() {
    const ShopManager& shop = ShopManager::instance();
    list_->refresh(shop.shopCartArr());
    setText("txt_num", std::to_string(list_->size()));
    setText("txt_price0", std::to_string(shop.calculateTotalPrice(Currency::paidCoin)));
    setText("txt_price1", std::to_string(shop.calculateTotalPrice(Currency::gold)));
}

void ShoppingCartDlg::buyAll() {
    // After a purchase the cart has already dropped the bought entries when this runs. A refusal
    // keeps the dialog open with the cart as it was, and an empty cart brings no call at all.
    ShopManager::instance().buyCart({this, [this](bool bought) {
                                         if (bought) close();
                                     }});
}

void ShoppingCartDlg::close() {
    // Touch goes off first, so that no further tap reaches the buttons or rows once closing has
    // begun.
    content().setTouchable(false);
    deactive();
}

}  // namespace solvane
