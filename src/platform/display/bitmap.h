// Pixels in main memory: decoded pictures.
#pragma once
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/memory.h"
#include "platform/display/geometry.h"

namespace solvane {

// Bytes that nobody clears before they are written.
class PixelMemory {
  public:
    explicit PixelMemory(std::size_t size = 0)
        : size_(size), bytes_(size > 0 ? static_cast<std::uint8_t*>(borrowMemory(size)) : nullptr) {}
    PixelMemory(const PixelMemory& other) : PixelMemory(other.size_) { std::copy_n(other.bytes_, size_, bytes_); }
    PixelMemory(PixelMemory&& other) noexcept
        : size_(std::exchange(other.size_, 0)), bytes_(std::exchange(other.bytes_, nullptr)) {}
    PixelMemory& operator=(PixelMemory other) noexcept {
        std::swap(size_, other.size_);
        std::swap(bytes_, other.bytes_);
        return *this;
    }
    ~PixelMemory() {
        if (bytes_) giveBack(bytes_, size_);
    }
    std::size_t size() const { return size_; }
    std::uint8_t* data() const { return bytes_; }

  private:
    std::size_t size_;
    std::uint8_t* bytes_;
};

// A value's share, which counts in 255ths.
inline std::uint8_t times(std::uint8_t value, std::uint8_t share) {
    return static_cast<std::uint8_t>(static_cast<std::uint16_t>(value * share + 127) / 255);
}

// 32 bits a pixel: red, green, blue, alpha in this order in memory, straight (not premultiplied).
class PixelBitmap {
  public:
    PixelBitmap() = default;
    // Of the memory only the rows are read; there may be more of it.
    PixelBitmap(int width, int height, PixelMemory pixels)
        : width_(width), height_(height), pixels_(std::move(pixels)) {}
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
    bool empty() const { return !pixels_.data(); }
    // Rows from the top, without gaps.
    std::uint8_t* data() { return pixels_.data(); }
    const std::uint8_t* data() const { return pixels_.data(); }

    // Colours times alpha, as the graphics card takes them. Texture::fromBitmap sees to it, but large pictures should
    // come to it with this done in another thread. Twice counts once.
    void multiplyAlpha();

    // Half as wide and high, each pixel a mix of four; the sides are even.
    PixelBitmap half() const;
    // Each half of the one before, down to a single pixel.
    std::vector<PixelBitmap> halves() const;

  private:
    int width_ = 0, height_ = 0;
    bool multiplied_ = false;
    PixelMemory pixels_;
};

}  // namespace solvane
