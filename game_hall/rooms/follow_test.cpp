/*
 * Tests the page of followed people and rooms: which entries it shows, what a tap opens, which
 * answer wins and what it says when it is empty. The tests set the server's answer for Path, open
 * the page and read what the simulated phone shows.
 */
#include "game_hall/core/HallFixture.h"

namespace kx::hall {
namespace {

using FollowedPage = HallFixture;

constexpr std::string_view Path = "v3/wolf/center/myFocus";

TEST_F(FollowedPage, showsEachOnceAndOpensIt) {
  answer(
      Path,
      R"({"list":[{"type":1,"kanuid":"5","name":"小满","goto":"[a|b|c]"},{"type":2,"roomid":5,"name":"重复"},{"type":2,"roomid":"6","name":"星夜"},
                           {"type":3,"roomid":"9","name":"别的"}]})");
  open("attention_things");
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"小满", "星夜"}));
  // The room with the number 5 gives way to the person with the text "5", as ids are compared as
  // text. Type 3 is neither person nor room.
  EXPECT_FALSE(phone.shows("重复") || phone.shows("别的"));
  EXPECT_TRUE(phone.shows("没有更多了"));
  phone.tap("小满");
  EXPECT_EQ(phone.opened.back(), "[a|b|c]");
  phone.tap("星夜");
  EXPECT_EQ(phone.opened.size(), 1u) << "it leads nowhere";
}

TEST_F(FollowedPage, keepsRecommendedPeopleUntilTheUserAsksForOthers) {
  answer(Path, R"({"list":[{"type":1,"kanuid":"5","name":"小满"}]})");
  open("attention_things", parseJson(R"({"focus":[{"type":1,"kanuid":"8","name":"推荐的人","recommend":1}]})"));
  EXPECT_TRUE(phone.shows("推荐的人"));
  phone.drag({180, 200}, {180, 600}, 0.5);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("小满"));
}

TEST_F(FollowedPage, keepsWhatTheUserHasAskedForLast) {
  answer(Path, R"({"list":[{"type":1,"kanuid":"5","name":"小满"}]})");
  // The first question takes 3 seconds and the pull's only 0.2, so the later one is answered
  // first.
  phone.http.delay = 3;
  open("attention_things", parseJson(R"({"focus":[{"type":1,"kanuid":"8","name":"推荐的人","recommend":1}]})"));
  phone.http.delay = 0.2;
  phone.drag({180, 200}, {180, 600}, 0.5);
  phone.advance(1);
  ASSERT_TRUE(phone.shows("小满"));
  // With the drag, 0.5 + 1 + 3 seconds have passed since the page opened, so the slow answer is
  // due as well.
  phone.advance(3);
  EXPECT_TRUE(phone.shows("小满")) << "an earlier answer comes late";
}

TEST_F(FollowedPage, saysWhyItIsEmpty) {
  phone.http.fail(Path);
  open("attention_things");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("加载失败, 下拉重试"));
  EXPECT_FALSE(phone.shows("重新加载"));
  answer(Path, R"({"list":[]})");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("当前没有关注的人和房间")) << "it fills by itself";
  // An empty list has words of its own and not those for the end of a list.
  EXPECT_FALSE(phone.shows("没有更多了"));
  phone.http.fail(Path);
  phone.drag({180, 200}, {180, 600}, 0.5);
  phone.advance(1);
  EXPECT_TRUE(phone.shows("加载失败, 下拉重试"));
}

}  // namespace
}  // namespace kx::hall
