/*
 * Holds a 3x3 matrix of doubles for moves in the plane, with its products and its inverse. The
 * methods that build a translation or a rotation overwrite the whole matrix, so moves are combined
 * by multiplying separate matrices. A matrix and a vector give the same result in either order,
 * and a product of two matrices sends each row of the first through the second as a vector.
 */
#pragma once
#include "engine_script_support/values/XVECTOR2.h"
#include "engine_script_support/values/XVECTOR3.h"

namespace kx::engine {

// Moves points of a plane: the point is the row (x, y, 1), the translation stands in the last row. Written one after
// another, A * B moves by A first.
struct XMATRIX3 {
  static constexpr std::string_view XType = "XMATRIX3";
  enum Start { IDENTITY = 0, CLEARED = 1 };
  using Rows = std::array<std::array<double, 3>, 3>;

  // `m` reinterprets these nine doubles as rows, so their order matters, and another non-static
  // field would stop the bit_cast from compiling.
  double _11 = 0, _12 = 0, _13 = 0;
  double _21 = 0, _22 = 0, _23 = 0;
  double _31 = 0, _32 = 0, _33 = 0;

  constexpr XMATRIX3() = default;
  explicit constexpr XMATRIX3(Start start) { _11 = _22 = _33 = start == IDENTITY; }
  constexpr XMATRIX3(double m11, double m12, double m13, double m21, double m22, double m23, double m31, double m32,
                     double m33)
      : _11(m11), _12(m12), _13(m13), _21(m21), _22(m22), _23(m23), _31(m31), _32(m32), _33(m33) {}

  constexpr Rows m() const { return std::bit_cast<Rows>(*this); }
  constexpr XVECTOR3 GetRow(int i) const {  // 1 to 3
    const auto row = m()[lineAt(i, 3)];
    return {row[0], row[1], row[2]};
  }
  constexpr XVECTOR3 GetCol(int i) const {
    const Rows rows = m();
    const std::size_t column = lineAt(i, 3);
    return {rows[0][column], rows[1][column], rows[2][column]};
  }

  constexpr void Transpose() { *this = {_11, _21, _31, _12, _22, _32, _13, _23, _33}; }
  constexpr void Clear() { *this = {}; }
  constexpr void Identity() { *this = XMATRIX3(IDENTITY); }
  constexpr void Translate(double x, double y) { *this = {1, 0, 0, 0, 1, 0, x, y, 1}; }
  void Rotate(double a) { *this = {std::cos(a), std::sin(a), 0, -std::sin(a), std::cos(a), 0, 0, 0, 1}; }
  constexpr void InverseTM();  // a matrix without an inverse leaves infinite entries, or none that are numbers

  // Exact, without a tolerance: an entry that is nan makes the matrix unequal even to itself.
  constexpr bool operator==(const XMATRIX3&) const = default;
};

// Zero where the point has no place in the plane.
constexpr XVECTOR2 mul_m3_vec2(const XMATRIX3& m, const XVECTOR2& v) {
  // After Translate(5, 6) the point (1, 2) has w = 1 and lands on (6, 8).
  const double w = v.x * m._13 + v.y * m._23 + m._33;
  // A cleared matrix gives w = 0 and ends here, before the division.
  if (X_Equals(w, 0, 1e-6)) return {};
  return {(v.x * m._11 + v.y * m._21 + m._31) / w, (v.x * m._12 + v.y * m._22 + m._32) / w};
}

// z weighs the last row: 1 applies the translation, 0 leaves it out.
constexpr XVECTOR3 mul_m3_vec3(const XMATRIX3& m, const XVECTOR3& v) {
  return {v.x * m._11 + v.y * m._21 + v.z * m._31, v.x * m._12 + v.y * m._22 + v.z * m._32,
          v.x * m._13 + v.y * m._23 + v.z * m._33};
}

constexpr XMATRIX3 mul_m3_m3(const XMATRIX3& a, const XMATRIX3& b) {
  const XVECTOR3 row1 = mul_m3_vec3(b, {a._11, a._12, a._13}), row2 = mul_m3_vec3(b, {a._21, a._22, a._23}),
                 row3 = mul_m3_vec3(b, {a._31, a._32, a._33});
  return {row1.x, row1.y, row1.z, row2.x, row2.y, row2.z, row3.x, row3.y, row3.z};
}

constexpr XVECTOR2 operator*(const XMATRIX3& m, const XVECTOR2& v) { return mul_m3_vec2(m, v); }
constexpr XVECTOR2 operator*(const XVECTOR2& v, const XMATRIX3& m) { return mul_m3_vec2(m, v); }
constexpr XVECTOR3 operator*(const XMATRIX3& m, const XVECTOR3& v) { return mul_m3_vec3(m, v); }
constexpr XVECTOR3 operator*(const XVECTOR3& v, const XMATRIX3& m) { return mul_m3_vec3(m, v); }
constexpr XMATRIX3 operator*(const XMATRIX3& a, const XMATRIX3& b) { return mul_m3_m3(a, b); }

constexpr void XMATRIX3::InverseTM() {
  // Cofactors of the first row, signs included; multiplied with that row they sum to the
  // determinant, and f is its reciprocal. Translate(5, 6) gives 1, 0, -5 and f = 1, so the last
  // row becomes (-5, -6, 1).
  const double c11 = _22 * _33 - _23 * _32, c12 = _23 * _31 - _21 * _33, c13 = _21 * _32 - _22 * _31;
  const double f = 1 / (_11 * c11 + _12 * c12 + _13 * c13);
  *this = {c11 * f, (_13 * _32 - _12 * _33) * f, (_12 * _23 - _13 * _22) * f,
           c12 * f, (_11 * _33 - _13 * _31) * f, (_13 * _21 - _11 * _23) * f,
           c13 * f, (_12 * _31 - _11 * _32) * f, (_11 * _22 - _12 * _21) * f};
}

}  // namespace kx::engine
