/*
 * Small helpers for screens: they place and size nodes, make text boxes and inputs, check the
 * player's weapon and start skeleton figures. The placing functions work with plain x, y, width
 * and height, so source and target should share a parent or at least its coordinates. Except for
 * setDisplayObjectInWidthScreen(), which follows the window, they act once and have to be called
 * again after a change.
 */
#include "game/ui/tools.h"

#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/mathhelper.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

void setBox(Node& node, const Rect& box) {
    node.setPosition(box.x, box.y);
    node.setWidth(box.width);
    node.setHeight(box.height);
}

void SmallCodeTools::setDisplayObjectInStageMiddle(Node& node) {
    node.setPosition((stageWidth - node.width()) / 2, (stageHeight - node.height()) / 2);
}

void SmallCodeTools::setDisplayObjectToCenter(const Node& source, Node& target) {
    // A target 40 wide on a source at x 10 with width 100 lands at (100 - 40) / 2 + 10 = 40. A
    // larger target sticks out equally on both sides.
    target.setPosition((source.width() - target.width()) / 2 + source.x(),
                       (source.height() - target.height()) / 2 + source.y());
}

void SmallCodeTools::setDisplayObjectInSamePos(const Node& source, Node& target) {
    target.setPosition(source.x(), source.y());
}

void SmallCodeTools::setDisplayObjectInSame(const Node& source, Node& target) {
    setBox(target, {source.x(), source.y(), source.width(), source.height()});
}

// Fits one side to the source and copies the resulting scale to the other axis, so the other side
// may end up longer or shorter than the source's. The corners are aligned, not the centres.
void SmallCodeTools::setDisplayObjectInSameScale(const Node& source, Node& target, Match match) {
    setDisplayObjectInSamePos(source, target);
    if (match == Match::width) {
        target.setWidth(source.width());
        target.setScaleY(target.scaleX());
    } else {
        target.setHeight(source.height());
        target.setScaleX(target.scaleY());
    }
}

void SmallCodeTools::setDisplayObjectVisible(const std::vector<Node*>& nodes, bool visible) {
    for (Node* node : nodes) {
        // Null entries are skipped, so a list may name nodes that were not made.
        if (node) node->setVisible(visible);
    }
}

void SmallCodeTools::setDisplayObjectInWidthScreen(Side side, Node& node) {
    // The width is taken once, at this call. A node that grows later keeps its old distance and
    // would pass the right edge, so give it its size first.
    followWindow(node, [&node, side, width = node.width()] {
        const Rect seen = Assets::visible();
        node.setX(side == Side::left ? seen.x + 5 : seen.right() - width - 10);
    });
}

Ref<TextBox> SmallCodeTools::getTitleTextField(double size, const std::string& text, Colour colour, Colour glow) {
    auto box = make<TextBox>(300, 50, text, size, colour);
    box->setAlign(HAlign::left);
    box->setEffects(UITools::getGlowFilter(glow, 1, 5, 5, 15));
    return box;
}

Ref<TextBox> UITools::createTextField(const std::string& text, double x, double y, double width, double height) {
    auto box = make<TextBox>(width, height, text, 24);
    box->setFit(TextBox::Fit::shrink);
    box->setPosition(x, y);
    return box;
}

// Narrows a text of several lines as far as it goes without another line or smaller letters, which
// makes the lines about equally long. It halves the range between a width that fits and one taken
// as too narrow: from 400 and 190 it tries 295 first and stops after six rounds, when 3.3 are
// left.
void UITools::evenLines(TextBox& text) {
    const Rect letters = text.textBounds();
    // Half a letter size of slack absorbs small differences in height but not a whole further
    // line.
    const double size = text.drawnSize(), highest = letters.height + size / 2;
    if (letters.height < 1.6 * size) return;  // a single one
    double fits = text.width(), tooNarrow = letters.width / 2;
    while (fits - tooNarrow > 4) {
        const double width = (fits + tooNarrow) / 2;
        text.setWidth(width);
        const bool isWide = text.textBounds().height < highest && text.drawnSize() >= size;
        (isWide ? fits : tooNarrow) = width;
    }
    // The last width tried may have been too narrow, so the best one is set again.
    text.setWidth(fits);
}

// Takes over place, size and letter style, but not the text of the field.
Ref<TextInput> DisplayUtil::createInputTextByTextField(const TextBox& field) {
    auto input = make<TextInput>(field.width(), field.height());
    input->setPosition(field.x(), field.y());
    TextBox& text = input->box();
    text.setFont(field.font());
    text.setSize(field.size());
    text.setColour(field.colour());
    text.setBold(field.bold());
    return input;
}

Ref<TextInput> UITools::createInputByTextField(TextBox& field, int maxChars) {
    Ref<TextInput> input = DisplayUtil::createInputTextByTextField(field);
    input->maxChars = maxChars;
    field.setVisible(false);
    // A field without a parent leaves the input unattached, and the caller has to add it.
    if (field.parent()) field.parent()->add(input);
    return input;
}

// Not a silent check: without a weapon in place 1 it also shows the toast, so callers need no
// message of their own.
bool SmallCodeTools::checkEquipWeapon() {
    GoodsList::Item weapon = selfData().getWeapon();
    if (weapon && weapon->place == 1) return true;
    TextTip::instance().showByLang("noWeapon");
    return false;
}

Ref<SkeletonFigure> SmallCodeTools::createArmature(std::string_view name, std::string_view label) {
    Ref<SkeletonFigure> figure = GeneralFactory::instance().buildArmature(name);
    // Callers must expect null when no figure could be built for the name.
    if (!figure) return nullptr;
    figure->play(label);
    figure->joinClock(skeletonClock());
    return figure;
}

std::size_t SmallCodeTools::randomIndex(std::size_t count) {
    // The cast cuts off the fraction: a draw of 2.7 gives index 2.
    return static_cast<std::size_t>(MathHelper::randomNumberWithinRange(0, static_cast<double>(count)));
}

}  // namespace solvane
