// Pixels in main memory: decoded pictures, collision shapes.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/memory.h"
#include "platform/display/geometry.h"

namespace solvane {

// Room for pixels, which nobody clears before they are written.
template <class T>
struct PixelMemory {
    using value_type = T;
    PixelMemory() = default;
    template <class U>
    PixelMemory(const PixelMemory<U>&) {}
    T* allocate(std::size_t count) { return static_cast<T*>(borrowMemory(count * sizeof(T))); }
    void deallocate(T* pixels, std::size_t count) { giveBack(pixels, count * sizeof(T)); }
    template <class U>
    void construct(U* place) {
        ::new (static_cast<void*>(place)) U;
    }
    template <class U, class... X>
    void construct(U* place, X&&... value) {
        ::new (static_cast<void*>(place)) U(std::forward<X>(value)...);
    }
    friend bool operator==(PixelMemory, PixelMemory) { return true; }
};

// 32 bits a pixel: red, green, blue, alpha in this order in memory, straight (not premultiplied). Collision shapes can
// do without their colours.
class PixelBitmap {
  public:
    using Bytes = std::vector<std::uint8_t, PixelMemory<std::uint8_t>>;

    PixelBitmap() = default;
    PixelBitmap(int width, int height, Bytes pixels) : width_(width), height_(height), pixels_(std::move(pixels)) {}
    // Filled with one colour; alpha 0 … 255.
    PixelBitmap(int width, int height, Colour colour = 0, int alpha = 0);
    // A filled white circle of this diameter, centred in diameter × diameter pixels.
    static PixelBitmap circle(int diameter);
    // PNG or JPEG. A damaged picture, or one with a side above 8192, gives an empty bitmap. Safe in any thread.
    static PixelBitmap decode(std::string_view bytes);
    // Returns whether the file could be written.
    bool savePng(const std::string& path) const;

    int width() const { return width_; }
    int height() const { return height_; }
    bool empty() const { return pixels_.empty(); }
    // Rows from the top, without gaps; none once the colours were dropped.
    std::uint8_t* data() { return bytes_ == 4 ? pixels_.data() : nullptr; }
    const std::uint8_t* data() const { return bytes_ == 4 ? pixels_.data() : nullptr; }

    // Colours times alpha, as the graphics card takes them. Texture::fromBitmap sees to it, but large pictures should
    // come to it with this done in another thread. Twice counts once.
    void multiplyAlpha();

    // Half as wide and high, each pixel a mix of four; the sides are even.
    PixelBitmap half() const;

    // The alpha alone: a quarter of the memory, and quicker to ask. For shapes that are never drawn.
    PixelBitmap shape() const;
    void dropColours() {
        if (bytes_ == 4) *this = shape();
    }

    // Coordinates are cut to whole pixels; outside it is 0.
    int alphaAt(auto x, auto y) const {
        if (!(x > -1 && y > -1 && x < width_ && y < height_)) return 0;
        const std::size_t pixel = static_cast<std::size_t>(static_cast<int>(y)) * width_ + static_cast<int>(x);
        return bytes_ == 1 ? pixels_[pixel] : pixels_[pixel * 4 + 3];
    }
    // Solid ground for points.
    bool solidAt(auto x, auto y) const { return alphaAt(x, y) > 1; }

    // True when some pixel has at least alpha `mine` here and `theirs` in the other bitmap, each bitmap lying with its
    // upper left corner at its offset (cut to whole pixels).
    bool hits(Point at, int mine, const PixelBitmap& other, Point otherAt, int theirs) const;

    // Destination alpha × (1 − source alpha), the mask stretched to width × height at (x, y), nearest sampling: equal
    // on every machine. Returns what of this bitmap has changed.
    Rect erase(const PixelBitmap& mask, int x, int y, int width, int height);

    // FNV-1a over size and alpha; two clients compare their terrains by it.
    std::uint64_t alphaHash() const;

  private:
    const std::uint8_t* alphaRow(int y) const {
        return pixels_.data() + static_cast<std::size_t>(y) * width_ * bytes_ + bytes_ - 1;
    }

    int width_ = 0, height_ = 0;
    int bytes_ = 4;  // a pixel; the last one is its alpha
    bool multiplied_ = false;
    Bytes pixels_;
};

}  // namespace solvane
