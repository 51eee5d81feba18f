/*
 * Moves a shell frame by frame and tells whether it touches ground or has left the map. hitsGround
 * doesn't heed the guard circle, so callers ask armed() themselves. settle belongs right after the
 * step that struck, whose speed it restores.
 */
#include "game/battle/core/flight.h"

#include <numbers>

#include "game/shell/mathhelper.h"

namespace solvane {

Flight::Flight(const Course& course, Point from, double angle, double speed, double guard)
    : at(from), course_(course), from_(from), guard_(guard) {
    // Written as a negation so that a speed that is no number becomes 10 too.
    if (!(speed > 0)) speed = 10;
    if (std::isnan(angle)) angle = 0;
    const double slope = angle * std::numbers::pi / 180;
    vx = speed * std::cos(slope);
    vy = speed * std::sin(slope);
}

void Flight::step() {
    at.x += vx;
    at.y -= vy;
    vy -= course_.gravity;
    if (!armed_) armed_ = std::hypot(at.x - from_.x, at.y - from_.y) > guard_;
}

double Flight::pathAngle() const {
    const double slope = std::atan(-vy / vx);
    return vx > 0 ? slope : slope + std::numbers::pi;
}

bool Flight::hitsGround(const Shape& model, const Terrain& map) const {
    return map.hitBody(model, {at.x - model.width() / 2.0, at.y - model.height() / 2.0});
}

void Flight::settle(const Terrain& map) {
    const double made = vy + course_.gravity;  // the speed of the step that struck
    const int back = made > 0 ? 1 : -1;
    const int most = static_cast<int>(std::ceil(std::abs(made)));
    // Falling to y 303 in ground that begins at 300, it tries 302, 301, 300, finds 299 free and
    // returns to 300.
    for (int i = 0; i < most; ++i) {
        at.y += back;
        if (!map.hitPoint(at)) break;
    }
    at.y -= back;
}

bool Flight::leftMap(const Terrain& map) const { return at.x < 0 || at.x > map.width() || at.y > map.height(); }

double speedTo(const Course& course, double dx, double dy, double angle) {
    return MathHelper::getVelocity(dx, dy, angle, course.gravity);
}

}  // namespace solvane
