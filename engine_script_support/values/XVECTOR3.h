/*
 * Three doubles that serve as a point or a direction, with arithmetic by component, lengths and
 * the cross product. Operators give new values, and the members ending in With store them back and
 * return the vector itself. The matrix and quaternion code builds on these operators, and XVECTOR4
 * extends a point from here with w = 1.
 */
#pragma once
#include <algorithm>
#include <string_view>

#include "engine_script_support/values/components.h"

namespace kx::engine {

struct XVECTOR3 {
  static constexpr std::string_view XType = "XVECTOR3";
  double x = 0, y = 0, z = 0;

  constexpr XVECTOR3() = default;
  explicit constexpr XVECTOR3(double n) : x(n), y(n), z(n) {}
  constexpr XVECTOR3(double x, double y, double z) : x(x), y(y), z(z) {}

  // Needs the record to hold the three components and nothing else, in this order, because the
  // bytes are taken over as they are.
  constexpr std::array<double, 3> m() const { return componentsOf(*this); }
  constexpr void Set(double newX, double newY, double newZ) { *this = {newX, newY, newZ}; }
  constexpr void Clear() { *this = {}; }
  constexpr bool IsZero() const { return *this == XVECTOR3(); }
  // Checks the difference of each component, not the distance, and a difference of exactly e
  // already fails.
  constexpr bool IsEquals(const XVECTOR3& v, double e) const { return equalsWithin(*this, v, e); }

  constexpr double SquaredMagnitude() const { return x * x + y * y + z * z; }
  double Magnitude() const { return std::sqrt(SquaredMagnitude()); }
  // Leaves y out: (3, 10, 4) gives 25, and MagnitudeH gives 5.
  constexpr double SquaredMagnitudeH() const { return x * x + z * z; }  // in the plane of x and z
  double MagnitudeH() const { return std::sqrt(SquaredMagnitudeH()); }
  constexpr double MinMember() const { return std::min({x, y, z}); }
  constexpr double MaxMember() const { return std::max({x, y, z}); }
  // (0, -0.999999, 0.001) becomes (0, -1, 0): the sign is kept and the other components are
  // cleared.
  constexpr void Snap() { snapToAxis(*this); }
  // Returns 0, not the true length, when that is below 1e-6; the vector is then zero.
  double Normalize() { return normalize(*this); }  // gives the length before
  // The vector itself may be one of the two.
  constexpr void CrossProduct(const XVECTOR3& a, const XVECTOR3& b) {
    *this = {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
  }

  // These four return the vector itself, so calls can be chained.
  constexpr XVECTOR3& AddVecWith(const XVECTOR3& v);
  constexpr XVECTOR3& SubVecWith(const XVECTOR3& v);
  constexpr XVECTOR3& MulFloatWith(double f);
  constexpr XVECTOR3& DevFloatWith(double f);

  constexpr bool operator==(const XVECTOR3&) const = default;
};

constexpr XVECTOR3 operator+(const XVECTOR3& a, const XVECTOR3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr XVECTOR3 operator-(const XVECTOR3& a, const XVECTOR3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
// Component by component; for the vector at right angles to both use CrossProduct.
constexpr XVECTOR3 operator*(const XVECTOR3& a, const XVECTOR3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
constexpr XVECTOR3 operator/(const XVECTOR3& a, const XVECTOR3& b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }
constexpr XVECTOR3 operator*(const XVECTOR3& a, double n) { return {a.x * n, a.y * n, a.z * n}; }
constexpr XVECTOR3 operator*(double n, const XVECTOR3& a) { return a * n; }
constexpr XVECTOR3 operator/(const XVECTOR3& a, double n) { return {a.x / n, a.y / n, a.z / n}; }

// The sum is complete before it is assigned, so v may be the vector itself.
constexpr XVECTOR3& XVECTOR3::AddVecWith(const XVECTOR3& v) { return *this = *this + v; }
constexpr XVECTOR3& XVECTOR3::SubVecWith(const XVECTOR3& v) { return *this = *this - v; }
constexpr XVECTOR3& XVECTOR3::MulFloatWith(double f) { return *this = *this * f; }
constexpr XVECTOR3& XVECTOR3::DevFloatWith(double f) { return *this = *this / f; }

}  // namespace kx::engine
