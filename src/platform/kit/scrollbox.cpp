#include "platform/kit/scrollbox.h"

#include <algorithm>
#include <cmath>

#include "platform/text/textbox.h"

namespace solvane {

namespace {
constexpr double dragStart = 18;     // points; 1.5 mm on a phone
constexpr double friction = 0.93;    // of the speed that is left after a frame
constexpr double outsideDrag = 0.5;  // how far content follows the finger past its ends
constexpr double springBack = 0.35;  // of the way back, each frame
constexpr double creeping = 2;       // points a frame: to the eye the content stands
constexpr double atRest = 0.3;       // points

double within(double at, double end) { return std::clamp(at, 0.0, end); }

// A frame of flying on one axis: on with the speed, which dies quickly past the ends, and back from there.
void fly(double& at, double& speed, double end) {
    at += speed;
    double over = at - within(at, end);
    speed *= over == 0 ? friction : friction * 0.4;
    if (std::abs(speed) < atRest) speed = 0;
    if (over == 0) return;
    if (speed * over <= 0 || std::abs(speed) < 4) speed = 0;
    if (speed == 0) at = std::abs(over) < atRest * 2 ? at - over : at - over * springBack;
}

double stretched(double at, double end) {
    double inside = within(at, end);
    return inside + (at - inside) * outsideDrag;
}

double loosened(double at, double end) {
    double inside = within(at, end);
    return inside + (at - inside) / outsideDrag;
}
}  // namespace

ScrollBox::ScrollBox(double width, double height, bool horizontal, bool vertical)
    : content_(add(make<Group>())), horizontal_(horizontal), vertical_(vertical) {
    if (width > 0) setWidth(width);
    if (height > 0) setHeight(height);
    onTouch().add(this, &ScrollBox::touched);
    onFrame().add(this, &ScrollBox::keepInside);
}

void ScrollBox::setDirections(bool horizontal, bool vertical) {
    horizontal_ = horizontal;
    vertical_ = vertical;
}

Rect ScrollBox::contentBounds() const { return content_->ownBounds(); }

Point ScrollBox::end() const {
    Rect content = contentBounds(), box = ownBounds();
    return {horizontal_ ? std::max(0.0, content.right() - box.width) : 0,
            vertical_ ? std::max(0.0, content.bottom() - box.height) : 0};
}

void ScrollBox::scrollTo(double x, double y) {
    stop();
    Point last = end();
    place({within(x, last.x), within(y, last.y)});
    for (auto& [id, finger] : fingers_) finger.found = at_;
    byCode_ = true;
    content_->jump();
}

void ScrollBox::stop() {
    speed_ = {};
    leaveClock();
}

bool ScrollBox::dragging() const {
    return std::ranges::any_of(fingers_, [](const auto& each) { return each.second.drags; });
}

bool ScrollBox::takes(int finger, const Node& node) {
    for (Group* parent = node.parent(); parent; parent = parent->parent()) {
        const auto* box = dynamic_cast<ScrollBox*>(parent);
        if (!box) continue;
        const auto at = box->fingers_.find(finger);
        if (at != box->fingers_.end() && (at->second.drags || box->isDrag(box->at_ - at->second.found))) return true;
    }
    return false;
}

void ScrollBox::place(Point at) {
    if (at == at_) return;
    at_ = at;
    content_->setPosition(-at.x, -at.y);
    moved();
    raise(Event::scroll);
}

void ScrollBox::update() {
    Rect content = contentBounds();
    takeNaturalSize(content.right(), content.bottom());
    setClip(ownBounds());
}

void ScrollBox::onStageChanged(bool on) {
    Control::onStageChanged(on);
    if (on) return;
    fingers_.clear();
    stop();
}

void ScrollBox::dispose() {
    leaveClock();
    Control::dispose();
}

void ScrollBox::touched(TouchEvent& event) {
    // A palm that has dragged doesn't throw back what another finger has asked for.
    if (std::exchange(byCode_, false) && !event.touches.front().alone) anchor();
    std::erase_if(fingers_, [&](const auto& each) { return !event.finger(each.first); });
    for (auto& [id, finger] : fingers_) finger.at = event.finger(id)->in(*this);
    if (const Touch* fresh = event.find(*this, TouchPhase::began)) return press(*fresh);
    if (const Touch* over = event.find(*this, TouchPhase::ended)) return lift(over->id);
    drag();
}

void ScrollBox::press(const Touch& touch) {
    const bool flies = !dragging() && onClock() && (isBeyond() || std::hypot(speed_.x, speed_.y) > creeping);
    if (!dragging()) stop();
    const Point at = touch.in(*this);
    Finger& finger = fingers_[touch.id] = {.found = at_, .start = at, .at = at};
    if (flies) grip(finger);  // it catches the content: that is no press on a row
}

void ScrollBox::grip(Finger& finger) {
    const bool isFirst = !dragging();
    finger.drags = true;
    anchor();
    if (!isFirst) return;
    stop();
    raise(Event::scroll);
}

// All that drag count from here.
void ScrollBox::anchor() {
    const Point last = end();
    from_ = {loosened(at_.x, last.x), loosened(at_.y, last.y)};
    for (auto& [id, finger] : fingers_) {
        if (finger.drags) finger.start = finger.at;
    }
}

void ScrollBox::drag() {
    const auto fresh = std::ranges::find_if(
        fingers_, [this](const auto& each) { return !each.second.drags && isDrag(each.second.way()); });
    if (fresh != fingers_.end()) grip(fresh->second);
    if (!dragging()) return;
    if (!onClock()) {
        beforeFrame_ = at_;
        joinClock();
    }
    // The finger that is furthest ahead counts, there and back: two side by side are as one, a palm that creeps is
    // none.
    Point there, back;
    for (const auto& [id, finger] : fingers_) {
        if (!finger.drags) continue;
        const Point way = finger.way();
        there = {std::max(there.x, way.x), std::max(there.y, way.y)};
        back = {std::min(back.x, way.x), std::min(back.y, way.y)};
    }
    const Point to = from_ + there + back, last = end();
    place({last.x > 0 ? stretched(to.x, last.x) : at_.x, last.y > 0 ? stretched(to.y, last.y) : at_.y});
    content_->jump();
}

// Who has dragged lets the content fly: the others may only rest there.
void ScrollBox::lift(int id) {
    const auto lifted = fingers_.extract(id);
    if (!lifted || !lifted.mapped().drags) return;
    for (auto& [other, finger] : fingers_) finger = {.found = finger.found, .start = finger.at, .at = finger.at};
    joinClock();
}

bool ScrollBox::isDrag(Point way) const {
    const Point last = end();
    return (last.x > 0 && std::abs(way.x) >= dragStart) || (last.y > 0 && std::abs(way.y) >= dragStart);
}

void ScrollBox::advance(double) {
    if (dragging()) {
        Point moved = at_ - beforeFrame_;
        speed_ = {(speed_.x + moved.x) / 2, (speed_.y + moved.y) / 2};
        beforeFrame_ = at_;
        return;
    }
    for (auto& [id, finger] : fingers_) {  // a palm that creeps doesn't catch it
        const Point way = finger.way();
        finger.start = finger.start - Point{way.x / 10, way.y / 10};
    }
    Point at = at_, last = end();
    fly(at.x, speed_.x, last.x);
    fly(at.y, speed_.y, last.y);
    bool rests = at == at_;
    place(at);
    if (rests) stop();
}

void ScrollBox::keepInside() {
    if (!fingers_.empty() || onClock() || at_ == Point{}) return;
    if (isBeyond()) joinClock();  // the content has shrunk, or was taken away while it sprang back
}

bool ScrollBox::isBeyond() const {
    const Point last = end();
    return at_ != Point{within(at_.x, last.x), within(at_.y, last.y)};
}

// ---- ScrollText

ScrollText::ScrollText(double width, double height)
    : ScrollBox(width, height), text_(content().add(make<TextBox>(width, 0, "", 25, 0xFFFFFF))) {
    text_->setBold(true);
    text_->setAlign(HAlign::left, VAlign::top);
    text_->setFit(TextBox::Fit::grow);
}

void ScrollText::setText(const std::string& text) {
    text_->setText(text);
    scrollTo(0, 0);
}

}  // namespace solvane
