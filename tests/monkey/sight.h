// What the current client offers to a finger.
#pragma once
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "platform/display/node.h"

namespace solvane::monkey {

struct Target {
    Node* node;
    std::string path;  // from the screen down
    std::string kind;  // its end, without ids: the same on every screen, and for all rows of a list
    bool isExit;       // by its name it closes, cancels or leads back
    bool isWide;       // a mask, a map, a list: it matters where it is touched
};

struct Sight {
    Sight();                          // looks, from the topmost node down to the first that covers the stage
    std::vector<Target> targets;      // all that listens to touches; something may still lie over it
    std::set<std::type_index> kinds;  // of all groups on the way
};

// A point of the window, at these shares of the node's visible box, if a finger meets the node there and no other
// listener inside it.
bool findOwnPlace(Node& node, Point share, Point& place);

}  // namespace solvane::monkey
