/*
 * Calls script functions and operators on the value types and compares the outcome as text. The
 * fixture fills one table of globals; its helpers turn results, or the message of a ScriptError,
 * into one string, so values and errors can share the same rows of cases. Where identity, equality
 * or a change in place matters, tests compare values directly. The last two tests need no globals:
 * they check how long chains of tables are released and in which order a table lists its keys.
 */
#include <gtest/gtest.h>

#include "engine_script_support/script/bind.h"
#include "engine_script_support/script/libraries.h"
#include "engine_script_support/script/operate.h"
#include "engine_script_support/values/Conversions.h"

namespace kx::engine {
namespace {

// What a script sees of the value types; the engine's conversions only show what they were asked.
class ScriptValues : public testing::Test {
 protected:
  ScriptValues() {
    addValueTypes(*globals, conversions);
    addMath(*globals);
  }

  Results run(std::string_view path, const std::vector<Any>& arguments = {}) { return call(*globals, path, arguments); }
  std::string shown(std::string_view path, const std::vector<Any>& arguments) {
    return textOf([&] { return run(path, arguments); });
  }
  // `operate` gives one value, so a nil result is shown as "nil", whereas a call through `run`
  // that returns nothing is shown as the empty text.
  std::string shown(const Any& left, char sign, const Any& right) {
    return textOf([&] { return Results{operate(left, sign, right)}; });
  }

  // These do no trigonometry but put their inputs where a test can read them. The quaternion's
  // constructor takes w first, so V3 with angle 0.5 shows as x=1, y=1, z=1, w=0.5, and w=9 marks
  // the path through three angles. The members left out stay empty; calling one throws
  // std::bad_function_call, which `textOf` doesn't catch.
  Conversions conversions{
      .fromAxisAngle = [](const XVECTOR3& axis, double angle) { return XQUATERNION(angle, axis.x, axis.y, axis.z); },
      .fromEulerAngles = [](double ax, double ay, double az) { return XQUATERNION(9, ax, ay, az); },
      .toEulerAngles = [](const XQUATERNION& q) { return XVECTOR3(q.x, q.y, q.z); },
  };
  const TableRef globals = makeTable();

