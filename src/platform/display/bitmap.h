// Pixels in main memory: decoded pictures.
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

// A value's share, which counts in 255ths.
inline std::uint8_t times(std::uint8_t value, std::uint8_t share) {
    return static_cast<std::uint8_t>(static_cast<std::uint16_t>(value * share + 127) / 255);
}

// 32 bits a pixel: red, green, blue, alpha in this order in memory, straight (not premultiplied).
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
    // Rows from the top, without gaps.
    std::uint8_t* data() { return pixels_.data(); }
    const std::uint8_t* data() const { return pixels_.data(); }

    // Colours times alpha, as the graphics card takes them. Texture::fromBitmap sees to it, but large pictures should
    // come to it with this done in another thread. Twice counts once.
    void multiplyAlpha();

    // Half as wide and high, each pixel a mix of four; the sides are even.
    PixelBitmap half() const;

  private:
    int width_ = 0, height_ = 0;
    bool multiplied_ = false;
    Bytes pixels_;
};

}  // namespace solvane
