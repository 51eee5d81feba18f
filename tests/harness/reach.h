// What nodes are called, and where a finger meets them. Places are pixels of the window.
#pragma once
#include <string>
#include <typeindex>

#include "platform/display/node.h"

namespace solvane {

std::string nameOfType(std::type_index type);  // with its namespaces
std::string kindOf(std::type_index type);      // without them
std::string kindOf(const Node& node);
std::string pathOf(const Node& node);  // from the stage down: names, or kinds where there are none

Node* under(Point window);  // what a touch would hit, or none
// A place, from the middle outwards, where a finger would meet the node.
bool findPlace(const Node& node, Point& place);

}  // namespace solvane
