// What is raised on nodes.
#pragma once
#include <any>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/ref.h"
#include "platform/display/geometry.h"

namespace solvane {

class Node;

struct Event {
    std::string type;
    std::any data;         // what the sender and its listeners have agreed on
    bool bubbles = false;  // goes on from the target to the stage

    Node* target = nullptr;   // on which it was raised
    Node* current = nullptr;  // whose listener is being called

    void stop() { stopped = true; }  // no further listeners, here or above
    bool stopped = false;

    // Types raised by the platform.
    static constexpr std::string_view tap = "triggered";
    static constexpr std::string_view added = "addedToStage";        // on every descendant, each time
    static constexpr std::string_view removed = "removedFromStage";  // likewise; the stage is gone already
    static constexpr std::string_view detached = "removed";          // on a child that has left its parent; bubbles
    // On every node that a mouse without pressed button enters or leaves.
    static constexpr std::string_view pointerOver = "over", pointerOut = "out";
    static constexpr std::string_view change = "change";
    static constexpr std::string_view scroll = "scroll";
    static constexpr std::string_view complete = "complete";
};

enum class TouchPhase { began, moved, ended };

// One finger on the screen; the mouse is finger 1.
struct Touch {
    int id = 0;
    TouchPhase phase = TouchPhase::began;
    Point at, before;  // stage points
    Ref<Node> target;  // fixed when the touch began
    // By the system, or its target has left, or was hidden by another finger: it ends outside of everything.
    bool cancelled = false;
    bool alone = true;  // no other finger has been on the screen meanwhile
    Ref<Node> under;    // unless alone: what lay there when it ended, before anybody heard of that

    Point in(const Node& space) const;  // the place in that node's own points
    bool isOn(const Node& node) const;  // the target is the node or lies in it
    // Whether it is over the node. One that ends isn't, if another finger has covered or closed the node meanwhile.
    bool reaches(Node& node) const;
};

// Tells a node of all current touches on it and its descendants. Bubbles.
struct TouchEvent : Event {
    std::vector<Touch> touches;
    // The first touch of the phase on `node` or its descendants; none when there is no such touch.
    const Touch* find(const Node& node, TouchPhase phase) const;
    const Touch* find(const Node& node) const;  // of any phase
    const Touch* finger(int id) const;          // none when it isn't here
};

}  // namespace solvane
