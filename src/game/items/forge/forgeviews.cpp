/*
 * Runs a forge page on which a stone and a payment raise one attribute of a piece of equipment.
 * The base class owns the two slots, the two sliding lists and the payment choice, while the
 * subclasses decide which goods fit, what they cost, why a stone is refused and how to send it. A
 * pick fills a slot, forge() checks both and sends, and answered() shows either a refusal or a tip
 * that compares the item before and after.
 */
#include "game/items/forge/forgeviews.h"

#include <nlohmann/json.hpp>

#include "game/data/currency.h"
#include "game/data/forging.h"
#include "game/data/shopdatalist.h"
#include "game/items/forge/forgequickybuy.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/buttons.h"
#include "game/ui/scrollmark.h"
#include "game/ui/texttip.h"
#include "platform/base/value.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

std::string asJson(std::uint32_t mid, int result, const GoodsRecord& item) {
    Value data = {{"mid", mid}, {"reply", result}};
    // Only a success carries the item. Its fields go as a bare array, so a reader knows them by
    // position alone and their order must not change.
    if (result == 1) {
        data["goodArr"] = {item.onlyID,         item.typeID,     item.frameID,       item.stutas,   item.attribute,
                           item.synthesisLevel, item.expiration, item.strengthenExp, item.position, item.termofvalidity,
                           item.amount,         item.isbind,     item.color};
    }
    return writeJson(Value{{"data", data}});
}

}  // namespace

ForgeViewBase::ForgeViewBase(ForgeKind kind, const Names& names)
    : ForgePage("synthesisView", names.layout),
      kind_(kind),
      names_(names),
      equipment_(addSlot("goodsbox0")),
      stone_(addSlot("goodsbox1")) {
    addStoneList();
    // Filling this slot slides the stones into view, emptying it brings the equipment back.
    equipment_->changed.add(this, &ForgeViewBase::slideLists);
    pay_.wrap(*this, "btnS_choose", {this, [] { Display::forgetTap(); }});  // the button below pays
    onTap(names_.actionButton, this, &ForgeViewBase::forge);
    tellWhenGray(part(names_.actionButton),
                 [this] { return oneLine(LangManager::t(equipData() ? names_.stoneHint : "toSelectZB")); });

    auto* quickBuy = content().add(make<ForgeQuickyBuy>(kind));
    // The heap just bought goes straight into the stone slot, past pick().
    quickBuy->quickyBuyDoneSignal.add(stone_, &ForgeSlot::put);
    onTap("btnS_quickBuy", quickBuy, &ForgeQuickyBuy::show);
}

int ForgeViewBase::payChoose() const { return pay_.chosen() == 0 ? Currency::gold : Currency::paidCoin; }

// ---- the lists

void ForgeViewBase::addStoneList() {
    constexpr double scrollMark = 10;
    const Rect box = boxOf(&list());
    auto* window = content().add(make<Group>());
    // With a list at x 300 and 200 wide, the window shows 300 to 510 and the stones start at 510,
    // just outside it. The extra 10 leave room for the scroll mark.
    window->setClip({box.x, box.y, box.width + scrollMark, box.height});
    window->add(lists_);
    stoneList_->name = "stoneList";
    stoneList_->setSize(box.width, box.height);
    stoneList_->setPosition(box.right() + scrollMark, box.y);
    prepareList(*stoneList_, "noStones");
    for (PlacedList* each : {&list(), stoneList_.get()}) addScrollMark(*lists_->add(each));
}

GoodsList::Items ForgeViewBase::stones() const {
    GoodsList::Items found = GoodsList::instance().getOther();
    std::erase_if(found, [this](const auto& item) { return !takes(*item); });
    return found;
}

void ForgeViewBase::open() {
    ForgePage::open();
    stoneList_->scrollTo(0, 0);
    // Emptying the slots may have started a slide; ending it at once lets the page open on the
    // equipment.
    tweens().finishAll(lists_.get());
}

void ForgeViewBase::onBagChanged() {
    ForgePage::onBagChanged();
    stoneList_->refresh(stones());
    // The chosen piece may have left the bag, in which case equipData() is none and the equipment
    // has to come back.
    slideLists();
}

void ForgeViewBase::slideLists() {
    // With the numbers from addStoneList(), 300 - 510 moves the group by -210, which puts the
    // stones where the equipment was.
    tween(lists_.get(), 0.5, ease::out).to(Prop::x, equipData() ? list().x() - stoneList_->x() : 0);
}

void ForgeViewBase::pick(const GoodsList::Item& item) { (item->isEquipment ? equipment_ : stone_)->put(item); }

// ---- the panel

