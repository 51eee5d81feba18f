// What nodes are called in logs and tests.
#pragma once
#include <string>
#include <typeindex>

#include "platform/display/node.h"

namespace solvane {

std::string kindOf(std::type_index type);  // its class, without namespaces
std::string kindOf(const Node& node);
std::string pathOf(const Node& node);  // from the stage down: names, or kinds where there are none

}  // namespace solvane
