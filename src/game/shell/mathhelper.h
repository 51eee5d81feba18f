// Hit tests, chance and aim. Points of the map, y down; angles in degrees.
#pragma once
#include "game/shell/constants.h"
#include "platform/display/geometry.h"

namespace solvane {

struct MathHelper {
    // `rect.x` and `rect.y` are its CENTRE. Touching counts.
    static bool check_circleAndRectangle(Point centre, double radius, const Rect& rect);
    static bool check_circleAndPoint(Point centre, double radius, Point p);
    static double getSquareOfDistAlongTwoPoint(double x1, double y1, double x2, double y2);

    // Both ends included, each half as likely as the numbers between them; in either order.
    static int randomWithinRange(int min, int max);
    static double randomNumberWithinRange(double min, double max);  // without the upper end

    // The speed in points a frame that takes a shot fired at `angle` (0 = right, counter-clockwise) to a target `dx` to
    // the right and `dy` ABOVE. Not finite when the target lies on or above the line of fire: ask std::isfinite before
    // shooting. For a shell's own flight there is speedTo() (battle/core/flight.h).
    static double getVelocity(double dx, double dy, double angle, double gravity = Constants::Gravity);
};

}  // namespace solvane
