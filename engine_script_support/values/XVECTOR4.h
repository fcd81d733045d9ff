/*
 * Four doubles, used for points and directions on their way through an XMATRIX4. The arithmetic
 * treats w like the other components and never divides by it; that step belongs to mul_m4_vec3.
 */
#pragma once
#include "engine_script_support/values/XVECTOR3.h"

namespace kx::engine {

struct XVECTOR4 {
  static constexpr std::string_view XType = "XVECTOR4";
  double x = 0, y = 0, z = 0, w = 0;

  constexpr XVECTOR4() = default;
  // Sets w to n as well, unlike the constructor from a point.
  explicit constexpr XVECTOR4(double n) : x(n), y(n), z(n), w(n) {}
  // With w = 1 a matrix moves the point by its translation row; with w = 0 it would not.
  explicit constexpr XVECTOR4(const XVECTOR3& point) : x(point.x), y(point.y), z(point.z), w(1) {}
  constexpr XVECTOR4(double x, double y, double z, double w) : x(x), y(y), z(z), w(w) {}

  constexpr std::array<double, 4> m() const { return componentsOf(*this); }
  constexpr void Set(double newX, double newY, double newZ, double newW) { *this = {newX, newY, newZ, newW}; }
  constexpr void Clear() { *this = {}; }
  constexpr bool IsZero() const { return *this == XVECTOR4(); }
  constexpr bool IsEquals(const XVECTOR4& v, double e) const { return equalsWithin(*this, v, e); }
  // Includes w, so (3, 4, 5, 1) gives 1.
  constexpr double MinMember() const { return std::min({x, y, z, w}); }
  constexpr double MaxMember() const { return std::max({x, y, z, w}); }

  constexpr bool operator==(const XVECTOR4&) const = default;
};

constexpr XVECTOR4 operator+(const XVECTOR4& a, const XVECTOR4& b) {
  return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
}
// The difference of two points with w = 1 has w = 0, which makes it a direction.
constexpr XVECTOR4 operator-(const XVECTOR4& a, const XVECTOR4& b) {
  return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
}
constexpr XVECTOR4 operator*(const XVECTOR4& a, const XVECTOR4& b) {
  return {a.x * b.x, a.y * b.y, a.z * b.z, a.w * b.w};
}
constexpr XVECTOR4 operator/(const XVECTOR4& a, const XVECTOR4& b) {
  return {a.x / b.x, a.y / b.y, a.z / b.z, a.w / b.w};
}
// Scales w too: (1, 2, 3, 1) times 2 is (2, 4, 6, 2), which still stands for the point (1, 2, 3).
constexpr XVECTOR4 operator*(const XVECTOR4& a, double n) { return {a.x * n, a.y * n, a.z * n, a.w * n}; }
constexpr XVECTOR4 operator*(double n, const XVECTOR4& a) { return a * n; }
constexpr XVECTOR4 operator/(const XVECTOR4& a, double n) { return {a.x / n, a.y / n, a.z / n, a.w / n}; }

}  // namespace kx::engine
