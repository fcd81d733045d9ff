#include "local_service/feed/Replies.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx::service {
namespace {

TEST(Replies, fallBackToWhatAlwaysFits) {
  Replies replies(parseJson(R"({"told": ["I see"], "asked": ["who knows"], "thanks": ["welcome"]})"));
  EXPECT_EQ(replies.to("thanks"), "welcome");
  EXPECT_EQ(replies.to("who"), "who knows");
  EXPECT_EQ(replies.to("yours"), "who knows");
  EXPECT_EQ(replies.to("bye"), "I see");
  EXPECT_EQ(Replies(Value::map()).to("told"), "");
}

TEST(Replies, areNotRepeatedFromAnotherList) {
  for (unsigned draw = 0; draw < 8; ++draw) {
    Replies replies(parseJson(R"({"sad": ["a hug"], "hug": ["a hug", "here you are"]})"), draw);
    EXPECT_EQ(replies.to("sad"), "a hug");
    EXPECT_EQ(replies.to("hug"), "here you are");
  }
}

}  // namespace
}  // namespace kx::service
