// The listeners of a node. Only node and display sources see it.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/display/node.h"

namespace solvane {

struct Node::Listeners {
    struct Named {
        std::string type;
        std::unique_ptr<EventSignal> signal;  // stays where it is while the list grows
    };
    std::vector<Named> named;
    Signal<TouchEvent&> touch;
    Signal<double> frame;

    EventSignal* find(std::string_view type) const {
        for (const Named& n : named) {
            if (n.type == type) return n.signal.get();
        }
        return nullptr;
    }
};

}  // namespace solvane
