#pragma once
#include "platform/views/Geometry.h"

namespace kx {

// Takes (x, y) to (a x + c y + tx, b x + d y + ty).
struct Matrix {
  double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

  static constexpr Matrix scaling(double x, double y) { return {x, 0, 0, y, 0, 0}; }
  static constexpr Matrix shifting(Point by) { return {1, 0, 0, 1, by.x, by.y}; }

  constexpr Point operator()(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // First `inner`, then this.
  constexpr Matrix operator*(const Matrix& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  // The reverse. A matrix that flattens everything has none, and only the shift is undone.
  constexpr Matrix inverse() const {
    const double area = a * d - b * c;
    if (area == 0) return shifting({-tx, -ty});
    const Matrix turned{d / area, -b / area, -c / area, a / area, 0, 0};
    const Point origin = turned({tx, ty});
    return {turned.a, turned.b, turned.c, turned.d, -origin.x, -origin.y};
  }
  // The upright box around a box after this matrix.
  Rect around(const Rect& box) const {
    const Point p[] = {(*this)({box.x, box.y}), (*this)({box.right(), box.y}), (*this)({box.x, box.bottom()}),
                       (*this)({box.right(), box.bottom()})};
    const double left = std::min({p[0].x, p[1].x, p[2].x, p[3].x}), top = std::min({p[0].y, p[1].y, p[2].y, p[3].y});
    return {left, top, std::max({p[0].x, p[1].x, p[2].x, p[3].x}) - left,
            std::max({p[0].y, p[1].y, p[2].y, p[3].y}) - top};
  }
  friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
};

}  // namespace kx
