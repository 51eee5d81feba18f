/*
 * Draws a finger, a ring, words and a shade around a control and keeps them there while it moves.
 * start puts the pointer on the stage and runs follow at once and then with the frames; follow
 * finds the control's place and passes a frame to placeShade and placeFinger, which calls
 * placeWords. When the control goes, lose stops the pointer and dispatches lost. Guide adds a tip
 * with its words for presses on buttons that don't take the touch.
 */
#include "game/progress/guide/pointer.h"

#include <algorithm>
#include <cmath>

#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "game/ui/widgets.h"
#include "platform/base/text.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
#include "platform/kit/kept.h"

namespace solvane {

namespace {

constexpr Rect stretched{26, 26, 20, 20};
constexpr double aroundControl = 8;
constexpr double ringWidth = 9;  // the gap in the shade ends below it, or bright corners would stick out
constexpr double wordsWidth = 270, wordsMargin = 14, fromEdge = 6;
constexpr int highestBob = 24, bobStep = 2;

// Whether `upper` is drawn over `lower`; not when one holds the other.
bool liesOver(const Node& upper, const Node& lower) {
    // Both must hang in one tree. Each climbs to the child of their nearest common group, and
    // there the higher index is drawn later.
    if (upper.isIn(lower) || lower.isIn(upper)) return false;
    const Node *over = &upper, *under = &lower;
    while (!lower.isIn(*over->parent())) over = over->parent();
    while (under->parent() != over->parent()) under = under->parent();
    return over->parent()->indexOf(over) > over->parent()->indexOf(under);
}

// A box with round corners as a pile of strips.
void pile(std::vector<Rect>& strips, const Rect& box) {
    constexpr double radius = 20, thin = 2;
    // Strips come in pairs, from the top and the bottom. At y 0, up is 19 and the inset 20 -
    // sqrt(400 - 361), about 13.8; at y 18 it is nearly 0.
    for (double y = 0; y < radius; y += thin) {
        const double up = radius - y - thin / 2, inset = radius - std::sqrt(radius * radius - up * up);
        for (const double top : {box.y + y, box.bottom() - y - thin})
            strips.push_back({box.x + inset, top, box.width - 2 * inset, thin});
    }
    strips.push_back({box.x, box.y + radius, box.width, box.height - 2 * radius});
}

// The topmost button that is seen there, also one that takes no touches.
Node* buttonUnder(const Touch& touch, Node& node) {
    auto* group = dynamic_cast<Group*>(&node);
    if (!group || !node.visible() || node.alpha() == 0) return nullptr;
    if (group->clip() && !group->clip()->contains(touch.in(node))) return nullptr;
    // A button ends the descent, and a miss lets the search go on with what lies behind it.
    if (dynamic_cast<Button*>(group)) return node.hit(touch.in(node), false) ? group : nullptr;
    for (int i = group->count() - 1; i >= 0; --i) {
        if (Node* found = buttonUnder(touch, *group->at(i))) return found;
    }
    return nullptr;
}

}  // namespace

bool isSeen(const Node& node) {
    // Alpha doesn't count here: a node that is fully transparent but visible on the stage passes.
    for (const Node* one = &node; one; one = one->parent()) {
        if (!one->visible()) return false;
    }
    return node.stage() != nullptr;
}

Pointer::Pointer() {
    AssetManager& assets = Assets::sAsset();
    // Parts are added from back to front: shade, ring, words, finger.
    shade_ = add(make<Group>());
    shade_->setAlpha(0.35);
    circle_ = add(make<NineSlice>(assets.texture("guide_dotLine"), stretched));
    words_ = add(make<Group>());
    wordsBack_ = words_->add(make<NineSlice>(assets.texture("tips_scale9"), stretched));
    text_ = words_->add(make<TextBox>(0, 0, "", 22));
    text_->setBold(true);
    text_->setFit(TextBox::Fit::shrink);
    finger_ = add(make<Picture>(assets.texture("focusFinger")));
    finger_->centrePivot();
}

// ---- coming and going

void Pointer::start(Node* control, const std::string& text, bool alone, const Rect& place) {
    // Asked before stop, which ends isRunning: a restart carries the bob on, a fresh start begins
    // at 0.
    const int bobbed = isRunning() ? frames_ : 0;
    stop();
    frames_ = bobbed;
    target_ = Ref<Node>(control);
    place_ = place;
    shade_->setVisible(alone);
    wordsBeside_ = false;

    const double height = countCharacters(text) <= 8 ? 60 : 90;
    words_->setVisible(!text.empty());
    text_->setText(text);
    setBox(*wordsBack_, {0, 0, wordsWidth, height});
    setBox(*text_, {wordsMargin, wordsMargin / 2, wordsWidth - 2 * wordsMargin, height - wordsMargin});
    UITools::evenLines(*text_);
    text_->setX((wordsWidth - text_->width()) / 2);

    Stage& stage = Display::game().stage();
    stage.add(this);
    if (TextTip::instance().isUp()) stage.add(&TextTip::instance());  // it is to be read
    stage.onFrame().add(this, &Pointer::follow);
    if (control) control->on(Event::removed).add(this, &Pointer::lose);
    follow();
    for (int i = 0; i < count(); ++i) at(i)->jump();
}

// Doesn't dispatch lost. Without its callbacks neither follow nor lose is called by the frames or
// the control any more.
void Pointer::stop() {
    dropCallbacks();
    target_ = alsoLit_ = nullptr;
    removeFromParent();
}

void Pointer::putWordsBeside() {
    wordsBeside_ = true;
    if (!isRunning()) return;
    follow();
    words_->jump();
}

void Pointer::lose() {
    // Stopped before the dispatch: a listener may start the pointer anew, as
    // GuideTipManager::showNext does, and a later stop would end that again.
    stop();
    lost.dispatch();
}

void Pointer::follow() {
    if (!isRunning() || (target_ && target_->disposed())) return lose();
    if (target_) {
        // A control that is hidden for a while just hides the pointer, which returns with it;
        // disposal or removal ends it.
        const bool isThere = isSeen(*target_);
        if (isThere) place_ = target_->bounds(stage());
        setVisible(isThere && !place_.empty() && !isCovered());
        if (!visible()) return;
        // The control has come to lie above the pointer; adding it to its parent again puts it
        // back on top.
        if (liesOver(*target_, *this)) parent()->add(this);
    } else {
        setVisible(!LoadingOverlay::instance().isShow());
    }
    const Rect shown = withBadge();
    const Rect frame{shown.x - aroundControl, shown.y - aroundControl, shown.width + 2 * aroundControl,
                     shown.height + 2 * aroundControl};
    setBox(*circle_, frame);
    placeShade(frame);
    placeFinger(frame);
}

// The number on a button's corner isn't hidden by the frame.
Rect Pointer::withBadge() const {
    const auto* button = dynamic_cast<const Group*>(target_.get());
    for (int i = 0; button && i < button->count(); ++i) {
        if (const auto* badge = dynamic_cast<const TipNumCircle*>(button->at(i)))
            return place_.united(badge->bounds(stage()));
    }
    return place_;
}

// Something that takes touches lies over all of the control; a neighbour may well hide a part of it.
bool Pointer::isCovered() {
    // One free point of the five is enough. They lie within place_, where Pointer::hit lets
    // touches through, so place_ must be up to date or the pointer could find itself.
    for (const Point share : {Point{0.5, 0.5}, {0.25, 0.25}, {0.75, 0.25}, {0.25, 0.75}, {0.75, 0.75}}) {
        const Node* top = stage()->hit({place_.x + share.x * place_.width, place_.y + share.y * place_.height}, true);
        if (!top || !liesOver(*top, *target_)) return false;
    }
    return true;
}

Node* Pointer::hit(Point own, bool forTouch) {
    // While the shade shows, touches outside the control stop here, also those on alsoLit_;
    // without the shade they pass through.
    return forTouch && visible() && shade_->visible() && !place_.contains(own) ? this : nullptr;
}

// ---- where the parts lie

// From left to right.
std::vector<Rect> Pointer::gapsIn(const Rect& frame) const {
    std::vector<Rect> gaps{
        {frame.x + ringWidth, frame.y + ringWidth, frame.width - 2 * ringWidth, frame.height - 2 * ringWidth}};
    if (alsoLit_ && isSeen(*alsoLit_)) pile(gaps, alsoLit_->bounds(stage()));
    for (Rect& gap : gaps) {  // whole points: no seams
        const Point from{std::round(gap.x), std::round(gap.y)};
        // Edges are rounded, not sizes: strips 2 high at 10.4 and 12.4 become 10 to 12 and 12 to
        // 14, with no slit between them.
        gap = {from.x, from.y, std::round(gap.right()) - from.x, std::round(gap.bottom()) - from.y};
    }
    // placeShade sweeps from left to right and relies on this order.
    std::ranges::sort(gaps, {}, &Rect::x);
    return gaps;
}

// Rows that end where a gap begins or ends, each cut at the gaps in it.
void Pointer::placeShade(const Rect& frame) {
    const std::vector<Rect> gaps = gapsIn(frame);
    // A single gap from y 200 to 300, in the middle of the stage, gives three rows: whole ones
    // above and below, and between them a part on each side, so four quads.
    std::vector<double> edges{0, stageHeight};
    for (const Rect& gap : gaps) edges.insert(edges.end(), {gap.y, gap.bottom()});
    std::ranges::sort(edges);
    int used = 0;
    const auto cover = [&](double left, double right, double top, double bottom) {
        if (right <= left || bottom <= top) return;
        // Quads of the last frame are used again; more are made when they run out, and a surplus
        // is disposed at the end.
        if (used == shade_->count()) shade_->add(make<Quad>(1, 1, 0x1E0C14));
        auto& part = static_cast<Quad&>(*shade_->at(used++));
        part.setPosition(left, top);
        part.setSize(right - left, bottom - top);
        part.jump();
    };
    for (std::size_t i = 1; i < edges.size(); ++i) {
        const double top = edges[i - 1], bottom = edges[i];
        double left = 0;
        for (const Rect& gap : gaps) {
            // Rows end at the edges of the gaps, so a gap either spans the row or lies outside it.
            if (gap.y > top || gap.bottom() < bottom) continue;
            cover(left, gap.x, top, bottom);
            // Gaps may overlap, and a narrower one must not pull left back into a wider one.
            left = std::max(left, gap.right());
        }
        cover(left, stageWidth, top, bottom);
    }
    while (shade_->count() > used) shade_->at(used)->dispose();
}

// Over the control. Where there is no room it points up from below; in a tall control, as lists are, at its upper part.
void Pointer::placeFinger(const Rect& frame) {
    constexpr double upperPart = 130;
    const Rect picture = finger_->ownBounds();
    const double needed = picture.height + highestBob, middle = std::floor(frame.x + frame.width / 2);
    const bool below = frame.y < needed;
    // When pointing from below, a frame at y 40 that is 300 high is met at 170, one that is 100
    // high at its bottom, 140.
    const double top = below ? frame.y + (frame.height > 2 * upperPart ? upperPart : frame.height) : frame.y - needed;
    const Rect way{middle - picture.width / 2, top, picture.width, needed};  // all that the finger passes over
    // A wave of 24 frames: frame 0 gives 0, frame 6 gives 12, frame 12 gives 24 and frame 18 gives
    // 12 again. It leads away from the control on either side.
    const int bob = highestBob - std::abs(highestBob - bobStep * frames_++ % (2 * highestBob));
    finger_->setScaleY(below ? -1 : 1);
    finger_->setPosition(middle, below ? way.y + picture.height / 2 + bob : way.bottom() - picture.height / 2 - bob);
    placeWords(way, below || wordsBeside_);
}

// Over the finger, or beside it, towards the middle, where that is asked for or there is no room; always within what
// the screen shows.
void Pointer::placeWords(const Rect& finger, bool beside) {
    const Rect seen = Assets::visible();
    const double height = wordsBack_->height(), leftmost = seen.x + fromEdge;
    Point corner{finger.x + (finger.width - wordsWidth) / 2, finger.y - height};
    if (beside || corner.y < fromEdge) {
        const bool isLeft = finger.x + finger.width / 2 < seen.x + seen.width / 2;  // the corners hold what one owns
        corner.x = isLeft ? finger.right() : finger.x - wordsWidth;
        corner.y = finger.y + (finger.height - height) / 2;
    }
    // With 0 to 960 in view, a corner at 800 moves to 684, which is 960 - 6 - 270. The left edge
    // is applied last and wins when both can't be kept.
    words_->setPosition(std::max(leftmost, std::min(corner.x, seen.right() - fromEdge - wordsWidth)), corner.y);
}

// ---- Guide

Guide& Guide::instance() { return theOnly<Guide>(); }

void Guide::point(Node* control, const std::string& text, const Rect& place) {
    start(control, text, false, place);
    if (!text.empty()) words_ = text;
    // start may already have lost a control that was disposed, and then there is no stage to
    // listen to.
    if (isRunning()) stage()->onTouch().add(this, &Guide::pressed);
}

void Guide::stop() {
    words_.clear();
    Pointer::stop();
}

void Guide::pressed(TouchEvent& event) {
    const Touch* touch = event.find(*stage(), TouchPhase::began);
    const Node* button = touch && visible() && !words_.empty() ? buttonUnder(*touch, *stage()) : nullptr;
    // No tip if the touch is on the button itself or on something drawn over it; what remains is a
    // button in view that doesn't take touches.
    if (!button || touch->isOn(*button) || liesOver(*touch->target, *button)) return;
    TextTip::instance().show(words_);
}

}  // namespace solvane
