#include "local_service/feed/Replies.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx::service {
namespace {

TEST(Replies, fallBackToWhatAlwaysFits) {
  Replies replies(parseJson(R"({"told": ["I see"], "asked": ["who knows"], "thanks": ["welcome"]})"));
  EXPECT_EQ(replies.to("thanks"), "welcome");
  EXPECT_EQ(replies.to("age"), "who knows");
  EXPECT_EQ(replies.to("bye"), "I see");
  EXPECT_EQ(Replies(Value::map()).to("told"), "");
}

}  // namespace
}  // namespace kx::service
