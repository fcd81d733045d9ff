/*
 * Checks the three ways to an answer: the lists with their fallbacks, what a person's record
 * shows, and the memory that the lists share. The data is kept so small that mostly one answer is
 * possible.
 */
#include "local_service/feed/Replies.h"

#include <gtest/gtest.h>

#include "platform/values/Json.h"

namespace kx::service {
namespace {

TEST(Replies, fallBackToWhatAlwaysFits) {
  Replies replies(parseJson(R"({"told": ["I see"], "asked": ["who knows"], "thanks": ["welcome"]})"));
  EXPECT_EQ(replies.to("thanks"), "welcome");
  EXPECT_EQ(replies.to("who"), "who knows");
  // "yours" has no list here and counts as a question, while "bye" doesn't and gets what is
  // "told".
  EXPECT_EQ(replies.to("yours"), "who knows");
  EXPECT_EQ(replies.to("bye"), "I see");
  EXPECT_EQ(Replies(Value::map()).to("told"), "");
}

TEST(Replies, tellOfHimselfWhatHisCardShows) {
  Replies replies(parseJson(R"({"yours": ["guess"], "who": ["I'm %"]})"));
  const Value ada =
      parseJson(R"({"name": "Ada", "age": 24, "sex": "F", "tags": "爱笑,声控", "profile": {"city": "杭州"}})");
  const Value bob = parseJson(R"({"name": "Bob", "desc": "白天画海。"})");
  const struct {
    Value who;
    std::string_view asked, answer;
  } cases[] = {
      {ada, "who", "I'm Ada，24岁，在杭州，爱笑、声控"},
      {ada, "city", "我在杭州"},
      {ada, "age", "24岁"},
      {ada, "sex", "女生"},
      {ada, "sign", "guess"},
      {bob, "who", "I'm Bob。白天画海。"},
      {ada, "likes", "爱笑、声控，这就是我"},
      {bob, "likes", "主页上写着呢：白天画海。"},
      {bob, "age", "guess"},
      {ada.copy().set("maskState", 1), "who", "I'm Ada"},
      {ada.copy().set("maskState", 1), "city", "guess"},
  };
  // The mask hides even a city that the record has, so the answer comes from "yours".
  for (const auto& each : cases) EXPECT_EQ(replies.to(each.asked, each.who), each.answer) << each.asked;
}

TEST(Replies, areNotRepeatedFromAnotherList) {
  // Whichever text of "hug" a draw puts first, the one already given for "sad" has to be passed
  // over.
  for (unsigned draw = 0; draw < 8; ++draw) {
    Replies replies(parseJson(R"({"sad": ["a hug"], "hug": ["a hug", "here you are"]})"), draw);
    EXPECT_EQ(replies.to("sad"), "a hug");
    EXPECT_EQ(replies.to("hug"), "here you are");
  }
}

}  // namespace
}  // namespace kx::service
