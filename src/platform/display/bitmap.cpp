#include "platform/display/bitmap.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace solvane {

namespace {
// Cut toward zero; what lies too far out to meet anything stays far out.
int whole(double value) {
    constexpr double far = 1 << 24;
    return value >= -far && value <= far ? static_cast<int>(value) : 1 << 25;
}

// `share` counts in 255ths.
std::uint8_t times(std::uint8_t value, std::uint8_t share) {
    return static_cast<std::uint8_t>(static_cast<std::uint16_t>(value * share + 127) / 255);
}

// `step`: bytes from one alpha to the next.
void eraseRow(std::uint8_t* __restrict alphas, int step, const std::uint8_t* __restrict holes, int count) {
    constexpr int block = 16;  // a fixed number, which compilers take in one go
    for (; step == 1 && count >= block; count -= block, alphas += block, holes += block) {
        for (int i = 0; i < block; ++i) alphas[i] = times(alphas[i], 255 - holes[i]);
    }
    for (; count > 0; --count, alphas += step) *alphas = times(*alphas, 255 - *holes++);
}
}  // namespace

PixelBitmap::PixelBitmap(int width, int height, Colour colour, int alpha)
    : width_(std::max(0, width)), height_(std::max(0, height)) {
    const std::uint8_t pixel[4] = {static_cast<std::uint8_t>(colour >> 16), static_cast<std::uint8_t>(colour >> 8),
                                   static_cast<std::uint8_t>(colour),
                                   static_cast<std::uint8_t>(std::clamp(alpha, 0, 255))};
    pixels_.assign(static_cast<std::size_t>(width_) * height_ * 4, 0);
    if (colour == 0 && alpha == 0) return;
    for (std::size_t i = 0; i < pixels_.size(); ++i) pixels_[i] = pixel[i % 4];
}

PixelBitmap PixelBitmap::circle(int diameter) {
    PixelBitmap circle(diameter, diameter, 0xFFFFFF, 0);
    for (int y = 0; y < circle.height_; ++y) {
        for (int x = 0; x < circle.width_; ++x) {
            int dx = 2 * x + 1 - diameter, dy = 2 * y + 1 - diameter;  // of the pixel's middle, in half pixels
            if (dx * dx + dy * dy <= diameter * diameter) circle.pixels_[(y * circle.width_ + x) * 4 + 3] = 255;
        }
    }
    return circle;
}

void PixelBitmap::multiplyAlpha() {
    if (multiplied_ || bytes_ == 1) return;
    multiplied_ = true;
    for (std::uint8_t *pixel = pixels_.data(), *end = pixel + pixels_.size(); pixel < end; pixel += 4) {
        const std::uint8_t alpha = pixel[3];
        if (alpha == 255) continue;
        if (alpha == 0) {  // nearly all the others
            std::fill_n(pixel, 4, 0);
        } else {
            for (int c = 0; c < 3; ++c) pixel[c] = times(pixel[c], alpha);
        }
    }
}

PixelBitmap PixelBitmap::half() const {
    const int width = std::max(1, width_ / 2), height = std::max(1, height_ / 2);
    const std::size_t right = width_ > 1 ? 4 : 0, below = height_ > 1 ? std::size_t(4) * width_ : 0;
    PixelBitmap half(width, height, Bytes(std::size_t(4) * width * height));
    half.multiplied_ = multiplied_;
    std::uint8_t* to = half.pixels_.data();
    for (int y = 0; y < height; ++y) {
        const std::uint8_t* from = pixels_.data() + 2 * y * below;
        for (int x = 0; x < width; ++x, from += 2 * right) {
            for (int c = 0; c < 4; ++c) {
                const int sum = from[c] + from[c + right] + from[c + below] + from[c + right + below];
                *to++ = static_cast<std::uint8_t>((sum + 2) / 4);
            }
        }
    }
    return half;
}

PixelBitmap PixelBitmap::shape() const {
    Bytes alphas(pixels_.size() / bytes_);
    if (bytes_ == 1) {
        std::copy(pixels_.begin(), pixels_.end(), alphas.begin());  // the vector's own copy takes each byte by itself
    } else {
        for (const std::uint8_t* pixel = pixels_.data(); std::uint8_t & alpha : alphas)
            alpha = std::exchange(pixel, pixel + 4)[3];
    }
    PixelBitmap shape(width_, height_, std::move(alphas));
    shape.bytes_ = 1;
    return shape;
}

bool PixelBitmap::hits(Point at, int mine, const PixelBitmap& other, Point otherAt, int theirs) const {
    const int ax = whole(at.x), ay = whole(at.y), bx = whole(otherAt.x), by = whole(otherAt.y);
    const int left = std::max(ax, bx), right = std::min(ax + width_, bx + other.width_);
    const int top = std::max(ay, by), bottom = std::min(ay + height_, by + other.height_);
    for (int y = top; y < bottom; ++y) {
        const std::uint8_t* a = alphaRow(y - ay) + (left - ax) * bytes_;
        const std::uint8_t* b = other.alphaRow(y - by) + (left - bx) * other.bytes_;
        for (int x = left; x < right; ++x, a += bytes_, b += other.bytes_) {
            if (*a >= mine && *b >= theirs) return true;
        }
    }
    return false;
}

Rect PixelBitmap::erase(const PixelBitmap& mask, int x, int y, int width, int height) {
    auto endOf = [](std::int64_t from, int size, int most) {  // a peer may name any place
        return static_cast<int>(std::clamp<std::int64_t>(from + size, 0, most));
    };
    const int left = std::max(x, 0), right = endOf(x, width, width_);
    const int top = std::max(y, 0), bottom = endOf(y, height, height_);
    if (left >= right || top >= bottom || mask.empty()) return {};

    // The mask's pixel under the middle of each of ours, in whole numbers: the same on every machine.
    auto sample = [](int i, int size, int maskSize) {
        return static_cast<int>((2 * static_cast<std::int64_t>(i) + 1) * maskSize /
                                (2 * static_cast<std::int64_t>(size)));
    };
    const int count = right - left;
    const bool inPlace = mask.bytes_ == 1 && width == mask.width_;  // else each row's holes are gathered first
    std::vector<int> columns(inPlace ? 0 : count);
    std::vector<std::uint8_t> gathered(columns.size());
    for (int i = 0; int& column : columns) column = sample(left - x + i++, width, mask.width_) * mask.bytes_;
    for (int row = top; row < bottom; ++row) {
        const std::uint8_t* holes = mask.alphaRow(sample(row - y, height, mask.height_));
        std::transform(columns.begin(), columns.end(), gathered.begin(), [holes](int at) { return holes[at]; });
        eraseRow(const_cast<std::uint8_t*>(alphaRow(row)) + left * bytes_, bytes_,
                 inPlace ? holes + (left - x) : gathered.data(), count);
    }
    return {double(left), double(top), double(right - left), double(bottom - top)};
}

std::uint64_t PixelBitmap::alphaHash() const {
    std::uint64_t hash = 14695981039346656037u;
    auto add = [&hash](std::uint8_t byte) { hash = (hash ^ byte) * 1099511628211u; };
    for (int side : {width_, height_}) {
        for (int shift = 0; shift < 32; shift += 8) add(static_cast<std::uint8_t>(side >> shift));
    }
    for (std::size_t i = bytes_ - 1; i < pixels_.size(); i += bytes_) add(pixels_[i]);
    return hash;
}

}  // namespace solvane
