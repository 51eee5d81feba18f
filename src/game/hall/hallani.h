// What moves in the town: light, smoke, eyes and a gull that crosses the sky. Takes no touches.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class HallAni : public Group {
  public:
    HallAni();

  private:
    void addGull();
    void fly();
    Ref<Group> gull_;
};

}  // namespace solvane
