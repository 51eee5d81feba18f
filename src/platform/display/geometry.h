// Points, rectangles and transforms. Units are points of the space that the value belongs to, y down.
#pragma once
#include <algorithm>
#include <bit>
#include <cmath>
#include <cstdint>

namespace solvane {

// Numbers side by side, which every processor of a phone or a desktop adds or multiplies in one step. For the few loops
// that run for each corner of each picture; the results are those of the single numbers, bit for bit.
using Double2 = double __attribute__((vector_size(16)));
using Float2 = float __attribute__((vector_size(8)));

struct Point {
    double x = 0, y = 0;
    friend bool operator==(const Point&, const Point&) = default;
    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
};

struct Rect {
    double x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const Rect&, const Rect&) = default;
    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool empty() const { return width <= 0 || height <= 0; }
    bool contains(Point p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < bottom(); }
    Rect united(const Rect& other) const;  // the smallest around both
    Rect common(const Rect& other) const;  // without extent when they don't meet
};

// x' = a·x + c·y + tx, y' = b·x + d·y + ty
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    friend bool operator==(const Matrix&, const Matrix&) = default;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `inner`, then this.
    Matrix operator*(const Matrix& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    double determinant() const { return a * d - b * c; }
    // All members not-a-number when the transform is degenerate.
    Matrix inverse() const;
    // The smallest upright rectangle around the transformed one.
    Rect bounds(const Rect& r) const;
};

// Cosine and sine of an angle in radians, to about 13 digits: the same on every machine, and several times quicker than
// the general functions.
struct Turn {
    double cos, sin;
    explicit Turn(double radians);
};

inline Turn::Turn(double radians) {
    if (!(std::abs(radians) < 1e6)) {
        cos = std::cos(radians);
        sin = std::sin(radians);
        return;
    }
    // What is left of the angle after whole quarter turns, −π/4 … π/4, where the series converge quickly.
    constexpr double toQuarters = 0.63661977236758134, quarter = 1.5707963267341256,
                     quarterRest = 6.0771005065061922e-11;
    constexpr double roundsToWhole = 6755399441055744.0;  // 1.5 × 2^52
    const double quarters = (radians * toQuarters + roundsToWhole) - roundsToWhole;
    const double x = (radians - quarters * quarter) - quarters * quarterRest;
    const double x2 = x * x, x4 = x2 * x2, x8 = x4 * x4;
    // The series of sine and cosine side by side. Multiplied by constants: a division takes as long as all the rest.
    constexpr Double2 k[] = {{-1.0 / 6, 1.0 / 24},
                             {1.0 / 120, -1.0 / 720},
                             {-1.0 / 5040, 1.0 / 40320},
                             {1.0 / 362880, -1.0 / 3628800},
                             {-1.0 / 39916800, 1.0 / 479001600},
                             {1.0 / 6227020800, -1.0 / 87178291200}};
    const Double2 rest = (k[0] + x2 * k[1]) + x4 * (k[2] + x2 * k[3]) + x8 * (k[4] + x2 * k[5]);
    const double s = x + x * x2 * rest[0], c = 1 - x2 * 0.5 + x4 * rest[1];
    // Without branches, which would be guessed wrongly every other time.
    const auto turns = static_cast<std::uint64_t>(static_cast<std::int64_t>(quarters));
    const auto bitsOfSin = std::bit_cast<std::uint64_t>(s), bitsOfCos = std::bit_cast<std::uint64_t>(c);
    const std::uint64_t swapped = (bitsOfSin ^ bitsOfCos) & (0 - (turns & 1));
    cos = std::bit_cast<double>(bitsOfCos ^ swapped ^ ((turns + 1) & 2) << 62);
    sin = std::bit_cast<double>(bitsOfSin ^ swapped ^ (turns & 2) << 62);
}

// A colour 0xRRGGBB; alpha is always given apart.
using Colour = unsigned;

}  // namespace solvane
