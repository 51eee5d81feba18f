/*
 * Gives the forge pages their common bench: a list of equipment, slots for what is being forged,
 * and sums over the stock. Slots keep ids, not items, and look them up in the bag again at each
 * redraw. A filled or emptied slot calls refresh() through its signal; a change of the bag redraws
 * slots and list first and then calls refresh() once.
 */
#include "game/items/forge/forgepage.h"

#include <algorithm>
#include <cmath>

#include "game/shell/lang.h"
#include "game/ui/buttons.h"
#include "game/ui/dimming.h"
#include "game/ui/settings.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "platform/base/numbers.h"
#include "platform/tween/tween.h"

namespace solvane {

void ForgeGoodsBox::commitData() {
    BagItemRender::commitData();
    const Ref<GoodsData> goods = item();
    if (!goods) return;
    showPart("worn", goods->place == 1);
    showCornerNumber(part<TextBox>("number"), *goods);
}

// ---- ForgeSlot

ForgeSlot::ForgeSlot(const Rect& box) : frame_(add(make<GoodsSlot>(box))) {
    // Emptying goes through put, so the page hears of it like any other change.
    on(Event::tap).add(this, [this] { put(nullptr); });
}

// An item that has left the bag gives none, so the slot looks empty then although onlyID_ still
// holds the old id.
GoodsList::Item ForgeSlot::item() const { return itemInBag(onlyID_); }

void ForgeSlot::put(const GoodsList::Item& goods) {
    onlyID_ = goods ? goods->onlyID : 0;
    redraw();
    changed.dispatch();
}

// Does not dispatch changed. Whoever calls it directly, as onBagChanged does, has to refresh the
// page itself.
void ForgeSlot::redraw() {
    const GoodsList::Item shown = item();
    frame_->show(shown.get());
    if (hint_) hint_->setVisible(!shown);
}

void ForgeSlot::setHint(const std::string& text) {
    const Rect box = boxOf(frame_);
    hint_ = make<TextBox>(box.width, box.height, text, 20, 0x442405);
    hint_->setPosition(box.x, box.y);
    hint_->setFit(TextBox::Fit::shrink);
    hint_->setTouchable(false);
    add(hint_);
    redraw();
}

void ForgeSlot::flash(Callback<> faded) {
    Node* light = add(GoodsSlot::highlight(boxOf(frame_)));
    tween(light, 1, ease::in).to(Prop::alpha, 0).onComplete(this, [light, faded] {
        // The light is gone before faded runs, so the callback finds the slot without it.
        light->dispose();
        faded();
    });
}

// ---- ForgePage

ForgePage::ForgePage(std::string_view data, std::string_view layout) : Parts(make<Group>()) {
    setVisible(false);
    add(&content());
    LayoutUitl("forge").buildLayout("forgeBench", content());
    LayoutUitl(data).buildLayout(layout, content());
    placeList(*list_, part("goodsList"), {});
    prepareList(*list_, "nothingToForge");
    GoodsList::instance().changed.add(this, [this] {
        // A hidden page skips the work; open() catches up on what it missed.
        if (visible()) onBagChanged();
    });
}

void ForgePage::prepareList(PlacedList& goods, std::string_view nothing) {
    goods.setLayout(ListLayout::tiledRows(5, 5));
    goods.setRows<ForgeGoodsBox>();
    goods.setDirections(false, true);
    goods.onPick(this, &ForgePage::pick);
    goods.setNothing(LangManager::t(nothing));
}

void ForgePage::open() {
    setVisible(true);
    // Each put dispatches changed, so refresh() also runs while later slots are still to be
    // emptied and must cope with that.
    for (ForgeSlot* slot : slots_) slot->put(nullptr);
    list_->scrollTo(0, 0);
    onBagChanged();
}

void ForgePage::onBagChanged() {
    for (ForgeSlot* slot : slots_) slot->redraw();
    list_->refresh(equipment());
    refresh();
}

GoodsList::Items ForgePage::equipment() const {
    GoodsList::Items items = GoodsList::instance().getEquipment();
    // Rented items never reach the list, and lists() lets each page narrow down the rest.
    std::erase_if(items,
                  [this](const auto& item) { return GoodsData::isRentFromOther(item->onlyID) || !lists(*item); });
    // What is worn moves to the front. Stable, so both halves keep the order the bag gave them.
    std::stable_partition(items.begin(), items.end(), [](const auto& item) { return item->place == 1; });
    return items;
}

ForgeSlot* ForgePage::addSlot(std::string_view place) {
    Node* marker = part(place);
    auto slot = make<ForgeSlot>(boxOf(marker));
    slot->name = place;
    slot->changed.add(this, &ForgePage::refresh);
    content().add(slot);
    // The slot has been added before this, so it is there even if the layout has no marker to
    // replace.
    if (marker) content().replace(marker, slot.get());
    slots_.push_back(slot.get());
    return slot.get();
}

Radio* ForgePage::addRadio(std::string_view place) {
    const Rect box = boxOf(part(place));
    auto* radio = content().add(make<Radio>());
    // Centres the radio in the height of its box: a box of 40 and a radio of 24 give 8.
    const double top = (box.height - radio->height()) / 2;
    radio->name = place;
    radio->setPosition(box.x, box.y + top);
    Quad* row = radio->add(make<Quad>(box.width, box.height));
    // Undoes the shift of the radio, so that the unseen quad covers the box exactly and not a
    // strip below it.
    row->setY(-top);
    row->setAlpha(0);
    return radio;
}

void ForgePage::addHelp(const char* textKey) {
    onTap("helpBtn", this, [textKey] { HelpDlg::show(LangManager::t(textKey)); });
    stepAsideForDialogs(content(), {"helpBtn"});
}

// ---- what the pages share

std::string ForgePage::levelLine(const GoodsList::Item& item) {
    return LangManager::t("level") + ": " + std::to_string(item ? item->strengthenNum : 0);
}

std::string ForgePage::attributeLine(const GoodsList::Item& item) {
    if (!item) return LangManager::t("attr") + ": 0";
    return (item->isWeapon ? LangManager::t("reduceBlood") + ": " : LangManager::t("defense")) +
           std::to_string(attributeAt(*item, item->strengthenNum));
}

int ForgePage::attributeAt(const GoodsData& item, int level) {
    // Each level adds a tenth on top of the last: a base of 50 at level 2 is 50 * 1.21 = 60.5
    // before the cut to a whole number.
    return cutToInt((item.isWeapon ? item.damage : item.armor) * std::pow(1.1, level));
}

std::vector<toGame::Stones> ForgePage::offerStones(ItemKind kind, int count) {
    std::vector<toGame::Stones> offer;
    const GoodsList::Heaps stock = GoodsList::instance().getConsumeGoods(kind.typeID, kind.frameID);
    for (const auto& [onlyID, amount] : stock.heaps) {
        // Takes from one heap after the other. For 5 stones from heaps of 3 and 4 it offers 3,
        // then min(2, 4) = 2; count is then -2 and later heaps are passed over. A short stock
        // yields fewer than asked, without a sign of it.
        if (count > 0 && amount > 0) offer.push_back({onlyID, std::min(count, amount)});
        count -= amount;
    }
    return offer;
}

int ForgePage::stockOf(ItemKind kind) { return GoodsList::instance().getGoodsNumInMission(kind.typeID, kind.frameID); }

void ForgePage::sayFailed(const char* textKey) {
    SoundManager::instance().playSound("zyfail");
    TextTip::instance().showByLang(textKey);
}

}  // namespace solvane
