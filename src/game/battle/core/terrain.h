// The ground as shells and feet feel it: a bitmap whose alpha says what is solid. Craters are cut out of it.
#pragma once
#include <cstdint>

#include "platform/display/shape.h"

namespace solvane {

class Terrain {
  public:
    Terrain() = default;
    explicit Terrain(Shape shape) : shape_(std::move(shape)) {}

    int width() const { return shape_.width(); }
    int height() const { return shape_.height(); }
    bool mapSolid = false;  // craters change nothing

    // Any trace of ground counts for a point; outside of the map there is none.
    bool hitPoint(Point p) const { return shape_.solidAt(p.x, p.y); }
    // Whether a place lies within the map, or not farther above or below it. What is no number lies nowhere.
    bool holds(Point p, double above, double below) const {
        return p.x >= 0 && p.x <= width() && p.y >= -above && p.y <= height() + below;
    }
    // Only fully opaque pixels stop a body. `corner` is its upper left one.
    bool hitBody(const Shape& body, Point corner) const { return shape_.hits({0, 0}, 255, body, corner, 255); }

    // Where a hole's picture of `holeWidth` points lies for a blast of this radius. The point is cut to whole pixels,
    // so that all clients cut alike.
    struct Cut {
        double scale;
        Point centre;
    };
    static Cut cutOf(double holeWidth, int radius, Point at);
    // Cuts a crater with the hole's mask. Returns false when the ground can't be broken.
    bool slotting(const Shape& hole, int radius, Point at);

    std::uint64_t hash() const { return shape_.hash(); }  // equal on clients that have seen the same shots

  private:
    Shape shape_;
};

}  // namespace solvane
