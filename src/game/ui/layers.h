// What lies above all screens and outlives them. A new login empties both layers.
#pragma once
#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

struct Layers {
    static Layers& instance() { return Client::of<Layers>(); }
    Ref<Group> tipLayer = make<Group>();
    Ref<Group> frontLayer = make<Group>();  // the topmost: loading picture, marquee
};

}  // namespace solvane
