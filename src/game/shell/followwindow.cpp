/*
 * Places a node at once, and again whenever a frame finds the viewport's position or scale
 * changed.
 */
#include "game/shell/followwindow.h"

#include <tuple>

#include "platform/display/display.h"

namespace solvane {

static auto windowNow() {
    const Viewport& view = Display::game().viewport();
    return std::tuple(view.x, view.y, view.scale);
}

void followWindow(Node& node, std::function<void()> place) {
    place();
    node.onFrame().add(&node, "window", [place, seen = std::make_shared<decltype(windowNow())>(windowNow())] {
        // The exchange stores the new state while comparing the old, so one change places once.
        if (std::exchange(*seen, windowNow()) != windowNow()) place();
    });
}

}  // namespace solvane
