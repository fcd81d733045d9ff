#pragma once
#include <utility>

#include "engine_script_support/values/XQUATERNION.h"
#include "engine_script_support/values/XVECTOR2.h"

namespace kx::engine {

// From a at 0 to b at 1, and on along the same line beyond them.
template <class T>
constexpr T LERPVec(const T& a, const T& b, double t) {
  return a * (1 - t) + b * t;
}

constexpr double CrossProduct(const XVECTOR2& a, const XVECTOR2& b) { return a.x * b.y - a.y * b.x; }
constexpr XVECTOR3 CrossProduct(const XVECTOR3& a, const XVECTOR3& b) {
  XVECTOR3 result;
  result.CrossProduct(a, b);
  return result;
}

constexpr double DotProduct(const XVECTOR3& a, const XVECTOR3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr double DotProduct(const XVECTOR2& a, const XVECTOR2& b) { return a.x * b.x + a.y * b.y; }
constexpr double DotProduct(const XQUATERNION& a, const XQUATERNION& b) {
  return a.w * b.w + a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr double DotProduct(double a, double b) { return a * b; }

// The length, and the direction as a vector of length 1.
inline std::pair<double, XVECTOR3> Normalize(XVECTOR3 v) {
  const double length = v.Normalize();
  return {length, v};
}
inline XQUATERNION Normalize(XQUATERNION q) { return q.Normalize(); }

}  // namespace kx::engine
