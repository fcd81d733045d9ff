/*
 * Holds a 4x4 matrix of doubles and the arithmetic that carries points, directions and other
 * matrices through it. A product with a vector, in either order, ends in mul_m4_vec4, which treats
 * the vector as a row; mul_m4_vec3 puts w = 1 in front of that step and divides by the resulting w
 * after it. Products of matrices go through mul_m4_m4, while sums, differences and scalings run
 * over the sixteen entries with eachOf. The members ending in With are defined below the operators
 * because they are written in terms of them.
 */
#pragma once
#include <stdexcept>
#include <type_traits>

#include "engine_script_support/values/XMATRIX3.h"
#include "engine_script_support/values/XVECTOR4.h"

namespace kx::engine {

// Moves points in space: the point is the row (x, y, z, 1), the translation stands in the last row. Written one after
// another, A * B moves by A first. Angles are in radians; about z they turn x towards y.
struct XMATRIX4 {
  static constexpr std::string_view XType = "XMATRIX4";
  // A tag that picks the identity constructor, since the default constructor gives all zeros.
  enum Start { IDENTITY = 0 };
  using Rows = std::array<std::array<double, 4>, 4>;

  // The order of the fields matters: m(), eachOf and mulColumns read the record as sixteen
  // doubles, row after row. A field added or moved here would break them.
  double _11 = 0, _12 = 0, _13 = 0, _14 = 0;
  double _21 = 0, _22 = 0, _23 = 0, _24 = 0;
  double _31 = 0, _32 = 0, _33 = 0, _34 = 0;
  double _41 = 0, _42 = 0, _43 = 0, _44 = 0;

  constexpr XMATRIX4() = default;
  explicit constexpr XMATRIX4(Start) { _11 = _22 = _33 = _44 = 1; }
  constexpr XMATRIX4(double m11, double m12, double m13, double m14, double m21, double m22, double m23, double m24,
                     double m31, double m32, double m33, double m34, double m41, double m42, double m43, double m44)
      : _11(m11),
        _12(m12),
        _13(m13),
        _14(m14),
        _21(m21),
        _22(m22),
        _23(m23),
        _24(m24),
        _31(m31),
        _32(m32),
        _33(m33),
        _34(m34),
        _41(m41),
        _42(m42),
        _43(m43),
        _44(m44) {}

  // The outer index is the row and both count from 0, so m()[3][0] is _41.
  constexpr Rows m() const { return std::bit_cast<Rows>(*this); }
  constexpr void Set(const XMATRIX4& b) { *this = b; }
  constexpr void Clear() { *this = {}; }
  constexpr void Identity() { *this = XMATRIX4(IDENTITY); }
  constexpr void Transpose() { *this = GetTranspose(); }
  // Builds a separate value, so Transpose can assign it to the matrix it was read from without
  // overwriting entries still needed.
  constexpr XMATRIX4 GetTranspose() const {
    return {_11, _21, _31, _41, _12, _22, _32, _42, _13, _23, _33, _43, _14, _24, _34, _44};
  }

  // The arguments come row by row. Rows (0, 1, 0), (1, 0, 0), (0, 0, 1) leave only the last term,
  // p33 * p12 * p21 = 1, and give -1: swapping two rows of the identity turns the sign.
  static constexpr double Det3x3(double p11, double p12, double p13, double p21, double p22, double p23, double p31,
                                 double p32, double p33) {
    return p11 * p22 * p33 + p21 * p32 * p13 + p31 * p12 * p23 - p13 * p22 * p31 - p23 * p32 * p11 - p33 * p12 * p21;
  }
  double Determinant() const;
  // Without an inverse they give infinite entries, or none that are numbers. Those ending in TM are for matrices whose
  // fourth column is (0, 0, 0, 1), and don't look at it.
  XMATRIX4 GetInverse() const;
  XMATRIX4 GetInverseTM() const;
  void Inverse() { *this = GetInverse(); }
  void InverseTM() { *this = GetInverseTM(); }

  // Replaces the whole matrix rather than adding to it. To combine steps, build each in its own
  // matrix and multiply them.
  constexpr void Translate(double x, double y, double z) { *this = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, x, y, z, 1}; }
  constexpr void Scale(double x, double y, double z) { *this = {x, 0, 0, 0, 0, y, 0, 0, 0, 0, z, 0, 0, 0, 0, 1}; }
  void RotateX(double a);
  void RotateY(double a);
  void RotateZ(double a);
  void RotateAxis(const XVECTOR3& axis, double a);                       // an axis of length 1 through the origin
  void RotateAxis(const XVECTOR3& pos, const XVECTOR3& axis, double a);  // through `pos`, which stays where it is

