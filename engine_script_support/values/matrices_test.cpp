/*
 * Checks the matrices by what they do to known points: which way they turn, in which order
 * products apply, that inverses undo them, and how points at infinity and single rows or columns
 * are treated. Computed results are compared within Near, and exact ones with EXPECT_EQ.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "engine_script_support/values/text.h"

namespace kx::engine {
namespace {

constexpr double Quarter = std::numbers::pi / 2, Near = 1e-12;
// Its fourth column is not (0, 0, 0, 1), so it needs the full inverse.
const XMATRIX4 Odd(2, 1, 0, 3, -1, 4, 2, 0, 0.5, 1, 3, -2, 7, 0, 1, 5);

// Turns a setter that returns nothing into an expression. The change starts from all zeros, so it
// has to fill in the whole matrix.
template <class Change>
XMATRIX4 matrix(Change change) {
  XMATRIX4 result;
  change(result);
  return result;
}

TEST(Matrices, turnRowVectors) {
  const auto turnX = matrix([](XMATRIX4& m) { m.RotateX(Quarter); });
  const auto turnY = matrix([](XMATRIX4& m) { m.RotateY(Quarter); });
  const auto turnZ = matrix([](XMATRIX4& m) { m.RotateZ(Quarter); });
  // Fixes the direction of the turns: y goes to z about x, z to x about y, and x to y about z.
  for (const auto& [turn, from, to] : {std::tuple{turnX, XVECTOR3(0, 1, 0), XVECTOR3(0, 0, 1)},
                                       {turnY, {0, 0, 1}, {1, 0, 0}},
                                       {turnZ, {1, 0, 0}, {0, 1, 0}}}) {
    EXPECT_TRUE((from * turn).IsEquals(to, Near)) << toText(turn);
    EXPECT_TRUE((turn * from).IsEquals(to, Near)) << "the order makes no difference";
  }
  EXPECT_TRUE(equalsWithin(matrix([](XMATRIX4& m) { m.RotateAxis({0, 0, 1}, Quarter); }), turnZ, Near));
  EXPECT_TRUE(equalsWithin(matrix([](XMATRIX4& m) { m.RotateAxis({1, 0, 0}, Quarter); }), turnX, Near));
  EXPECT_TRUE(equalsWithin(matrix([](XMATRIX4& m) { m.RotateAxis({0, 1, 0}, Quarter); }), turnY, Near));

  const XVECTOR3 pos(1, 2, 3);
  const auto about = matrix([&](XMATRIX4& m) { m.RotateAxis(pos, {0, 0, 1}, Quarter); });
  EXPECT_TRUE((pos * about).IsEquals(pos, Near));
  // The point lies 1 along x from pos, and the quarter turn puts it 1 along y from there.
  EXPECT_TRUE((XVECTOR3(2, 2, 3) * about).IsEquals({1, 3, 3}, Near));
}

TEST(Matrices, applyFromLeftToRight) {
  XMATRIX3 turn, move;
  turn.Rotate(Quarter);
  move.Translate(10, 0);
  // Turning first takes (1, 0) to (0, 1), then the move gives (10, 1). In the other order (11, 0)
  // is turned to (0, 11).
  EXPECT_TRUE((XVECTOR2(1, 0) * (turn * move)).IsEquals({10, 1}, Near));
  EXPECT_TRUE((XVECTOR2(1, 0) * (move * turn)).IsEquals({0, 11}, Near));

  const auto step = matrix([](XMATRIX4& m) { m.Translate(1, 2, 3); });
  EXPECT_EQ(XVECTOR3() * step, XVECTOR3(1, 2, 3));
  EXPECT_EQ(step.MulVec({1, 0, 0}), XVECTOR3(1, 0, 0)) << "directions don't move";
  auto scaled = matrix([](XMATRIX4& m) { m.Scale(2, 2, 2); });
  scaled.MulMatWith(step);
  EXPECT_EQ(XVECTOR3(1, 1, 1) * scaled, XVECTOR3(3, 4, 5));
  // With w = 0 the scale still applies but the translation does not.
  EXPECT_EQ(XVECTOR4(1, 1, 1, 0) * scaled, XVECTOR4(2, 2, 2, 0));
}

TEST(Matrices, haveInverses) {
  EXPECT_TRUE(equalsWithin(Odd * Odd.GetInverse(), XMATRIX4(XMATRIX4::IDENTITY), Near));
  EXPECT_NEAR(Odd.Determinant() * Odd.GetInverse().Determinant(), 1, Near);
  // A turn about a line through a point leaves the fourth column at (0, 0, 0, 1), as GetInverseTM
  // requires.
  auto rigid = matrix([](XMATRIX4& m) { m.RotateAxis({1, 2, 3}, {0, 1, 0}, 0.7); });
  EXPECT_TRUE(equalsWithin(rigid.GetInverseTM(), rigid.GetInverse(), Near));
  rigid.InverseTM();
  // The turn leaves this point in place, so its inverse must do so too.
  EXPECT_TRUE(rigid.TransformCoord({1, 2, 3}).IsEquals({1, 2, 3}, Near));

  // The third column is not (0, 0, 1), yet InverseTM of XMATRIX3 must still give a true inverse.
  const XMATRIX3 plane(2, 1, 0, -1, 4, 2, 0.5, 1, 3);
  XMATRIX3 inverse = plane;
  inverse.InverseTM();
  EXPECT_TRUE(equalsWithin(plane * inverse, XMATRIX3(XMATRIX3::IDENTITY), Near));
}

TEST(Matrices, pointsAtInfinityHaveNoPlace) {
  XMATRIX4 m(XMATRIX4::IDENTITY);
  // Makes w equal to the point's x, so the x values below choose between infinity, nearly infinity
  // and an ordinary place.
  m._14 = 1, m._44 = 0;
  EXPECT_THROW(XVECTOR3(0, 1, 1) * m, std::domain_error);
  EXPECT_EQ(m.TransformCoord({0, 1, 1}), XVECTOR3());
  EXPECT_EQ(m.TransformCoord({1e-7, 1, 1}), XVECTOR3());
  EXPECT_EQ(XVECTOR3(2, 4, 6) * m, XVECTOR3(1, 2, 3));
  XMATRIX3 plane(XMATRIX3::IDENTITY);
  // XMATRIX3 gives zero for such a point, where the operator of XMATRIX4 throws only at exactly
  // zero.
  plane._33 = 1e-7;
  EXPECT_EQ(XVECTOR2(1, 1) * plane, XVECTOR2());
}

TEST(Matrices, giveAndTakeTheirParts) {
  XMATRIX4 m = Odd;
  EXPECT_EQ(m.GetRow(4), XVECTOR3(7, 0, 1));
  EXPECT_EQ(m.GetCol(4), XVECTOR3(3, 0, -2));
  // Setters ignore a wrong index, while GetRow below throws for one.
  for (const int i : {0, 5, -1}) m.SetRow(i, XVECTOR3(9)), m.SetCol(i, XVECTOR3(9));
  EXPECT_EQ(m, Odd);
  EXPECT_THROW(m.GetRow(5), std::out_of_range);
  m.SetRow(1, {8, 9, 10});
  m.SetCol(4, {11, 12, 13});
  m.SetTransPart({1, 2, 3});
  // The corner entry 5 survives, because none of the setters reaches _44.
  EXPECT_EQ(m, XMATRIX4(8, 9, 10, 11, -1, 4, 2, 12, 0.5, 1, 3, 13, 1, 2, 3, 5));
  m.SetRotatePart(XMATRIX3(XMATRIX3::IDENTITY));
  EXPECT_EQ(m, XMATRIX4(1, 0, 0, 11, 0, 1, 0, 12, 0, 0, 1, 13, 1, 2, 3, 5));
  EXPECT_EQ(m.GetRotatePart().GetCol(2), XVECTOR3(0, 1, 0));
}

}  // namespace
}  // namespace kx::engine
