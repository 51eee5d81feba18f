/*
 * Runs the shop screen: tab, picker and filter together decide the goods, and showGoods() reads
 * all three to refill the list. The chosen currency is shared through ShopManager, where tiles and
 * the buy dialog find it. A piece put in the cart first flies across the screen and is added when
 * it lands. For a newcomer the guide locks most controls until a purchase, or a buy dialog closed
 * without one, sends him to the exit. ShopManager outlives the screen, so dispose() resets what
 * was changed there.
 */
#include "game/items/shop/shopscreen.h"

#include "game/battle/figures.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/recharge.h"
#include "game/items/shop/shelves.h"
#include "game/items/shop/shopmanager.h"
#include "game/items/shop/shoppingcartdlg.h"
#include "game/items/shop/shoprows.h"
#include "game/items/tips/goodsviews.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/buttons.h"
#include "game/ui/dimming.h"
#include "game/ui/guidehooks.h"
#include "game/ui/soundmanager.h"
#include "game/ui/vipbadges.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {
constexpr int paidFilter = 0;

}  // namespace

void ShopScreen::initialize() {
    SoundManager::instance().keepBgSound();
    // build() waits for the files, so list, picker and character are still null until then.
    files_.loadForScreen({.atlases = {"shop/shop"}}, {this, &ShopScreen::build});
}

void ShopScreen::build() {
    ShopManager& shop = ShopManager::instance();
    shop.buyType = Currency::paidCoin;
    ShopDataList::instance().shopType = 0;
    LayoutUitl("shop").buildLayout("ShopScreen", content());
    followBalances(*this, "txt_coins", "txt_kestu");
    // Tabs, filter and picker must stand before addList(), which ends in showGoods() and reads
    // them all.
    tabs_.wrap(*this, "tab", {this, &ShopScreen::changeTab});
    filter_.wrap(*this, "coin_type", {this, &ShopScreen::changeFilter});
    addCharacter();
    addPicker();
    addList();
    onTap("btnS_close", this, &ShopScreen::askToLeave);
    onTap("btnS_recharge", this, [] { openRecharge(); });
    onTap("btnS_shopcart", this, &ShopScreen::openCart);
    setGrey(part("btnS_shopcart"), shop.shopCartArr().empty());
    tellWhenGray(part("btnS_shopcart"), [] { return LangManager::t("shop_cart_empty"); });
    shop.signal.add(this, [this](int entries) { setGrey(part("btnS_shopcart"), entries == 0); });
    stepAsideForDialogs(content(), {"title"});
    // The mark is overwritten as it is read, so the guide starts once per request. It comes last
    // because it locks controls built above.
    if (std::exchange(_guideOptionsData().pos, "mission") == "shop") beginGuide();
}

void ShopScreen::addCharacter() {
    setText("txt_level", "LV" + std::to_string(selfData().level()));
    if (Node* place = part("role_rect")) {
        character_ = getCharcterByData(selfData(), *place);
        character_->setScale(0.6);
        character_->wearWeapon(selfData().getWeapon());
        content().add(character_);
    }
    if (selfData().vipLevel <= 0) return;
    const Rect place = boxOf(part("vip_badge"));
    auto* badge = content().add(make<VipButton>(selfData().vipLevel));
    badge->setScale(0.3);
    badge->setPosition(place.x, place.y);
}

void ShopScreen::addPicker() {
    AssetManager& assets = Assets::sAsset();
    picker_ = make<DropDown>(assets.texture("btnS_pickerButton1"), assets.texture("btnS_pickerButton2"),
                             LangManager::t("shopAll"), [] { return make<PickerListItemRender>(); });
    picker_->name = "picker";
    // The weapons' shelves match the tab with which the screen opens; changeTab() exchanges them
    // later.
    picker_->setEntries(Shelves::names(Shelves::weapons));
    const Rect place = boxOf(part("btnS_pickerButton"));
    picker_->setPosition(place.x, place.y);
    TextBox& label = picker_->label();
    label.setX(22);
    label.setSize(22);
    label.setBold(true);
    label.setAlign(HAlign::left);
    label.setOutline(0x381C0A, 2.5);
    picker_->on(Event::change).add(this, &ShopScreen::fadeInGoods);
    content().add(picker_);
}

void ShopScreen::addList() {
    list_ = PlacedList::at<ShopItemRenderer>("list_rect", content(), ListLayout::row(5, 5), "txt_empty",
                                             ShopItemRenderer::IntoCart(this, &ShopScreen::flyIntoCart));
    list_->setDirections(true, false);
    list_->onPick(this, &ShopScreen::tryOn);
    showGoods();
}

void ShopScreen::dispose() {
    // A repeated call must not reset the shared shop state or empty the cart again.
    if (disposed()) return;
    UIExportScreen::dispose();
    ShopManager& shop = ShopManager::instance();
    if (std::exchange(shop.inGuide, false)) HallGuide::instance().stop();
    shop.buyType = Currency::paidCoin;
    // The cart lasts for one visit, which is why askToLeave() asks first when something is in it.
    shop.clearShoppingCart();
}

// ---- the goods

