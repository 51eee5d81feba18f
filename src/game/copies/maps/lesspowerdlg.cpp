/*
 * Offers an energy potion to drink or to buy when a stage costs more energy than the player has.
 * The constructor looks into the bag and lets offer set the text and the one action button. After
 * drinking, closeWhenEnough compares the energy with energyOfAStage and either closes and calls
 * refilled_, or leaves the dialog open for another try.
 */
#include "game/copies/maps/lesspowerdlg.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "game/items/items.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/loop.h"

namespace solvane {

namespace {
constexpr std::string_view dialogName = "lessPowerDlg";
constexpr int potions = 42, potionOnOffer = 1021;
constexpr double pause = 0.5;  // s: to look after a potion, and to shrink
}  // namespace

void LessPowerDlg::show(Callback<> refilled) {
    // The dialog is found by the name its constructor sets. If one is already open, the new
    // callback is dropped.
    if (!Display::game().stage().find(dialogName)) make<LessPowerDlg>(std::move(refilled))->open();
}

LessPowerDlg::LessPowerDlg(Callback<> refilled)
    : PopUp(dialogName, {.inSeconds = 0.7, .outSeconds = pause, .pivot = {387, 241}}), refilled_(std::move(refilled)) {
    name = dialogName;
    addPicture("bg3");
    addPicture("lessPowerTitle", "title");
    addPicture("lessPowerPotion", "potion");
    text_ = addText("txt", 600, 100, "", 30);
    text_->setBold(true);
    addButton("leave1", "leave2", "cancel", this, &PopUp::close);
    offer(std::ranges::any_of(GoodsList::instance().getPropsData(),
                              [](const auto& item) { return item->typeID == potions; }));
    GoodsActions::updatePlayerEnergy();
}

void LessPowerDlg::offer(bool hasPotion) {
    text_->setText(LangManager::t(hasPotion ? "lessPowerUse" : "lessPowerBuy"));
    // Both variants share action_, so the old button has to go before the new one takes its place.
    if (action_) action_->dispose();
    action_ = hasPotion ? addButton("drink1", "drink2", "buy", this, &LessPowerDlg::drink)
                        : addButton("buy0", "buy1", "buy", this, &LessPowerDlg::buy);
}

void LessPowerDlg::drink() {
    if (const GoodsActions::Item potion = GoodsActions::energyPotion()) {
        auto drunk = [this] {
            action_->setTouchable(false);  // a second tap would drink another
            after(pause, this, &LessPowerDlg::closeWhenEnough);
        };
        GoodsActions::instance().useProp(potion, {this, drunk});
    } else {
        // The bag may have run out of potions since the constructor looked, and the offer then
        // turns to buying.
        TextTip::instance().showByLang("bbTip");
        offer(false);
    }
    after(pause, this, &LessPowerDlg::closeWhenEnough);
}

void LessPowerDlg::buy() {
    ShopManager::instance().showBuyDlgByTypeID(potions, potionOnOffer);
    close();
}

void LessPowerDlg::closeWhenEnough() {
    // A check that is still pending when the dialog closes must not call refilled_ again.
    if (closing()) return;
    if (selfData().energy < energyOfAStage) return action_->setTouchable(true);
    close();
    refilled_();
}

void LessPowerDlg::leaving() {
    Navigator& navigator = Navigator::instance();
    if (navigator.activeId() != "ZHUNHUANGWORLD" && navigator.activeId() != "LEIENTWORLD") return;
    // The wait belongs to the active screen because the dialog itself is going away, and it lasts
    // as long as the dialog takes to shrink.
    after(pause, navigator.activeScreen(), [&navigator] { navigator.show("TEAMLIST"); });
}

}  // namespace solvane