 private:
  static std::string textOf(const std::function<Results()>& work) {
    try {
      std::string text;
      for (const Any& result : work()) text.append(text.empty() ? "" : ", ").append(toText(result));
      return text;
    } catch (const ScriptError& error) {
      return error.what();
    }
  }
};

const XVECTOR2 V2(1, 2);
const XVECTOR3 V3(1, 1, 1);
const XVECTOR4 V4(1, 2, 3, 4);
const XMATRIX3 M3(XMATRIX3::IDENTITY);
const XMATRIX4 M4(XMATRIX4::IDENTITY);
const XQUATERNION Q(1, 0, 0, 0);

// A trailing nil isn't counted: {1, 2, Any()} fails with the same count of 2 as {1, 2}. Among
// three components, strings are read as numbers, "2.5" as 2.5 and "x" as nan, but a lone "a" is
// refused by its type.
TEST_F(ScriptValues, areMadeOfWhatTheirTypeTakes) {
  const Any tagged = makeTable({{"XType", "XVECTOR3"}, {"x", 7}, {"y", 8}, {"z", 9}});
  // XVECTOR4 fills in w=1 when made from V3. XQUATERNION takes an axis and an angle in either
  // order, and three numbers as angles; two strings give nan throughout instead of an error.
  const struct {
    std::string_view type;
    std::vector<Any> arguments;
    std::string_view made;
  } cases[] = {
      {"XVECTOR2", {}, "XVECTOR2(x=0, y=0)"},
      {"XVECTOR2", {5}, "XVECTOR2(x=5, y=5)"},
      {"XVECTOR2", {V3}, "XVECTOR2 构造参数错误"},
      {"XVECTOR2", {1, 2, 3}, "XVECTOR2 构造参数错误"},
      {"XVECTOR3", {tagged}, "XVECTOR3(x=7, y=8, z=9)"},
      {"XVECTOR3", {1, 2}, "XVECTOR3() 错误的参数个数 2"},
      {"XVECTOR3", {1, 2, Any()}, "XVECTOR3() 错误的参数个数 2"},
      {"XVECTOR3", {"1", "2.5", "x"}, "XVECTOR3(x=1, y=2.5, z=nan)"},
      {"XVECTOR3", {"a"}, "XVECTOR3() 错误的参数类型 string"},
      {"XVECTOR3", {V2}, "XVECTOR3() 错误的参数类型 XVECTOR2"},
      {"XVECTOR4", {V3}, "XVECTOR4(x=1, y=1, z=1, w=1)"},
      {"XVECTOR4", {V2}, "XVECTOR4() 错误的参数类型 table"},
      {"XVECTOR4", {1, 2, 3, 4, 5}, "XVECTOR4() 错误的参数个数 5"},
      {"XQUATERNION", {1, 2, 3, 4}, "XQUATERNION(x=2, y=3, z=4, w=1)"},
      {"XQUATERNION", {V3, 0.5}, "XQUATERNION(x=1, y=1, z=1, w=0.5)"},
      {"XQUATERNION", {0.5, V3}, "XQUATERNION(x=1, y=1, z=1, w=0.5)"},
      {"XQUATERNION", {1, 2, 3}, "XQUATERNION(x=1, y=2, z=3, w=9)"},
      {"XQUATERNION", {"a", "b"}, "XQUATERNION(x=nan, y=nan, z=nan, w=nan)"},
      {"XQUATERNION", {5}, "XQUATERNION() 错误的参数类型 number"},
      {"XQUATERNION", {1, 2, 3, 4, 5}, "XQUATERNION() 错误的参数个数 5"},
  };
  for (const auto& [type, arguments, made] : cases) EXPECT_EQ(shown(type, arguments), made) << type;
}

TEST_F(ScriptValues, matricesOfUnusableArgumentsEqualNothing) {
  const std::vector<Any> nine{2, 0, 0, 0, 2, 0, 0, 0, 2}, sixteen{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};
  const auto made = [&](std::string_view type, const std::vector<Any>& arguments) { return run(type, arguments)[0]; };
  // A lone number picks a `Start` for XMATRIX3: 0 the identity, 1 the cleared matrix. XMATRIX4
  // takes 0 the same way, but 1 and 2 are among its unusable arguments below.
  EXPECT_EQ(made("XMATRIX3", {0}), Any(M3));
  EXPECT_EQ(made("XMATRIX3", {1}), Any(XMATRIX3()));
  EXPECT_EQ(made("XMATRIX3", nine), made("XMATRIX3", {makeList(nine)}));
  EXPECT_EQ(made("XMATRIX4", {0}), Any(M4));
  EXPECT_EQ(made("XMATRIX4", {M4}), Any(M4));
  EXPECT_EQ(made("XMATRIX4", {makeList(sixteen)}), Any(M4));
  for (const std::vector<Any>& arguments :
       {std::vector<Any>{1}, {2}, {"a"}, {makeList(nine)}, {field(M4, "m")}, nine}) {
    const Any matrix = made("XMATRIX4", arguments);
    // No error is raised: the result keeps its type name but doesn't equal even itself, as a
    // floating-point nan doesn't.
    EXPECT_FALSE(matrix == matrix);
    EXPECT_EQ(typeName(matrix), "XMATRIX4");
  }
}

// The side matters, so several pairs appear in both orders. A plain table with x, y and z is
// accepted to the left of V3 under +, but to its right the XType entry is needed.
TEST_F(ScriptValues, meetOnlyThoseThatTheyKnow) {
  const Any record = makeTable({{"x", 1}, {"y", 2}, {"z", 3}});
  const Any tagged = makeTable({{"XType", "XVECTOR3"}, {"x", 1}, {"y", 2}, {"z", 3}});
  // The tag alone brings no arithmetic: tagged + tagged fails, while V3 + tagged works through V3.
  // Some errors name the refused operation, others come from reading fields: 1 + V3 trips over x,
  // record / V4 over the nil w.
  const struct {
    Any left;
    char sign;
    Any right;
    // Either the value or the error's message. M3 times 2 or V4 quietly gives nil, whereas V4 * M3
    // raises an error.
    std::string_view result;
  } cases[] = {
      {V3, '+', V3, "XVECTOR3(x=2, y=2, z=2)"},
      {V3, '+', 1, "Illegal operation: XVECTOR3 + number"},
      {1, '+', V2, "Illegal operation: number + XVECTOR2"},
      {1, '+', V3, "attempt to index a number value (field 'x')"},
      {V2, '+', V3, "Illegal operation: XVECTOR2 + XVECTOR3"},
      {record, '+', V3, "XVECTOR3(x=2, y=3, z=4)"},
      {record, '*', V3, "Illegal operation: table * XVECTOR3"},
      {record, '+', V2, "Illegal operation: table + XVECTOR2"},
      {record, '/', V4, "attempt to perform arithmetic on a nil value (field 'w')"},
      {V3, '+', record, "Illegal operation: XVECTOR3 + table"},
      {V3, '+', tagged, "XVECTOR3(x=2, y=3, z=4)"},
      {makeTable({{"x", "1"}, {"y", "2.5"}, {"z", 3}}), '+', V3, "XVECTOR3(x=2, y=3.5, z=4)"},
      {tagged, '*', M4, "XVECTOR3(x=1, y=2, z=3)"},
      {tagged, '+', tagged, "attempt to perform arithmetic on a table value"},
      {2, '*', V4, "XVECTOR4(x=2, y=4, z=6, w=8)"},
      {2, '/', V2, "Illegal operation: number / XVECTOR2"},
      {V4, '*', M3, "Illegal operation: XVECTOR4 * XMATRIX3"},
      {M3, '*', V4, "nil"},
      {M3, '*', 2, "nil"},
      {2, '*', M3, "nil"},
      {M3, '*', V2, "XVECTOR2(x=1, y=2)"},
      {M3, '+', M3, "attempt to perform arithmetic on a table value"},
      {M4, '+', V3, "Illegal operation: XMATRIX4 + XVECTOR3"},
      {M4, '*', V2, "Illegal operation: XMATRIX4 * XVECTOR2"},
      {XMATRIX4(), '*', V3, "错误计算 mul_m4_vec3"},
      {V3, '*', Q, "XVECTOR3(x=1, y=1, z=1)"},
      {Q, '^', V3, "XVECTOR3(x=1, y=1, z=1)"},
      {V3, '^', Q, "Illegal operation: XVECTOR3 ^ XQUATERNION"},
      {"10", '*', V2, "Illegal operation: string * XVECTOR2"},
      {6, '/', 4, "1.5"},
      {Any(), '+', 1, "attempt to perform arithmetic on a nil value"},
  };
  for (const auto& [left, sign, right, result] : cases)
    EXPECT_EQ(shown(left, sign, right), result) << toText(left) << sign << toText(right);
}

TEST_F(ScriptValues, areToldApartByTheirTag) {
  // The XType entry decides the name, not the components: `bare` has none and still counts as
  // XVECTOR3, while `untagged` has all three and stays a table.
  const Any bare = makeTable({{"XType", "XVECTOR3"}}), untagged = makeTable({{"x", 1}, {"y", 2}, {"z", 3}});
  const Any object = std::make_shared<EngineObject>();
  const std::pair<Any, std::string_view> names[] = {{5, "number"},
                                                    {"a", "string"},
                                                    {true, "boolean"},
                                                    {Any(), "nil"},
                                                    {untagged, "table"},
                                                    {bare, "XVECTOR3"},
                                                    {Q, "XQUATERNION"},
                                                    {object, "userdata"},
                                                    {V2, "XVECTOR2"},
                                                    {M3, "XMATRIX3"},
                                                    {M4, "XMATRIX4"},
                                                    {V4, "XVECTOR4"},
                                                    {function(typeName), "function"}};
  const std::pair<std::string_view, std::string_view> tests[] = {
      {"math.isNumber", "number"},         {"math.isVec2", "XVECTOR2"}, {"math.isVec3", "XVECTOR3"},
      {"math.isVec4", "XVECTOR4"},         {"math.isM3", "XMATRIX3"},   {"math.isM4", "XMATRIX4"},
      {"math.isQuaternion", "XQUATERNION"}};
  for (const auto& [value, name] : names) {
    EXPECT_EQ(shown("math.typeName", {value}), name);
    for (const auto& [test, kind] : tests)
      EXPECT_EQ(shown(test, {value}), name == kind ? "true" : "false") << test << name;
  }
  // Values of different types differ, while two records made separately from V3 are equal: their
  // contents count, not their identity.
  EXPECT_FALSE(Any(XVECTOR3()) == Any(XVECTOR4()) || Any(XVECTOR3()) == Any(0));
  EXPECT_TRUE(Any(V3) == Any(V3));
}

TEST_F(ScriptValues, areSharedRecords) {
  // Initialised from left to right, so `copy` and `m` are taken before v changes. The const covers
  // the handle; the record behind it can still be written.
  const Any v = XVECTOR3(1, 2, 3), copy = run("XVECTOR3", {v})[0], m = field(v, "m");
  // Brings v to (2, 3, 4). Then z is set from a string, and a write into `m` leaves x at 2, since
  // `m` is a separate list and no window into v.
  callMethod(*globals, v, "AddVecWith", std::vector<Any>{V3});
  setField(v, "z", "0");
  m.as<Table>()->set(1, 100);
  EXPECT_EQ(toText(v), "XVECTOR3(x=2, y=3, z=0)");
  EXPECT_EQ(toText(copy), "XVECTOR3(x=1, y=2, z=3)");

  const Any chained = callMethod(*globals, v, "MulFloatWith", std::vector<Any>{2})[0];
  EXPECT_EQ(chained.as<XVECTOR3>(), v.as<XVECTOR3>()) << "the vector itself comes back";
  EXPECT_TRUE(callMethod(*globals, V2, "MulFloatWith", std::vector<Any>{2}).empty());
  EXPECT_EQ(toText(field(XMATRIX4(M4), "_44")), "1");
  EXPECT_TRUE(field(v, "w").isNil());
  EXPECT_EQ(member(*globals, M3, "CLEARED"), Any(1)) << "its type has it";
  EXPECT_EQ(member(*globals, v, "x"), Any(4));
  EXPECT_THROW(member(*globals, 5, "x"), ScriptError);
  EXPECT_THROW(setField(v, "w", 1), ScriptError);
}

// X_Equals is strict: 1 and 1.5 differ by exactly the tolerance 0.5 and don't count as equal.
// math.mod keeps the sign of the first operand, so -5 and 3 give -2. Rows and columns count from
// 1.
TEST_F(ScriptValues, freeFunctionsTakeWhatTheyList) {
  const Any record = makeTable({{"x", 1}, {"y", 2}, {"z", 3}});
  // LERPVec from 0 to 10 at 0.25 gives 2.5. Normalize returns the old length before the vector and
  // keeps a zero vector at zero; a quaternion comes back without a length. Operands that
  // CrossProduct or DotProduct doesn't know give no results, hence the empty text.
  const std::tuple<std::string_view, std::vector<Any>, std::string_view> cases[] = {
      {"LERPVec", {XVECTOR3(), XVECTOR3(10, 0, 0), 0.25}, "XVECTOR3(x=2.5, y=0, z=0)"},
      {"LERPVec", {2, 4, 0.5}, "3"},
      {"LERPVec", {M3, M3, 0.5}, "attempt to perform arithmetic on a nil value"},
      {"LERPVec", {V2, V3, 0.5}, "Illegal operation: XVECTOR2 + XVECTOR3"},
      {"CrossProduct", {XVECTOR2(1, 0), XVECTOR2(0, 1)}, "1"},
      {"CrossProduct", {XVECTOR3(1, 0, 0), XVECTOR3(0, 1, 0)}, "XVECTOR3(x=0, y=0, z=1)"},
      {"CrossProduct", {V2, V3}, ""},
      {"DotProduct", {3, 4}, "12"},
      {"DotProduct", {Q, Q}, "1"},
      {"DotProduct", {V4, V4}, ""},
      {"Normalize", {XVECTOR3(0, 0, 2)}, "2, XVECTOR3(x=0, y=0, z=1)"},
      {"Normalize", {XVECTOR3()}, "0, XVECTOR3(x=0, y=0, z=0)"},
      {"Normalize", {XQUATERNION(2, 0, 0, 0)}, "XQUATERNION(x=0, y=0, z=0, w=1)"},
      {"Normalize", {V2}, ""},
      {"X_Equals", {1, 1.5, 0.5}, "false"},
      {"X_Equals", {1, 1.4}, "bad argument #3 (number expected, got nil)"},
      {"XVECTOR3.IsEquals", {V3, V3}, "bad argument #3 (number expected, got nil)"},
      {"math.mod", {-5, 3}, "-2"},
      {"math.mul_m4_vec3", {XMATRIX4(), V3}, "错误计算 mul_m4_vec3"},
      {"XQUATERNION.ConvToEulerAngle", {XQUATERNION(1, 2, 3, 4)}, "2, 3, 4"},
      {"math.mul_m4_vec3", {M4, record}, "XVECTOR3(x=1, y=2, z=3)"},
      {"XVECTOR3.IsEquals", {XVECTOR3(1, 2, 3), V4, 0.1}, "true"},
      {"XVECTOR3.AddVecWith", {XVECTOR3(1, 2, 3), record}, "XVECTOR3(x=2, y=4, z=6)"},
      {"XMATRIX4.AddMatWith", {XMATRIX4(), V3}, "Illegal operation: XMATRIX4 + XVECTOR3"},
      {"XMATRIX4.MulMatWith", {XMATRIX4(), record}, "Illegal operation: XMATRIX4 * table"},
      {"XMATRIX4.GetRow", {M4, 5}, "no row or column 5 among 4"},
      {"XMATRIX3.GetRow", {M3, 3}, "XVECTOR3(x=0, y=0, z=1)"},
      {"XMATRIX3.GetCol", {M3, 0}, "no row or column 0 among 3"},
      {"XVECTOR3.AddVecWith", {XVECTOR3(), V2}, "attempt to perform arithmetic on a nil value (field 'z')"},
  };
  for (const auto& [name, arguments, result] : cases) EXPECT_EQ(shown(name, arguments), result) << name;

  const Any m = XMATRIX4(M4), plane = XVECTOR2();
  run("XMATRIX4.RotateAxis", {m, 1});
  EXPECT_EQ(m, Any(M4));
  run("XMATRIX4.RotateAxis", {m, XVECTOR3(0, 0, 1), 1});
  EXPECT_FALSE(m == Any(M4));
  run("XVECTOR2.Set", {plane, "3", 4});
  EXPECT_EQ(plane, Any(XVECTOR2(3, 4)));
  // Set puts the identity back over the rotation; then each diagonal entry goes 1 + 1 = 2 and 2 /
  // 4 = 0.5.
  run("XMATRIX4.Set", {m, M4});
  run("XMATRIX4.AddMatWith", {m, M4});
  run("XMATRIX4.DevFloatWith", {m, 4});
  EXPECT_EQ(m, Any(XMATRIX4(M4) / 2));
}

TEST_F(ScriptValues, castRaysAsPairsOrIntoVectors) {
  std::vector<std::string> printed;
  globals->set("XG_CastRay", function([](const Any&, const XVECTOR3& point) { return std::pair(point, point * 2); }));
  const auto add = [&] { addCastRay(*globals, [&](std::string_view line) { printed.emplace_back(line); }); };
  // Adding it twice must act like adding it once: a second layer around the first could print
  // twice, and the count below is 1.
  add(), add();
  EXPECT_EQ(shown("XG_CastRay", {"viewport", V3}), "XVECTOR3(x=1, y=1, z=1), XVECTOR3(x=2, y=2, z=2)");
  for (const std::vector<Any>& arguments : {std::vector<Any>{}, {"viewport"}, {"viewport", V3, V3}})
    EXPECT_TRUE(run("XG_CastRay", arguments).empty());
  EXPECT_TRUE(printed.empty());

  // Given two vectors after the point, the call writes its results into them instead of returning
  // them, and prints one line.
  const Any start = XVECTOR3(), end = XVECTOR3();
  EXPECT_TRUE(run("XG_CastRay", {"viewport", V3, start, end}).empty());
  EXPECT_EQ(start, Any(V3));
  EXPECT_EQ(end, Any(V3 * 2));
  EXPECT_EQ(printed.size(), 1);
  EXPECT_THROW(run("XG_CastRay", {"viewport", V3, 1, 2}), ScriptError);
}

TEST(Tables, areFreedInLongChains) {
  // Four ways for a table to hold the next one: as an item, as a value, as a key and as the
  // fallback of its behaviour. If each destructor called the next, 100,000 nested calls could
  // overflow the stack.
  const std::function<TableRef(const TableRef&)> links[] = {
      [](const TableRef& next) { return makeList({next}); },
      [](const TableRef& next) {
        return makeTable({{"next", next}});
      },
      [](const TableRef& next) {
        return makeTable({{next, true}});
      },
      [](const TableRef& next) {
        const TableRef derived = makeTable();
        derived->behaviour = std::make_shared<Behaviour>(Behaviour{.fallback = next});
        return derived;
      },
  };
  for (const auto& link : links) {
    const TableRef first = makeTable();
    TableRef last = first;
    for (int i = 0; i < 100'000; ++i) last = link(last);
    EXPECT_GT(first.use_count(), 1);
    last.reset();
    EXPECT_EQ(first.use_count(), 1);
  }
}

TEST(Tables, keepItemsFirstAndOthersInTheirOrder) {
  const auto keys = [](const Table& table) {
    std::string text;
    for (const auto& [key, value] : table.entries()) text += toText(key) + "=" + toText(value) + " ";
    return text;
  };
  // 3 can't be an item while 2 is missing, so it stays among the other keys, in the order of
  // insertion.
  Table table{{"b", 1}, {3, "c"}, {1, "a"}, {"a", 2}};
  EXPECT_EQ(keys(table), "1=a b=1 3=c a=2 ");
  // 2 closes the gap, and 3 moves up to the items, ahead of b.
  table.set(2, "b");
  EXPECT_EQ(keys(table), "1=a 2=b 3=c b=1 a=2 ");
  // Nil removes a key. Without 2 the run of items ends at 1, so 3 goes back to the others, now
  // behind a; removing the absent "none" changes nothing.
  table.set(2, Any());
  table.set("b", Any());
  table.set("none", Any());
  EXPECT_EQ(keys(table), "1=a a=2 3=c ");
  table.setItems({"x", "y"});
  EXPECT_EQ(keys(table), "1=x 2=y 3=c a=2 ");
  // 5 stands alone because 4 is missing; the five new items then cover it, and it isn't listed
  // twice.
  table.set(5, "e");
  table.setItems({1, 2, 3, 4, 5});
  EXPECT_EQ(keys(table), "1=1 2=2 3=3 4=4 5=5 a=2 ") << "what stood alone is overwritten";
  EXPECT_THROW(table.set(Any(), 1), ScriptError);
  EXPECT_THROW(table.set(NAN, 1), ScriptError);
}

}  // namespace
}  // namespace kx::engine
