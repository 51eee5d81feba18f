/*
 * Makes labels for nodes from their classes and names, climbing the parents for a path.
 */
#include "platform/display/names.h"

#include "platform/base/failure.h"

namespace solvane {

std::string kindOf(std::type_index type) {
    const std::string name = nameOfType(type);
    // Without a colon npos + 1 wraps to 0, which keeps the whole name.
    return name.substr(name.rfind(':') + 1);
}

std::string kindOf(const Node& node) { return kindOf(typeid(node)); }

std::string pathOf(const Node& node) {
    std::string path = node.name.empty() ? kindOf(node) : node.name;
    return node.parent() ? pathOf(*node.parent()) + "/" + path : path;
}

}  // namespace solvane
