// Pixels in main memory: decoded pictures, collision shapes.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "platform/display/geometry.h"

namespace solvane {

// 32 bits a pixel: red, green, blue, alpha in this order in memory, straight (not premultiplied).
class PixelBitmap {
  public:
    PixelBitmap() = default;
    // Filled with one colour; alpha 0 … 255.
    PixelBitmap(int width, int height, Colour colour = 0, int alpha = 0);
    // A filled white circle of this diameter, centred in diameter × diameter pixels.
    static PixelBitmap circle(int diameter);
    // PNG or JPEG. A damaged picture gives an empty bitmap. Safe in any thread.
    static PixelBitmap decode(std::string_view bytes);

    int width() const { return width_; }
    int height() const { return height_; }
    bool empty() const { return pixels_.empty(); }
    std::uint8_t* data() { return pixels_.data(); }
    const std::uint8_t* data() const { return pixels_.data(); }

    // Coordinates are cut to whole pixels; outside it is 0.
    int alphaAt(double x, double y) const;
    // Solid ground for points.
    bool solidAt(double x, double y) const { return alphaAt(x, y) > 1; }

    // True when some pixel has at least alpha `mine` here and `theirs` in the other bitmap, each bitmap lying with its
    // upper left corner at its offset (cut to whole pixels).
    bool hits(Point at, int mine, const PixelBitmap& other, Point otherAt, int theirs) const;

    // Destination alpha × (1 − source alpha), the mask stretched to width × height at (x, y), nearest sampling: equal
    // on every machine. Returns what of this bitmap has changed.
    Rect erase(const PixelBitmap& mask, int x, int y, int width, int height);

    // FNV-1a over size and alpha; two clients compare their terrains by it.
    std::uint64_t alphaHash() const;

  private:
    int width_ = 0, height_ = 0;
    std::vector<std::uint8_t> pixels_;
};

}  // namespace solvane
