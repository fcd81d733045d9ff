/*
 * Checks values and records from outside, by reading, writing and turning them into text. Tables
 * of cases cover conversions, equality and chained writes, while a large map is compared with a
 * plain vector after thousands of mixed steps. Other tests are about sharing and lifetime: who
 * sees a write, walks over containers that change, rings, very deep nesting, and objects whose end
 * writes to the map that held them.
 */
#include "platform/values/Value.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "platform/values/Json.h"

using kx::Record;
using kx::Value;
using Kind = Value::Kind;

namespace {

// Longer than 14 characters, so this text lies in a counted block and not in the value itself.
const std::string Long(40, 'x');

TEST(Value, readsTheSameThingAsNumberTextAndFlag) {
  struct Case {
    Value value;
    double num;  // with the default 7
    std::int64_t whole;
    std::string text;  // with the default "-"
    bool flag, isTrue;
    std::string show;
  };
  const std::int64_t Big = 9007199254740993;  // no double holds it
  // Big must come back exactly from the number and from the text, which a way through double would
  // turn into 9007199254740992. 1e20 does not fit into 64 bits, so whole() gives the default while
  // num() and text() still answer.
  for (const Case& c : std::vector<Case>{
           {{}, 7, 7, "-", false, false, "nil"},
           {true, 7, 7, "-", true, true, "true"},
           {false, 7, 7, "-", false, false, "false"},
           {0, 0, 0, "0", false, true, "0"},
           {Big, 9007199254740992., Big, "9007199254740993", true, true, "9007199254740993"},
           {std::to_string(Big), 9007199254740992., Big, "9007199254740993", true, true, "9007199254740993"},
           {12345678901234., 12345678901234., 12345678901234, "12345678901234", true, true, "12345678901234"},
           {1e20, 1e20, 7, "100000000000000000000", true, true, "100000000000000000000"},
           {-2.75, -2.75, -2, "-2.75", true, true, "-2.75"},
           {0.0001, 0.0001, 0, "0.0001", true, true, "0.0001"},
           {"", 7, 7, "", false, true, ""},
           {" 12.5\n", 12.5, 12, " 12.5\n", true, true, " 12.5\n"},
           {"+3", 3, 3, "+3", true, true, "+3"},
           {"+-3", 7, 7, "+-3", false, true, "+-3"},
           {"3 apples", 7, 7, "3 apples", false, true, "3 apples"},
           {"nan", 7, 7, "nan", false, true, "nan"},
           {"0", 0, 0, "0", false, true, "0"},
           {Long, 7, 7, Long, false, true, Long},
           {Value::list({1, "a", {}}), 7, 7, "-", false, true, "[1,\"a\",null]"},
       }) {
    SCOPED_TRACE(c.show);
    EXPECT_EQ(c.value.num(7), c.num);
    EXPECT_EQ(c.value.whole(7), c.whole);
    EXPECT_EQ(c.value.text("-"), c.text);
    EXPECT_EQ(c.value.flag(), c.flag);
    EXPECT_EQ(static_cast<bool>(c.value), c.isTrue);
    EXPECT_EQ(c.value.show(), c.show);
  }
  EXPECT_TRUE(Value().flag(true));
  // An empty text is not absent, so the default does not apply.
  EXPECT_FALSE(Value("").flag(true));
  EXPECT_EQ(Value(NAN).whole(7), 7);
}

TEST(Value, equalityNeverConverts) {
  // Two containers with the same entries: alike in content, but not the same one.
  const Value map = Value::map({{"a", 1}}), sameLook = Value::map({{"a", 1}});
  const auto thing = std::make_shared<int>(1);
  // This is 2 to the power of 63, one above the largest 64-bit whole number. As a double that
  // number rounds up to this one, so comparing the two as doubles would call them equal.
  const double Limit = 9223372036854775808.0;
  struct Case {
    Value a, b;
    bool equal;
  };
  for (const Case& c : std::vector<Case>{
           {1, 1.0, true},
           {1, "1", false},
           {1, true, false},
           {0, Value(), false},
           {Value(), Value(), true},
           {"", Value(), false},
           {9007199254740993, 9007199254740992.0, false},
           {std::numeric_limits<std::int64_t>::max(), Limit, false},
           {1.5, 1, false},
           {0.0, -0.0, true},
           {NAN, NAN, false},
           {Long, Long, true},
           {std::string(14, 'x'), std::string(15, 'x'), false},
           {map, map, true},
           {map, sameLook, false},
           {Value::object(thing), Value::object(thing), true},
           {Value::object(thing), Value::object(std::make_shared<int>(1)), false},
       }) {
    EXPECT_EQ(c.a == c.b, c.equal) << c.a.show() << " and " << c.b.show();
    EXPECT_EQ(c.b == c.a, c.equal) << c.b.show() << " and " << c.a.show();
  }
  EXPECT_TRUE(Value::sameContent(map, sameLook));
  EXPECT_TRUE(kx::sameId("17", 17));
  EXPECT_FALSE(kx::sameId("", ""));
  EXPECT_FALSE(kx::sameId({}, {}));
}

TEST(Value, chainsOfReadsNeverFail) {
  const Value reply = kx::parseJson(R"({"data":{"users":[{"name":"Ann"},{"name":"Bo"}],"7":"seven"}})");
  EXPECT_EQ(reply["data"]["users"][1]["name"].text(), "Bo");
  EXPECT_EQ(reply["data"][7].text(), "seven");
  // The ways to miss: past the end, below 0, an unknown key, a text key on a list, and a key or a
  // position on a text.
  for (const Value& missing : {reply["data"]["users"][2]["name"], reply["data"]["users"][-1], reply["x"]["y"][0],
                               reply["data"]["users"]["name"], reply["data"]["7"]["x"], reply["data"]["7"][0]}) {
    EXPECT_TRUE(missing.isNone());
    EXPECT_EQ(missing.size(), 0);
    for (const Value& item : missing.items()) ADD_FAILURE() << item.show();
    for (const auto& [key, value] : missing.entries()) ADD_FAILURE() << key;
  }
}

TEST(Value, copiesShareTheirContainer) {
  Record record = Value::map({{"name", "Ann"}});
  const Value users = Value::list({record});
  record.set("name", "Bo").set("age", 3);
  EXPECT_EQ(toJson(users), R"([{"name":"Bo","age":3}])");

  // The copy has its own list but the same inner record, so the later age 4 shows in it. The clone
  // has a record of its own and keeps 3.
  Record copy = users.copy(), clone = users.clone();
  copy.add(1);
  record.set("age", 4);
  EXPECT_EQ(toJson(users), R"([{"name":"Bo","age":4}])");
  EXPECT_EQ(toJson(copy), R"([{"name":"Bo","age":4},1])");
  EXPECT_EQ(toJson(clone), R"([{"name":"Bo","age":3}])");
}

TEST(Value, writesInPlaceAndKeepsOrder) {
  const auto changed = [](std::string_view json, auto change) {
    Record value = kx::parseJson(json);
    change(value);
    return value.show();
  };
  using V = Record&;
  struct Case {
    std::string got, expected;
  };
  // An absent value removes the key of a map, but is stored in a list, where it shows as null.
  // Position 1 << 40 is beyond the longest gap and is ignored. In the last case clear() runs
  // before v.size() is read, so 0 is added.
  for (const Case& c : std::vector<Case>{
           {changed(R"({"a":1,"b":2})", [](V v) { v.set("a", 3).set("c", 4); }), R"({"a":3,"b":2,"c":4})"},
           {changed(R"({"a":1,"b":2})", [](V v) { v.set("a", {}).remove("x"); }), R"({"b":2})"},
           {changed(R"({"a":1,"b":2})", [](V v) { v.set(7, 1).add(5).insert(0, 5).removeAt(0); }),
            R"({"a":1,"b":2,"7":1})"},
           {changed(R"({"a":1,"b":2})",
                    [](V v) {
                      // The second merge reads the same map that it writes, and must leave it
                      // unchanged.
                      v.merge(Value::map({{"b", 3}, {"c", 4}})).merge(v);
                    }),
            R"({"a":1,"b":3,"c":4})"},
           {changed("null", [](V v) { v.set("a", 1); }), R"({"a":1})"},
           {changed("null", [](V v) { v.set(2, 1); }), "[null,null,1]"},
           {changed("null", [](V v) { v.add(1); }), "[1]"},
           {changed("null", [](V v) { v.merge(Value::map()); }), "{}"},
           {changed("null", [](V v) { v.clear().remove("a").set("a", {}); }), "nil"},
           {changed("\"text\"",
                    [](V v) {
                      v.set("a", 1).set(0, 1).add(1).merge(Value::map({{"a", 1}}));
                    }),
            "text"},
           {changed("[1,2,3]", [](V v) { v.set(0, {}).set("a", 1).set(-1, 1).set(std::int64_t{1} << 40, 1); }),
            "[null,2,3]"},
           {changed("[1,2,3]", [](V v) { v.insert(1, 9).insert(-5, 0).insert(99, 4); }), "[0,1,9,2,3,4]"},
           {changed("[1,2,3]", [](V v) { v.removeAt(0).removeAt(5).removeAt(-1); }), "[2,3]"},
           {changed("[1,2,3]", [](V v) { v.clear().add(v.size()); }), "[0]"},
       }) {
    EXPECT_EQ(c.got, c.expected);
  }
}

// Only who makes a container, copies one or holds what it lies in may write it.
static_assert(!std::is_constructible_v<Record, Value> && !std::is_assignable_v<Record&, Value>);

TEST(Value, whoMayWriteARecordMayWriteWhatLiesInIt) {
  Record room = kx::parseJson(R"({"name":"Ann","guests":[{"n":1},{"n":2},3]})");
  const Value seen = room;
  // The third guest is the number 3, on which set() does nothing, so the loop needs no check.
  for (Record guest : room.part("guests").parts()) guest.set("n", guest["n"].whole() + 1);
  room.part("guests").part(1).set("isHost", true);
  room.part("host").set("n", 7);  // there is none
  room.part("info", Value::map()).set("n", 8);
  room.part("name").set("n", 9);
  EXPECT_EQ(seen.show(), R"({"name":"Ann","guests":[{"n":2},{"n":3,"isHost":true},3],"info":{"n":8}})");
}

// Large maps find their keys through an index, which has to follow every change.
TEST(Value, largeMapsKeepTheirKeysThroughManyChanges) {
  Record map;
  std::vector<std::pair<std::string, int>> expected;
  std::uint32_t random = 1;
  for (int step = 0; step < 20'000; ++step) {
    random = random * 1664525 + 1013904223;
    const int number = static_cast<int>(random >> 16) % 300;
    // Of the 300 possible keys, two thirds have at most 7 characters and fit into a value; the
    // others are longer than 14, so they need a block and carry a hash.
    const std::string key = (number % 3 ? "user" : "a key that is not short ") + std::to_string(number);
    const auto at =
        std::find_if(expected.begin(), expected.end(), [&](const auto& entry) { return entry.first == key; });
    ASSERT_EQ(map.has(key), at != expected.end()) << key;
    if (at == expected.end()) {
      map.set(key, step);
      expected.emplace_back(key, step);
    } else if (random >> 8 & 1) {
      map.remove(key);
      // Later entries move up, and a key that is added again goes to the end, just as the map must
      // do it.
      expected.erase(at);
    } else {
      map.set(key, step);
      at->second = step;
    }
  }
  ASSERT_EQ(map.size(), static_cast<int>(expected.size()));
  std::size_t at = 0;
  for (const auto& [key, value] : map.copy().entries()) {
    EXPECT_EQ(key, expected[at].first);
    EXPECT_EQ(value, expected[at].second);
    EXPECT_EQ(map[key], value);
    ++at;
  }
}

TEST(Value, walksWhatWasThereWhileTheContainerChanges) {
  Record map = Value::map({{"a", 1}, {"b", 2}, {"a key that is not short", 3}});
  std::string walked;
  for (const auto& [key, value] : map.entries()) {
    // Key and value lie in the storage being walked, which the walk keeps alive, so both can still
    // be read after the removal.
    map.remove(key).set("new " + std::string(key), value);
    walked.append(key).append("=").append(value.text()).append(" ");
  }
  EXPECT_EQ(walked, "a=1 b=2 a key that is not short=3 ");
  EXPECT_EQ(toJson(map), R"({"new a":1,"new b":2,"new a key that is not short":3})");

  Record holder = Value::list({Value::list({Long, 2})});
  int count = 0;
  // The value from holder[0] may be gone before the first pass, and clear() drops the list itself,
  // so the walk alone must keep the items. 40 characters and the single one of 2 make 41.
  for (const Value& item : holder[0].items()) {
    holder.clear();
    count += item.text().size();
  }
  EXPECT_EQ(count, 41);
}

TEST(Value, clonesAndComparesSharedAndCircularParts) {
  Value shared = Value::map({{"n", 1}});
  Record ring = Value::map({{"one", shared}, {"two", shared}, {"list", Value::list({1, 2})}});
  ring.set("self", ring);
  Record clone = ring.clone();
  EXPECT_TRUE(clone["self"] == clone);
  EXPECT_TRUE(clone["one"] == clone["two"]);
  EXPECT_FALSE(clone["one"] == shared);
  EXPECT_TRUE(Value::sameContent(ring, clone));
  clone.part("one").set("n", 2);
  EXPECT_FALSE(Value::sameContent(ring, clone));
  // The entry that leads back to the ring is left out, and n is still 1, as the write went to the
  // clone's own part.
  EXPECT_EQ(toJson(ring), R"({"one":{"n":1},"two":{"n":1},"list":[1,2]})");
  // Opens both rings, so that their owner counts can fall to 0 when the test ends.
  ring.remove("self");
  clone.remove("self");
}

TEST(Value, deepNestingEndsWithoutDeepRecursion) {
  Value deep = Value::list({1});
  // Lists and maps take turns, so both kinds are passed at depth. One nested call for each level
  // could use up the stack, also when the values are freed at the end of the test.
  for (int i = 0; i < 300'000; ++i) deep = i % 2 ? Value::list({deep}) : Value::map({{"inner", deep}});
  const Value clone = deep.clone();
  EXPECT_TRUE(Value::sameContent(deep, clone));
  // Two brackets a level would already make 600,000 characters, so the text has to stop at some
  // depth.
  EXPECT_LT(toJson(deep).size(), 2000u);
}

TEST(Value, objectsEndWithTheirLastCopyAndMayWriteToTheirMap) {
  struct Owner {
    Record& map;
    // Runs while the map is letting go of this object, so the map must by then be fit to be read
    // and written again.
    ~Owner() { map.set("ended", 1 + map["ended"].whole()); }
  };
  Record map;
  map.set("a", Value::object(std::make_shared<Owner>(map)));
  map.set("b", Value::object(std::make_shared<Owner>(map)));
  EXPECT_TRUE(map["a"].as<Owner>());
  EXPECT_FALSE(map["a"].as<int>());
  EXPECT_EQ(toJson(map), "{}");
  EXPECT_TRUE(Value::object(std::shared_ptr<Owner>()).isNone());
  // remove() ends the first owner, which sets ended to 1; replacing b ends the second, which makes
  // it 2. The replaced b keeps its place before ended.
  map.remove("a").set("b", 2);
  EXPECT_EQ(toJson(map), R"({"b":2,"ended":2})");
}

}  // namespace
