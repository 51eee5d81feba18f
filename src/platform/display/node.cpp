/*
 * Keeps a node's place, its link to the stage and its listeners. A setter that changes the place
 * calls moving() before it writes: that voids the cached matrix and, once a frame, keeps the old
 * place for drawing the way. Bounds and conversions between nodes are derived from ownBounds() and
 * the matrices. A change of stage runs through the subtree twice, first to set it and then to tell
 * the handlers.
 */
#include "platform/display/node.h"

#include <cmath>
#include <numbers>

#include "platform/display/listeners.h"

namespace solvane {

Node::Node() : Node(Kind::other) {}
Node::Node(Kind kind) : kind_(kind) {}

Node::~Node() {
    if (!parent_) return;
    // Only a node that nobody counts, such as one on the stack, ends while it has a parent.
    auto& siblings = parent_->children_;
    auto at = std::find_if(siblings.begin(), siblings.end(), [this](const Ref<Node>& n) { return n == this; });
    if (at == siblings.end()) return;
    at->detach();
    siblings.erase(at);
}

void Node::dispose() {
    Ref<Node> self(this);  // the parent's may have been the last one
    // Out of the tree first, so the node's own listeners still hear that it leaves.
    removeFromParent();
    if (listeners_) {
        // Emptied, not freed: dispose may be running inside a handler of one of them.
        for (auto& named : listeners_->named) named.signal->removeAll();
        listeners_->touch.removeAll();
        listeners_->frame.removeAll();
    }
    Owner::dispose();
}

// ---- place

void Node::keepPlace() {
    if (!before_) before_ = std::make_unique<Before>();
    before_->place = place_;
    // Both numbers mark this frame: moving() keeps nothing more in it, and onTheWay() is true. If
    // x goes 0, 5, 9 in one frame, the kept place stays at 0.
    before_->frame = settled_ = *stage_->frame;
}

void Node::jump() {
    if (!stage_) return;
    settled_ = *stage_->frame;
    // The kept place is void now; settled_ above stops later moves in this frame from keeping
    // another.
    if (before_) before_->frame = -1;
}

bool Node::onTheWay() const { return before_ && stage_ && before_->frame == *stage_->frame; }

Node::Place Node::placeAt(double share) const {
    const Place& old = before_->place;
    auto between = [share](double from, double to) { return from + share * (to - from); };
    // From 3.1 to −3.1 the difference is −6.2 and the remainder about 0.08: a small step on
    // instead of nearly a full turn back.
    const double turn = std::remainder(place_.rotation - old.rotation, 2 * std::numbers::pi);  // the short way
    return {between(old.x, place_.x),           between(old.y, place_.y),           between(old.pivotX, place_.pivotX),
            between(old.pivotY, place_.pivotY), between(old.scaleX, place_.scaleX), between(old.scaleY, place_.scaleY),
            old.rotation + share * turn,        between(old.skewX, place_.skewX),   between(old.skewY, place_.skewY),
            between(old.alpha, place_.alpha)};
}

void Node::setPivot(double x, double y) {
    if (x == place_.pivotX && y == place_.pivotY) return;
    moving();
    place_.pivotX = x;
    place_.pivotY = y;
}

void Node::centrePivot() {
    Rect box = ownBounds();
    setPivot(box.x + box.width / 2, box.y + box.height / 2);
}

void Node::setScale(double x, double y) {
    if (x == place_.scaleX && y == place_.scaleY) return;
    // jump() has to come before moving(), which then finds the frame settled and keeps no old
    // place.
    if (x * place_.scaleX < 0 || y * place_.scaleY < 0) jump();  // mirrored: it doesn't shrink to nothing on the way
    moving();
    place_.scaleX = x;
    place_.scaleY = y;
}

void Node::setSkew(double x, double y) {
    if (x == place_.skewX && y == place_.skewY) return;
    moving();
    place_.skewX = x;
    place_.skewY = y;
}

void Node::setVisible(bool visible) {
    // Moves made earlier in the frame, while hidden, aren't drawn as a way.
    if (visible && !visible_) jump();
    visible_ = visible;
}

void Node::setSaturation(double saturation) { saturation_ = static_cast<float>(std::clamp(saturation, -1.0, 0.0)); }
void Node::setBlend(Blend blend) { blend_ = blend; }

Rect Node::extentAt(Place place) const { return boundsUnder(place.matrix()); }
double Node::width() const { return extentAt(place_).width; }
double Node::height() const { return extentAt(place_).height; }

// The scale that gives an axis the wanted extent; 1 for what has none.
static double scaleFor(double wanted, double extent) {
    // An extent of 0 gives infinity or not-a-number here, which the next line turns into 1.
    const double scale = wanted / extent;
    return extent > 0 && std::isfinite(scale) ? scale : 1;
}

void Node::setWidth(double width) {
    Place unscaled = place_;
    unscaled.scaleX = 1;
    // Measured at scaleX 1, so the present scale, even 0, plays no part: for an unturned node, 200
    // points and a wanted 50 give 0.25.
    setScaleX(scaleFor(width, extentAt(unscaled).width));
}

void Node::setHeight(double height) {
    Place unscaled = place_;
    unscaled.scaleY = 1;
    setScaleY(scaleFor(height, extentAt(unscaled).height));
}

// ---- points and bounds

void Node::Place::writeTo(Matrix& m) const {
    m.a = scaleX, m.b = 0, m.c = 0, m.d = scaleY;
    if (rotation != 0 || skewX != 0 || skewY != 0) {
        const Turn across(rotation + skewY);
        const Turn down = skewX == skewY ? across : Turn(rotation + skewX);
        m.a = scaleX * across.cos, m.b = scaleX * across.sin;
        m.c = -scaleY * down.sin, m.d = scaleY * down.cos;
    }
    // Puts the pivot at (x, y): unturned, with x 100, pivotX 10 and scale 2, tx is 80, and 2 · 10
    // + 80 is 100 again.
    m.tx = x - m.a * pivotX - m.c * pivotY;
    m.ty = y - m.b * pivotX - m.d * pivotY;
}

Matrix Node::Place::matrix() const {
    Matrix m;
    writeTo(m);
    return m;
}

[[gnu::flatten]] void Node::updateMatrix() const {
    place_.writeTo(matrix_);
    matrixKnown_ = true;
}

Matrix Node::matrixTo(const Node* space) const {
    // Up to the nearest common ancestor, so that a flattened one above it does no harm.
    auto depth = [](const Node* node) {
        int n = 0;
        for (; node; node = node->parent_) ++n;
        return n;
    };
    const Node* mine = this;
    const Node* theirs = space;
    Matrix up, down;
    auto climb = [](const Node*& node, Matrix& m) {
        m = node->matrix() * m;
        node = node->parent_;
    };
    int ahead = depth(mine) - depth(theirs);
    // The topmost parent's own matrix is left out: the result is in its points, not in those
    // around it.
    if (!space) {
        while (mine->parent_) climb(mine, up);
        return up;
    }
    // The deeper side climbs alone until both are level; then they climb together until they meet.
    for (; ahead > 0; --ahead) climb(mine, up);
    for (; ahead < 0; ++ahead) climb(theirs, down);
    while (mine != theirs && mine && theirs) {
        climb(mine, up);
        climb(theirs, down);
    }
    // If space is the node or above it, theirs never moved and there is nothing to invert.
    // Otherwise down leads from space to the meeting point, and its inverse leads back.
    return theirs == space ? up : down.inverse() * up;
}

Point Node::pointFrom(const Node* space, Point theirs) const { return matrixTo(space).inverse().apply(theirs); }

Rect Node::bounds(const Node* space) const { return boundsUnder(matrixTo(space)); }

Rect Node::boundsUnder(const Matrix& place) const {
    const Rect own = ownBounds();
    if (isGroup() && (place.b != 0 || place.c != 0)) {
        // Turned children fill less than the turned box around them; unless the group names a box of its own.
        auto* group = static_cast<const Group*>(this);
        // Compared by value: only a group whose ownBounds() equals its children's box is measured
        // child by child.
        if (own == group->childrenUnder(Matrix{})) return group->childrenUnder(place);
    }
    return place.bounds(own);
}

Node* Node::hit(Point own, bool forTouch) {
    if (!visible_ || (forTouch && !touchable_)) return nullptr;
    return ownBounds().contains(own) ? this : nullptr;
}

// ---- the tree

bool Node::isIn(const Node& ancestor) const {
    const Node* node = this;
    while (node && node != &ancestor) node = node->parent_;
    return node != nullptr;
}

void Node::removeFromParent() {
    if (parent_) parent_->remove(this);
}

void Node::enterStage(Stage* stage) {
    std::vector<Ref<Node>> changed;
    // The whole subtree gets its stage before the first handler runs, and the Refs keep its nodes
    // alive meanwhile.
    setStage(stage, changed);
    for (const Ref<Node>& node : changed) node->tellStage();
}

void Node::setStage(Stage* stage, std::vector<Ref<Node>>& changed) {
    stage_ = stage;
    jump();
    changed.emplace_back(this);
    if (!isGroup()) return;
    for (const Ref<Node>& child : static_cast<Group*>(this)->children_) child->setStage(stage, changed);
}

// Handlers may move nodes on and off while others still wait for their events: each hears only what is true now, and
// never the same twice in a row.
void Node::tellStage() {
    const bool on = stage_ != nullptr;
    if (on == toldOnStage_) return;
    // Noted before the handlers run, since they may come back here by moving the node.
    toldOnStage_ = on;
    onStageChanged(on);
    raise(on ? Event::added : Event::removed);
}

// ---- events

Node::Listeners& Node::listeners() {
    if (!listeners_) listeners_ = std::make_unique<Listeners>();
    return *listeners_;
}

Node::EventSignal& Node::on(std::string_view type) {
    if (EventSignal* known = listeners().find(type)) return *known;
    listeners_->named.push_back({std::string(type), std::make_unique<EventSignal>()});
    return *listeners_->named.back().signal;
}

bool Node::listens(std::string_view type) const {
    const EventSignal* signal = listeners_ ? listeners_->find(type) : nullptr;
    return signal && signal->count() > 0;
}

Signal<TouchEvent&>& Node::onTouch() { return listeners().touch; }

Signal<double>& Node::onFrame() {
    hearFrames();
    return listeners().frame;
}

void Node::hearFrames() {
    // Stops at the first marked node, because its ancestors were marked along with it; insert()
    // carries the marks on when a marked node gets a new parent.
    for (Node* node = this; node && !node->hearsFrames_; node = node->parent_) {
        node->hearsFrames_ = true;
        if (node->parent_) node->parent_->childrenHearFrames_ = true;
    }
}

}  // namespace solvane
