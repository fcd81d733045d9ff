/*
 * A pair of doubles with arithmetic by component, lengths and comparisons. The operators return
 * new values, and the members ending in With assign those results back to the vector. Comparison
 * with a tolerance, snapping and normalizing come from the templates in components.h, which work
 * for vectors of other sizes too.
 */
#pragma once
#include <algorithm>
#include <string_view>

#include "engine_script_support/values/components.h"

namespace kx::engine {

struct XVECTOR2 {
  static constexpr std::string_view XType = "XVECTOR2";
  double x = 0, y = 0;

  constexpr XVECTOR2() = default;
  // Explicit, so that a plain number does not silently become a vector with two equal components.
  explicit constexpr XVECTOR2(double n) : x(n), y(n) {}
  constexpr XVECTOR2(double x, double y) : x(x), y(y) {}

  constexpr std::array<double, 2> m() const { return componentsOf(*this); }
  constexpr void Set(double newX, double newY) { *this = {newX, newY}; }
  constexpr void Clear() { *this = {}; }
  // Exact: a component of 1e-300 already makes this false.
  constexpr bool IsZero() const { return *this == XVECTOR2(); }
  // Each component must differ by less than e. With e = 0 not even equal vectors pass.
  constexpr bool IsEquals(const XVECTOR2& v, double e) const { return equalsWithin(*this, v, e); }

  constexpr double SquaredMagnitude() const { return x * x + y * y; }
  double Magnitude() const { return std::sqrt(SquaredMagnitude()); }
  constexpr double MinMemberValue() const { return std::min(x, y); }
  constexpr double MaxMemberValue() const { return std::max(x, y); }
  // Meant for vectors of about length 1: (0.999995, 0.2) becomes (1, 0), but so does (5, 3).
  constexpr void Snap() { snapToAxis(*this); }
  // (3, 4) gives 5 and becomes about (0.6, 0.8). Below a length of 1e-6 the vector turns to zero
  // and the result is 0.
  double Normalize() { return normalize(*this); }  // gives the length before

  constexpr void AddVecWith(const XVECTOR2& v);
  constexpr void SubVecWith(const XVECTOR2& v);
  constexpr void MulFloatWith(double f);
  constexpr void DevFloatWith(double f);

  constexpr bool operator==(const XVECTOR2&) const = default;
};

constexpr XVECTOR2 operator+(const XVECTOR2& a, const XVECTOR2& b) { return {a.x + b.x, a.y + b.y}; }
constexpr XVECTOR2 operator-(const XVECTOR2& a, const XVECTOR2& b) { return {a.x - b.x, a.y - b.y}; }
// Multiplies component by component; this is not the dot product.
constexpr XVECTOR2 operator*(const XVECTOR2& a, const XVECTOR2& b) { return {a.x * b.x, a.y * b.y}; }
constexpr XVECTOR2 operator/(const XVECTOR2& a, const XVECTOR2& b) { return {a.x / b.x, a.y / b.y}; }
constexpr XVECTOR2 operator*(const XVECTOR2& a, double n) { return {a.x * n, a.y * n}; }
constexpr XVECTOR2 operator*(double n, const XVECTOR2& a) { return a * n; }
constexpr XVECTOR2 operator/(const XVECTOR2& a, double n) { return {a.x / n, a.y / n}; }

constexpr void XVECTOR2::AddVecWith(const XVECTOR2& v) { *this = *this + v; }
constexpr void XVECTOR2::SubVecWith(const XVECTOR2& v) { *this = *this - v; }
constexpr void XVECTOR2::MulFloatWith(double f) { *this = *this * f; }
constexpr void XVECTOR2::DevFloatWith(double f) { *this = *this / f; }

}  // namespace kx::engine
