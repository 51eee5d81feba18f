/*
 * Inverts transforms and finds upright rectangles: around a transformed one, around two, and the
 * part two have in common.
 */
#include "platform/display/geometry.h"

#include <limits>

namespace solvane {

Matrix Matrix::inverse() const {
    double det = determinant();
    // Written as a negation so that a determinant that is itself not-a-number is caught too.
    if (!(std::abs(det) > 0) || !std::isfinite(det)) {
        constexpr double nan = std::numeric_limits<double>::quiet_NaN();
        return {nan, nan, nan, nan, nan, nan};
    }
    return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
}

Rect Matrix::bounds(const Rect& r) const {
    Point corner = apply({r.x, r.y});
    // The two edges without the offset; negative parts move the corner. With a = −1, c = 0, tx =
    // 10 and a rectangle from 0 to 10, the corner lands at 10 and min(−10, 0) brings the left side
    // back to 0.
    double acrossX = a * r.width, acrossY = b * r.width, downX = c * r.height, downY = d * r.height;
    return {corner.x + std::min(acrossX, 0.0) + std::min(downX, 0.0),
            corner.y + std::min(acrossY, 0.0) + std::min(downY, 0.0), std::abs(acrossX) + std::abs(downX),
            std::abs(acrossY) + std::abs(downY)};
}

Rect Rect::united(const Rect& other) const {
    double left = std::min(x, other.x), top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

Rect Rect::common(const Rect& other) const {
    double left = std::max(x, other.x), top = std::max(y, other.y);
    return {left, top, std::max(0.0, std::min(right(), other.right()) - left),
            std::max(0.0, std::min(bottom(), other.bottom()) - top)};
}

}  // namespace solvane