void ForgeViewBase::refresh() {
    const GoodsList::Item stone = stoneData();
    auto cost = [&](int currency) { return stone ? price(*stone, currency) : std::nullopt; };
    // A stone without a gold price counts as not ready, whichever currency is chosen, and shows 0
    // as its gold cost.
    const bool ready = equipData() && cost(Currency::gold);
    setText("text0", equipData() ? "" : LangManager::t("putEquiptInBox"));
    setText("text1", stone ? "" : LangManager::t(names_.stoneHint));
    setText("goldText", std::to_string(cost(Currency::gold).value_or(0)));
    setText("kestuText", std::to_string(cost(Currency::paidCoin).value_or(0)));
    setText("percentText", ready ? "100%" : "0%");
    setGrey(part(names_.actionButton), !ready);
}

void ForgeViewBase::forge() {
    const GoodsList::Item item = equipData(), stone = stoneData();
    if (request_.running() || !item || !stone) return;
    if (const char* reason = hindrance(*item, *stone)) return TextTip::instance().showByLang(reason);
    // The reply changes the item in the bag, so the tip needs a copy of its values from before the
    // request.
    before_ = make<GoodsData>();
    before_->copyData(*item);
    send(item->onlyID, stone->onlyID, payChoose());
}

void ForgeViewBase::answered(std::uint32_t mid, int result, const GoodsRecord& item, int currency) {
    Application::log(names_.logCategory, asJson(mid, result, item));
    if (result != 1) return TextTip::instance().showByLang(refusal(result, currency));
    auto tip = make<ForgeDoneTip>(kind_);
    tip->setBeforeForgeData(*before_);
    tip->setAfterForgeData(*GoodsList::instance().getGoodsByOnlyID(item.onlyID));
    const Rect place = boxOf(part("tipPos"));
    tip->show(*parent(), {place.x, place.y});
}

const char* ForgeViewBase::tooPoor(int currency) { return currency == Currency::gold ? "noGold" : "notEnoughPayGold"; }

// ---- ForgeSynthesisView

ForgeSynthesisView::ForgeSynthesisView()
    : ForgeViewBase(SYNTHESIS, {"synthesisLayout", "btnS_synthesis", "putSynStoneInBox", "ForgeSynthesis"}) {}

bool ForgeSynthesisView::lists(const GoodsData& equipment) const {
    return Forging::isForgeable(equipment) && equipment.synthesis == 1;
}

std::optional<int> ForgeSynthesisView::price(const GoodsData& stone, int currency) const {
    return Forging::synthesisPrice(stone.frameID, currency);
}

const char* ForgeSynthesisView::hindrance(const GoodsData& item, const GoodsData& stone) const {
    // The table names the member that this stone raises. An item at 3 refuses a stone of level 3
    // and takes one of level 4; at MAX_SYN_LEVEL it refuses both. For a stone of no known
    // attribute the item counts as level 0.
    const Forging::Attribute* attribute = Forging::synthesisOf({stone.typeID, stone.frameID});
    const int level = attribute ? item.*attribute->level : 0;
    if (level >= Forging::MAX_SYN_LEVEL) return "highAttrSynTip";
    return level >= Forging::stoneLevel(stone.frameID) ? "stoneLevelEnough" : nullptr;
}

void ForgeSynthesisView::send(int onlyID, int stoneOnlyID, int currency) {
    GameServer::instance().onSynthesis(onlyID, stoneOnlyID, currency, replyTo<fromGame::Synthesis>(currency));
}

const char* ForgeSynthesisView::refusal(int result, int currency) const {
    return result == fromGame::synthesisTooPoor ? tooPoor(currency) : "hcsb";
}

// ---- ForgeAdditionView

ForgeAdditionView::ForgeAdditionView()
    : ForgeViewBase(ADDITION, {"additionLayout", "btnS_addition", "putAddStoneInBox", "ForgeAddition"}) {}

bool ForgeAdditionView::takes(const GoodsData& stone) const {
    // The typeID of the first attribute's stone stands for the whole group; hindrance() then finds
    // the attribute by frameID as well.
    return stone.typeID == Forging::attributes.front().additionStone.typeID;
}

std::optional<int> ForgeAdditionView::price(const GoodsData&, int currency) const {
    return Forging::additionPrice(currency);
}

const char* ForgeAdditionView::hindrance(const GoodsData& item, const GoodsData& stone) const {
    const Forging::Attribute* attribute = Forging::additionOf({stone.typeID, stone.frameID});
    // The ceiling comes from the shop's entry for this kind of item: with a `most` of 50, a value
    // of 49 passes and 50 is refused. A stone of no known attribute gets the same refusal.
    const Ref<ShopData> kind = ShopDataList::instance().getSingleData(item.typeID, item.frameID);
    return attribute && item.*attribute->value < (*kind).*attribute->most ? nullptr : "highAttrTip";
}

void ForgeAdditionView::send(int onlyID, int stoneOnlyID, int currency) {
    GameServer::instance().onAddition(onlyID, stoneOnlyID, currency, replyTo<fromGame::Addition>(currency));
}

const char* ForgeAdditionView::refusal(int result, int currency) const {
    if (result == fromGame::additionAtBound) return "highAttrTip";
    return result == fromGame::additionTooPoor ? tooPoor(currency) : "jcsb";
}

}  // namespace solvane
