// The five windows of the tower's screen: two floors that are won, the next, and two that are locked.
#pragma once
#include <vector>

#include "platform/display/node.h"

namespace solvane {

class FloorBoxes {
  public:
    // `view` is the built layout. Where the player has not been yet, the monster in the window is any: a
    // floor's own come only with its fight.
    void show(Group& view, int floorReached);

  private:
    void addMonster(Group& view, Node& box, long long floor);
    std::vector<Ref<Node>> monsters_;
};

}  // namespace solvane
