/*
 * Works out which node a touch belongs to, and carries events from the node they were raised on up
 * through its parents. An ordinary event and a touch event take the same course: the path is fixed
 * first, then the listeners of one node after another are called with `current` set to that node,
 * until one has set `stopped`. Calls to listeners go through a guard, so an exception lands in the
 * log and not with the sender.
 */
#include "platform/display/events.h"

#include "platform/display/listeners.h"
#include "platform/display/names.h"
#include "platform/loop.h"

namespace solvane {

Point Touch::in(const Node& space) const { return space.pointFrom(nullptr, at); }
bool Touch::isOn(const Node& node) const { return target && target->isIn(node); }
// A touch that ends must pass a second test unless it was alone: `under` has to be the node or lie
// in it, and no `under` at all means no.
bool Touch::reaches(Node& node) const {
    if (cancelled || !node.hit(in(node), true)) return false;
    return alone || phase != TouchPhase::ended || (under && under->isIn(node));
}

const Touch* TouchEvent::find(const Node& node, TouchPhase phase) const {
    for (const Touch& touch : touches) {
        if (touch.phase == phase && touch.isOn(node)) return &touch;
    }
    return nullptr;
}

const Touch* TouchEvent::find(const Node& node) const {
    for (const Touch& touch : touches) {
        if (touch.isOn(node)) return &touch;
    }
    return nullptr;
}

const Touch* TouchEvent::finger(int id) const {
    for (const Touch& touch : touches) {
        if (touch.id == id) return &touch;
    }
    return nullptr;
}

namespace {
// The way of a bubbling event. The nodes stay alive on it, whatever the handlers do.
std::vector<Ref<Node>> wayUp(Node* from) {
    std::vector<Ref<Node>> way;
    for (Node* node = from; node; node = node->parent()) way.emplace_back(node);
    return way;
}

// A handler that fails ends alone; who raised the event goes on.
auto guarded(std::string_view type, const Node& node) {
    // Refers to the name and the node without owning them, so the guard may outlive neither.
    return [=, &node](auto&& call) {
        try {
            call();
        } catch (...) {
            FrameLoop::logFailure("\"" + std::string(type) + "\" on " + pathOf(node));
        }
    };
}
}  // namespace

void Node::raise(std::string_view type, std::any data, bool bubbles) {
    // Nobody else could hear it, so no event is built.
    if (!bubbles && !listens(type)) return;
    Event event;
    event.type = type;
    event.data = std::move(data);
    event.bubbles = bubbles;
    raise(event);
}

void Node::raise(Event& event) { raiseAlong(event, event.bubbles ? wayUp(this) : std::vector<Ref<Node>>{Ref(this)}); }

void Node::raiseAlong(Event& event, const std::vector<Ref<Node>>& way) {
    event.target = this;
    for (const Ref<Node>& node : way) {
        event.current = node.get();
        EventSignal* signal = node->listeners_ ? node->listeners_->find(event.type) : nullptr;
        if (signal) signal->dispatchEach(guarded(event.type, *node), event);
        if (event.stopped) return;
    }
}

void Node::raiseTouch(TouchEvent& event) {
    event.target = this;
    for (const Ref<Node>& node : wayUp(this)) {
        event.current = node.get();
        if (node->listeners_) node->listeners_->touch.dispatchEach(guarded("touch", *node), event);
        if (event.stopped) return;
    }
}

}  // namespace solvane
