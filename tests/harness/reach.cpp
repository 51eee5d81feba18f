/*
 * Converts between stage points and window pixels to tell where a finger meets a node, asking the
 * native stage before the game's.
 */
#include "harness/reach.h"

#include <algorithm>

#include "platform/display/display.h"

namespace solvane {

static Point toWindow(const Node& node, Point stage) {
    const Viewport& view = node.stage()->display->viewport();
    return {view.x + stage.x * view.scale, view.y + stage.y * view.scale};
}

Node* under(Point window) {
    if (Node* native = Display::native().stage().hit(window, true)) return native;
    const Viewport& view = Display::game().viewport();
    // Undoes toWindow: with x 100 and scale 2, window 300 is stage 100.
    return Display::game().stage().hit({(window.x - view.x) / view.scale, (window.y - view.y) / view.scale}, true);
}

// Tries up to 25 places, the outermost 5% inside the edges. Hitting a descendant counts too. On
// false, `place` holds the last try.
bool findPlace(const Node& node, Point& place) {
    const Rect box = node.bounds(node.stage());
    for (double share : {0.0, 0.25, -0.25, 0.45, -0.45}) {
        for (double across : {0.0, 0.25, -0.25, 0.45, -0.45}) {
            place = toWindow(node, {box.x + box.width * (0.5 + across), box.y + box.height * (0.5 + share)});
            Node* there = under(place);
            if (there && there->isIn(node)) return true;
        }
    }
    return false;
}

Point nearestPlace(const Node& node, Point to) {
    // Pixels. The box must measure at least 8 each way, as std::clamp needs ordered bounds.
    constexpr double inside = 4;
    const Rect box = node.bounds(node.stage());
    const Point from = toWindow(node, {box.x, box.y}), end = toWindow(node, {box.right(), box.bottom()});
    return {std::clamp(to.x, from.x + inside, end.x - inside), std::clamp(to.y, from.y + inside, end.y - inside)};
}

}  // namespace solvane
