// A picture in other colours than its texture has, also brighter ones.
#pragma once
#include "platform/display/node.h"

namespace solvane {

// Each channel is multiplied, then shifted.
struct ColourMatrix {
    Colour times = 0xFFFFFF;
    double alpha = 1;
    int red = 0, green = 0, blue = 0;  // −128 … 120 of 255, taken to the nearest 8
};

class RecolouredPicture : public Node {
  public:
    RecolouredPicture(const Picture& original, const ColourMatrix& colour);  // with its texture, size and pivot
    Rect ownBounds() const override { return box_; }
    void draw(Painter& painter) override;

  private:
    Ref<Texture> texture_;
    Rect box_;
    ColourMatrix colour_;
};

}  // namespace solvane
