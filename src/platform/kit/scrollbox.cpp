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
    content_->jump();
}

void ScrollBox::stop() {
    speed_ = {};
    leaveClock();
}

bool ScrollBox::around(const Node& node) {
    for (Group* parent = node.parent(); parent; parent = parent->parent()) {
        auto* box = dynamic_cast<ScrollBox*>(parent);
        if (box && box->dragging_) return true;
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
    finger_ = -1;
    dragging_ = false;
    stop();
}

void ScrollBox::dispose() {
    leaveClock();
    Control::dispose();
}

void ScrollBox::touched(TouchEvent& event) {
    if (event.find(*this, TouchPhase::began)) contested_ = true;
    takeOver(event);
    const Touch* ours = event.finger(finger_);
    if (!ours) {
        if (finger_ >= 0) letGo();
        ours = event.find(*this, TouchPhase::began);
        if (!ours) return;
        finger_ = ours->id;
        start_ = ours->in(*this);
        from_ = at_;
        const Point last = end();
        const bool springs = at_ != Point{within(at_.x, last.x), within(at_.y, last.y)};
        const bool flies = onClock() && (springs || std::hypot(speed_.x, speed_.y) > creeping);
        stop();
        if (flies) {  // the finger catches it: that is no press on a row
            dragging_ = true;
            raise(Event::scroll);
        }
        return;
    }
    if (ours->phase == TouchPhase::moved) drag(ours->in(*this));
    if (ours->phase == TouchPhase::ended) letGo();
}

// Of several fingers the first one drags that moves after the last has come: others may only rest there, as a palm, or
// have crept. What flies is left to itself.
void ScrollBox::takeOver(const TouchEvent& event) {
    if (dragging_ ? !contested_ : onClock()) return;
    for (const Touch& each : event.touches) {
        if (each.alone || each.phase != TouchPhase::moved || each.at == each.before) continue;
        const Point start = pointFrom(nullptr, each.from);
        if (!isDrag(start - each.in(*this))) continue;
        contested_ = false;
        if (dragging_ && each.id == finger_) return;
        finger_ = each.id;
        start_ = start;
        from_ = at_;
        dragging_ = false;  // it begins anew
        return;
    }
}

bool ScrollBox::isDrag(Point way) const {
    const Point last = end();
    return (last.x > 0 && std::abs(way.x) >= dragStart) || (last.y > 0 && std::abs(way.y) >= dragStart);
}

void ScrollBox::drag(Point finger) {
    Point way = start_ - finger, last = end();
    if (!dragging_) {
        if (!isDrag(way)) return;
        dragging_ = true;
        start_ = finger;
        way = {};
        raise(Event::scroll);
    }
    if (!onClock()) {
        beforeFrame_ = at_;
        joinClock();
    }
    place({last.x > 0 ? stretched(from_.x + way.x, last.x) : at_.x,
           last.y > 0 ? stretched(from_.y + way.y, last.y) : at_.y});
    content_->jump();
}

void ScrollBox::letGo() {
    finger_ = -1;
    if (!dragging_) return;
    dragging_ = false;
    joinClock();
}

void ScrollBox::advance(double) {
    if (dragging_) {
        Point moved = at_ - beforeFrame_;
        speed_ = {(speed_.x + moved.x) / 2, (speed_.y + moved.y) / 2};
        beforeFrame_ = at_;
        return;
    }
    Point at = at_, last = end();
    fly(at.x, speed_.x, last.x);
    fly(at.y, speed_.y, last.y);
    bool rests = at == at_;
    place(at);
    if (rests) stop();
}

void ScrollBox::keepInside() {
    if (finger_ >= 0 || onClock() || at_ == Point{}) return;
    Point last = end();
    if (at_.x > last.x || at_.y > last.y) joinClock();  // the content has shrunk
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
