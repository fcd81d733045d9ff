/*
 * Runs lists of 1 to 11 texts through eight rounds each and measures how many turns lie between
 * two uses of a text.
 */
#include "local_service/feed/SmallTalk.h"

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
      const int since = at - std::exchange(last->second, at);
      // Of 5 texts each must stay away for more than 2 turns, of 1 for more than 0.
      EXPECT_TRUE(isFirst || since > count / 2) << since << " of " << count;
    }
  }
  EXPECT_EQ(SmallTalk(Value::list()).next(), "");
}

}  // namespace
}  // namespace kx::service
