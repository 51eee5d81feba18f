/*
 * Moves bodies over the terrain by trying whole pixels with hitMap(). Standing means that the mask
 * just touches solid ground: restBelow() looks for that place downwards, walkStep() upwards after
 * a step aside. A walker therefore alternates the two, as walkStep() doesn't drop him to lower
 * ground.
 */
#include "game/battle/core/walking.h"

#include "platform/base/numbers.h"

namespace solvane {

bool AntBody::hitMap(int x, int y, const Terrain& map) const {
    static const Shape mask = PixelBitmap(maskWidth, maskHeight, 0xFFFFFF, 255);
    // Its lower edge lies 11 points above the feet's point: where the soles are drawn.
    return map.hitBody(mask, {double(x) - 10, double(y) - 80});
}

// Turns the point back into the frame of an upright ant facing right, where the ovals are given.
// With the feet at (100, 200), no rotation and facing left, (127, 168) becomes (-27, -32), the
// middle of the tail.
bool AntBody::struckAt(Point p, Point feet, double rotation, bool facingRight) {
    struct Oval {
        double x, y, radiusX, radiusY;
    };
    static constexpr Oval parts[] = {{1, -67, 32, 27}, {0, -30, 15, 20}, {-27, -32, 19, 13}};  // head, trunk, tail
    const double dx = p.x - feet.x, dy = p.y - feet.y;
    const double sine = std::sin(rotation), cosine = std::cos(rotation);
    const double x = (dx * cosine + dy * sine) * (facingRight ? 1 : -1), y = dy * cosine - dx * sine;
    for (const Oval& part : parts) {
        const double u = (x - part.x) / part.radiusX, v = (y - part.y) / part.radiusY;
        if (u * u + v * v <= 1) return true;
    }
    return false;
}

// When nothing holds the body the result lies more than fallenBelow beneath the map, so callers
// have to compare it with the map's height.
int restBelow(const TerrainBody& body, Point from, const Terrain& map) {
    const int x = cutToInt(from.x);
    int y = std::max(0, cutToInt(from.y));  // above the map there is nothing to stand on
    while (y <= map.height() + AntBody::fallenBelow && !body.hitMap(x, y, map)) ++y;
    return y;
}

std::optional<Point> walkStep(const TerrainBody& body, Point from, bool right, double seconds, const Terrain& map) {
    const double way = AntBody::MOVE_V * seconds;
    const int x = cutToInt(right ? from.x + way : from.x - way), start = cutToInt(from.y);
    constexpr int tooHigh = AntBody::maskHeight / 2;
    // Climbs to the first free row and then goes back one, into touch with the ground. Blocked at
    // 100, 99 and 98 but free at 97, the feet end at 98.
    int y = start;
    while (start - y <= tooHigh && body.hitMap(x, y, map)) --y;
    ++y;
    if (start - y >= tooHigh || x <= AntBody::charWidth || x >= map.width() - AntBody::charWidth) return std::nullopt;
    return Point{double(x), double(y)};
}

// Radians, positive where the ground falls to the right. Depths are probed 7 points to either
// side, from the feet downwards, so rising ground counts as 0. Depths of 14 on the right and 0 on
// the left give 45 degrees.
double groundTilt(Point feet, const Terrain& map) {
    constexpr int reach = 7, deepest = 18;
    auto depth = [&](double x) {
        int down = 0;
        while (down < deepest && !map.hitPoint({x, feet.y + down})) ++down;
        return down;
    };
    return std::atan2(depth(feet.x + reach) - depth(feet.x - reach), 2 * reach);
}

std::optional<Point> planeHitCheck(const TerrainBody& body, Point at, double falling, double passengerX,
                                   const Terrain& map) {
    const int x = cutToInt(at.x), y = cutToInt(at.y);
    // y grows downwards, so a falling plane is backed out upwards and a rising one downwards.
    const int back = falling > 0 ? -1 : 1, side = passengerX > at.x ? 1 : -1;
    auto isFree = [&](int dx, int dy) { return !body.hitMap(x + dx, y + dy, map); };
    if (isFree(0, 0)) return Point{double(x), double(y)};  // whole, as others hear of it
    for (int k = 1; k <= 100; ++k) {
        if (isFree(0, k * back)) return Point{double(x), double(y + k * back)};
    }
    // Nothing free on the way back: the other side of the ground is tried.
    for (int k = 1; k <= 100; ++k) {
        if (isFree(0, -k * back)) return Point{double(x), double(y - k * back)};
    }
    // Last, a diagonal towards the side the passenger came from.
    for (int k = 1; k <= 110; ++k) {
        if (isFree(k * side, k * back)) return Point{double(x + k * side), double(y + k * back)};
    }
    return std::nullopt;
}

}  // namespace solvane