void ShopScreen::changeTab(bool moved) {
    if (!moved) return;
    // Filter and picker are reset before showGoods() reads them, so a new tab opens with the paid
    // currency and its own shelves.
    filter_.choose(paidFilter);
    picker_->setEntries(Shelves::names(tabs_.chosen()));
    showGoods();
    // The ant is dressed anew only if something was tried on. That also means character_ exists,
    // since tryOn() sets triedOn_ only after checking it.
    if (std::exchange(triedOn_, std::nullopt)) {
        character_->initData(selfData().getPropData());
        character_->wearWeapon(selfData().getWeapon());
    }
    if (!ShopManager::instance().inGuide) return;
    constexpr Rect firstBuyButton{215, 660, 146, 70};
    // In the guide the list has been shut until now. Props is the one tab left open, so arriving
    // here means that its goods are showing and the finger can move to the first buy button.
    list_->setTouchable(true);
    HallGuide::instance().show(firstBuyButton, LangManager::t("guide11"));
}

void ShopScreen::changeFilter(bool moved) {
    if (moved) fadeInGoods();
}

void ShopScreen::showGoods() {
    const int currency = filter_.chosen() == paidFilter ? Currency::paidCoin : Currency::gold;
    // Must be set before the list is filled, because the tiles read it for their prices.
    ShopManager::instance().buyType = currency;
    list_->show(Shelves::goods(tabs_.chosen(), picker_->selectedIndex(), currency));
    list_->redrawRows();  // an entry that keeps its tile has another price now
}

void ShopScreen::fadeInGoods() {
    showGoods();
    list_->setAlpha(0);
    tween(list_, 0.6, ease::out).to(Prop::alpha, 1);
}

// The same piece twice in a row gives the ant its own back.
void ShopScreen::tryOn(const Ref<ShopData>& entry) {
    if (!entry->isWear || !character_) return;
    const ItemKind kind{entry->typeID, entry->frameID};
    // Only the last piece is remembered: A, A puts on A and then the player's own, while A, B, A
    // puts on a piece each time.
    if (triedOn_ != kind) {
        triedOn_ = kind;
        return character_->wearById(kind.typeID, kind.frameID);
    }
    triedOn_.reset();
    const GoodsList::Item own = GoodsList::instance().getGoodsByPosName(GoodsList::slotOf(kind.typeID));
    // Only the slot of this piece is given back; if the player wears nothing there, frame 0 is
    // used.
    character_->wearById(kind.typeID, own ? own->frameID : 0);
}

// ---- the cart

void ShopScreen::flyIntoCart(const Ref<ShopData>& entry, const Rect& from) {
    Node* picture = content().add(make<GoodsDetailView>(Rect{0, 0, from.width, from.height}, entry));
    picture->setTouchable(false);
    picture->setPosition(from.x, from.y);
    // The currency is taken at the tap, so changing the filter during the one-second flight
    // doesn't change what the piece will cost.
    auto arrived = [picture, entry, currency = ShopManager::instance().buyType] {
        picture->dispose();
        ShopManager::instance().intoShoppingCart(*entry, currency);
    };
    tween(picture, 1, ease::inOut).to(Prop::x, 1000).to(Prop::y, 700).to(Prop::scale, 0.3).onComplete(this, arrived);
}

void ShopScreen::openCart() { add(make<ShoppingCartDlg>()); }

void ShopScreen::askToLeave() {
    const Callback<> leave(this, [this] { raise(Event::complete); });
    // An empty cart has nothing to lose, so the screen leaves without a question.
    if (ShopManager::instance().shopCartArr().empty()) return leave();
    Notifier::instance().question(LangManager::t("shop_cart"), {this, &ShopScreen::openCart}, leave);
}

// ---- the finger, for a newcomer's first stone

void ShopScreen::beginGuide() {
    ShopManager& shop = ShopManager::instance();
    // The flag has to be set before lockForGuide(), whose redraw makes the tiles grey their
    // buttons by it.
    shop.inGuide = true;
    lockForGuide(true);
    if (Node* tab = tabs_.button(Shelves::props)) HallGuide::instance().guide(*tab, LangManager::t("guide10"));
    shop.buySignal.addOnce(this, &ShopScreen::guideToExit);
    shop.closeSignal.addOnce(this, [this] {
        // After a purchase buySignal has already ended the guide, so this returns and the other
        // controls stay locked, with the exit open. Without one, guideToExit() clears the flag
        // first, so that unlocking redraws the tiles with their buttons usable.
        if (!ShopManager::instance().inGuide) return;
        guideToExit();
        lockForGuide(false);  // without a purchase
    });
}

void ShopScreen::lockForGuide(bool locked) {
    for (const char* button : {"btnS_close", "btnS_recharge", "coin_type0", "coin_type1"})
        setGrey(part(button), locked);
    // The loop ends at the first index without a button, so it needs no count of tabs.
    for (int tab = 0; Node* button = tabs_.button(tab); ++tab) button->setTouchable(!locked || tab == Shelves::props);
    list_->setTouchable(!locked);
    list_->setDirections(!locked, false);  // the finger stays on the first of the goods
    list_->redrawRows();                   // what else is for sale
    picker_->setTouchable(!locked);
}

void ShopScreen::guideToExit() {
    Node* exit = part("btnS_close");
    // Both signals can lead here, but the flag lets the step run once: a purchase made after the
    // guide has ended doesn't bring the finger back.
    if (!ShopManager::instance().inGuide || !exit) return;
    ShopManager::instance().inGuide = false;
    setGrey(exit, false);
    HallGuide::instance().stop();
    HallGuide::instance().guide(*exit);
}

}  // namespace solvane
