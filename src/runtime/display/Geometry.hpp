/*
 * Value types for positions, areas and transforms in 2D, where y grows downwards. A Matrix maps
 * points, and products of matrices chain the steps from one space to the next. The operations
 * return new values, so they share no state and need no order of calls.
 */
#pragma once
#include <algorithm>
#include <cmath>

namespace rt {

struct Point {
    double x = 0, y = 0;
    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    bool operator==(const Point&) const = default;
};

struct Size {
    double width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    double x = 0, y = 0, width = 0, height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    bool empty() const { return width <= 0 || height <= 0; }
    // All four edges count as inside, so a point on a common edge lies in both rectangles. Even a
    // rectangle of width 0 contains the points on its edge; check empty() first where that
    // matters.
    bool contains(Point p) const { return p.x >= x && p.y >= y && p.x <= right() && p.y <= bottom(); }
    Rect intersected(const Rect& other) const {  // no common area: width or height is 0
        double left = std::max(x, other.x), top = std::max(y, other.y);
        return {left, top, std::max(std::min(right(), other.right()) - left, 0.),
                std::max(std::min(bottom(), other.bottom()) - top, 0.)};
    }
    // An empty rectangle still counts with its position: {0, 0, 0, 0} united with {10, 10, 5, 5}
    // gives {0, 0, 15, 15}.
    Rect united(const Rect& other) const {
        double left = std::min(x, other.x), top = std::min(y, other.y);
        return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
    }
    bool operator==(const Rect&) const = default;
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point operator*(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Matrix operator*(const Matrix& first) const {  // applies `first`, then this one
        return {a * first.a + c * first.b,        b * first.a + d * first.b,
                a * first.c + c * first.d,        b * first.c + d * first.d,
                a * first.tx + c * first.ty + tx, b * first.tx + d * first.ty + ty};
    }
    double determinant() const { return a * d - b * c; }
    Matrix inverted() const {  // the determinant must not be 0
        double k = 1 / determinant();
        return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
    }
    // Adds up how far the two sides reach left and up from the mapped corner. A quarter turn (a =
    // 0, b = 1, c = -1, d = 0) of {0, 0, 10, 20} has acrossY = 10 and downX = -20, which gives
    // {-20, 0, 20, 10}.
    Rect boundsOf(const Rect& r) const {
        Point corner = *this * Point{r.x, r.y};
        double acrossX = a * r.width, acrossY = b * r.width, downX = c * r.height, downY = d * r.height;
        return {corner.x + std::min(acrossX, 0.) + std::min(downX, 0.),
                corner.y + std::min(acrossY, 0.) + std::min(downY, 0.), std::abs(acrossX) + std::abs(downX),
                std::abs(acrossY) + std::abs(downY)};
    }
};

}  // namespace rt
