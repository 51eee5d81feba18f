/*
 * Measures the bar anew on each frame from the box's size, scroll distance and position, so nobody
 * has to report that the content has grown or the box has moved.
 */
#include "game/ui/scrollmark.h"

#include <algorithm>

#include "game/shell/assets.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

void addScrollMark(ScrollBox& box) {
    static constexpr double gap = 2, inside = 5, thickness = 6, shortest = 40;
    auto* mark = box.parent()->add(make<NineSlice>(Assets::sAsset().texture("scrollMark"), Rect{2, 3, 2, 18}));
    mark->name = "scrollMark";
    mark->setTouchable(false);
    mark->setVisible(false);
    box.onFrame().add(mark, "follow", [mark, &box] {
        const bool isSideways = box.end().y == 0;
        const double seen = isSideways ? box.width() : box.height(), hidden = isSideways ? box.end().x : box.end().y;
        mark->setVisible(box.visible() && hidden > 0);
        if (hidden <= 0) return;
        // A box 300 high with 600 hidden gets a bar of 300 * 300 / 900 = 100. Scrolled by 300, it
        // starts at 0.5 * (300 - 100) = 100. The clamp holds it at the end of its track while the
        // position lies beyond the range.
        const double length = std::max(shortest, seen * seen / (seen + hidden));
        const double at = isSideways ? box.position().x : box.position().y;
        const double start = std::clamp(at / hidden, 0.0, 1.0) * (seen - length);
        mark->setWidth(isSideways ? length : thickness);
        mark->setHeight(isSideways ? thickness : length);
        isSideways ? mark->setPosition(box.x() + start, box.y() + box.height() - inside)
                   : mark->setPosition(box.x() + box.width() + gap, box.y() + start);
    });
}

}  // namespace solvane
