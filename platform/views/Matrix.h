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
    return {a * inner.a + c * inner.b,           b * inner.a + d * inner.b,
            a * inner.c + c * inner.d,           b * inner.c + d * inner.d,
            a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  friend constexpr bool operator==(const Matrix&, const Matrix&) = default;
};

}  // namespace kx
