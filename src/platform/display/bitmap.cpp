#include "platform/display/bitmap.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace solvane {

namespace {
// Cut toward zero; what lies too far out to meet anything stays far out.
int whole(double value) {
    constexpr double far = 1 << 24;
    return value >= -far && value <= far ? static_cast<int>(value) : 1 << 25;
}
}  // namespace

PixelBitmap::PixelBitmap(int width, int height, Colour colour, int alpha)
    : width_(std::max(0, width)), height_(std::max(0, height)) {
    const std::uint8_t pixel[4] = {static_cast<std::uint8_t>(colour >> 16), static_cast<std::uint8_t>(colour >> 8),
                                   static_cast<std::uint8_t>(colour),
                                   static_cast<std::uint8_t>(std::clamp(alpha, 0, 255))};
    pixels_.resize(static_cast<std::size_t>(width_) * height_ * 4);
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
    for (std::size_t i = 0; i < pixels_.size(); i += 4) {
        const unsigned alpha = pixels_[i + 3];
        if (alpha == 255) continue;
        for (int c = 0; c < 3; ++c) pixels_[i + c] = static_cast<std::uint8_t>((pixels_[i + c] * alpha + 127) / 255);
    }
}

void PixelBitmap::dropColours() {
    if (bytes_ == 1) return;
    std::vector<std::uint8_t> alphas(pixels_.size() / 4);
    for (std::size_t i = 0; i < alphas.size(); ++i) alphas[i] = pixels_[i * 4 + 3];
    pixels_ = std::move(alphas);
    bytes_ = 1;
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

void PixelBitmap::clearAlpha(std::uint8_t* from, std::size_t pixels) {
    if (bytes_ == 1) {
        std::memset(from, 0, pixels);
    } else {
        for (; pixels > 0; --pixels, from += bytes_) *from = 0;
    }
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
    std::vector<int> columns(right - left);
    for (int i = left; i < right; ++i) columns[i - left] = sample(i - x, width, mask.width_) * mask.bytes_;
    for (int row = top; row < bottom; ++row) {
        const std::uint8_t* from = mask.alphaRow(sample(row - y, height, mask.height_));
        std::uint8_t* to = const_cast<std::uint8_t*>(alphaRow(row)) + left * bytes_;
        for (std::size_t i = 0; i < columns.size();) {
            const int hole = from[columns[i]];
            std::size_t end = i + 1;
            if (hole == 255) {  // most of a crater
                while (end < columns.size() && from[columns[end]] == 255) ++end;
                clearAlpha(to + i * bytes_, end - i);
            } else if (hole > 0) {
                std::uint8_t& alpha = to[i * bytes_];
                alpha = static_cast<std::uint8_t>((alpha * (255 - hole) + 127) / 255);
            }
            i = end;
        }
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
