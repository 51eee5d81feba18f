// How bodies stand, walk and fall on the ground. Points of the map; a body's position is the point at its feet.
#pragma once
#include <optional>

#include "game/battle/core/terrain.h"

namespace solvane {

class TerrainBody {
  public:
    // Whether the body, standing at (x, y), would touch solid ground.
    virtual bool hitMap(int x, int y, const Terrain& map) const = 0;

  protected:
    ~TerrainBody() = default;
};

// All ants are built alike. Their height is a constant, whatever they do or wear: shots start from y − 50 everywhere.
struct AntBody : TerrainBody {
    static constexpr int charWidth = 80, charHeight = 100;  // points; how far they keep from the map's edges
    static constexpr int maskWidth = 20, maskHeight = 70;
    static constexpr double boxWidth = 40, boxHeight = 70;  // for blasts
    static constexpr double MOVE_V = 100;                   // points a second
    static constexpr int fallenBelow = 20;                  // points under the map: it is out

    bool hitMap(int x, int y, const Terrain& map) const override;
    // Whether a shell whose centre is at p strikes an ant that stands at `feet`, tilted by `rotation`: its head, trunk
    // or tail. The same for all ants and poses, so that every client sees the same hit.
    static bool struckAt(Point p, Point feet, double rotation, bool facingRight);
};

// The height at which a body that falls from there comes to rest; more than fallenBelow under the map when nothing
// holds it.
int restBelow(const TerrainBody& body, Point from, const Terrain& map);

// One frame's step of an ant. None when a wall or the map's edge stops it.
std::optional<Point> walkStep(const TerrainBody& body, Point from, bool right, double seconds, const Terrain& map);

// How the ground leans under a body, radians, clockwise.
double groundTilt(Point feet, const Terrain& map);

// Where a paper plane that came down at `at` sets its passenger down. `falling`: its speed downwards; `passengerX`:
// where the passenger has stood. None when there is no room anywhere near.
std::optional<Point> planeHitCheck(const TerrainBody& body, Point at, double falling, double passengerX,
                                   const Terrain& map);

}  // namespace solvane
