// Points, rectangles and transforms. Units are points of the space that the value belongs to, y down.
#pragma once
#include <algorithm>
#include <cmath>

namespace solvane {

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

// A colour 0xRRGGBB; alpha is always given apart.
using Colour = unsigned;

}  // namespace solvane
