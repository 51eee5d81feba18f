// The five windows of the tower's screen: two floors that are won, the next, and two that are locked.
#pragma once
#include <vector>

#include "platform/display/node.h"

namespace solvane {

class FloorBoxes {
  public:
    // `view` is the built layout. The monsters in the windows are any: a floor's own come only with its fight.
    void show(Group& view, int floorReached);

  private:
    void addMonster(Group& view, Node& box);
    std::vector<Ref<Node>> monsters_;
};

}  // namespace solvane
