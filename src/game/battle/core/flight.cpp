#include "game/battle/core/flight.h"

#include <numbers>

namespace solvane {

Flight::Flight(Point from, double angle, double speed, double guard) : at(from), from_(from), guard_(guard) {
    if (!(speed > 0)) speed = 10;
    if (std::isnan(angle)) angle = 0;
    const double slope = angle * std::numbers::pi / 180;
    vx = speed * std::cos(slope);
    vy = speed * std::sin(slope);
    tangent_ = std::tan(slope);
    bend_ = gravity / (vx * vx);
}

void Flight::step() {
    at.x += vx;
    at.y -= vy;
    vy -= gravity;
    if (!armed_) armed_ = std::hypot(at.x - from_.x, at.y - from_.y) > guard_;
}

double Flight::pathAngle() const {
    const double slope = std::atan((at.x - from_.x) * bend_ - tangent_);
    return vx > 0 ? slope : slope + std::numbers::pi;
}

bool Flight::hitsGround(const PixelBitmap& model, const Terrain& map) const {
    return map.hitBody(model, {at.x - model.width() / 2.0, at.y - model.height() / 2.0});
}

void Flight::settle(const Terrain& map) {
    const double made = vy + gravity;  // the speed of the step that struck
    const int back = made > 0 ? 1 : -1;
    const int most = static_cast<int>(std::ceil(std::abs(made)));
    for (int i = 0; i < most; ++i) {
        at.y += back;
        if (!map.hitPoint(at)) break;
    }
    at.y -= back;
}

bool Flight::leftMap(const Terrain& map) const { return at.x < 0 || at.x > map.width() || at.y > map.height(); }

}  // namespace solvane
