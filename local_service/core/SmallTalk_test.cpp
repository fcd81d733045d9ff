/*
 * Checks the order of the texts by noting the turn at which each was last said, and the spread of
 * first texts over several draws.
 */
#include "local_service/core/SmallTalk.h"

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <utility>

namespace kx::service {
namespace {

TEST(SmallTalk, saysNothingAgainBeforeHalfOfTheRest) {
  for (int count = 1; count < 12; ++count) {
    Record texts = Value::list();
    for (int i = 0; i < count; ++i) texts.add(std::to_string(i));
    SmallTalk talk(texts, 3);
    std::map<std::string, int> said;
    for (int at = 0; at < 8 * count; ++at) {
      const auto [last, isFirst] = said.emplace(talk.next(), at);
      EXPECT_EQ(isFirst, at < count) << "everything is said in the first round";
      // Stores this turn and gets the one before. A new text gives 0 here, hence isFirst below.
      const int since = at - std::exchange(last->second, at);
      // With 4 texts, one may come again after 3 turns at the earliest.
      EXPECT_TRUE(isFirst || since > count / 2) << since << " of " << count;
    }
  }
  EXPECT_EQ(SmallTalk(Value::list()).next(), "");
}

TEST(SmallTalk, beginsDifferentlyWithDifferentPeople) {
  constexpr int People = 12;
  for (const Value& texts : {Value::list({"a", "b"}), Value::list({"a", "b", "c"})}) {
    std::map<std::string, int> begins;
    for (unsigned draw = 0; draw < People; ++draw) ++begins[SmallTalk(texts, draw).next()];
    EXPECT_EQ(int(begins.size()), texts.size());
    // Of 12 people, at most 8 may begin with the same text.
    for (const auto& [text, count] : begins) EXPECT_LE(count, People * 2 / 3) << text;
  }
}

}  // namespace
}  // namespace kx::service
