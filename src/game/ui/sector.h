// A piece of a pie around (0, 0): the range in which an ant aims, the wedges of a round gauge. Takes no touches.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class Sector : public Node {
  public:
    explicit Sector(double radius, Colour colour = 0xFFFFFF);

    // Radians, clockwise from the right; a negative sweep goes the other way. More than a whole turn is one.
    void setAngles(double from, double sweep);

    Rect ownBounds() const override { return bounds_; }
    void draw(Painter& painter) override;

  private:
    Ref<Texture> white_;
    std::vector<Corner> corners_;
    Rect bounds_;
    double radius_;
    Colour colour_;
};

}  // namespace solvane
