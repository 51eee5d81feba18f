/*
 * Feeds strengthening stones to one item and shows the experience and levels it gains. A pick
 * fills the slot, refresh() redraws the panel from slot and bag, and strengthen() checks the item
 * and the stock before it sends. The reply goes to answered(), which runs the gauge and ends in a
 * message, after a flash if a level was gained. Two kinds of guidance run alongside: the first
 * strengthening, switched by inGuide, and the forge mission in guideToNextStep().
 */
#include "game/items/forge/strengthpage.h"

#include <algorithm>

#include "game/data/forging.h"
#include "game/data/shopdatalist.h"
#include "game/items/shop/shopmanager.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/buttons.h"
#include "game/ui/guidehooks.h"
#include "game/ui/scrollmark.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

constexpr ItemKind strengthStone = Forging::strengthStone;

int stonesToNextLevel(const GoodsData& item) {
    // Whole stones only: with 10 experience a stone, 65 missing gives 6 and 5 missing gives 0.
    return (item.nextStrengthenExp() - static_cast<int>(item.strengthenExp)) / Forging::expOfAStone;
}

// Of the way to the next level; full at the highest.
double progressOf(const GoodsList::Item& item) {
    if (!item) return 0;
    const int needed = item->nextStrengthenExp();
    // A need of 0 marks the highest level and must not be divided by. Otherwise 30 of 120 fills a
    // quarter.
    return needed == 0 ? 1 : std::min(1.0, item->strengthenExp / static_cast<double>(needed));
}

}  // namespace

StrengthPage::StrengthPage() : ForgePage("forge", "strengthPage"), slot_(addSlot("box1")), yjqhok_(addRadio("yjqhok")) {
    addScrollMark(list());
    slot_->setHint(LangManager::t("putEquiptInBox"));
    yjqhok_->setData(true);
    setText("stoneName", LangManager::t("qhStone"));
    stonePicture_ = content().add(make<GoodsDetailView>(
        boxOf(part("stoneBox")), ShopDataList::instance().getSingleData(strengthStone.typeID, strengthStone.frameID)));
    addHelp("qhhelp");
    onTap("forgeBtn", this, &StrengthPage::strengthen);
    onTap("addStoneBtn", this, &StrengthPage::buyStones);
}

void StrengthPage::open() {
    ForgePage::open();
    if (!inGuide) return;
    // inGuide has to be set before open() to have this effect. The buttons go grey so that the
    // list is what is left to tap; pick() gives back forgeBtn alone.
    for (const char* button : {"helpBtn", "forgeBtn", "addStoneBtn"}) setGrey(part(button));
    HallGuide::instance().guide(list(), LangManager::t("guide12"));
}

bool StrengthPage::lists(const GoodsData& equipment) const {
    return Forging::isForgeable(equipment) && equipment.strengthen == 1;
}

void StrengthPage::pick(const GoodsList::Item& item) {
    if (item->nextStrengthenExp() == 0) return TextTip::instance().showByLang("qhmax");
    slot_->put(item);
    if (Node* button = part("forgeBtn"); button && inGuide) {
        setGrey(button, false);
        HallGuide::instance().stop();  // its words asked for what is done now
        HallGuide::instance().guide(*button);
    }
    guideToNextStep();
}

void StrengthPage::refresh() {
    const GoodsList::Item item = slot_->item();
    // At the highest level the next level is the present one, so both columns show the same
    // values.
    const int next = item ? std::min(item->strengthenNum + 1, Forging::highestLevel) : 0;
    setText("itemName", item ? item->name : "");
    setText("exp",
            item ? std::to_string(item->strengthenExp) + "/" + std::to_string(item->nextStrengthenExp()) : "0/0");
    setGauge(progressOf(item));
    setText("level", levelLine(item));
    setText("nextLevel", std::to_string(next));
    setText("attribute", attributeLine(item));
    setText("nextAttribute", std::to_string(item ? attributeAt(*item, next) : 0));
    setText("stoneTotal", std::to_string(stockOf(strengthStone)));
    stonePicture_->setVisible(stockOf(strengthStone) > 0);
}

