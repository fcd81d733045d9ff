#pragma once
#include <utility>

#include "engine_script_support/values/XVECTOR3.h"

namespace kx::engine {

struct Conversions;
struct XMATRIX4;

// A rotation, when its norm is 1. Mind the orders: the constructor takes w first, `Set` takes it last.
struct XQUATERNION {
  static constexpr std::string_view XType = "XQUATERNION";
  double x = 0, y = 0, z = 0, w = 0;

  constexpr XQUATERNION() = default;  // all zero, which is no rotation
  constexpr XQUATERNION(double w, double x, double y, double z) : x(x), y(y), z(z), w(w) {}

  constexpr std::array<double, 4> m() const { return componentsOf(*this); }  // x, y, z, w
  constexpr XQUATERNION& Set(double newX, double newY, double newZ, double newW) {
    return *this = {newW, newX, newY, newZ};
  }
  constexpr void SetWithQuaternion(const XQUATERNION& q) { *this = q; }
  constexpr XQUATERNION& Clear() { return *this = {}; }
  constexpr XQUATERNION& Identity() { return *this = {1, 0, 0, 0}; }
  constexpr XQUATERNION& Conjugate() { return *this = {w, -x, -y, -z}; }
  double Norm() const { return std::sqrt(x * x + y * y + z * z + w * w); }
  XQUATERNION& Normalize();
  // The conjugate divided by the norm, not by its square: scripts rely on it. The inverse of a rotation either way.
  void Inverse();

  XMATRIX4 ConvToMatrix(const Conversions& engine) const;
  void ConvFromMatrix(const Conversions& engine, const XMATRIX4& mat);
  XVECTOR3 ConvToEulerAngle(const Conversions& engine) const;  // the angles about x, y and z
  XQUATERNION& ConvFromEulerAngle(const Conversions& engine, double ax, double ay, double az);
  std::pair<XVECTOR3, double> ConvertToAxisAngle(const Conversions& engine) const;
  void ConvertFromAxisAngle(const Conversions& engine, const XVECTOR3& axis, double a);
  XQUATERNION& RotationFromTo(const Conversions& engine, const XVECTOR3& a, const XVECTOR3& b);

  constexpr bool operator==(const XQUATERNION&) const = default;
};

constexpr XQUATERNION operator+(const XQUATERNION& q, const XQUATERNION& p) {
  return {q.w + p.w, q.x + p.x, q.y + p.y, q.z + p.z};
}
constexpr XQUATERNION operator-(const XQUATERNION& q, const XQUATERNION& p) {
  return {q.w - p.w, q.x - p.x, q.y - p.y, q.z - p.z};
}
constexpr XQUATERNION operator*(const XQUATERNION& q, double n) { return {q.w * n, q.x * n, q.y * n, q.z * n}; }
constexpr XQUATERNION operator*(double n, const XQUATERNION& q) { return q * n; }
constexpr XQUATERNION operator/(const XQUATERNION& q, double n) { return q * (1 / n); }
constexpr XQUATERNION operator*(const XQUATERNION& q, const XQUATERNION& p) {
  return {q.w * p.w - q.x * p.x - q.y * p.y - q.z * p.z, q.w * p.x + q.x * p.w + q.y * p.z - q.z * p.y,
          q.w * p.y + q.y * p.w + q.z * p.x - q.x * p.z, q.w * p.z + q.z * p.w + q.x * p.y - q.y * p.x};
}

// Turned by q, and scaled by the square of its norm.
constexpr XVECTOR3 mul_quaternion_vec3(const XQUATERNION& q, const XVECTOR3& v) {
  const XQUATERNION turned = q * XQUATERNION(1, v.x, v.y, v.z) * XQUATERNION(q.w, -q.x, -q.y, -q.z);
  return {turned.x, turned.y, turned.z};
}
constexpr XVECTOR3 operator*(const XQUATERNION& q, const XVECTOR3& v) { return mul_quaternion_vec3(q, v); }
constexpr XVECTOR3 operator*(const XVECTOR3& v, const XQUATERNION& q) { return mul_quaternion_vec3(q, v); }

// The same for a rotation, by cross products. Scripts write q ^ v.
constexpr XVECTOR3 rotated(const XQUATERNION& q, const XVECTOR3& v) {
  const XVECTOR3 u(q.x, q.y, q.z);
  XVECTOR3 once, twice;
  once.CrossProduct(u, v);
  twice.CrossProduct(u, once);
  return v + once * (2 * q.w) + twice * 2;
}

inline XQUATERNION& XQUATERNION::Normalize() { return *this = *this * (1 / Norm()); }
inline void XQUATERNION::Inverse() { *this = XQUATERNION(w, -x, -y, -z) * (1 / Norm()); }

}  // namespace kx::engine
