#include "game/ui/scrollmark.h"

#include <algorithm>

#include "game/shell/assets.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

void addScrollMark(ScrollBox& box) {
    static constexpr double gap = 2, shortest = 40;
    auto* mark = box.parent()->add(make<NineSlice>(Assets::sAsset().texture("scrollMark"), Rect{2, 4, 2, 16}));
    mark->name = "scrollMark";
    mark->setTouchable(false);
    mark->setVisible(false);
    box.onFrame().add(mark, "follow", [mark, &box] {
        const double seen = box.height(), hidden = box.end().y;
        mark->setVisible(box.visible() && hidden > 0);
        if (hidden <= 0) return;
        const double length = std::max(shortest, seen * seen / (seen + hidden));
        const double share = std::clamp(box.position().y / hidden, 0.0, 1.0);
        mark->setHeight(length);
        mark->setPosition(box.x() + box.width() + gap, box.y() + share * (seen - length));
    });
}

}  // namespace solvane
