/*
 * Walks the display tree from the front to the back and lists what listens to touches, each with a
 * path and a kind to know it by. The walk ends at the first quad that covers the stage, and only
 * if the native stage has none does it go on to the game's stage. Being on the list does not mean
 * being reachable, so findOwnPlace tests a chosen point before a finger is put there.
 */
#include "monkey/sight.h"

#include <algorithm>

#include "harness/reach.h"
#include "platform/base/pattern.h"
#include "platform/display/display.h"
#include "platform/kit/scrollbox.h"

namespace solvane::monkey {
namespace {

bool listens(Node& node) { return node.onTouch().count() > 0; }

bool coversStage(const Node& node) {
    const Rect box = node.bounds(node.stage());
    return box.x <= 0 && box.y <= 0 && box.x + box.width >= stageWidth && box.y + box.height >= stageHeight;
}

// Unnamed buttons side by side are told apart by their place among their siblings.
std::string labelOf(const Node& node) {
    if (!node.name.empty()) return node.name;
    const std::string kind = kindOf(node);
    return kind.ends_with("Button") ? kind + std::to_string(node.parent()->indexOf(&node)) : kind;
}

Target targetOf(Node& node) {
    // A backpack is no way back, and "no" counts only as the whole name, alone or after "btn":
    // "notice" is not an exit.
    static const Pattern exit("close|back(?!pack)|return|exit|cancel|quit|^(btn)?no$", Pattern::ignoreCase);
    static const Pattern id("[0-9]{3,}");
    std::string path = labelOf(node);
    // The root stays out of the path. It has no parent to begin from, so look() must not pass it
    // on.
    for (const Node* above = node.parent(); above->parent(); above = above->parent()) {
        const std::string label = labelOf(*above);
        if (label != "Group" && label != "Game" && label != "Navigator") path = label + "/" + path;
    }
    const Rect box = node.bounds(node.stage());
    const bool isWide = box.width > stageWidth / 2 && box.height > stageHeight / 2;
    // The kind is the last two labels without their ids: "Hall/Bag/item_1001" becomes "Bag/item_".
    // A path with one slash or none is taken whole.
    const std::size_t last = path.rfind('/');
    const std::string end = path.substr(last == std::string::npos ? 0 : path.rfind('/', last - 1) + 1);
    return {&node, path, id.replace(end, ""), exit.matches(node.name) || path.ends_with("DlgMark"),
            isWide || dynamic_cast<ScrollBox*>(&node)};
}

// Returns whether nothing below the node can be touched.
bool look(Node& node, Sight& sight) {
    if (!node.visible()) return false;
    auto* group = dynamic_cast<Group*>(&node);
    // Noted before the test for touches, so a group that takes none still counts as seen, though
    // its children are not visited.
    if (group) sight.kinds.emplace(typeid(node));
    if (!node.touchable()) return false;
    bool covers = !group && dynamic_cast<Quad*>(&node) && coversStage(node);
    // Later children lie on top, so they are looked at first, and those under a covering one are
    // left out.
    for (int i = group ? group->count() : 0; i-- > 0 && !covers;) covers = look(*group->at(i), sight);
    if (node.parent() && listens(node)) sight.targets.push_back(targetOf(node));
    return covers;
}

}  // namespace

Sight::Sight() {
    if (!look(Display::native().stage(), *this) && Display::game().running()) look(Display::game().stage(), *this);
}

bool findOwnPlace(Node& node, Point share, Point& place) {
    // Only the part on the stage counts: a box from x -100 to 300 is cut to 0 to 300, and share
    // 0.5 gives 150, which the viewport then scales and shifts to the window.
    const Rect box = node.bounds(node.stage());
    const double left = std::max(box.x, 0.0), right = std::min(box.x + box.width, stageWidth);
    const double top = std::max(box.y, 0.0), bottom = std::min(box.y + box.height, stageHeight);
    const Viewport& view = node.stage()->display->viewport();
    place = {view.x + std::lerp(left, right, share.x) * view.scale,
             view.y + std::lerp(top, bottom, share.y) * view.scale};
    // The nearest listener at or above the node that was hit must be this one. The place is
    // written even if the answer is false.
    Node* there = under(place);
    while (there && !listens(*there)) there = there->parent();
    return there == &node;
}

}  // namespace solvane::monkey
