/*
 * Fills bitmaps, draws circles into them, multiplies colours by alpha and shrinks pictures step by
 * step. Work is done in place on four bytes a pixel, except for the halves, which get memory of
 * their own. The multiplied_ flag goes along to them, so their colours aren't multiplied a second
 * time.
 */
#include "platform/display/bitmap.h"

#include <algorithm>
#include <cstring>

namespace solvane {

// Negative sides count as 0. Without an area no memory is borrowed, and empty() is then true.
PixelBitmap::PixelBitmap(int width, int height, Colour colour, int alpha)
    : width_(std::max(0, width)), height_(std::max(0, height)) {
    const std::uint8_t pixel[4] = {static_cast<std::uint8_t>(colour >> 16), static_cast<std::uint8_t>(colour >> 8),
                                   static_cast<std::uint8_t>(colour),
                                   static_cast<std::uint8_t>(std::clamp(alpha, 0, 255))};
    pixels_ = PixelMemory(std::size_t(4) * width_ * height_);
    for (std::size_t i = 0; i < pixels_.size(); i += 4) std::memcpy(data() + i, pixel, 4);
}

PixelBitmap PixelBitmap::circle(int diameter) {
    PixelBitmap circle(diameter, diameter, 0xFFFFFF, 0);
    for (int y = 0; y < circle.height_; ++y) {
        for (int x = 0; x < circle.width_; ++x) {
            int dx = 2 * x + 1 - diameter, dy = 2 * y + 1 - diameter;  // of the pixel's middle, in half pixels
            // Doubled distances keep this in whole numbers for odd and even diameters. With
            // diameter 4 a corner has 9 + 9 = 18 > 16 and stays clear, while its neighbour has 1 +
            // 9 = 10 and is filled.
            if (dx * dx + dy * dy <= diameter * diameter) circle.data()[(y * circle.width_ + x) * 4 + 3] = 255;
        }
    }
    return circle;
}

void PixelBitmap::multiplyAlpha() {
    if (multiplied_ || empty()) return;
    multiplied_ = true;
    for (std::uint8_t *pixel = data(), *end = pixel + std::size_t(4) * width_ * height_; pixel < end; pixel += 4) {
        const std::uint8_t alpha = pixel[3];
        if (alpha == 255) continue;
        if (alpha == 0) {  // nearly all the others
            std::fill_n(pixel, 4, 0);
        } else {
            // For example 200 at alpha 128 becomes (25600 + 127) / 255 = 100.
            for (int c = 0; c < 3; ++c) pixel[c] = times(pixel[c], alpha);
        }
    }
}

PixelBitmap PixelBitmap::half() const {
    const int width = std::max(1, width_ / 2), height = std::max(1, height_ / 2);
    // A side of 1 has no neighbour to mix with. Its step is 0, so the same pixel is read twice
    // instead of one beyond the memory.
    const std::size_t right = width_ > 1 ? 4 : 0, below = height_ > 1 ? std::size_t(4) * width_ : 0;
    PixelBitmap half(width, height, PixelMemory(std::size_t(4) * width * height));
    half.multiplied_ = multiplied_;
    std::uint8_t* to = half.data();
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* from = data() + 2 * y * below;
        for (int x = 0; x < width; ++x, from += 2 * right) {
            for (int c = 0; c < 4; ++c) {
                // Adding 2 before the division rounds to the nearest: 10, 10, 10 and 12 make 42,
                // and 44 / 4 = 11.
                const int sum = from[c] + from[c + right] + from[c + below] + from[c + right + below];
                *to++ = static_cast<std::uint8_t>((sum + 2) / 4);
            }
        }
    }
    return half;
}

std::vector<PixelBitmap> PixelBitmap::halves() const {
    std::vector<PixelBitmap> halves;
    // An 8 × 2 picture gives 4 × 1, 2 × 1 and 1 × 1; the picture itself isn't in the list. `last`
    // is taken anew after each push_back, since growing moves the elements.
    for (const PixelBitmap* last = this; last->width_ > 1 || last->height_ > 1; last = &halves.back())
        halves.push_back(last->half());
    return halves;
}

}  // namespace solvane