  // Keeps the translation in the fourth row and whatever stands in the fourth column.
  constexpr void SetRotatePart(const XMATRIX3& m3) {
    *this = {m3._11, m3._12, m3._13, _14, m3._21, m3._22, m3._23, _24, m3._31, m3._32, m3._33, _34, _41, _42, _43, _44};
  }
  // Copies the upper left block as it is, so a scale held there comes along with the turn.
  constexpr XMATRIX3 GetRotatePart() const { return {_11, _12, _13, _21, _22, _23, _31, _32, _33}; }
  constexpr void SetTransPart(const XVECTOR3& v) { _41 = v.x, _42 = v.y, _43 = v.z; }
  constexpr XVECTOR3 GetTransPart() const { return {_41, _42, _43}; }

  // Rows and columns count from 1 and stop before the fourth entry. Setting one that doesn't exist changes nothing.
  XVECTOR3 GetRow(int i) const;
  XVECTOR3 GetCol(int i) const;
  void SetRow(int i, const XVECTOR3& v);
  void SetCol(int i, const XVECTOR3& v);

  constexpr XVECTOR3 TransformCoord(const XVECTOR3& v) const;  // zero where the point has no place in space
  constexpr XVECTOR3 MulVec(const XVECTOR3& v) const {         // a direction: it turns, but does not move
    return {v.x * _11 + v.y * _21 + v.z * _31, v.x * _12 + v.y * _22 + v.z * _32, v.x * _13 + v.y * _23 + v.z * _33};
  }

  constexpr void MulMatWith(const XMATRIX4& b);
  constexpr void MulFloatWith(double f);
  // Divides by f.
  constexpr void DevFloatWith(double f);
  constexpr void AddMatWith(const XMATRIX4& b);
  constexpr void SubMatWith(const XMATRIX4& b);

  // Compares entries exactly. For computed matrices use equalsWithin, which allows for rounding.
  constexpr bool operator==(const XMATRIX4&) const = default;
};

// Each component of the result is v times one column of m. With w = 0 the fourth row drops out, so
// a direction is not moved.
constexpr XVECTOR4 mul_m4_vec4(const XMATRIX4& m, const XVECTOR4& v) {
  return {v.x * m._11 + v.y * m._21 + v.z * m._31 + v.w * m._41, v.x * m._12 + v.y * m._22 + v.z * m._32 + v.w * m._42,
          v.x * m._13 + v.y * m._23 + v.z * m._33 + v.w * m._43, v.x * m._14 + v.y * m._24 + v.z * m._34 + v.w * m._44};
}

// Throws when the point goes to infinity.
constexpr XVECTOR3 mul_m4_vec3(const XMATRIX4& m, const XVECTOR3& v) {
  // XVECTOR4(v) sets w to 1, which is what lets the translation row take part.
  const XVECTOR4 moved = mul_m4_vec4(m, XVECTOR4(v));
  // Only an exact zero throws; a tiny w passes and gives huge coordinates. TransformCoord has a
  // tolerance instead.
  if (moved.w == 0) throw std::domain_error("错误计算 mul_m4_vec3");
  // With _14 = 1 and _44 = 0 on an identity, the point (2, 4, 6) gets w = 2 and lands on (1, 2,
  // 3). When the fourth column is (0, 0, 0, 1), w is 1 and this changes nothing.
  return XVECTOR3(moved.x, moved.y, moved.z) * (1 / moved.w);
}

// Two columns of the product at once: the processor has an instruction for pairs, which the compiler finds only in
// part.
template <int Half>
void mulColumns(const XMATRIX4& a, const XMATRIX4& b, XMATRIX4& product) {
  using Pair = double __attribute__((vector_size(16), aligned(8), may_alias));
  const double* left = &a._11;
  // A row holds two pairs, so Half 0 covers columns 1 and 2, Half 1 covers columns 3 and 4, and a
  // step of two pairs goes down one row.
  const Pair* right = reinterpret_cast<const Pair*>(&b._11) + Half;
  Pair* out = reinterpret_cast<Pair*>(&product._11) + Half;
  const Pair row1 = right[0], row2 = right[2], row3 = right[4], row4 = right[6];
  // A row of the product is the sum of b's rows, each weighted by one entry from the same row of
  // a.
  out[0] = left[0] * row1 + left[1] * row2 + left[2] * row3 + left[3] * row4;
  out[2] = left[4] * row1 + left[5] * row2 + left[6] * row3 + left[7] * row4;
  out[4] = left[8] * row1 + left[9] * row2 + left[10] * row3 + left[11] * row4;
  out[6] = left[12] * row1 + left[13] * row2 + left[14] * row3 + left[15] * row4;
}

