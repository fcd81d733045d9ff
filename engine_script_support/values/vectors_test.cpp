/*
 * Checks the vector, matrix and quaternion values together with the free functions of vectorMath.h
 * and `toText`. The first part is settled while compiling: concepts ask whether an expression is
 * well-formed, and the build stops as soon as a pairing that must be refused compiles. The tests
 * after it share no state. They compare exactly where a double holds the result exactly, and
 * mostly within 1e-12 where rounding comes in.
 */
#include <gtest/gtest.h>

#include "engine_script_support/values/text.h"
#include "engine_script_support/values/vectorMath.h"

namespace kx::engine {
namespace {

// An ill-formed `a + b` makes the concept false instead of breaking the build, so that a missing
// operator can be asserted.
template <class A, class B>
concept CanAdd = requires(A a, B b) {
  a + b;
};
template <class A, class B>
concept CanMultiply = requires(A a, B b) {
  a* b;
};
template <class T>
concept HasOrderOrSign = requires(T a) {
  -a;
}
|| requires(T a) { a < a; };

// The order of the two types counts: vector plus number and number plus vector are different
// questions.
static_assert(!CanAdd<XVECTOR3, double> && !CanAdd<double, XVECTOR2> && !CanAdd<XVECTOR3, XVECTOR2>);
static_assert(!CanAdd<XMATRIX3, XMATRIX3> && !CanAdd<XMATRIX4, XVECTOR3> && !CanAdd<XQUATERNION, XVECTOR4>);
static_assert(!CanMultiply<XVECTOR4, XMATRIX3> && !CanMultiply<XVECTOR2, XMATRIX4> && !CanMultiply<XMATRIX3, double>);
static_assert(!CanMultiply<XVECTOR4, XQUATERNION> && !CanMultiply<XMATRIX3, XMATRIX4>);
static_assert(!HasOrderOrSign<XVECTOR2> && !HasOrderOrSign<XVECTOR3> && !HasOrderOrSign<XVECTOR4>);
static_assert(!HasOrderOrSign<XMATRIX3> && !HasOrderOrSign<XMATRIX4> && !HasOrderOrSign<XQUATERNION>);

TEST(Vectors, areMadeOfNumbersOrOthers) {
  EXPECT_EQ(XVECTOR2(5), XVECTOR2(5, 5));
  EXPECT_EQ(XVECTOR3(5), XVECTOR3(5, 5, 5));
  // The fourth member is 1 when only a XVECTOR3 is given.
  EXPECT_EQ(XVECTOR4(XVECTOR3(1, 2, 3)), XVECTOR4(1, 2, 3, 1));
  EXPECT_EQ(XQUATERNION(1, 0, 0, 0), XQUATERNION().Identity());
  // `Set` takes w last, while the constructor takes it first.
  EXPECT_EQ(XQUATERNION().Set(1, 0, 0, 0), XQUATERNION(0, 1, 0, 0));
}

TEST(Vectors, snapToTheFirstAxisThatIsNear) {
  // The first entry names its type, and the bare braces after it take the same. {3, 7} gives the x
  // axis although y is larger, and 0.99999 is still too short to snap.
  for (const auto& [before, after] : {std::pair{XVECTOR2(0.999995, 0.3), XVECTOR2(1, 0)},
                                      {{0.5, -2}, {0, -1}},
                                      {{3, 7}, {1, 0}},
                                      {{0.5, 0.5}, {0.5, 0.5}},
                                      {{0.99999, 0}, {0.99999, 0}}}) {
    XVECTOR2 v = before;
    v.Snap();
    EXPECT_EQ(v, after) << toText(before);
  }
  // NAN compares false with any number, so y is passed over, z is chosen, and the NAN is
  // overwritten with 0.
  XVECTOR3 v(0, NAN, -1);
  v.Snap();
  EXPECT_EQ(v, XVECTOR3(0, 0, -1));
}

TEST(Vectors, normalizeGivesTheLengthBefore) {
  XVECTOR2 v(3, 4), speck(1e-7, 0);
  EXPECT_EQ(v.Normalize(), 5);
  EXPECT_TRUE(v.IsEquals({0.6, 0.8}, 1e-12));
  // A length of 1e-7 counts as none: the result is 0 and the vector becomes zero, instead of being
  // blown up to length 1.
  EXPECT_EQ(speck.Normalize(), 0);
  EXPECT_TRUE(speck.IsZero());
  const auto [length, direction] = Normalize(XVECTOR3(0, 3, 4));
  EXPECT_EQ(length, 5);
  EXPECT_TRUE(direction.IsEquals({0, 0.6, 0.8}, 1e-12));
}

TEST(Vectors, measureAndCompute) {
  const XVECTOR3 v(3, 4, 12);
  EXPECT_EQ(v.Magnitude(), 13);
  // The height y is left out: 3 * 3 + 12 * 12 = 153.
  EXPECT_EQ(v.MagnitudeH(), std::sqrt(153));
  EXPECT_EQ(v.MinMember() + v.MaxMember(), 15);
  // Step by step: (4, 5, 13), (4, 4, 12), (16, 16, 48), (8, 8, 24). The copy is needed as `v` is
  // const.
  EXPECT_EQ(XVECTOR3(v).AddVecWith(XVECTOR3(1)).SubVecWith({0, 1, 1}).MulFloatWith(4).DevFloatWith(2),
            XVECTOR3(8, 8, 24));
  EXPECT_EQ(XVECTOR4(1, 2, 3, 4) / XVECTOR4(1, 2, 3, 4), XVECTOR4(1));
  EXPECT_EQ(2 * XVECTOR2(1, 2) - XVECTOR2(1, 2) * XVECTOR2(0, 1), XVECTOR2(2, 2));
  // A difference as large as the tolerance is already too much.
  EXPECT_FALSE(XVECTOR2(1, 1).IsEquals({1, 1.5}, 0.5));
  EXPECT_TRUE(XVECTOR2(1, 1).IsEquals({1, 1.4}, 0.5));

  XVECTOR3 own(1, 2, 3);
  // Target and operand are the same object. Were x stored before y is computed, y would be 3 * 4 +
  // 3 * 6 = 30 instead of 6.
  own.CrossProduct(own, {4, 5, 6});
  EXPECT_EQ(own, XVECTOR3(-3, 6, -3));
  EXPECT_EQ(CrossProduct(XVECTOR2(1, 0), XVECTOR2(0, 1)), 1);
  EXPECT_EQ(LERPVec(XVECTOR3(), XVECTOR3(10, 0, 0), 1.5), XVECTOR3(15, 0, 0));
  EXPECT_EQ(LERPVec(2., 4., 0.5), 3);
}

TEST(Quaternions, turnVectors) {
  const XQUATERNION q = Normalize(XQUATERNION(1, 2, -3, 0.5)), twice(2, 0, 0, 0);
  const XVECTOR3 v(1, -2, 5);
  EXPECT_TRUE((q * v).IsEquals(rotated(q, v), 1e-12));
  EXPECT_NEAR((v * q).Magnitude(), v.Magnitude(), 1e-12);
  // The plain product scales by the squared length of the quaternion, here 2 * 2; `rotated` only
  // turns.
  EXPECT_EQ(twice * v, v * 4);
  EXPECT_EQ(rotated(twice, v), v);

  XQUATERNION inverse = q, half = twice;
  inverse.Inverse();
  EXPECT_TRUE(equalsWithin(q * inverse, XQUATERNION().Identity(), 1e-12));
  half.Inverse();
  EXPECT_EQ(half, XQUATERNION(1, 0, 0, 0)) << "divided by the norm, not by its square";
  // i times j is k.
  EXPECT_EQ(XQUATERNION(0, 1, 0, 0) * XQUATERNION(0, 0, 1, 0), XQUATERNION(0, 0, 0, 1));
}

TEST(Values, showAsText) {
  // Blanks and line breaks count in these texts. The quaternion is built with w first but shown
  // with w last.
  for (const auto& [shown, text] :
       {std::pair{toText(XVECTOR2(3, 4)), "XVECTOR2(x=3, y=4)"},
        {toText(XVECTOR3(0.1, -2.5, 1e20)), "XVECTOR3(x=0.1, y=-2.5, z=1e+20)"},
        {toText(XQUATERNION(1, 2, 3, 4)), "XQUATERNION(x=2, y=3, z=4, w=1)"},
        {toText(1. / 3), "0.33333333333333"},
        {toText(XMATRIX3(XMATRIX3::IDENTITY)), "\nXMATRIX3:[ 1 0 0 \n           0 1 0 \n           0 0 1  ]"},
        {toText(XMATRIX4(XMATRIX4::IDENTITY)),
         "\nXMATRIX4:[ 1 0 0 0\n           0 1 0 0\n           0 0 1 0\n"
         "           0 0 0 1 ]"}})
    EXPECT_EQ(shown, text);
}

}  // namespace
}  // namespace kx::engine
