/*
 * Works out hits from squared distances, draws numbers from the shared Random, and solves the
 * flight parabola for its speed.
 */
#include "game/shell/mathhelper.h"

#include <numbers>

#include "platform/base/numbers.h"

namespace solvane {

bool MathHelper::check_circleAndRectangle(Point centre, double radius, const Rect& rect) {
    // Whole points, so that every client finds the same hit.
    const double halfWidth = cutToInt(rect.width) >> 1, halfHeight = cutToInt(rect.height) >> 1;
    const double dx = std::abs(centre.x - rect.x), dy = std::abs(centre.y - rect.y);
    if (dx > radius + halfWidth || dy > radius + halfHeight) return false;
    if (dy <= halfHeight || dx <= halfWidth) return true;
    // Only a corner can still be hit. For a 20 by 10 rectangle, radius 5 and offsets 13 and 9, the
    // corner is 3 and 4 away: 25 <= 25, a touch.
    return getSquareOfDistAlongTwoPoint(dx, dy, halfWidth, halfHeight) <= radius * radius;
}

bool MathHelper::check_circleAndPoint(Point centre, double radius, Point p) {
    return getSquareOfDistAlongTwoPoint(centre.x, centre.y, p.x, p.y) <= radius * radius;
}

double MathHelper::getSquareOfDistAlongTwoPoint(double x1, double y1, double x2, double y2) {
    return (x2 - x1) * (x2 - x1) + (y2 - y1) * (y2 - y1);
}

int MathHelper::randomWithinRange(int min, int max) {
    if (min > max) std::swap(min, max);
    // Subtracting as doubles keeps a wide range from overflowing int. From 1 to 3, shares below
    // 0.25 give 1 and those up to 0.75 give 2.
    return min + cutToInt(nearest(Random::instance().next() * (double(max) - min)));
}

double MathHelper::randomNumberWithinRange(double min, double max) {
    if (min > max) std::swap(min, max);
    return min + Random::instance().next() * (max - min);
}

double MathHelper::getVelocity(double dx, double dy, double angle, double gravity) {
    const double slope = angle * std::numbers::pi / 180;
    // The bracket is how far the line of fire passes above the target: zero divides to infinity,
    // less gives NaN. At 45 degrees, dx 100, dy 0 and gravity 2 the speed is about 14.1.
    return std::sqrt(gravity / (2 * (dx * std::tan(slope) - dy))) * dx / std::cos(slope);
}

}  // namespace solvane
