#include "game/battle/camerafocus.h"

#include "game/shell/assets.h"
#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {
constexpr int trackSteps = 10;
}

CameraFocus::CameraFocus(Group& container) : container_(&container), zoom_(container.scaleX()) {
    setFocusPosition(middle());
}

void CameraFocus::setTarget(Point point) {
    glideTo(middle());
    node_ = nullptr;
    point_ = point;
}

void CameraFocus::setTarget(Node* node) {
    glideTo(middle());
    node_ = Ref<Node>(node);
}

Point CameraFocus::targetPosition() const { return node_ ? Point{node_->x(), node_->y()} : point_; }

void CameraFocus::setFocusPosition(Point screen) { focus_ = screen; }

void CameraFocus::glideTo(Point screen) {
    behind_ = behind_ + focus_ - screen;
    focus_ = screen;
}

Point CameraFocus::middle() {
    const Rect seen = Assets::visible();
    return {seen.x + seen.width / 2, seen.y + seen.height / 2};
}

void CameraFocus::setDefaultFocusPosition() {
    setFocusPosition(middle());
    behind_ = {};
    const Point seen = container_->pointFrom(nullptr, focus_);
    if (!std::isnan(seen.x) && !std::isnan(seen.y)) tracker_ = seen;
}

void CameraFocus::dragFocus(Point way) { focus_ = focus_ + std::exchange(heldBack_, {}) + way; }

void CameraFocus::jumpToFocus() { swap(1); }

void CameraFocus::jumpToFocus(Point point) {
    setTarget(point);
    behind_ = {};
    swap(1);
}

void CameraFocus::swapFocus(Node* node, int steps) {
    setTarget(node);
    swap(steps);
}

void CameraFocus::swapFocus(Point point, int steps) {
    setTarget(point);
    swap(steps);
}

void CameraFocus::swap(int steps) {
    steps_ = std::max(1, steps);
    swapping_ = true;
    tell(CameraFocusEvent::SWAP_STARTED);
}

void CameraFocus::zoomFocus(double factor, int steps) {
    zoom_ = std::max(0.0, factor);
    zoomSteps_ = std::max(1, steps);
    zooming_ = true;
    tell(CameraFocusEvent::ZOOM_STARTED);
}

void CameraFocus::shake(double intensity, int frames) {
    if (frames <= 0) return;
    intensity_ = intensity;
    decay_ = intensity / frames;
    shakeFrames_ = frames;
    tell(CameraFocusEvent::SHAKE_STARTED);
}

void CameraFocus::update() {
    if (!container_->parent() || (node_ && !node_->parent())) return;
    ease(targetPosition());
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
        if (std::exchange(swapping_, false)) tell(CameraFocusEvent::SWAP_FINISHED);
        return;
    }
    tracker_.x += (target.x - tracker_.x) / steps_;
    tracker_.y += (target.y - tracker_.y) / steps_;
}

void CameraFocus::zoomStep() {
    const double scale = container_->scaleX() + (zoom_ - container_->scaleX()) / zoomSteps_;
    container_->setScale(scale);
    if (std::abs(scale - zoom_) > 0.01) return;
    container_->setScale(zoom_);
    zooming_ = false;
    tell(CameraFocusEvent::ZOOM_FINISHED);
}

void CameraFocus::keepInside() {
    const Rect box = boundary_->bounds(nullptr), seen = Assets::visible();
    double dx = 0, dy = 0;
    auto hit = [&](bool beyond, double& way, double gap, const char* edge) {
        if (!beyond) return;
        way += gap;
        tell(CameraFocusEvent::HIT_BOUNDARY, edge);
    };
    hit(box.x > seen.x, dx, seen.x - box.x, "left");
    hit(box.right() < seen.right(), dx, seen.right() - box.right(), "right");
    hit(box.y > seen.y, dy, seen.y - box.y, "top");
    hit(box.bottom() < seen.bottom(), dy, seen.bottom() - box.bottom(), "bottom");
    heldBack_ = {dx, dy};
    if (dx != 0 || dy != 0) container_->setPosition(container_->x() + dx, container_->y() + dy);
}

void CameraFocus::shakeStep() {
    if (--shakeFrames_ == 0) {
        tell(CameraFocusEvent::SHAKE_FINISHED);
        return;
    }
    intensity_ -= decay_;
    const Rect seen = Assets::visible();
    const double x = intensity_ * seen.width, y = intensity_ * seen.height;
    container_->setY(container_->y() + MathHelper::randomNumberWithinRange(-y, y));
    container_->setX(container_->x() + MathHelper::randomNumberWithinRange(-x, x));
}

void CameraFocus::tell(std::string_view type, const char* boundary) {
    if (!enableCallBack || !container_->stage()) return;
    container_->stage()->raise(type, boundary ? std::any(std::string(boundary)) : std::any());
}

}  // namespace solvane
