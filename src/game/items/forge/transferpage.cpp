/*
 * Moves strengthening from a source item to a target of the same type, paid for with coins or
 * stones. pick() fills an empty source slot first and then the target, the two radios choose the
 * way to pay, and refresh() shows odds, price and stock. transfer() checks both items and the
 * means before it sends, and answered() reports the outcome, with busy set while the target
 * flashes.
 */
#include "game/items/forge/transferpage.h"

#include "game/data/currency.h"
#include "game/data/forging.h"
#include "game/data/shopdatalist.h"
#include "game/gateway/wallet.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/buttons.h"
#include "game/ui/doors.h"
#include "game/ui/scrollmark.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"

namespace solvane {

namespace {
constexpr ItemKind transferStone = Forging::transferStone;
}

TransferPage::TransferPage() : ForgePage("forge", "transferPage"), source_(addSlot("box1")), target_(addSlot("box2")) {
    addScrollMark(list());
    for (ForgeSlot* slot : {source_, target_}) slot->setHint(LangManager::t("putEquiptInBox"));
    setText("sourceLabel", LangManager::t("sxsc"));
    setText("targetLabel", LangManager::t("sxjs"));
    content().add(make<GoodsDetailView>(
        boxOf(part("stoneBox")), ShopDataList::instance().getSingleData(transferStone.typeID, transferStone.frameID)));
    addWays();
    addHelp("zyhelp");
    onTap("transferBtn", this, &TransferPage::transfer);
}

void TransferPage::addWays() {
    zyok_ = addRadio("zyok");
    zyok1_ = addRadio("zyok1");
    zyok1_->setData(true);
    for (auto [tapped, other] : {std::pair(zyok_, zyok1_), std::pair(zyok1_, zyok_)}) {
        tapped->on(Event::tap).add(this, [this, first = tapped, second = other] {
            // Giving the other radio the opposite keeps exactly one of them on. The odds depend on
            // the way, hence the refresh.
            second->setData(!first->data());
            refresh();
        });
    }
}

bool TransferPage::lists(const GoodsData& equipment) const {
    return Forging::isForgeable(equipment) && equipment.canTransfer == 1;
}

void TransferPage::pick(const GoodsList::Item& item) {
    const GoodsList::Item source = source_->item(), target = target_->item();
    if (item == source || item == target) return;
    // With both slots full the new item is held against the source, since it takes the target's
    // place. With only a target left, it must match that one and becomes the source.
    const GoodsList::Item& other = source ? source : target;
    if (other && other->typeID != item->typeID) return TextTip::instance().showByLang("zyerror1");
    (source ? target_ : source_)->put(item);
}

void TransferPage::refresh() {
    const GoodsList::Item source = source_->item();
    describe("source", source);
    describe("target", target_->item());
    // Paid coins make it certain; with stones the source's own probability counts, and 0 stands
    // for an empty slot.
    const int odds = zyok1_->data() ? 100 : source ? source->getShiftProbability() : 0;
    setText("odds", LangManager::t("zycgl") + std::to_string(odds) + "%");
    setText("price", std::to_string(source ? source->getShiftKestuCoin() : 0));
    setText("stones", LangManager::t("needZyStone", {stockOf(transferStone)}));
}

void TransferPage::describe(const std::string& side, const GoodsList::Item& item) {
    setText(side + "Name", item ? item->name : "");
    setText(side + "Level", levelLine(item));
    setText(side + "Attribute", attributeLine(item));
}

// ---- the request

void TransferPage::transfer() {
    if (request_.running()) return;
    const GoodsList::Item source = source_->item(), target = target_->item();
    if (!source || !target) return TextTip::instance().showByLang("toSelectZB");
    // A source of level 5 may give to a target of 3; 4 to 4 is refused, as is 3 to 5.
    if (source->strengthenNum <= target->strengthenNum) return TextTip::instance().showByLang("zyerror2");
    if (!canPay(*source)) return;
    // Only the stones tell the server how it is paid: asking for 0 of them means coins.
    GameServer::instance().transfer(source->onlyID, target->onlyID,
                                    offerStones(transferStone, zyok_->data() ? Forging::stonesOfATransfer : 0),
                                    request_.begin<fromGame::Transfer>({this, &TransferPage::answered}));
}

// A false ends this attempt; once there are enough stones or coins, the player has to tap
// transferBtn again.
bool TransferPage::canPay(const GoodsData& source) {
    if (zyok_->data()) {
        if (stockOf(transferStone) >= Forging::stonesOfATransfer) return true;
        Notifier::instance().question(LangManager::t("toBuyZYStone"), {this, [] { openScreen("HALL"); }});
    } else {
        if (Currency::balance(Currency::paidCoin) >= source.getShiftKestuCoin()) return true;
        Wallet::offerPaidCoin();
    }
    return false;
}

void TransferPage::answered(const fromGame::Transfer& reply) {
    // A flag above 0 without done() gets words of its own, other refusals the general ones.
    if (!reply.done()) return sayFailed(reply.flag > 0 ? "zyFail" : "optFail");
    SoundManager::instance().playSound("qhzyok");
    busy.dispatch(true);
    target_->flash({this, [this] {
                        busy.dispatch(false);
                        TextTip::instance().showByLang("zyOK");
                    }});
}

}  // namespace solvane
