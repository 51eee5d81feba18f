/*
 * Lets the player set a number of pieces of one entry and hands the order to ShopManager. The
 * currency is settled once, on construction; after that setAmount() is the one place that changes
 * the count, so count, price and plus and minus buttons stay in step. A held button arms a timer,
 * the timer sets a direction, and repeat() acts on it frame by frame. The verdict comes back to
 * buyCallBack(), which closes the dialog after a purchase and leaves it open after a refusal.
 */
#include "game/items/shop/shopbuydlg.h"

#include <algorithm>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/items/controls.h"
#include "game/items/tips/goodsviews.h"
#include "game/ui/guidehooks.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {

constexpr int mostPieces = 999;

// Contribution where it is asked for; else the currency of the shop's filter or, without an offer there, the other.
int currencyFor(const ShopData& entry) {
    const int chosen = ShopManager::instance().buyType;
    for (int currency : {Currency::contribution, chosen, Currency::paidCoin, Currency::gold}) {
        if (offerOf(entry, currency)) return currency;
    }
    // Without any offer the filter's currency still picks the icon, while the price stays blank
    // and the buy button grey.
    return chosen;
}

}  // namespace

ShopBuyDlg::ShopBuyDlg(const Ref<ShopData>& entry) : order_{entry, currencyFor(*entry)} {
    name = "buyDlg";
    LayoutUitl("buyDlg").buildLayout("BuyDlg", content());
    setDisplayObjectInMiddle();
    setText("txt_name", entry->name);
    content().add(make<GoodsDetailView>(boxOf(part("goodsbox")), entry));
    showMissingLevel();
    if (const Node* place = part("icon_pos")) {
        SmallCodeTools::setDisplayObjectInSame(*place, *content().add(make<Picture>(currencyIcon(order_.currency))));
    }
    addStepper("preBtn", -1);
    addStepper("nextBtn", 1);
    onFrame().add(this, &ShopBuyDlg::repeat);
    setAmount(1);
    setGrey(part("btnS_Buy"), !offerOf(*entry, order_.currency));
    onTap("btnS_Buy", this, &ShopBuyDlg::buy);
    onTap("btnS_Close", this, &ShopBuyDlg::close);

    if (!ShopManager::instance().inGuide) return;
    setGrey(part("btnS_Close"));
    setGrey(part("nextBtn"));
    const auto guideToBuying = [this] {
        if (Node* button = part("btnS_Buy")) HallGuide::instance().guide(*button);
    };
    on(Event::added).add(this, guideToBuying);
    AccountData::instance().updateSignal.add(this, [this, guideToBuying] {
        if (canPay(order_)) guideToBuying();  // he may have topped up
    });
}

// Below the picture.
void ShopBuyDlg::showMissingLevel() {
    constexpr double height = 26;
    const Rect picture = boxOf(part("goodsbox"));
    auto* text = content().add(make<TextBox>(picture.width, height, missingLevel(*order_.entry), 18, 0xB71B01));
    text->setBold(true);
    text->setFit(TextBox::Fit::shrink);
    text->setPosition(picture.x, picture.bottom() - height / 2);
    text->setTouchable(false);
}

// ---- how many

void ShopBuyDlg::addStepper(std::string_view partName, int step) {
    Node* button = part(partName);
    if (!button) return;
    button->on(Event::tap).add(this, [this, step] { setAmount(order_.count + step); });
    button->onTouch().add(this, [this, button, step](TouchEvent& event) {
        if (event.find(*button, TouchPhase::began)) hold(step);
        if (event.find(*button, TouchPhase::ended)) letGo(step);
    });
}

void ShopBuyDlg::hold(int step) {
    // A touch that ends sooner leaves heldStep_ at 0, so a quick tap counts through its tap
    // handler alone.
    constexpr int patience = 100;  // ms
    holding_.start(patience, 1, this, [this, step] { heldStep_ = step; });
}

// Minus leaves the pace as it is: who corrects a large number goes on as fast.
void ShopBuyDlg::letGo(int step) {
    holding_.stop();
    heldStep_ = 0;
    if (step < 0) return;
    heldFrames_ = 0;
    interval_ = slowest;
}

// Begins with a step on every 4th frame, 12 steps in the first 50 frames. After 50, 100 and 150
// held frames the interval falls to 3, 2 and 1; it must not reach 0, because it is a divisor here.
void ShopBuyDlg::repeat() {
    constexpr int framesOfAPace = 50;
    if (heldStep_ == 0) return;
    ++heldFrames_;
    if (heldFrames_ % interval_ == 0) setAmount(order_.count + heldStep_);
    if (heldFrames_ % framesOfAPace == 0) interval_ = std::max(1, interval_ - 1);
}

void ShopBuyDlg::setAmount(int amount) {
    // Callers may overshoot: 999 + 1 stays 999 and 1 - 1 stays 1.
    order_.count = std::clamp(amount, 1, mostPieces);
    const std::optional<Offer> offer = offerOf(*order_.entry, order_.currency);
    setText("amount", std::to_string(order_.count));
    setText("txt_price0", offer ? std::to_string(std::int64_t{offer->price} * order_.count) : "");
    showPart("preBtn", order_.count > 1);
    showPart("nextBtn", order_.count < mostPieces);
}

// ---- buying

void ShopBuyDlg::buy() { ShopManager::instance().buy(order_, {this, &ShopBuyDlg::buyCallBack}); }

// buySignal has to go out before close(), which disposes of the dialog that owns it.
void ShopBuyDlg::buyCallBack(bool bought) {
    if (bought) {
        buySignal.dispatch();
        return close();
    }
    Node* exit = part("btnS_Close");
    if (!exit || !ShopManager::instance().inGuide) return;
    setGrey(exit, false);  // a guided player may give up now, and is shown how if he can't pay
    if (!canPay(order_)) HallGuide::instance().guide(*exit);
}

// Nothing after dispose() uses the dialog's own members; listeners of the manager's signal hear of
// the closing when it is done.
void ShopBuyDlg::close() {
    dispose();
    ShopManager::instance().closeSignal.dispatch();
}

}  // namespace solvane
