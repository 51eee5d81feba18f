// How much the client has asked of the network. Tests that run faster than time wait for answers by it.
#pragma once
#include "platform/client.h"

namespace solvane {

struct Traffic {
    static Traffic& instance() { return Client::of<Traffic>(); }
    int asked = 0;    // connects, writes and requests so far
    int waiting = 0;  // requests whose answer is still to come
};

}  // namespace solvane
