/*
 * Provides text buttons of free size in two styles, and a bar that offers such buttons for a
 * tapped row. A button lays two stretched grounds over each other and shows the upper one while it
 * is pressed. The bar remembers where a touch beside it began, and show() fills it anew and places
 * it there, within the limits given by the caller.
 */
#include "game/union/common/labelbutton.h"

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
}  // namespace

// The views point to string literals, which last for the whole run; a style made from a temporary
// string would be left dangling.
const LabelButtonStyle LabelButtonStyle::YELLOW_STYLE{"s9_YellowBtn", "s9_YellowOverBtn", 0x7A3B08};
const LabelButtonStyle LabelButtonStyle::GREEN_STYLE{"s9_GreenBtn", "s9_GreenOverBtn", 0x1B5A2A};

LabelButton::LabelButton(const std::string& text, double width, double height, const LabelButtonStyle& style,
                         double size)
    : Button(nullptr) {
    const Rect centre{22, 20, 28, 11};
    constexpr double margin = 8, lip = 5;
    setSize(width, height);
    add(stretched(style.commonImg, centre, width, height));
    // Added after the common ground and before the label, so it covers the one and stays behind
    // the other.
    down_ = add(stretched(style.overImg, centre, width, height));
    down_->setVisible(false);
    // At the default 100 by 78 the text box is 84 by 73: 8 are kept free on each side and 5 in the
    // height.
    auto* label = add(make<TextBox>(width - 2 * margin, height - lip, text, size));
    label->setX(margin);
    label->setBold(true);
    label->setFit(TextBox::Fit::shrink);
    label->setOutline(style.glow, 2.5);
}

// pressed() is read after the base class has updated the button.
void LabelButton::update() {
    Button::update();
    down_->setVisible(pressed());
}

LabelBar::LabelBar() {
    name = "actions";
    setVisible(false);
    Display::game().touchBegan.add(this, &LabelBar::touchBegan);
}

void LabelBar::show(const std::vector<Action>& actions, double leftmost, double rightmost) {
    constexpr double wide = 131, high = 55, gap = 10, margin = 20, barHeight = 96;
    disposeChildren();
    double left = margin;
    for (const Action& action : actions) {
        auto* button =
            add(make<LabelButton>(LangManager::t(action.key), wide, high, LabelButtonStyle::YELLOW_STYLE, 19));
        button->name = action.key;
        button->setPosition(left, margin);
        button->on(Event::tap).add(this, [this, call = action.call] {
            // Hidden before the call, so an action that shows the bar again isn't undone by this.
            setVisible(false);
            call();
        });
        left += wide + gap;
    }
    // One action ends with `left` at 161, which gives a ground of 161 - 10 + 20 = 171: the button
    // and a margin on both sides.
    addAt(stretched("tips_scale9", {26, 26, 20, 20}, left - gap + margin, barHeight), 0);
    // A touch near the lower edge lifts the bar until its 96 fit on the stage.
    setPosition(std::clamp(touch_.x, leftmost, rightmost), std::min(touch_.y, stageHeight - barHeight));
    jump();
    setVisible(!actions.empty());
}

void LabelBar::touchBegan(const Touch& touch) {
    if (touch.isOn(*this)) return;
    touch_ = touch.at;
    setVisible(false);
}

}  // namespace solvane
