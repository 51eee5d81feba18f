// A shell's way through the air, frame by frame: no wind, no drag. Angles in degrees, 0 = right, 90 = up; speeds in
// points a frame.
#pragma once
#include "game/battle/core/course.h"
#include "game/battle/core/terrain.h"

namespace solvane {

class Flight {
  public:
    Flight() = default;
    // A speed that isn't above 0 becomes 10, an angle that is no number 0. Within `guard` points of its start the shell
    // touches nothing, until it has left that circle once.
    Flight(const Course& course, Point from, double angle, double speed, double guard = 0);

    void step();
    bool armed() const { return armed_; }
    double pathAngle() const;  // radians, clockwise: how the picture points along the path

    // Whether the shell's body touches solid ground here.
    bool hitsGround(const Shape& model, const Terrain& map) const;
    // Goes back along the vertical to the last solid pixel before free air.
    void settle(const Terrain& map);
    bool leftMap(const Terrain& map) const;  // sideways or downwards; above the map it is still in play

    Point at;
    double vx = 0, vy = 0;  // vy counts upwards

  private:
    Course course_;
    Point from_;
    double guard_ = 0;
    bool armed_ = false;
};

// The speed that takes a shell fired at `angle` to a target `dx` to the right and `dy` ABOVE. Not finite when the
// target lies on or above the line of fire: ask std::isfinite before shooting.
double speedTo(const Course& course, double dx, double dy, double angle);

}  // namespace solvane
