// A desktop's window may change its size and shape at any time, and with it what is seen of the stage.
#pragma once
#include <functional>

namespace solvane {

class Node;

// Calls `place` now, and again in the first frame that `node` lives through after each change of the window. Once for
// each node.
//
//     followWindow(*panel, [panel] { panel->setX(Assets::leftTop().x); });
void followWindow(Node& node, std::function<void()> place);

}  // namespace solvane
