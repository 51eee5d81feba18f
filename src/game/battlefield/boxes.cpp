#include "game/battlefield/boxes.h"

#include "game/battle/character.h"
#include "game/shell/assets.h"
#include "game/ui/tools.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"

namespace solvane {

// ---- NewCharBox

NewCharBox::NewCharBox(Ref<Group> box, bool isFoe) : EasyFunctions(std::move(box)), isFoe_(isFoe) {
    if (auto* head = part<Button>("btnHead")) button_ = make<FashionButton>(*head);
    content().setTouchable(false);
    showBox(false);
}

void NewCharBox::setData(int seat, int team, const Character& ant, int allHp) {
    auto head = ant.avatar();
    head->setPosition(40, 115);
    if (isFoe_) head->setScaleX(-head->scaleX());
    fill(seat, team, allHp, head);
}

void NewCharBox::setMonsterData(int seat, int allHp, int team, int frame) {
    auto head = Assets::picture("img_monster" + std::to_string(frame));
    if (const Node* place = part("pos_headIcon"))
        SmallCodeTools::setDisplayObjectInSameScale(*place, *head, Match::height);
    fill(seat, team, allHp, head);
}

void NewCharBox::fill(int seat, int team, int allHp, const Ref<Node>& head) {
    seat_ = seat;
    team_ = team;
    allHp_ = allHp;
    filled_ = true;
    if (head_) head_->dispose();
    head_ = head;
    head->setTouchable(false);
    content().add(head);
    showPart("blood", allHp >= 0);
    updateHp(allHp);
    content().setSaturation(0);
    showBox(true);
}

void NewCharBox::updateHp(int hp) {
    if (allHp_ < 0) return;
    const Group* blood = part<Group>("blood");
    auto* bar = blood ? part<Picture>("hpBar", blood) : nullptr;
    const double share = allHp_ > 0 ? double(hp) / allHp_ : hp > 0;
    if (bar) bar->setShare(share);
    content().setSaturation(hp > 0 ? 0 : -1);
}

void NewCharBox::setSelect(bool selected) {
    selected_ = selected;
    if (button_) button_->setSelect(selected);
}

// ---- SkillBox

SkillBox::SkillBox(bool locked, std::string_view up, std::string_view down, std::string_view lockedPicture) {
    if (locked) {
        add(Assets::picture(lockedPicture));
        return;
    }
    button_ = make<Button>(Assets::sAsset().texture(up), Assets::sAsset().texture(down));
    add(button_);
    setCanClick(false);
}

void SkillBox::setSkill(int id) {
    if (!button_) {
        logLine(LogLevel::error, "SkillBox", "此技能框没有解锁,不能添加道具");
        return;
    }
    id_ = id;
    if (icon_) icon_->setVisible(id >= 0);
    if (id < 0) {
        id_ = -1;
        setCanClick(false);
        return;
    }
    const Ref<Texture> picture = Assets::sAsset().texture("fightgoods" + std::to_string(id));
    if (!icon_) {
        icon_ = make<Picture>(picture);
        const int margin = cutToInt(button_->width() * 0.3);
        icon_->setWidth(button_->width() - margin);
        icon_->setScaleY(icon_->scaleX());
        icon_->setPosition(margin >> 1, margin >> 1);
        icon_->setTouchable(false);
        add(icon_);
    }
    icon_->setTexture(picture);
    setDisabled(false);
    setCanClick(true);
}

void SkillBox::setCanClick(bool canClick) {
    if (!button_) return;
    button_->setEnabled(canClick && id_ >= 0);
}

void SkillBox::setDisabled(bool disabled) {
    if (!button_ || id_ < 0) return;
    setCanClick(!disabled);
    icon_->setSaturation(disabled ? -1 : 0);
}

}  // namespace solvane
