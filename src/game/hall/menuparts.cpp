/*
 * Wraps the laid-out buttons of the menu bar and keeps them by name in two groups. A group doesn't
 * know what its buttons do: a press goes out as a game event, and the listener decides. Hiding and
 * folding are independent: showMenuItems() and showAll() set visibility, while
 * RightMenu::showButtons() changes position, alpha and touch.
 */
#include "game/hall/menuparts.h"

#include "game/shell/assets.h"
#include "game/shell/eventcenter.h"
#include "platform/tween/tween.h"

namespace solvane {

// ---- MenuButton

MenuButton::MenuButton(Button& button)
    : FashionButton(button), light_(make<PictureAnimation>(Assets::sAsset().textures("start200"))) {
    light_->name = "glow";
    // The light lies inside the button and must not take the taps meant for it.
    light_->setTouchable(false);
    light_->setScale(1.3);
    light_->setPosition(-11, -16);
}

void MenuButton::showTipAni(bool on) {
    Button* button = imageBtn();
    if (!button) return;
    if (on) {
        light_->play();
        light_->joinClock();
        button->insert(light_.get(), 0);  // below the button's face, whose label it would cover
    } else {
        light_->removeFromParent();
        light_->stop();
        light_->leaveClock();
    }
}

// ---- MenuGroup

MenuGroup::MenuGroup(Ref<Group> view, const std::vector<std::string_view>& names) : EasyFunctions(std::move(view)) {
    for (std::string_view name : names) {
        auto* laidOut = part<Button>(name);
        // A name that the layout lacks gets no entry, so button() returns null for it.
        if (!laidOut) continue;
        auto button = make<MenuButton>(*laidOut);
        // A plain pointer, because a Ref captured by the button's own function would keep the
        // button alive for good. The Ref is made at the press.
        MenuButton* pressed = button.get();
        button->setTriggerFunction(this, [pressed] {
            EventCenter::GameEvent().dispatch(GameEvent::MENU_BUTTON_TOUCH, Ref<MenuButton>(pressed));
        });
        buttons_.push_back({std::string(name), button, laidOut->x()});
    }
}

MenuButton* MenuGroup::button(std::string_view name) const {
    for (const Entry& entry : buttons_) {
        if (entry.name == name) return entry.button.get();
    }
    return nullptr;
}

void MenuGroup::showMenuItems(const std::vector<std::string_view>& names) {
    for (const Entry& entry : buttons_) {
        entry.button->imageBtn()->setVisible(std::find(names.begin(), names.end(), entry.name) != names.end());
    }
}

void MenuGroup::showAll() {
    for (const Entry& entry : buttons_) entry.button->imageBtn()->setVisible(true);
}

LeftMenu::LeftMenu(Ref<Group> view) : MenuGroup(std::move(view), {MESSAGEBUTTON, EMOTIONBUTTON}) {}

// ---- RightMenu

RightMenu::RightMenu(Ref<Group> view)
    : MenuGroup(std::move(view),
                {EXCHANGEBUTTON, BACKPACKBUTTON, MISSIONBUTTON, EMAILBUTTON, FRIENDBUTTON, SETBUTTON, MENUBUTTON}) {
    Button* button = arrow();
    if (!button) return;
    const double half = button->width() / 2;
    // With the pivot in the middle, a scale of -1 mirrors the arrow on its spot. Moving x by the
    // same half keeps it in place: x 300 and width 60 become pivot 30 and x 330.
    button->setPivot(half, 0);
    button->setX(button->x() + half);
    // Added again to lie on top, since the others fold away behind it.
    content().add(button);
}

Button* RightMenu::arrow() const {
    MenuButton* last = button(MENUBUTTON);
    return last ? last->imageBtn() : nullptr;
}

// The arrow's sign is the only record of the state. It flips when the movement starts, so this
// tells where the buttons are going.
bool RightMenu::folded() const { return arrow() && arrow()->scaleX() < 0; }

void RightMenu::showButtons(bool unfold, Callback<> done) {
    const bool away = !unfold;
    Button* button = arrow();
    if (!button) return;
    button->setScaleX(away ? -1 : 1);
    button->jump();
    for (const Entry& entry : buttons_) {
        Button* moved = entry.button->imageBtn();
        if (moved == button) continue;
        // Otherwise a movement still running would pull the button the other way.
        tweens().removeAll(moved);
        moved->setTouchable(!away);  // they lie behind the arrow, unseen
        tween(moved, 0.5, away ? ease::in : ease::out)
            .to(Prop::x, away ? button->x() - button->pivotX() : entry.homeX)
            .to(Prop::alpha, away ? 0 : 1);
    }
    // Pressed again within the half second, an unfolding finds folded() true, equal to `unfold`,
    // and its `done` is dropped.
    after(0.5, this, [this, unfold, done] {
        if (unfold != folded()) done();  // not when it was pressed again
    });
}

}  // namespace solvane
