/*
 * Turns a pair of angles into a fan of quads and keeps these with their bounds, so that drawing
 * only hands over corners that are already there.
 */
#include "game/ui/sector.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/display/painter.h"

namespace solvane {

Sector::Sector(double radius, Colour colour)
    : white_(Texture::fromBitmap(PixelBitmap(2, 2, 0xFFFFFF, 255))), radius_(radius), colour_(colour) {
    setTouchable(false);
}

void Sector::setAngles(double from, double sweep) {
    constexpr double turn = 2 * std::numbers::pi, finest = 4 * std::numbers::pi / 180;
    sweep = std::clamp(sweep, -turn, turn);
    // A slice spans at most 4 degrees, and two share a quad: a sweep of 90 degrees gives ceil(90 /
    // 4 / 2) = 12 quads with 24 slices of 3.75 degrees. A sweep of 0 gives no quads and empty
    // bounds, and draw() then paints nothing.
    const int pairs = static_cast<int>(std::ceil(std::abs(sweep) / finest / 2));
    corners_.clear();
    double left = 0, top = 0, right = 0, bottom = 0;
    auto corner = [&](double x, double y) {
        left = std::min(left, x), right = std::max(right, x), top = std::min(top, y), bottom = std::max(bottom, y);
        corners_.push_back({static_cast<float>(x), static_cast<float>(y), 0, 0, 1, colour_});
    };
    for (int i = 0; i < pairs; ++i) {  // each quad is two slices side by side
        corner(0, 0);
        for (int edge = 0; edge < 3; ++edge) {
            const double angle = from + sweep * (2 * i + edge) / (2 * pairs);
            corner(radius_ * std::cos(angle), radius_ * std::sin(angle));
        }
    }
    bounds_ = {left, top, right - left, bottom - top};
}

void Sector::draw(Painter& painter) {
    if (!corners_.empty()) painter.quads(*white_, corners_);
}

}  // namespace solvane
