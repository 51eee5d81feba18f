/*
 * Opens action buttons beside a picked tile and passes the choice on to GoodsActions. It keeps
 * just the item's onlyID and looks the item up anew whenever it is needed, so a change in the bag
 * can't leave it acting on old data. check() offers the same actions again in a larger tip. While
 * insists_ is set, touches elsewhere don't close the popup, and wearPressed tells the owner when
 * the wearing is done.
 */
#include "game/items/backpack/bagpopup.h"

#include "game/items/backpack/goodsactions.h"
#include "game/items/controls.h"
#include "game/items/tips/itemtip.h"
#include "game/shell/missionreport.h"
#include "game/ui/guidehooks.h"
#include "game/ui/layoututil.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

// What a mission leads the player to wear can't be had again: a slip of the finger beside "wear" must not sell it.
bool isAskedFor(const GoodsData& item) {
    const std::optional<GuideGoal> goal = HallGuide::instance().getUnCompleteSubMissions();
    // Type and frame must both match exactly; a 0 doesn't stand for "any" here, unlike in the
    // backpack's own test.
    return goal && goal->actioncode == MissionReport::itemWorn && goal->pcate == item.typeID &&
           goal->pframe == item.frameID;
}

bool canSell(const GoodsData& item) { return GoodsActions::isSaleable(item) && !isAskedFor(item); }

}  // namespace

BagPopup::BagPopup() : Parts(make<Group>()) {
    name = "bagPopup";
    setVisible(false);
    LayoutUitl("backpack").buildLayout("bagPopup", *add(&content()));
    onAction("btnCheck", &BagPopup::check);
    onAction("btnSell", &BagPopup::sell);
    onAction("btnWear", &BagPopup::wear);
    onTap("btnRenew", this, &BagPopup::renew);  // stays, to show which item the question is about
    onAction("btnUse", &BagPopup::use);
    Display::game().touchBegan.add(this, [this](const Touch& touch) {
        if (!insists_ && !touch.isOn(*this)) setVisible(false);
    });
    GoodsList::instance().changed.add(this, &BagPopup::followItem);
}

// Once that is sold or worn, what lies beside the buttons is another one. Once it is renewed, they are the wrong ones.
void BagPopup::followItem() {
    const GoodsList::Item goods = item();
    const Node* renew = part("btnRenew");
    // A visible renew button shows that the item was expired when the popup opened; if it no
    // longer is, it has been renewed since.
    const bool isRenewed = goods && !goods->isExpired() && renew && renew->visible();
    if (!visible() || (goods && !isRenewed)) return;
    setVisible(false);
    if (insists_) wearPressed.dispatch();  // it was, before
}

void BagPopup::onAction(std::string_view button, void (BagPopup::*action)()) {
    // Hidden before the action runs: followItem() ignores a hidden popup, so the change that
    // wear() brings about doesn't send wearPressed a second time.
    onTap(button, this, [this, action] {
        setVisible(false);
        (this->*action)();
    });
}

void BagPopup::show(const GoodsList::Item& goods, Point at) {
    // Set first, because insistOnWearing() below finds the item through it to decide about the
    // sell button.
    onlyID_ = goods->onlyID;
    showPart("btnUse", !goods->isEquipment);
    showPart("btnWear", goods->isEquipment && !goods->isExpired());
    showPart("btnRenew", goods->isEquipment && goods->isExpired());
    setGrey(part("btnUse"), !GoodsActions::isUsable(*goods));
    insistOnWearing(false);

    setPosition(at.x, at.y);
    jump();
    setVisible(true);
    Display::forgetTap();  // its buttons may come to lie under the finger
    setAlpha(0);
    // Picking another tile within 0.6 s would otherwise leave two fades at work.
    tweens().removeAll(this);
    tween(this, 0.6, ease::out).to(Prop::alpha, 1);
}

void BagPopup::insistOnWearing(bool insists) {
    insists_ = insists;
    const GoodsList::Item goods = item();
    setGrey(part("btnCheck"), insists);
    setGrey(part("btnSell"), insists || !goods || !canSell(*goods));
}

GoodsList::Item BagPopup::item() const {
    const GoodsList::Item goods = itemInBag(onlyID_);
    // Place 1 means worn, so an item that has just been put on counts as gone from here.
    return goods && goods->place != 1 ? goods : nullptr;
}

void BagPopup::check() {
    const GoodsList::Item goods = item();
    if (!goods) return;
    // An action that isn't possible becomes an empty callback: the sell button is still handed to
    // the tip, but with nothing to call.
    auto when = [this](bool possible, void (BagPopup::*action)()) {
        return possible ? Callback<>(this, action) : Callback<>();
    };
    std::vector<TipButton> buttons{TipButton::sell(when(canSell(*goods), &BagPopup::sell))};
    if (!goods->isEquipment) {
        buttons.push_back(TipButton::use(when(GoodsActions::isUsable(*goods), &BagPopup::use)));
    } else if (goods->isExpired()) {
        buttons.push_back(TipButton::renew({this, &BagPopup::renew}));
    } else {
        buttons.push_back(TipButton::wear({this, &BagPopup::wear}));
    }
    showItemTip(*this, *goods, buttons, TipEntry::growing);
}

void BagPopup::sell() { GoodsActions::instance().sale(item()); }
void BagPopup::renew() { GoodsActions::instance().renew(item()); }
void BagPopup::use() { GoodsActions::instance().useProp(item()); }

void BagPopup::wear() {
    GoodsActions::instance().takeOn(item());
    wearPressed.dispatch();
}

}  // namespace solvane
