/*
 * Shows what the ant wears, slot by slot. Pressing a filled slot opens a popup to look at the item
 * or take it off; pressing an empty one opens a picker with the goods that fit. GoodsActions does
 * the wearing and taking off, and updateEquipImg() must be called afterwards to redraw the slots
 * and close whatever no longer applies. selected_ is the slot the picker serves, offeredID_ the
 * item the popup is about.
 */
#include "game/items/backpack/equipedlistframe.h"

#include <array>

#include "game/items/backpack/bagtiles.h"
#include "game/items/backpack/goodsactions.h"
#include "game/items/tips/itemtip.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {
// The order ties three things together: the name, the caption in "bbPos" and the layout's part.
// Index 3 is "weapon", with the fourth caption and the box of "slot3".
constexpr std::array<std::string_view, 10> slotNames = {"hat",  "coat",     "glove", "weapon",      "shoes",
                                                        "wing", "necklace", "glass", "weddingRing", "normalRing"};
}

// Bears the name of its slot.
class EquipedListFrame::Slot : public ClickSprite, public Parts {
  public:
    Slot(std::string_view slotName, const std::string& caption, const Rect& box) : Parts(make<Group>()) {
        // The name is also the key by which item() and candidates() ask GoodsList, so it mustn't
        // be changed.
        name = slotName;
        setPosition(box.x, box.y);
        frame = add(make<GoodsSlot>(Rect{0, 0, box.width, box.height}));
        LayoutUitl("backpack").buildLayout("wornSlot", *add(&content()));
        setText("caption", caption);
    }

    GoodsList::Item item() const { return GoodsList::instance().getGoodsByPosName(name); }

    // What could be worn here; nothing while something is.
    GoodsList::Items candidates() const {
        if (item()) return {};
        GoodsList::Items fitting = GoodsList::instance().getEquipment(0);
        std::erase_if(fitting, [this](const auto& one) { return one->typeID != GoodsList::getTypeID(name); });
        return fitting;
    }

    void update() {
        const GoodsList::Item worn = item();
        frame->show(worn.get());
        showPart("caption", !worn);
        showPart("number", worn.get() != nullptr);
        if (worn) showCornerNumber(part<TextBox>("number"), *worn);
    }

    GoodsSlot* frame;
};

EquipedListFrame::EquipedListFrame() : Parts(make<Group>()) {
    name = "wornPanel";
    LayoutUitl("backpack").buildLayout("wornPanel", *add(&content()));
    std::vector<std::string> captions = LangManager::ta("bbPos");
    // Too few captions in a language leave the last slots with empty ones instead of being read
    // past the end.
    captions.resize(slotNames.size());
    for (std::size_t i = 0; i < slotNames.size(); ++i) {
        Slot* slot = content().addAt(make<Slot>(slotNames[i], captions[i], boxOf(part("slot" + std::to_string(i)))), 0);
        slot->on(Event::tap).add(this, [this, slot] { press(*slot); });
        slots_.push_back(slot);
    }
    onTap("btnCloseEquip", this, [this] { signal.dispatch(); });

    picker_ = &groupOf(*this, "picker");
    candidates_ = PlacedList::at<BagItemRender>("pickerList", *picker_, ListLayout::row(5, 5));
    candidates_->setDirections(true, false);
    candidates_->onPick(this, &EquipedListFrame::pick);
    picker_->setVisible(false);

    popup_ = &groupOf(*this, "slotPopup");
    popup_->setVisible(false);
    if (Node* button = popup_->find("btnCheckWorn")) button->on(Event::tap).add(this, &EquipedListFrame::check);
    if (Node* button = popup_->find("btnTakeOff")) button->on(Event::tap).add(this, &EquipedListFrame::takeOff);

    Display::game().touchBegan.add(this, &EquipedListFrame::touched);
    select(slots_.front());
    // Comes last, since it uses the slots, the popup and the picker.
    updateEquipImg();
}

void EquipedListFrame::updateEquipImg() {
    for (Slot* slot : slots_) slot->update();
    // Covers an item taken off or gone while its popup was open.
    if (!offered()) popup_->setVisible(false);
    if (!picker_->visible()) return;
    // selected_ is set whenever the picker is visible: press() selects before opening it, and
    // touched() hides it before deselecting. Once a candidate is worn, the slot has no candidates
    // left and the picker closes.
    candidates_->refresh(selected_->candidates());
    picker_->setVisible(candidates_->size() > 0);
}

void EquipedListFrame::select(Slot* slot) {
    selected_ = slot;
    for (Slot* each : slots_) each->frame->setChosen(each == slot);
}

void EquipedListFrame::touched(const Touch& touch) {
    if (!touch.isOn(*popup_)) popup_->setVisible(false);
    // The mark on a slot is taken away just when an open picker is closed; a filled slot keeps its
    // mark after its popup has gone.
    if (!picker_->visible() || touch.isOn(*picker_)) return;
    picker_->setVisible(false);
    select(nullptr);
}

void EquipedListFrame::press(Slot& slot) {
    select(&slot);
    slot.item() ? offerActions(slot) : offerCandidates(slot);
}

// ---- a filled slot

void EquipedListFrame::offerActions(const Slot& slot) {
    // The slot must be filled, which press() has checked.
    offeredID_ = slot.item()->onlyID;
    constexpr double leftEdge = 190, besideIt = 260;
    // Centred below the slot unless that is too far left. With a slot 80 wide at x 100 and a popup
    // 60 wide, x is 110, not above 190, so it moves to 260; a slot at 300 gives 310, which stays.
    const double x = slot.x() + (slot.width() - popup_->width()) / 2;
    popup_->setPosition(x <= leftEdge ? besideIt : x, slot.y() + slot.height());
    popup_->jump();
    popup_->setVisible(true);
    popup_->setAlpha(0);
    tween(popup_, 0.6, ease::out).to(Prop::alpha, 1);
}

// Another one may lie in its slot by now.
GoodsList::Item EquipedListFrame::offered() const {
    const GoodsList::Item goods = itemInBag(offeredID_);
    // The counterpart of BagPopup::item(): here the item must still be worn.
    return goods && goods->place == 1 ? goods : nullptr;
}

void EquipedListFrame::check() {
    popup_->setVisible(false);
    const GoodsList::Item worn = offered();
    if (!worn) return;
    showItemTip(*this, *worn, {TipButton::takeOff({this, &EquipedListFrame::takeOff})}, TipEntry::growing);
}

void EquipedListFrame::takeOff() {
    popup_->setVisible(false);
    GoodsActions::instance().takeOff(offered());
}

// ---- an empty one

void EquipedListFrame::offerCandidates(const Slot& slot) {
    candidates_->show(slot.candidates());
    picker_->setVisible(candidates_->size() > 0);
    // An empty picker isn't shown; a short text tells the player instead.
    if (!picker_->visible()) TextTip::instance().showByLang("bbTip");
}

void EquipedListFrame::pick(const GoodsList::Item& candidate) {
    // Expired goods are listed among the candidates too, so they are turned down here and the
    // picker stays open for another choice.
    if (candidate->isExpired()) return TextTip::instance().showByLang("timeOver");
    GoodsActions::instance().takeOn(candidate);
}

}  // namespace solvane
