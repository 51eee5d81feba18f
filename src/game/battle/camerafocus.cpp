/*
 * Each frame the view eases a tracked point towards the target, scales the container, then shifts
 * it so that the tracked point falls on the focus. The setters only store wishes; the container
 * itself moves in update(). Moving the focus leaves focus_ + behind_ unchanged, so the picture
 * doesn't jump, and behind_ then fades away. Edges and shaking correct the finished position last.
 */
#include "game/battle/camerafocus.h"

#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {
constexpr int trackSteps = 10;
}

CameraFocus::CameraFocus(Group& container) : container_(&container), focus_(middle()), zoom_(container.scaleX()) {
    followWindow(container, [this] { placeTarget(); });
}

void CameraFocus::setTarget(Point point) {
    glideTo(middle);
    node_ = nullptr;
    point_ = point;
}

void CameraFocus::setTarget(Node* node) {
    glideTo(middle);
    node_ = Ref<Node>(node);
}

Point CameraFocus::targetPosition() const { return node_ ? Point{node_->x(), node_->y()} : point_; }

void CameraFocus::glideTo(std::function<Point()> place) {
    place_ = std::move(place);
    placeTarget();
}

void CameraFocus::placeTarget() {
    if (!place_) return;
    const Point screen = place_();
    // The sum focus_ + behind_ stays as it was: a focus going from 500 to 300 leaves 200 in
    // behind_, which update() shrinks to 176, then to about 155.
    behind_ = behind_ + focus_ - screen;
    focus_ = screen;
}

Point CameraFocus::middle() {
    const Rect seen = Assets::visible();
    return {seen.x + seen.width / 2, seen.y + seen.height / 2};
}

void CameraFocus::setDefaultFocusPosition() {
    focus_ = middle();
    behind_ = {};
    const Point seen = container_->pointFrom(nullptr, focus_);
    // A NaN in tracker_ would never leave it again, as ease() only adds to the old value.
    if (!std::isnan(seen.x) && !std::isnan(seen.y)) tracker_ = seen;
}

void CameraFocus::dragFocus(Point way) {
    // heldBack_ is taken once, so two drags within a frame don't count it twice. With the view
    // held 50 short by an edge, a drag of 10 back moves it by 10 at once.
    focus_ = focus_ + std::exchange(heldBack_, {}) + way;
    place_ = {};
}

void CameraFocus::jumpToFocus(Point point) {
    setTarget(point);
    behind_ = {};
    steps_ = 1;
}

void CameraFocus::swapFocus(Node* node, int steps) {
    setTarget(node);
    steps_ = std::max(1, steps);
}

void CameraFocus::zoomFocus(double factor, int steps) {
    zoom_ = std::max(0.0, factor);
    zoomSteps_ = std::max(1, steps);
    zooming_ = true;
}

void CameraFocus::shake(double intensity, int frames) {
    if (frames <= 0) return;
    intensity_ = intensity;
    decay_ = intensity / frames;
    shakeFrames_ = frames;
}

void CameraFocus::update() {
    if (!container_->parent() || (node_ && !node_->parent())) return;
    ease(targetPosition());
    // Scaling moves the tracked point on the stage, so it has to come before pointTo() measures
    // it.
    if (zooming_) zoomStep();
    const Node* space = node_ ? node_->parent() : container_.get();
    const Point now = space->pointTo(nullptr, tracker_);
    if (std::isnan(now.x) || std::isnan(now.y)) return;
    constexpr double aFrameLater = 0.88;
    behind_ = {behind_.x * aFrameLater, behind_.y * aFrameLater};
    const Point held = focus_ + behind_;
    container_->setPosition(container_->x() + held.x - now.x, container_->y() + held.y - now.y);
    heldBack_ = {};
    if (boundary_ && boundary_->parent()) keepInside();
    if (shakeFrames_ > 0) shakeStep();
}

void CameraFocus::ease(Point target) {
    // The product of both gaps: a target level with the tracker is reached at once, however far it is.
    if (nearest((target.x - tracker_.x) * (target.y - tracker_.y)) == 0) {
        steps_ = trackSteps;
        tracker_ = target;
        return;
    }
    // With 10 steps a gap of 100 becomes 90, then 81; with 1 it closes at once.
    tracker_.x += (target.x - tracker_.x) / steps_;
    tracker_.y += (target.y - tracker_.y) / steps_;
}

void CameraFocus::zoomStep() {
    const double scale = container_->scaleX() + (zoom_ - container_->scaleX()) / zoomSteps_;
    container_->setScale(scale);
    if (std::abs(scale - zoom_) > 0.01) return;
    container_->setScale(zoom_);
    zooming_ = false;
}

void CameraFocus::keepInside() {
    const Rect box = boundary_->bounds(nullptr), seen = Assets::visible();
    double dx = 0, dy = 0;
    if (box.x > seen.x) dx += seen.x - box.x;
    if (box.right() < seen.right()) dx += seen.right() - box.right();
    if (box.y > seen.y) dy += seen.y - box.y;
    if (box.bottom() < seen.bottom()) dy += seen.bottom() - box.bottom();
    heldBack_ = {dx, dy};
    if (dx != 0 || dy != 0) container_->setPosition(container_->x() + dx, container_->y() + dy);
}

void CameraFocus::shakeStep() {
    // An intensity of 0.1 over 5 frames gives jolts of up to 0.08, 0.06, 0.04 and 0.02, then a
    // frame without any. They don't add up, because update() places the container anew before
    // each.
    if (--shakeFrames_ == 0) return;
    intensity_ -= decay_;
    const Rect seen = Assets::visible();
    const double x = intensity_ * seen.width, y = intensity_ * seen.height;
    container_->setY(container_->y() + MathHelper::randomNumberWithinRange(-y, y));
    container_->setX(container_->x() + MathHelper::randomNumberWithinRange(-x, x));
}

}  // namespace solvane
