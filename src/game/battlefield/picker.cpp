/*
 * Shows the box in which the player picks a skill, a prop or a spare weapon. One list serves both
 * tabs, and its class of rows changes with them. A tap on a row sends a wish through the event
 * centre, while the data stay with UseSkillManager and WeaponChangeManager. The events that report
 * a finished use or change bring the open tab up to date. After a use the box closes by itself
 * when no skill is left that can be paid for.
 */
#include "game/battlefield/picker.h"

#include "game/battle/core/shotpower.h"
#include "game/battle/sounds.h"
#include "game/battlefield/hooks.h"
#include "game/battlefield/loadout.h"
#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/loop.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

// What both kinds of rows share: the layout, the tap, and a single picture that is replaced when
// the row gets other data. Derived rows fill it in commitData() and act in pick().
class PickerRow : public LayoutListItemRender {
  protected:
    void initialize() override {
        buildLayoutByName("BattlefieldUI", "btUIPropAndWeaponLayout");
        onTap("btn", this, &PickerRow::pick);
    }
    virtual void pick() = 0;
    void show(const Ref<Node>& picture) {
        if (picture_) picture_->dispose();
        picture_ = picture;
        if (!picture) return;
        // The picture lies over the row and must let taps through to the button.
        picture->setTouchable(false);
        content().add(picture);
    }
    Rect place() const {
        const Node* node = part("pos_prop");
        // A layout without that part gives an empty box at 0, 0.
        return node ? Rect{node->x(), node->y(), node->width(), node->height()} : Rect{};
    }
    Node* picture() const { return picture_.get(); }

  private:
    Ref<Node> picture_;
};

// What was used rises and fades.
void flyUp(const Picture& picture) {
    auto copy = make<Picture>(picture.texture());
    // The copy lies on the stage itself, at the place where the picture is seen, so it outlives
    // the row when the prop is used up. The picture has to be on the stage, which pick() checks
    // first.
    const Rect box = picture.bounds(nullptr);
    setBox(*copy, box);
    copy->setTouchable(false);
    picture.stage()->add(copy);
    tween(copy.get(), 1.5).to(Prop::y, box.y - 100).to(Prop::alpha, 0).onComplete(copy.get(), &Node::dispose);
}

class SkillItemListRender : public PickerRow {
    UseSkillManager::Skill skill() const { return data().as<UseSkillManager::Skill>(); }

    void commitData() override {
        const auto skill = this->skill();
        if (!skill) return;
        name = "skill" + std::to_string(skill->id);
        auto picture = Assets::picture("fightgoods" + std::to_string(skill->id));
        setBox(*picture, place());
        show(picture);
        // What is too dear stays in the list without its colours and can still be tapped, so that
        // pick() can tell why it doesn't work.
        setSaturation(skill->isEnable ? 0 : -1);
    }

    void pick() override {
        const auto skill = this->skill();
        if (!skill || !stage()) return;
        if (!skill->isEnable) return TextTip::instance().showByLang("tooFewPoints");
        UseSkillManager& skills = UseSkillManager::instance();
        // Only these two skills have a mark for the turn. For the others `once` is null, and
        // points alone limit them.
        bool* once = skill->id == planeFlight   ? &skills.bulletType
                     : skill->id == threeShells ? &skills.limitSkillCount
                                                : nullptr;
        if (once && *once) return TextTip::instance().showByLang("oncePerTurn");
        if (const auto* shown = dynamic_cast<const Picture*>(picture())) flyUp(*shown);
        // Marked before the wish goes out: a second quick tap is refused even if the first use
        // isn't finished yet.
        if (once) *once = true;
        battleSound("sound 17");
        EventCenter::GameEvent().dispatch(GameEvent::USE_SKILL, SkillWish{skill->id});
    }
};

class WeaponItemListRender : public PickerRow {
    Ref<GoodsData> weapon() const { return data().as<Ref<GoodsData>>(); }

