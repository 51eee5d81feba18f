// What is solid, for shells, feet and craters: the alpha of a picture, a byte a pixel.
#pragma once
#include <cstdint>
#include <vector>

#include "platform/display/bitmap.h"

namespace solvane {

class Shape {
  public:
    Shape() = default;
    Shape(const PixelBitmap& picture);  // wherever a shape is wanted, a picture will do

    int width() const { return width_; }
    int height() const { return height_; }

    // Coordinates are cut to whole pixels; outside it is 0.
    int alphaAt(auto x, auto y) const {
        if (!(x > -1 && y > -1 && x < width_ && y < height_)) return 0;
        return alphas_[indexOf(static_cast<int>(x), static_cast<int>(y))];
    }
    // Solid ground for points.
    bool solidAt(auto x, auto y) const { return alphaAt(x, y) > 1; }

    // True when some pixel has at least alpha `mine` here and `theirs` in the other shape, each shape lying with its
    // upper left corner at its offset (cut to whole pixels).
    bool hits(Point at, int mine, const Shape& other, Point otherAt, int theirs) const;

    // Destination alpha × (1 − source alpha), the mask stretched to width × height at (x, y), nearest sampling: equal
    // on every machine.
    void erase(const Shape& mask, int x, int y, int width, int height);

    // FNV-1a over size and alpha; two clients compare their terrains by it.
    std::uint64_t hash() const;

  private:
    std::size_t indexOf(int x, int y) const { return static_cast<std::size_t>(y) * width_ + x; }

    int width_ = 0, height_ = 0;
    std::vector<std::uint8_t> alphas_;
};

}  // namespace solvane