void StrengthPage::setGauge(double share) {
    if (auto* gauge = part<Picture>("gauge")) gauge->setShare(share);
}

void StrengthPage::buyStones() {
    // After the purchase the guide is aimed anew, as the stock may now suffice.
    ShopManager::instance().showBuyDlgByTypeID(strengthStone.typeID, strengthStone.frameID,
                                               {this, &StrengthPage::guideToNextStep});
}

void StrengthPage::guideToNextStep() {
    HallGuide& guide = HallGuide::instance();
    const GoodsList::Item item = slot_->item();
    if (!item || guide.getMissionFlag() != MissionKind::forgeMission) return;
    // With 6 stones needed, a stock of 4 points to addStoneBtn and a stock of 6 to forgeBtn.
    const bool lacksStones = stockOf(strengthStone) < stonesToNextLevel(*item);
    guide.announce({lacksStones ? GuideStep{part("addStoneBtn"), 40} : GuideStep{part("forgeBtn"), 50}});
}

// ---- the request

void StrengthPage::strengthen() {
    if (request_.running()) return;
    if (inGuide) HallGuide::instance().stop();
    const GoodsList::Item item = slot_->item();
    if (!item) return TextTip::instance().showByLang("toSelectZB");
    if (item->nextStrengthenExp() == 0) return TextTip::instance().showByLang("qhmax");
    if (stockOf(strengthStone) == 0) {
        return Notifier::instance().question(LangManager::t("toBuyQHStone"), {this, &StrengthPage::buyStones});
    }
    // At least one stone goes out, even when less than a stone's worth is missing and the division
    // gives 0.
    const int count = yjqhok_->data() ? std::max(1, stonesToNextLevel(*item)) : 1;
    // Level and experience are kept from the time of sending, because the item in the bag changes
    // with the reply.
    auto onReply = [this, level = item->strengthenNum, exp = static_cast<int>(item->strengthenExp)](
                       const fromGame::Strengthen& reply) { answered(reply, level, exp); };
    GameServer::instance().strenthen(item->onlyID, offerStones(strengthStone, count),
                                     request_.begin<fromGame::Strengthen>({this, onReply}));
}

void StrengthPage::answered(const fromGame::Strengthen& reply, int levelBefore, int expBefore) {
    if (reply.flag != 1) return sayFailed("optFail");
    const int level = GoodsList::instance().getGoodsByOnlyID(reply.onlyID)->strengthenNum;
    // Runs when the gauge has stopped. Without a new level, 30 before and 50 in the reply is
    // reported as 20 gained.
    auto filled = [this, level, levelBefore, gained = reply.exp - expBefore] {
        setGauge(progressOf(slot_->item()));
        if (level > levelBefore) {
            SoundManager::instance().playSound("qhzyok");
            // busy stays true until the flash is over and celebrate() clears it.
            slot_->flash({this, [this, level] { celebrate(level); }});
        } else {
            SoundManager::instance().playSound("qhadd");
            TextTip::instance().show(LangManager::t("qhOK", {gained}));
            busy.dispatch(false);
        }
        strengthened.dispatch();
    };
    const auto* gauge = part<Picture>("gauge");
    // Experience of 0 in the reply is taken as a level just filled, so the gauge first runs to its
    // end; filled() then sets it to the real share.
    const bool runsOver = reply.exp == 0;
    busy.dispatch(true);
    tween(this, runsOver ? 0.8 : 0.2)
        .to("gauge", gauge ? gauge->share() : 0, runsOver ? 1 : progressOf(slot_->item()),
            [this](double share) { setGauge(share); })
        .onComplete(this, filled);
}

void StrengthPage::celebrate(int level) {
    busy.dispatch(false);
    TextTip::instance().show(LangManager::t("qhLevel", {level}));
}

}  // namespace solvane