constexpr XMATRIX4 mul_m4_m4(const XMATRIX4& a, const XMATRIX4& b) {
  // reinterpret_cast is not allowed in a constant expression, so the compiler takes the
  // written-out form below.
  if (!std::is_constant_evaluated()) {
    // The result needs its own object: the first call fills columns 1 and 2, and the second call
    // still reads those columns of a.
    XMATRIX4 product;
    mulColumns<0>(a, b, product);
    mulColumns<1>(a, b, product);
    return product;
  }
  // Must stay the same product as mulColumns, or constants and run-time values would disagree.
  return {a._11 * b._11 + a._12 * b._21 + a._13 * b._31 + a._14 * b._41,
          a._11 * b._12 + a._12 * b._22 + a._13 * b._32 + a._14 * b._42,
          a._11 * b._13 + a._12 * b._23 + a._13 * b._33 + a._14 * b._43,
          a._11 * b._14 + a._12 * b._24 + a._13 * b._34 + a._14 * b._44,
          a._21 * b._11 + a._22 * b._21 + a._23 * b._31 + a._24 * b._41,
          a._21 * b._12 + a._22 * b._22 + a._23 * b._32 + a._24 * b._42,
          a._21 * b._13 + a._22 * b._23 + a._23 * b._33 + a._24 * b._43,
          a._21 * b._14 + a._22 * b._24 + a._23 * b._34 + a._24 * b._44,
          a._31 * b._11 + a._32 * b._21 + a._33 * b._31 + a._34 * b._41,
          a._31 * b._12 + a._32 * b._22 + a._33 * b._32 + a._34 * b._42,
          a._31 * b._13 + a._32 * b._23 + a._33 * b._33 + a._34 * b._43,
          a._31 * b._14 + a._32 * b._24 + a._33 * b._34 + a._34 * b._44,
          a._41 * b._11 + a._42 * b._21 + a._43 * b._31 + a._44 * b._41,
          a._41 * b._12 + a._42 * b._22 + a._43 * b._32 + a._44 * b._42,
          a._41 * b._13 + a._42 * b._23 + a._43 * b._33 + a._44 * b._43,
          a._41 * b._14 + a._42 * b._24 + a._43 * b._34 + a._44 * b._44};
}

constexpr XMATRIX4 mul_m4_float(const XMATRIX4& m, double f) {
  return eachOf(m, [f](double entry) { return entry * f; });
}

constexpr XMATRIX4 operator+(const XMATRIX4& a, const XMATRIX4& b) {
  return eachOf(a, b, [](double left, double right) { return left + right; });
}
constexpr XMATRIX4 operator-(const XMATRIX4& a, const XMATRIX4& b) {
  return eachOf(a, b, [](double left, double right) { return left - right; });
}
constexpr XMATRIX4 operator*(const XMATRIX4& a, const XMATRIX4& b) { return mul_m4_m4(a, b); }
constexpr XMATRIX4 operator*(const XMATRIX4& m, double f) { return mul_m4_float(m, f); }
constexpr XMATRIX4 operator*(double f, const XMATRIX4& m) { return mul_m4_float(m, f); }
// Dividing by zero does not throw; the entries become infinite or not a number.
constexpr XMATRIX4 operator/(const XMATRIX4& m, double f) {
  return eachOf(m, [f](double entry) { return entry / f; });
}
constexpr XVECTOR3 operator*(const XMATRIX4& m, const XVECTOR3& v) { return mul_m4_vec3(m, v); }
// Both orders give the same result; v * m does not mean anything different from m * v.
constexpr XVECTOR3 operator*(const XVECTOR3& v, const XMATRIX4& m) { return mul_m4_vec3(m, v); }
constexpr XVECTOR4 operator*(const XMATRIX4& m, const XVECTOR4& v) { return mul_m4_vec4(m, v); }
constexpr XVECTOR4 operator*(const XVECTOR4& v, const XMATRIX4& m) { return mul_m4_vec4(m, v); }

constexpr XVECTOR3 XMATRIX4::TransformCoord(const XVECTOR3& v) const {
  // The same w that mul_m4_vec3 will divide by, worked out first so that a point near infinity
  // gives zero instead of an exception. A w of 1e-7 is below the limit of 1e-6 and counts as zero.
  const double w = v.x * _14 + v.y * _24 + v.z * _34 + _44;
  return X_Equals(w, 0, 1e-6) ? XVECTOR3() : mul_m4_vec3(*this, v);
}
// The effect of b comes after what the matrix did before: scaling by 2 and then multiplying with a
// move by (1, 2, 3) takes (1, 1, 1) to (3, 4, 5).
constexpr void XMATRIX4::MulMatWith(const XMATRIX4& b) { *this = *this * b; }
constexpr void XMATRIX4::MulFloatWith(double f) { *this = *this * f; }
constexpr void XMATRIX4::DevFloatWith(double f) { *this = *this / f; }
constexpr void XMATRIX4::AddMatWith(const XMATRIX4& b) { *this = *this + b; }
constexpr void XMATRIX4::SubMatWith(const XMATRIX4& b) { *this = *this - b; }

}  // namespace kx::engine
