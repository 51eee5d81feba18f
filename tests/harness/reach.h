// Where a finger meets a node. Places are pixels of the window.
#pragma once
#include "platform/display/names.h"

namespace solvane {

Node* under(Point window);  // what a touch would hit, or none
// A place, from the middle outwards, where a finger would meet the node.
bool findPlace(const Node& node, Point& place);
// Just inside of the node's box.
Point nearestPlace(const Node& node, Point to);

}  // namespace solvane
