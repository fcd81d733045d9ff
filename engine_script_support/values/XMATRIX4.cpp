/*
 * Works out determinants and inverses of a 4x4 matrix from cofactors, builds rotations and reads
 * or replaces single rows and columns. Both inverses scale the same adjugate and differ in the
 * determinant they use. The rotations overwrite the matrix they are called on, and column access
 * goes through a transpose to the row methods.
 */
#include "engine_script_support/values/XMATRIX4.h"

#include <tuple>

namespace kx::engine {
namespace {

// `Det3x3` of what is left without one row and one column.
double minorOf(const XMATRIX4::Rows& m, std::size_t row, std::size_t column) {
  std::array<double, 9> left;
  std::size_t at = 0;
  for (std::size_t r = 0; r < 4; ++r)
    for (std::size_t c = 0; c < 4; ++c)
      if (r != row && c != column) left[at++] = m[r][c];
  return std::apply(XMATRIX4::Det3x3, left);
}

double cofactor(const XMATRIX4::Rows& m, std::size_t row, std::size_t column) {
  return (row + column) % 2 ? -minorOf(m, row, column) : minorOf(m, row, column);
}

XMATRIX4 adjugate(const XMATRIX4& matrix) {
  const XMATRIX4::Rows m = matrix.m();
  XMATRIX4::Rows result;
  // The cofactors go in transposed, (c, r) for (r, c), which makes matrix times adjugate equal
  // determinant times identity.
  for (std::size_t r = 0; r < 4; ++r)
    for (std::size_t c = 0; c < 4; ++c) result[r][c] = cofactor(m, c, r);
  return std::bit_cast<XMATRIX4>(result);
}

constexpr bool exists(int i) { return i >= 1 && i <= 4; }

}  // namespace

double XMATRIX4::Determinant() const {
  const Rows rows = m();
  double sum = 0;
  for (std::size_t c = 0; c < 4; ++c) sum += rows[0][c] * cofactor(rows, 0, c);
  return sum;
}

XMATRIX4 XMATRIX4::GetInverse() const { return adjugate(*this) / Determinant(); }

// Uses the upper left 3x3 determinant, which equals the full one when the last column is (0, 0, 0,
// 1); an identity with _44 = 2 has 1 against 2.
XMATRIX4 XMATRIX4::GetInverseTM() const {
  return adjugate(*this) * (1 / Det3x3(_11, _12, _13, _21, _22, _23, _31, _32, _33));
}

void XMATRIX4::RotateX(double a) {
  const double c = std::cos(a), s = std::sin(a);
  *this = {1, 0, 0, 0, 0, c, s, 0, 0, -s, c, 0, 0, 0, 0, 1};
}

void XMATRIX4::RotateY(double a) {
  const double c = std::cos(a), s = std::sin(a);
  *this = {c, 0, -s, 0, 0, 1, 0, 0, s, 0, c, 0, 0, 0, 0, 1};
}

void XMATRIX4::RotateZ(double a) {
  const double c = std::cos(a), s = std::sin(a);
  *this = {c, s, 0, 0, -s, c, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
}

// The axis must have length 1, as it isn't normalised here. (0, 0, 1) yields the matrix of
// RotateZ.
void XMATRIX4::RotateAxis(const XVECTOR3& axis, double a) {
  const double c = std::cos(a), s = std::sin(a);
  const auto [x, y, z] = axis.m();
  const XVECTOR3 part = axis * (1 - c);
  *this = {x * part.x + c,
           y * part.x + z * s,
           z * part.x - y * s,
           0,
           x * part.y - z * s,
           y * part.y + c,
           z * part.y + x * s,
           0,
           x * part.z + y * s,
           y * part.z - x * s,
           z * part.z + c,
           0,
           0,
           0,
           0,
           1};
}

void XMATRIX4::RotateAxis(const XVECTOR3& pos, const XVECTOR3& axis, double a) {
  // The leftmost factor of the product acts first: pos goes to the origin, stays there during the
  // turn and comes back, so it keeps its place.
  XMATRIX4 turn, back;
  turn.RotateAxis(axis, a);
  back.Translate(pos.x, pos.y, pos.z);
  Translate(-pos.x, -pos.y, -pos.z);
  *this = *this * turn * back;
}

XVECTOR3 XMATRIX4::GetRow(int i) const {
  const auto row = m()[lineAt(i, 4)];
  return {row[0], row[1], row[2]};
}

XVECTOR3 XMATRIX4::GetCol(int i) const { return GetTranspose().GetRow(i); }

void XMATRIX4::SetRow(int i, const XVECTOR3& v) {
  // An i outside 1 to 4 changes nothing; in SetCol the two transposes then cancel out.
  if (!exists(i)) return;
  Rows rows = m();
  auto& row = rows[std::size_t(i - 1)];
  // The vector has three components, so the row's fourth entry is carried over.
  row = {v.x, v.y, v.z, row[3]};
  *this = std::bit_cast<XMATRIX4>(rows);
}

void XMATRIX4::SetCol(int i, const XVECTOR3& v) {
  Transpose();
  SetRow(i, v);
  Transpose();
}

}  // namespace kx::engine
