/*
 * Checks parseJson and toJson, mostly as a pair: a text is read, written again and compared with
 * the expected text, so one row covers both directions. Refused texts are recognised by an absent
 * result. The last two tests start from values built by hand and from a generated text, for cases
 * that a table row can't show well.
 */
#include "platform/values/Json.h"

#include <gtest/gtest.h>

#include <cmath>

using kx::parseJson;
using kx::toJson;
using kx::Value;

namespace {

std::string nested(int depth, std::string_view inner = "") {
  return std::string(depth, '[').append(inner).append(depth, ']');
}

// The rows are already in the writer's own form, without spaces and with the shortest digits, so
// they must come back byte for byte.
TEST(Json, readsAndWritesTheSameText) {
  for (const char* json : {
           "{}",
           "[]",
           "0",
           "-7",
           "true",
           "\"a\"",
           R"({"b":1,"a":[1,2.5,{"c":false}],"":""})",
           "9223372036854775807",
           "-9223372036854775808",
           "12345678901234",
           "0.1",
           "1e-7",
           "1.7976931348623157e+308",
           R"("\"\\\b\f\n\r\t\u0001/=&")",
           "\"五五开黑 😀\"",
           "[null,1,null]",
           R"({"a key that is longer than fourteen bytes":"a text that is longer than fourteen bytes"})",
       }) {
    EXPECT_EQ(toJson(parseJson(json)), json);
  }
}

// Valid input, much of it in forms that the writer doesn't use; nested(200) is the deepest that is
// still read.
TEST(Json, readsWhatServersSend) {
  struct Case {
    std::string json, result;
  };
  for (const Case& c : std::vector<Case>{
           {" \n{ \"a\" : [ 1 , 2 ] } \t", R"({"a":[1,2]})"},
           {R"({"a":null,"b":1})", R"({"b":1})"},
           {R"({"a":1,"b":2,"a":3})", R"({"a":3,"b":2})"},
           {R"({"a":1,"b":2,"a":null})", R"({"b":2})"},
           {R"("\u4e94\ud83d\ude00\/")", "\"五😀/\""},
           {R"("a\u0000b")", R"("a\u0000b")"},
           {"1.0", "1"},
           {"100000.0", "100000"},
           {"9223372036854775808", "9223372036854775808"},
           {"123456789012345678901234567890", "1.2345678901234568e+29"},
           {"-0", "0"},
           {nested(200), nested(200)},
       }) {
    EXPECT_EQ(toJson(parseJson(c.json)), c.result) << c.json;
  }
  // The written text can't tell the kinds apart, since 5.0 is written as 5.
  EXPECT_EQ(parseJson("9223372036854775808").kind(), Value::Kind::Real);
  EXPECT_EQ(parseJson("5.0").kind(), Value::Kind::Real);
}

// null is valid JSON but stands here too, as its value is absent. The rows with an explicit length
// get a zero byte into the text.
TEST(Json, givesNothingForAnythingElse) {
  for (const std::string& json : std::vector<std::string>{
           "",
           " ",
           "nul",
           "null",
           "nullx",
           "tru",
           "truefalse",
           "{",
           "}",
           "[",
           "]",
           "][",
           "[1",
           "[1,]",
           "[,1]",
           "[1 2]",
           "{\"a\"}",
           "{\"a\":}",
           "{\"a\":1,}",
           "{a:1}",
           "{\"a\" 1}",
           "{\"a\":1]",
           "[1}",
           "1 2",
           "1,2",
           "{}{}",
           "[1],[2]",
           "\"a",
           "\"a\nb\"",
           R"("\x")",
           R"("\u12")",
           "01",
           "+1",
           "1.",
           ".5",
           "1e",
           "--1",
           "0x10",
           "NaN",
           "1e999",
           "'a'",
           "\"\xff\"",
           "[1]]",
           "[[1]",
           "{\"a\":[1}",
           "// a\n1",
           nested(201),
           nested(100'000),
           std::string("1\0", 2),
           std::string("[1]\0[", 5),
       }) {
    EXPECT_TRUE(parseJson(json).isNone()) << json.substr(0, 50) << " gave " << parseJson(json).show();
  }
}

// Not-a-number and an object part ways in a map: the first keeps its key with null, the second
// loses it.
TEST(Json, leavesOutWhatHasNoText) {
  const Value object = Value::object(std::make_shared<int>(1));
  EXPECT_EQ(toJson(Value::map({{"a", object}, {"b", NAN}, {"c", 1}})), R"({"b":null,"c":1})");
  EXPECT_EQ(toJson(Value::list({object, INFINITY, {}, 1})), "[null,null,null,1]");
  EXPECT_EQ(toJson({}), "null");
}

// 100 keys are more than the 64 bits by which readMap knows new keys, so some share a bit and must
// be told apart by the search. In the second round key7 goes from 7 to 8.
TEST(Json, largeObjectsKeepTheLastOfDoubledKeys) {
  std::string json = "{";
  for (int round = 0; round < 2; ++round) {
    for (int i = 0; i < 100; ++i) json += "\"key" + std::to_string(i) + "\":" + std::to_string(i + round) + ",";
  }
  json.back() = '}';
  const Value map = parseJson(json);
  ASSERT_EQ(map.size(), 100);
  for (int i = 0; i < 100; ++i) EXPECT_EQ(map["key" + std::to_string(i)], i + 1);
}

}  // namespace
