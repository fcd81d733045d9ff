/*
 * Checks that what other people do to a post reaches the bell, the notices, the post's own page
 * and the feed, and that these agree. The fixture opens a feed on a phone whose service has a
 * crowd; the tests then let minutes pass so that others can like, comment and vote. Where the
 * outcome can't be known beforehand, a test asks the service directly and compares the screen with
 * its answer.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <vector>

#include "app/openings.h"
#include "local_service/attach.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/simulated/TestHost.h"

namespace kx {
namespace {

// An evening in the feed, among the people of the small service.
class Echoes : public testing::Test {
 protected:
  Echoes() {
    addAllPages(phone);
    service::attachHall(*service, phone.host);
    phone.open("NimbusFeedPage.vela");
    phone.advance(2);
  }
  // Taps, then lets the given time pass, so that the next step meets the result.
  void tap(std::string_view text, double wait = 1) {
    phone.tap(text);
    phone.advance(wait);
  }
  // Has to stand before service, whose initializer already uses it: members are built in the order
  // of their declaration.
  TestHost phone;
  // Both members are ready before the constructor's body runs, which attaches the hall and opens
  // the first page.
  const std::shared_ptr<service::GameService> service = service::serve(phone, {.crowd = true});
};

TEST_F(Echoes, ringTheBellAndLeadToWhatWasSaid) {
  // The bell need not begin at zero, so the test looks at the growth.
  const int before = phone.host.nimbus.unread();
  phone.open("NimbusPublishWave.vela");
  phone.advance(1);
  phone.type("窗外的云");
  tap("发送", 90);
  EXPECT_GE(phone.host.nimbus.unread(), before + 2) << "somebody likes it, and somebody has something to say";
  EXPECT_TRUE(phone.shows(std::to_string(phone.host.nimbus.unread()))) << "on the bell";

  phone.open("goto_nimbus_session_list");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("评论了你的电波"));
  phone.advance(120);
  EXPECT_TRUE(phone.shows("喜欢了你的电波")) << "the open list hears of the next one";

  tap("小云穹互动");
  // What the crowd will say is not fixed, so the words to look for come from the first row that
  // the service lists.
  const Value row = service->answer("v4/nimbus/notify/lists", Value::map({{"index", 1}, {"count", 1}}));
  const std::string comment = row["data"]["lists"][0]["comment"]["content"].text();
  ASSERT_FALSE(comment.empty());
  // Twelve bytes are four Chinese characters of three UTF-8 bytes each. A comment that begins with
  // other characters could be cut in the middle of one.
  tap(comment.substr(0, 12), 2);  // the row has room for its beginning
  EXPECT_TRUE(phone.shows("窗外的云"));
  EXPECT_TRUE(phone.shows(comment)) << "the post opens with it";
}

// Others vote while one reads the feed.
TEST_F(Echoes, countAlikeOnAPostsOwnPageAndInTheFeed) {
  // Gives the first text on the screen that ends like a vote's count, or an empty one. The new
  // post has to be the first vote in sight for this to be its count.
  const auto counted = [this] {
    for (const std::string& text : phone.texts()) {
      if (text.ends_with("人参与")) return text;
    }
    return std::string();
  };
  const Value vote = Value::map({{"title", "周末去哪"}, {"vote", R"([{"text":"看海"},{"text":"睡觉"}])"}});
  const Value post = service->answer("v4/nimbus/feed/send", vote)["data"];
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  tap("最新", 3);
  const std::string first = counted();
  phone.advance(300);
  phone.open("FeedDetailView.vela", Value::map({{"feedid", post["feedid"]}}));
  phone.advance(2);
  const std::string own = counted();
  // Had nobody voted in the meantime, the feed's old count would pass for the right one below.
  EXPECT_NE(own, first);
  phone.back();
  phone.advance(1);
  EXPECT_EQ(counted(), own);
}

// His page has gone before he could read of it.
TEST_F(Echoes, countAVoteWhoseAnswerWasLost) {
  const Value vote = Value::map({{"title", "周末去哪"}, {"vote", R"([{"text":"看海"},{"text":"睡觉"}])"}});
  const Value post = service->answer("v4/nimbus/feed/send", vote)["data"];
  phone.open("NimbusFeedMsgPage.vela");
  phone.advance(2);
  tap("最新", 3);
  phone.open("FeedDetailView.vela", Value::map({{"feedid", post["feedid"]}}));
  phone.advance(2);
  // The service counts the vote, but the page gets an empty answer in place of the result.
  phone.http.on("v4/nimbus/feed/vote", [this](const SimulatedHttp::Request& request) {
    service->answer(request.path, request.params);
    return Value("");
  });
  // The answer takes 1 second and the page is left after 0.5, so it arrives when nobody on that
  // page can take it. The feed has to show the choice all the same.
  phone.http.delay = 1;
  tap("看海", 0.5);
  phone.back();
  phone.advance(5);
  EXPECT_TRUE(phone.shows("已选择「看海」"));
}

// Whoever hears from the bell that somebody liked his post sees it in the feed, too.
TEST_F(Echoes, areCountedInTheFeedAsTheBellTells) {
  phone.open("NimbusPublishWave.vela");
  phone.advance(1);
  phone.type("窗外的云");
  tap("发送", 2);
  const Value id = Value::map({{"feedid", "written1"}});
  phone.open("FeedDetailView.vela", id);
  // Time for likes and comments to come in while the post's own page covers the feed.
  phone.advance(200);
  EXPECT_FALSE(phone.shows("全部评论 (")) << "the post's own page counts the comments that it lists";
  phone.back();
  phone.advance(1);
  const Value post = service->answer("v4/nimbus/feed/profile", id)["data"];
  // With nothing liked or said, a feed that was never brought up to date would show the right
  // numbers, too.
  ASSERT_GT(post["likeNum"].num(), 0);
  ASSERT_GT(post["commentNum"].num(), 0);
  const std::vector<std::string> shown = phone.texts();
  const auto words = std::ranges::find(shown, "窗外的云");
  // Keeps the two reads below within the list. It also fails when the words aren't found, as the
  // distance is 0 then.
  ASSERT_GT(shown.end() - words, 2);
  // The feed's texts come in the order of the screen: the post's words, then its likes, then its
  // comments.
  EXPECT_EQ(words[1], post["likeNum"].text());
  EXPECT_EQ(words[2], post["commentNum"].text());
}

TEST_F(Echoes, rememberWhatWasShared) {
  const auto shares = [this] {
    return service->answer("v4/nimbus/feed/profile", Value::map({{"feedid", "1001"}}))["data"]["shareNum"].whole();
  };
  const std::int64_t before = shares();
  phone.open("FeedDetailView.vela", Value::map({{"feedid", "1001"}}));
  phone.advance(2);
  phone.tapPicture("nimbus_share");
  phone.advance(1);
  // Both sides have to count the share once: the service here, the open page in the next line.
  EXPECT_EQ(shares(), before + 1);
  EXPECT_TRUE(phone.shows(std::to_string(before + 1)));
}

TEST_F(Echoes, moreThanOneVoteAnEvening) {
  // A button that isn't there yet, or whose lower edge lies at 600 or below, counts as out of
  // reach.
  const auto isInReach = [this] {
    const HostView* const door = phone.find("发起投票");
    return door && door->frameInWindow().bottom() < 600;
  };
  // Nine short drags at most. If they don't suffice, the tap below fails the test.
  for (int i = 0; i < 9 && !isInReach(); ++i) phone.drag({187, 500}, {187, 350}, 1);
  phone.advance(1);  // a tap on a list that still moves only stops it
  tap("发起投票");
  EXPECT_TRUE(phone.shows("创建投票"));
}

}  // namespace
}  // namespace kx
