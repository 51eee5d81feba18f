/*
 * Builds a bar of text buttons for the actions it is given and puts it where the finger went down.
 * touchBegan notes each touch beside the bar and hides it; the tap on a row that follows can then
 * call show(), which uses the noted point. The buttons are made anew each time, so nothing of the
 * last row's actions remains.
 */
#include "game/union/common/labelbar.h"

#include <algorithm>

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "platform/display/display.h"
#include "platform/text/textbox.h"

namespace solvane {

namespace {
Ref<NineSlice> stretched(std::string_view texture, const Rect& centre, double width, double height) {
    auto ground = make<NineSlice>(Assets::sAsset().texture(texture), centre);
    ground->setWidth(width);
    ground->setHeight(height);
    return ground;
}

class LabelButton : public Button {
  public:
    static constexpr double width = 131, height = 55;
    explicit LabelButton(const std::string& text) : Button(nullptr) {
        const Rect centre{22, 20, 28, 11};
        constexpr double margin = 8, lip = 5;
        setSize(width, height);
        add(stretched("s9_YellowBtn", centre, width, height));
        down_ = add(stretched("s9_YellowOverBtn", centre, width, height));
        down_->setVisible(false);
        // The margins leave a text box of 115 by 50 in a button of 131 by 55; longer labels shrink
        // to fit.
        auto* label = add(make<TextBox>(width - 2 * margin, height - lip, text, 19));
        label->setX(margin);
        label->setBold(true);
        label->setFit(TextBox::Fit::shrink);
        label->setOutline(0x7A3B08, 2.5);
    }

  private:
    void update() override {
        Button::update();
        down_->setVisible(pressed());
    }
    Node* down_;  // seen while it is pressed
};

}  // namespace

LabelBar::LabelBar() {
    name = "actions";
    setVisible(false);
    Display::game().touchBegan.add(this, &LabelBar::touchBegan);
}

void LabelBar::show(const std::vector<Action>& actions, double leftmost, double rightmost) {
    constexpr double gap = 10, margin = 20, barHeight = 96;
    disposeChildren();
    double left = margin;
    for (const Action& action : actions) {
        auto* button = add(make<LabelButton>(LangManager::t(action.key)));
        button->name = action.key;
        button->setPosition(left, margin);
        // The callback is copied, since the caller's vector may be gone when the button is tapped.
        button->on(Event::tap).add(this, [this, call = action.call] {
            setVisible(false);
            call();
        });
        left += LabelButton::width + gap;
    }
    // Two actions move `left` from 20 to 302, so the ground is 302 - 10 + 20 = 312 wide. It can
    // only be made after the loop, and index 0 puts it behind the buttons.
    addAt(stretched("tips_scale9", {26, 26, 20, 20}, left - gap + margin, barHeight), 0);
    // clamp needs `leftmost` to be no greater than `rightmost`.
    setPosition(std::clamp(touch_.x, leftmost, rightmost), std::min(touch_.y, stageHeight - barHeight));
    jump();
    setVisible(!actions.empty());
}

void LabelBar::touchBegan(const Touch& touch) {
    // A touch on the bar mustn't hide it, or the button would vanish before its tap.
    if (touch.isOn(*this)) return;
    touch_ = touch.at;
    setVisible(false);
}

}  // namespace solvane
