/*
 * Keeps the alpha of a picture as rows without gaps, and compares, cuts and hashes them. hits()
 * and erase() first work out the rectangle that both sides share and then run along its rows by
 * pointer, so bounds are settled before a pixel is read. erase() samples in whole numbers because
 * hash() is compared between machines.
 */
#include "platform/display/shape.h"

#include <algorithm>
#include <utility>

namespace solvane {

namespace {
// Cut toward zero; what lies too far out to meet anything stays far out.
int whole(double value) {
    constexpr double far = 1 << 24;
    // NaN fails both comparisons and ends at 1 << 25 too, which is small enough for a picture's
    // width to be added without overflow.
    return value >= -far && value <= far ? static_cast<int>(value) : 1 << 25;
}

void eraseRow(std::uint8_t* __restrict alphas, const std::uint8_t* __restrict holes, int count) {
    constexpr int block = 16;  // a fixed number, which compilers take in one go
    for (; count >= block; count -= block, alphas += block, holes += block) {
        for (int i = 0; i < block; ++i) alphas[i] = times(alphas[i], 255 - holes[i]);
    }
    for (int i = 0; i < count; ++i) alphas[i] = times(alphas[i], 255 - holes[i]);
}
}  // namespace

Shape::Shape(const PixelBitmap& picture)
    : width_(picture.width()), height_(picture.height()), alphas_(static_cast<std::size_t>(width_) * height_) {
    const std::uint8_t* pixel = picture.data();
    for (std::uint8_t& alpha : alphas_) alpha = std::exchange(pixel, pixel + 4)[3];
}

bool Shape::hits(Point at, int mine, const Shape& other, Point otherAt, int theirs) const {
    const int ax = whole(at.x), ay = whole(at.y), bx = whole(otherAt.x), by = whole(otherAt.y);
    const int left = std::max(ax, bx), right = std::min(ax + width_, bx + other.width_);
    const int top = std::max(ay, by), bottom = std::min(ay + height_, by + other.height_);
    // Without common rows the loop doesn't run, but without common columns the addresses taken in
    // it could lie outside the rows.
    if (left >= right) return false;
    for (int y = top; y < bottom; ++y) {
        const std::uint8_t* a = &alphas_[indexOf(left - ax, y - ay)];
        const std::uint8_t* b = &other.alphas_[other.indexOf(left - bx, y - by)];
        for (int x = 0; x < right - left; ++x) {
            if (a[x] >= mine && b[x] >= theirs) return true;
        }
    }
    return false;
}

void Shape::erase(const Shape& mask, int x, int y, int width, int height) {
    auto endOf = [](std::int64_t from, int size, int most) {  // a peer may name any place
        // `from` has 64 bits, so x = 2147483647 with width 10 makes 2147483657 and is clamped
        // instead of overflowing.
        return static_cast<int>(std::clamp<std::int64_t>(from + size, 0, most));
    };
    const int left = std::max(x, 0), right = endOf(x, width, width_);
    const int top = std::max(y, 0), bottom = endOf(y, height, height_);
    // A width or height of zero or less ends here as well, which keeps sample() from dividing by
    // zero.
    if (left >= right || top >= bottom || mask.alphas_.empty()) return;

    // The mask's pixel under the middle of each of ours, in whole numbers: the same on every machine.
    auto sample = [](int i, int size, int maskSize) {
        // With a mask 4 wide stretched to 8, column 3 reads (2 × 3 + 1) × 4 / 16 = 1. As i stays
        // below size, the result stays below maskSize.
        return static_cast<int>((2 * static_cast<std::int64_t>(i) + 1) * maskSize /
                                (2 * static_cast<std::int64_t>(size)));
    };
    const int count = right - left;
    // At equal widths sample() gives back i itself, so the mask's row is read directly and
    // `columns` stays empty.
    const bool inPlace = width == mask.width_;  // else each row's holes are gathered first
    std::vector<int> columns(inPlace ? 0 : count);
    std::vector<std::uint8_t> gathered(columns.size());
    for (int i = 0; int& column : columns) column = sample(left - x + i++, width, mask.width_);
    for (int line = top; line < bottom; ++line) {
        const std::uint8_t* holes = &mask.alphas_[mask.indexOf(0, sample(line - y, height, mask.height_))];
        std::transform(columns.begin(), columns.end(), gathered.begin(), [holes](int at) { return holes[at]; });
        eraseRow(&alphas_[indexOf(left, line)], inPlace ? holes + (left - x) : gathered.data(), count);
    }
}

std::uint64_t Shape::hash() const {
    std::uint64_t hash = 14695981039346656037u;
    auto add = [&hash](std::uint8_t byte) { hash = (hash ^ byte) * 1099511628211u; };
    for (int side : {width_, height_}) {
        for (int shift = 0; shift < 32; shift += 8) add(static_cast<std::uint8_t>(side >> shift));
    }
    for (std::uint8_t alpha : alphas_) add(alpha);
    return hash;
}

}  // namespace solvane
