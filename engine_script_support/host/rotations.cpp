#include "engine_script_support/host/rotations.h"

#include <algorithm>
#include <cmath>
#include <tuple>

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

// Of a matrix that only turns. The products of each two components, times four, follow from it. Each row of them is the
// quaternion at another length; the longest is the most exact.
XQUATERNION fromTurn(const XMATRIX4& m) {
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

// What a transform does before it moves: it stretches along x, y and z, then turns.
struct Shape {
  XVECTOR3 scale;
  XQUATERNION turn;
};

// A mirror is a negative scale of one axis, whichever is named. A line or a point could be turned in many ways: the
// nearest to `turned` counts.
Shape shapeOf(const XMATRIX4& m, std::size_t mirrored, const XQUATERNION& turned) {
  constexpr XVECTOR3 Axes[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
  std::array<double, 3> scale;
  std::array<XVECTOR3, 3> rows;  // where the axes point to; zero for those that have no length
  for (std::size_t i = 0; i < 3; ++i) std::tie(scale[i], rows[i]) = Normalize(m.GetRow(int(i) + 1));

  if (std::ranges::count_if(rows, &XVECTOR3::IsZero) > 1) {  // a line, or a point
    const auto longest = std::size_t(std::ranges::max_element(scale) - scale.begin());
    return {fromComponents<XVECTOR3>(scale), fromTo(rotated(turned, Axes[longest]), rows[longest]) * turned};
  }
  for (std::size_t i = 0; i < 3; ++i)
    if (rows[i].IsZero()) rows[i] = CrossProduct(rows[(i + 1) % 3], rows[(i + 2) % 3]);
  if (DotProduct(CrossProduct(rows[0], rows[1]), rows[2]) < 0) {
    scale[mirrored] *= -1;
    rows[mirrored] = rows[mirrored] * -1;
  }
  XMATRIX4 turn(XMATRIX4::IDENTITY);
  for (std::size_t i = 0; i < 3; ++i) turn.SetRow(int(i) + 1, rows[i]);
  return {fromComponents<XVECTOR3>(scale), fromTurn(turn)};
}

// If only one of the two is mirrored, it is so in the axis that leaves the least to turn.
std::pair<Shape, Shape> shapesOf(const XMATRIX4& a, const XMATRIX4& b) {
  const auto mirroredIn = [&](std::size_t axis) {
    const Shape to = shapeOf(b, axis, shapeOf(a, axis, {1, 0, 0, 0}).turn);
    return std::pair(shapeOf(a, axis, to.turn), to);
  };
  return std::ranges::max({mirroredIn(0), mirroredIn(1), mirroredIn(2)}, {}, [](const auto& shapes) {
    return std::abs(DotProduct(shapes.first.turn, shapes.second.turn));
  });
}

XQUATERNION fromMatrix(const XMATRIX4& m) { return shapesOf(XMATRIX4(XMATRIX4::IDENTITY), m).second.turn; }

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
  const auto [from, to] = shapesOf(a, b);
  const XVECTOR3 scale = LERPVec(from.scale, to.scale, t);
  XMATRIX4 result;
  result.Scale(scale.x, scale.y, scale.z);
  result.MulMatWith(toMatrix(turnBetween(from.turn, to.turn, t)));
  result.SetTransPart(LERPVec(a.GetTransPart(), b.GetTransPart(), t));
  return result;
}

}  // namespace kx::engine
