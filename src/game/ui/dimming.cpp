/*
 * Keeps the list of dialog masks that are on the stage and lets nodes fade away while a tall
 * dialog stands over one of them. Masks are reported through changed() as they come and go; the
 * nodes ask in each frame, so nobody has to tell them.
 */
#include "game/ui/dimming.h"

#include <algorithm>

#include "platform/display/display.h"

namespace solvane {
namespace {

// Its ground is a picture that reaches the menus at the stage's edges. One as wide as the stage belongs to a screen.
bool isTallDialog(const Node& node) {
    constexpr double leastHeight = 546, mostWidth = 1300;
    if (!node.visible()) return false;
    const auto* group = dynamic_cast<const Group*>(&node);
    if (!group) return node.height() >= leastHeight && node.width() <= mostWidth;
    // Only single parts are measured, not a group's total extent: two pictures of 300 above each
    // other don't make 546.
    for (int i = 0; i < group->count(); ++i) {
        if (isTallDialog(*group->at(i))) return true;
    }
    return false;
}

bool liesUnderTallDialog(const Node& mask) {
    const Group* parent = mask.parent();
    for (int i = parent ? parent->indexOf(&mask) + 1 : 0; parent && i < parent->count(); ++i) {
        if (isTallDialog(*parent->at(i))) return true;
    }
    return false;
}

}  // namespace

void Dimming::changed(Node& mask, bool onStage) {
    std::erase_if(masks_, [&](const Mask& known) { return known.node == &mask; });
    if (!onStage) return;
    masks_.push_back({&mask});
    Display::game().covered(mask);
}

bool Dimming::isDialogUp() const {
    return std::ranges::any_of(masks_, [](const Mask& mask) { return mask.node->visible() && mask.node->touchable(); });
}

bool Dimming::isUnderTallDialog() {
    return std::ranges::any_of(masks_, [](Mask& mask) {
        // Once found, the answer holds while the mask is visible, so the dialog's parts aren't
        // searched again; hiding the mask drops it.
        mask.tall = mask.node->visible() && (mask.tall || liesUnderTallDialog(*mask.node));
        return mask.tall;
    });
}

void stepAsideForDialogs(Node& node) {
    constexpr double step = 0.2;  // a frame
    node.onFrame().add(&node, "dialogs", [&node] {
        const double goal = Dimming::instance().isUnderTallDialog() ? 0 : 1;
        // Going from 1 to 0 takes about five frames, and the clamp stops at the goal: from 0.1 it
        // lands on 0, not at -0.1.
        if (node.alpha() != goal) node.setAlpha(std::clamp(goal, node.alpha() - step, node.alpha() + step));
    });
}

void stepAsideForDialogs(const Group& in, std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names) {
        if (Node* node = in.find(name)) stepAsideForDialogs(*node);
    }
}

}  // namespace solvane
