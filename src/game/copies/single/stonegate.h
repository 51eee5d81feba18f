// The blinking gate of map 204. Its origin is its middle.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class StoneGate : public Picture {
  public:
    static constexpr const char* file = "COPYGAME/stone";  // has been loaded
    StoneGate();
    bool bars(const Node& ant) const { return ant.x() + ant.width() >= x(); }  // it stands in the gate, or behind it

  private:
    double count_ = 0;
};

}  // namespace solvane
