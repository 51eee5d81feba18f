/*
 * Keeps a group's children in one list, bottom to top, and with it their parent_, stage and frame
 * marks. Children are taken in by insert and let go by remove; the other methods that change the
 * list work through these two. Both run handlers, but only once list and parent_ agree again, and
 * handlers may change the tree, so Refs and copies are held meanwhile. Bounds and hits are worked
 * out anew at each call.
 */
#include <deque>

#include "platform/display/listeners.h"
#include "platform/display/node.h"

namespace solvane {

Group::Group() : Node(Kind::group) {}

Group::~Group() {
    for (const Ref<Node>& child : children_) child->parent_ = nullptr;  // others may still hold it
}

Stage::Stage() {
    // Until another counter is set, frame points to a standing 0, so nodes can read it at once.
    static const std::int64_t still = 0;
    frame = &still;
    stage_ = this;
    toldOnStage_ = true;
}

void Group::dispose() {
    Ref<Node> self(this);
    // First out of the tree and rid of listeners: the children's detached events then no longer
    // reach this group or its former ancestors.
    Node::dispose();
    disposeChildren();
    mask_ = nullptr;
}

// ---- children

void Group::insert(Node* child, int index) {
    // A group can't go into itself or its own descendant: that would close a ring.
    if (!child || isIn(*child)) return;
    Ref<Node> keep(child);
    if (child->parent_ == this) {
        // Same parent: only the order changes, and index counts without the child. In A B C,
        // insert(A, 1) gives B A C.
        children_.erase(children_.begin() + indexOf(child));
    } else if (child->parent_) {
        child->removeFromParent();
        if (child->parent_ || isIn(*child)) return;  // a handler has found another place for it
    }
    children_.insert(children_.begin() + std::clamp(index, 0, count()), keep);
    if (child->parent_ == this) return;
    child->parent_ = this;
    // The child may have asked for frames before it had this parent, so the marks are carried up
    // now.
    if (child->hearsFrames_) {
        childrenHearFrames_ = true;
        hearFrames();
    }
    if (stage_) child->enterStage(stage_);
}

void Group::insertBelow(Node* child, Node* sibling) {
    int index = indexOf(sibling);
    if (index < 0) return insert(child, count());
    // A child from below the sibling leaves a gap: in A B C, putting A below C needs index 1, not
    // 2.
    if (child != sibling) insert(child, index - (child->parent_ == this && indexOf(child) < index ? 1 : 0));
}

void Group::replace(Node* old, Node* fresh) {
    int index = indexOf(old);
    if (index < 0 || old == fresh || !fresh) return;
    if (fresh->parent_ == this && indexOf(fresh) < index) --index;
    remove(old);
    insert(fresh, index);
}

void Group::remove(Node* child) {
    const int index = indexOf(child);
    if (index < 0) return;
    Ref<Node> keep = children_[index];
    // The way is gathered before the link is cut, since the event still has to climb to the former
    // ancestors.
    std::vector<Ref<Node>> way{keep};
    for (Node* node = this; node; node = node->parent_) {
        if (node->listens(Event::detached)) way.emplace_back(node);
    }
    children_.erase(children_.begin() + index);
    child->parent_ = nullptr;
    if (stage_) child->enterStage(nullptr);
    Event event;
    event.type = Event::detached;
    event.bubbles = true;
    child->raiseAlong(event, way);
}

void Group::removeAll() {
    // A copy, because handlers may change the list; remove ignores whoever has left meanwhile.
    const std::vector<Ref<Node>> all = children_;
    for (std::size_t i = all.size(); i-- > 0;) remove(all[i].get());
}

void Group::disposeChildren() {
    const std::vector<Ref<Node>> all = children_;
    for (std::size_t i = all.size(); i-- > 0;) {
        all[i]->dispose();
        remove(all[i].get());  // one that refuses to end is let go
    }
}

Node* Group::at(int index) const {
    if (index < 0) index += count();
    return index >= 0 && index < count() ? children_[index].get() : nullptr;
}

int Group::indexOf(const Node* child) const {
    if (!child || child->parent_ != this) return -1;
    // From the top, where most changes happen.
    int index = count() - 1;
    while (index >= 0 && children_[index] != child) --index;
    return index;
}

Node* Group::findNode(std::string_view name) const {
    for (const Ref<Node>& child : children_) {
        if (child->name == name) return child.get();
    }
    return nullptr;
}

Node* Group::findDeep(std::string_view name) const {
    // Breadth first: a group's child groups are queued behind the rest of its own level.
    std::deque<const Group*> waiting{this};
    for (; !waiting.empty(); waiting.pop_front()) {
        if (Node* found = waiting.front()->findNode(name)) return found;
        for (const Ref<Node>& child : waiting.front()->children_) {
            if (child->isGroup()) waiting.push_back(static_cast<Group*>(child.get()));
        }
    }
    return nullptr;
}

// ---- clip, mask, bounds, touches

void Group::setClip(const Rect& box) { clip_ = std::make_unique<Rect>(box); }
void Group::setMask(Ref<Node> mask) { mask_ = std::move(mask); }

Rect Group::childrenUnder(const Matrix& place) const {
    Rect all;
    bool any = false;
    for (const Ref<Node>& child : children_) {
        Rect box = child->boundsUnder(place * child->matrix());
        // An empty box would otherwise pull the union towards its position.
        if (box.width == 0 && box.height == 0) continue;
        all = any ? all.united(box) : box;
        any = true;
    }
    return any && clip_ ? all.common(place.bounds(*clip_)) : all;
}

Rect Group::ownBounds() const { return childrenUnder(Matrix{}); }

Node* Group::hit(Point own, bool forTouch) {
    if (!visible() || (forTouch && !touchable())) return nullptr;
    if (clip_ && !clip_->contains(own)) return nullptr;
    for (int i = count() - 1; i >= 0; --i) {
        Node& child = *children_[i];
        // The point goes into the child's own points: for a child merely moved by 100, 130 becomes
        // 30.
        if (Node* found = child.hit(child.matrix().inverse().apply(own), forTouch)) return found;
    }
    return nullptr;
}

void Group::reportTaps() {
    onTouch().add(this, "reportTaps", [this](TouchEvent& event) {
        const Touch* touch = event.find(*this, TouchPhase::ended);
        if (touch && touch->reaches(*this)) raise(Event::tap, {}, true);
    });
}

}  // namespace solvane
