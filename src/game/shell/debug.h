// In developers' builds the pictures drawn in the last second are counted in the upper right corner. Two taps with two
// fingers tint the screen, and two more take the tint away.
#pragma once
#include "platform/display/node.h"
#include "platform/loop.h"
#include "platform/text/textbox.h"

namespace solvane {

class Debug : public Owner {
  public:
    static void init();  // does nothing in players' builds
    void showDebug();    // or hides it

  private:
    void touched();
    void countPictures();

    Ref<TextBox> rate_;
    Timer second_;
    int drawn_ = 0;
    Ref<Quad> panel_;
    double lastTap_ = -1;  // s
};

}  // namespace solvane
