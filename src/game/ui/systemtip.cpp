/*
 * Shows one shared question at a time on the game's stage, above a mark that takes the touches
 * beside it. showSystemAlert() stores the callbacks, clears away the previous question and starts
 * the countdown if it is wanted. Buttons and countdown all end in answer(), which closes the
 * question before it runs the callback.
 */
#include "game/ui/systemtip.h"

#include "game/shell/assets.h"
#include "game/ui/tipframe.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
#include "platform/kit/kept.h"
#include "platform/tween/tween.h"

namespace solvane {

SystemTip& SystemTip::instance() { return theOnly<SystemTip>(); }

SystemTip::SystemTip() {
    constexpr std::string_view screen = "systemTip";
    AssetManager& assets = Assets::sAsset();
    const Rect frame = Assets::getPosition(screen, "bg").value_or(Rect{0, 0, 740, 420});
    auto back = make<TipDialogBg>(frame.width, frame.height);
    back->setPosition(frame.x, frame.y);
    add(back);
    auto title = make<Picture>(assets.texture("system_tip"));
    Assets::positionDisplay(*title, screen, "system_tip");
    add(title);
    text_ = make<TextBox>(640, 200, "", 28, 0x442405);
    text_->setPosition(50, 100);
    add(text_);
    auto button = [&](std::string_view up, std::string_view down, std::string_view place, Callback<>& callback) {
        Button* made = add(make<Button>(assets.texture(up), assets.texture(down)));
        Assets::positionDisplay(*made, screen, place);
        made->name = place;
        // The reference is to the member yes_ or no_, so the button runs whatever callback the
        // current question has stored there.
        made->on(Event::tap).add(this, [this, &callback] { answer(callback); });
    };
    button("img_publicSureBtn1", "img_publicSureBtn2", "btnYes", yes_);
    button("img_publicCancelBtn1", "img_publicCancelBtn2", "btnNo", no_);
    pinCorners(*this, frame);
    mark_ = make<DlgMark>();
    mark_->setAlpha(0);  // it only takes the touches
    setPivot(frame.x + frame.width / 2, frame.y + frame.height / 2);
    setPosition(682, 384);
    onFrame().add(this, [this] {
        // A question asked without callbacks has no asker to lose and stays up; without hasAsker_
        // it would vanish in the next frame.
        if (hasAsker_ && !yes_ && !no_) reset();
    });
}

void SystemTip::showSystemAlert(const std::string& text, Callback<> yes, Callback<> no, bool autoHide) {
    yes_ = std::move(yes);
    no_ = std::move(no);
    hasAsker_ = yes_ || no_;
    timer_.stop();
    hide();  // the one that is up, or was: a double tap on its answer isn't for the new one
    Display::forgetTap();
    text_->setText(text);
    Stage& stage = Display::game().stage();
    // The mark goes in before the tip, so that it lies beneath the buttons.
    stage.add(mark_);
    stage.add(this);
    setScale(0);
    tween(this, 0.3, ease::out).to(Prop::scale, 1);
    // In one go: of several rounds a sleeping phone would miss all but one.
    if (autoHide) timer_.start(countTime * 1000, 1, this, [this] { answer(no_); });
}

void SystemTip::answer(Callback<>& callback) {
    timer_.stop();
    hide();  // first: the answer may lead to another question
    // Empties the member before the call. If the callback asks a new question, that one can store
    // its own callbacks without touching the one that is running.
    std::exchange(callback, {})();
}

void SystemTip::hide() {
    tweens().removeAll(this);
    mark_->removeFromParent();
    removeFromParent();
}

void SystemTip::reset() {
    timer_.stop();
    yes_ = no_ = {};
    hide();
}

}  // namespace solvane
