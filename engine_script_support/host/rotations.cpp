#include "engine_script_support/host/rotations.h"

#include <algorithm>
#include <cmath>

#include "engine_script_support/values/vectorMath.h"

namespace kx::engine {
namespace {

XQUATERNION fromAxisAngle(const XVECTOR3& axis, double angle) {
  const XVECTOR3 part = Normalize(axis).second * std::sin(angle / 2);
  return {std::cos(angle / 2), part.x, part.y, part.z};
}

XQUATERNION fromEulerAngles(double ax, double ay, double az) {
  return fromAxisAngle({0, 0, 1}, az) * fromAxisAngle({0, 1, 0}, ay) * fromAxisAngle({1, 0, 0}, ax);
}

XMATRIX4 toMatrix(const XQUATERNION& q) {
  XMATRIX4 m(XMATRIX4::IDENTITY);
  m.SetRow(1, rotated(q, {1, 0, 0}));
  m.SetRow(2, rotated(q, {0, 1, 0}));
  m.SetRow(3, rotated(q, {0, 0, 1}));
  return m;
}

// The products of each two components, times four, follow from the matrix. Each row of them is the quaternion at
// another length; the longest is the most exact.
XQUATERNION fromMatrix(const XMATRIX4& m) {
  const double wx = m._23 - m._32, wy = m._31 - m._13, wz = m._12 - m._21;
  const double xy = m._12 + m._21, xz = m._13 + m._31, yz = m._23 + m._32;
  const XQUATERNION rows[] = {{1 + m._11 + m._22 + m._33, wx, wy, wz},
                              {wx, 1 + m._11 - m._22 - m._33, xy, xz},
                              {wy, xy, 1 - m._11 + m._22 - m._33, yz},
                              {wz, xz, yz, 1 - m._11 - m._22 + m._33}};
  return Normalize(*std::ranges::max_element(rows, {}, &XQUATERNION::Norm));
}

XVECTOR3 toEulerAngles(const XQUATERNION& q) {
  const XMATRIX4 m = toMatrix(q);
  // A quarter turn about y makes one axis of the other two; x takes it all.
  if (std::abs(m._13) > 1 - 1e-12) return {std::atan2(-m._32, m._22), std::asin(m._13 < 0 ? 1. : -1.), 0};
  return {std::atan2(m._23, m._33), std::asin(-m._13), std::atan2(m._12, m._11)};
}

std::pair<XVECTOR3, double> toAxisAngle(const XQUATERNION& q) {
  const auto [sine, axis] = Normalize(XVECTOR3(q.x, q.y, q.z));
  return {sine > 0 ? axis : XVECTOR3(0, 0, 1), 2 * std::atan2(sine, q.w)};
}

XQUATERNION fromTo(const XVECTOR3& from, const XVECTOR3& to) {
  const XVECTOR3 a = Normalize(from).second, b = Normalize(to).second;
  const double cosine = DotProduct(a, b);
  if (cosine > -1 + 1e-9) {
    const XVECTOR3 axis = CrossProduct(a, b);
    return Normalize(XQUATERNION(1 + cosine, axis.x, axis.y, axis.z));
  }
  // Half a turn about any axis that stands upright on them.
  const XVECTOR3 aside = std::abs(a.x) < 0.9 ? XVECTOR3(1, 0, 0) : XVECTOR3(0, 1, 0);
  return fromAxisAngle(CrossProduct(a, aside), std::acos(-1));
}

// What a transform stretches along each of its rows.
XVECTOR3 scaleOf(const XMATRIX4& m) {
  return {m.GetRow(1).Magnitude(), m.GetRow(2).Magnitude(), m.GetRow(3).Magnitude()};
}

XQUATERNION turnOf(const XMATRIX4& m) {
  XMATRIX4 turn(XMATRIX4::IDENTITY);
  for (const int row : {1, 2, 3}) turn.SetRow(row, Normalize(m.GetRow(row)).second);
  return fromMatrix(turn);
}

// At an even speed, on the shorter way: q and -q are the same turn.
XQUATERNION turnBetween(const XQUATERNION& a, XQUATERNION b, double t) {
  const double cosine = DotProduct(a, b), angle = std::acos(std::min(std::abs(cosine), 1.));
  if (cosine < 0) b = b * -1;
  if (angle < 1e-6) return b;
  return (a * std::sin((1 - t) * angle) + b * std::sin(t * angle)) / std::sin(angle);
}

}  // namespace

Conversions usualConversions() {
  return {.fromAxisAngle = fromAxisAngle,
          .fromEulerAngles = fromEulerAngles,
          .fromMatrix = fromMatrix,
          .fromTo = fromTo,
          .toMatrix = toMatrix,
          .toEulerAngles = toEulerAngles,
          .toAxisAngle = toAxisAngle};
}

XMATRIX4 between(const XMATRIX4& a, const XMATRIX4& b, double t) {
  const XVECTOR3 scale = LERPVec(scaleOf(a), scaleOf(b), t);
  XMATRIX4 result;
  result.Scale(scale.x, scale.y, scale.z);
  result.MulMatWith(toMatrix(turnBetween(turnOf(a), turnOf(b), t)));
  result.SetTransPart(LERPVec(a.GetTransPart(), b.GetTransPart(), t));
  return result;
}

}  // namespace kx::engine
