/*
 * Checks the table conversions against JSON texts, and `shortCount` with two forms side by side.
 * Comparing whole texts also fixes the order in which keys are written and keeps the number 5
 * apart from the text "5".
 */
#include "foundation/text/Tables.h"

#include <gtest/gtest.h>

#include "foundation/text/ShortNumber.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

TEST(Tables, convertBothWays) {
  const Value reply = parseJson(R"({"goto":"there","n":5,"s":"5","ok":true,"list":[1,{"goto":"x"}]})");
  EXPECT_EQ(toJson(toTable(reply)), R"({"gotoStr":"there","n":5,"s":"5","ok":true,"list":[1,{"gotoStr":"x"}]})");
  EXPECT_TRUE(reply.has("goto")) << "the reply itself stays";
  // Neither a default value nor a plain number is a map or a list, so both take the empty map of
  // `toTable`.
  EXPECT_EQ(toJson(toTable({})), "{}");
  EXPECT_EQ(toJson(toTable(7)), "{}");
  EXPECT_EQ(toJson(toMap(parseJson(R"([10,20,{"x":[1]}])"))), R"({"1":10,"2":20,"3":{"x":{"1":1}}})");
  EXPECT_EQ(tableText(parseJson(R"([1,"a"])")), "{\n1:1,\n2:\"a\"\n}");
  EXPECT_EQ(tableText(Value::map()), "{\n}");
}

// Each row holds a count with its text in `CountForm` and in `HotForm`. The two part from
// 1,000,000, where the hot form drops the decimal, and from 10,000,000 it has one fixed text.
TEST(ShortNumber, dropsWhatItCuts) {
  const struct {
    Value count;
    const char *asCount, *asHot;
  } cases[] = {
      {{}, "", ""},
      {"nil", "", ""},
      {"many", "many", "many"},
      {0, "0", "0"},
      {"0123", "123", "123"},
      {9999, "9999", "9999"},
      {10000, "1.0万", "1.0万"},
      {19999, "1.9万", "1.9万"},
      {999'999, "99.9万", "99.9万"},
      {1'234'567, "123.4万", "123万"},
      {99'999'999, "9999.9万", "999+万"},
      {123'456'789, "1.2亿", "999+万"},
      {-5, "-5", "-5"},
      {-12345, "-1.2万", "-1.2万"},
  };
  for (const auto& [count, asCount, asHot] : cases) {
    EXPECT_EQ(shortCount(count), asCount);
    EXPECT_EQ(shortCount(count, HotForm), asHot);
  }
}

}  // namespace
}  // namespace kx
