/*
 * Fills and updates the box of one combatant. `setData()` and `setMonsterData()` differ only in
 * the head they make; both pass it to `fill()`, which replaces the former head, sets full health
 * and shows the box.
 */
#include "game/battlefield/boxes.h"

#include "game/battle/character.h"
#include "game/shell/assets.h"
#include "game/ui/tools.h"

namespace solvane {

NewCharBox::NewCharBox(Ref<Group> box, bool isFoe) : EasyFunctions(std::move(box)), isFoe_(isFoe) {
    // Without "btnHead" there is no button, and `setSelect()` then does nothing.
    if (auto* head = part<Button>("btnHead")) button_ = make<FashionButton>(*head);
    content().setTouchable(false);
    showBox(false);
}

void NewCharBox::setData(int seat, const Character& ant, int allHp) {
    auto head = ant.avatar();
    head->setPosition(40, 115);
    // Mirrored, so that opponents look the other way.
    if (isFoe_) head->setScaleX(-head->scaleX());
    fill(seat, allHp, head);
}

void NewCharBox::setMonsterData(int seat, int allHp, int frame) {
    auto head = Assets::picture("img_monster" + std::to_string(frame));
    if (const Node* place = part("pos_headIcon"))
        SmallCodeTools::setDisplayObjectInSameScale(*place, *head, Match::height);
    fill(seat, allHp, head);
}

void NewCharBox::fill(int seat, int allHp, const Ref<Node>& head) {
    seat_ = seat;
    // Has to be set before `updateHp()`, which divides by it.
    allHp_ = allHp;
    if (head_) head_->dispose();
    head_ = head;
    head->setTouchable(false);
    content().add(head);
    updateHp(allHp);
    showBox(true);
}

void NewCharBox::updateHp(int hp) {
    const Group* blood = part<Group>("blood");
    auto* bar = blood ? part<Picture>("hpBar", blood) : nullptr;
    // 30 of 120 gives 0.25. With a maximum of 0 nothing is divided: the bar is full for positive
    // health and empty otherwise.
    const double share = allHp_ > 0 ? double(hp) / allHp_ : hp > 0;
    if (bar) bar->setShare(share);
    content().setSaturation(hp > 0 ? 0 : -1);
}

void NewCharBox::setSelect(bool selected) {
    Button* head = button_ ? button_->imageBtn() : nullptr;
    if (!head) return;
    button_->setSelect(selected);
    head->setTouchable(true);  // a tap on it opens a profile in a team
}

}  // namespace solvane