    void commitData() override {
        const auto weapon = this->weapon();
        if (!weapon) return;
        name = "weapon" + std::to_string(weapon->frameID);
        show(FightServices::instance().goodsDetailView(place(), weapon));
        // A weapon strengthened three times shows +3. At 0 the text is set empty, or a reused row
        // would keep that of its former weapon.
        setText("text", weapon->strengthenNum > 0 ? "+" + std::to_string(weapon->strengthenNum) : "");
        if (Node* text = part("text")) content().add(text);  // over the picture
    }

    void pick() override {
        if (weapon()) EventCenter::GameEvent().dispatch(GameEvent::CHANGE_WEAPON, WeaponWish{weapon()});
    }
};

}  // namespace

BtSkillAndWeaponDlg::BtSkillAndWeaponDlg(int actionPoints) {
    name = "picker";
    // This comes before the first showSkills(), since the rows read isEnable when they get their
    // data.
    UseSkillManager::instance().disableAbove(actionPoints);
    buildLayout("BattlefieldUI", "btUIPopDlg");
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    showMark();
    addCloseButtonEvent("closeBtn");

    list_ = PlacedList::at<SkillItemListRender>("pos_list", content(), SmallCodeTools::getListRowsLayout(15, 10),
                                                "nothing");

    tabs_.wrap(content(), {"skillBtn", "weaponBtn"}, {this, [this](bool moves) {
                                                          // A call that doesn't change the tab is passed over,
                                                          // so the first page is filled by hand below.
                                                          if (!moves) return;
                                                          showsWeapons() ? showWeapons() : showSkills();
                                                      }});
    showSkills();

    EventCenter::GameEvent().add(GameEvent::USE_SKILL_COMPLETE, this, "used", [this](const Notice& notice) {
        if (const auto* used = notice.as<SkillUsed>()) onSkillUsed(*used);
    });
    EventCenter::GameEvent().add(GameEvent::CHANGE_WEAPON_COMPLTE, this, "changed", [this] {
        // A hidden weapon page needs nothing, as showWeapons() reads the list afresh when its tab
        // is opened.
        if (showsWeapons()) showWeapons();
    });
}

void BtSkillAndWeaponDlg::showSkills() {
    // The class of rows is set before the data: each reads its data as its own type, and a weapon
    // row couldn't take a skill.
    list_->setRows<SkillItemListRender>();
    list_->show(UseSkillManager::instance().skillDataVector());
}

void BtSkillAndWeaponDlg::showWeapons() {
    list_->setRows<WeaponItemListRender>();
    list_->show(WeaponChangeManager::instance().weaponVec());
}

void BtSkillAndWeaponDlg::onSkillUsed(const SkillUsed& used) {
    UseSkillManager& skills = UseSkillManager::instance();
    for (const auto& skill : skills.skillDataVector()) {
        // Only goods of type 2 leave the list with their use. The rest can be picked again while
        // the points last.
        const bool isUsedUp = skill->id == used.id && skill->fightGoods && skill->fightGoods->type == 2;
        if (!isUsedUp) continue;
        skills.removeSkillByData(skill);
        Display::forgetTap();  // a double tap doesn't use what moves up
        // Nor does another thumb that rests there. Where an automatic fight has used it up, that thumb is the only one.
        if (FrameLoop::instance().isAsked && Display::game().touchCount() > 0 && !showsWeapons())
            list_->setRows<SkillItemListRender>();
        // The loop must end here, because the removal has invalidated its iterators.
        break;
    }
    // With 50 points left, a skill for 60 goes off and one for 50 stays. The check below relies on
    // this being done first.
    skills.disableAbove(used.ep);
    const auto& left = skills.skillDataVector();
    // This holds for an empty list too, so using up the last prop closes the box, whichever tab is
    // open.
    if (std::none_of(left.begin(), left.end(), [](const auto& skill) { return skill->isEnable; })) {
        removeSelf();
    } else if (!showsWeapons()) {
        list_->refresh(left);  // the same rows: quick taps on one of them all count
    }
}

}  // namespace solvane
