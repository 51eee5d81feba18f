// In developers' builds two taps with two fingers tint the screen, and two more take the tint away.
#pragma once
#include "platform/display/events.h"
#include "platform/display/node.h"

namespace solvane {

class Debug : public Owner {
  public:
    static void init();  // does nothing in players' builds
    void showDebug();    // or hides it

  private:
    void touched();

    Ref<Quad> panel_;
    double lastTap_ = -1;  // s
};

}  // namespace solvane
