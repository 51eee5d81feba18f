// What the frames cost, on a small plate: for debug builds.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class TextBox;

// Shows drawn pictures a second and draw calls a picture, anew every half second. Takes no touches.
class FrameStatistics : public Group {
  public:
    FrameStatistics();

  private:
    void drawn();

    Ref<TextBox> text_;
    double since_ = 0;
    int pictures_ = 0, calls_ = 0;  // drawn since then; made until then
    int seen_ = 0;                  // calls until the last pass
};

}  // namespace solvane
