/*
 * Tests the cards inside a FeedList on an imitated phone: time passes as far as a test moves it,
 * the service's answers are set or held back by path, and toasts, opened pages and events can be
 * read afterwards. show fills a list and returns the record that Posts keeps for the first post,
 * so a test can compare the screen with what is stored. News from other pages is posted with hear.
 * Several numbers rest on the rhythm of a long press, which counts a meteor at 0.6, 0.9 and 1.2 s.
 */
#include "nimbus/cards/FeedCellBottomView.h"
#include "nimbus/cards/makeRow.h"
#include "nimbus/core/FeedActionHandler.h"
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/core/Posts.h"
#include "nimbus/core/SharedPlayer.h"
#include "nimbus/pages.h"
#include "nimbus/pages/feed/FeedList.h"
#include "platform/services/HostConfig.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;

constexpr std::string_view Like = "v4/nimbus/feed/like", Reward = "v4/nimbus/star/reward", Vote = "v4/nimbus/feed/vote",
                           CommentLike = "v4/nimbus/comment/like";

class CardsTest : public NimbusFixture {
 protected:
  // The reader is registered from the start; a test that needs a stranger says so.
  CardsTest() { nimbus.user().isRegistered = true; }

  // A list with this post alone; what its card leaves open is kept in `left`.
  Value show(int theme, std::string_view more, std::string_view from = SourceFrom::feed) {
    return show({post("1", theme, more)}, from);
  }
  // Puts the rows into a new list, which takes the place of the one before, and lets a tenth of a
  // second pass so that the cards are there. The returned value follows the post: likes and
  // meteors counted later can be read from it. At least one row is needed.
  Value show(std::initializer_list<Value> rows, std::string_view from = SourceFrom::feed) {
    const auto act = [this](std::string_view action, const Value& acted, const Value& info) {
      if (!nimbus.actions().handleFeedAction(action, acted, info, !nimbus.user().isRegistered))
        left.emplace_back(action);
    };
    list = std::make_unique<FeedList>(nimbus,
                                      FeedList::Actions{.refresh = [](FeedList&) {}, .loadMore = [] {}, .act = act},
                                      FeedList::Options{.from = from});
    phone.window().insert(Ref<HostView>(list->contentView()));
    const Value all = Value::list(rows);
    list->fillData(all, true, true);
    phone.advance(0.1);
    return nimbus.posts().take(all[0]["source"], from);
  }
  // The picture changes once the star is lit, so both are tried. One of them must be on the
  // screen.
  HostView& star() {
    const auto dark = phone.findPicture("nimbus_meteor");
    return dark ? *dark : *phone.findPicture("nimbus_meteor_on");
  }
  // Waits a second before the press, which tests with a timer must add: 2.3 s after the call is
  // 1.3 s into the press.
  void hold(double seconds) {
    phone.advance(1);
    phone.press(star().frameInWindow().center(), seconds);
    phone.advance(0.5);
  }
  // Speaks for another page: the event reaches the cards through the host, and half a second lets
  // them show it.
  void hear(std::string_view name, std::string_view payload) {
    phone.host.events.post(name, eventMessage(parseJson(payload)));
    phone.advance(0.5);
  }

  // The order matters: the context is built from the settings, and the list, which refers to the
  // context, is destroyed before it.
  NimbusSettings settings{.views = inPageViews()};
  NimbusContext nimbus{phone.openEmpty(), settings};
  std::unique_ptr<FeedList> list;
  std::vector<std::string> left;
};

// A theme counts as a number alone: the text "5" and a missing theme get the empty cell, as do 9
// and 13.
TEST(Themes, leadToTheirCards) {
  for (const auto& [theme, type] : {std::pair<Value, CellType>{0, CellType::TextCell},
                                    {5, CellType::CommentCell},
                                    {12, CellType::VoteCell},
                                    {9, CellType::EmptyCell},
                                    {13, CellType::EmptyCell},
                                    {"5", CellType::EmptyCell},
                                    {{}, CellType::EmptyCell}}) {
    EXPECT_EQ(getTypeByTheme(theme), type) << theme.show();
  }
}

// ---- The bar

TEST_F(CardsTest, countsALikeWhenTheServiceHasAgreed) {
  const Value shown = show(0, R"({"likeNum": 1, "recType": "near"})");
  // The answer is held back to look at the card in between: the picture stays that of a post not
  // liked until the service agrees.
  phone.http.hold(Like);
  phone.tap("1");
  EXPECT_TRUE(phone.findPicture("nimbus_like"));
  const Value& sent = phone.http.last(Like).params;
  EXPECT_EQ(sent["toggle"].text() + sent["feedid"].text() + sent["source_type"].text() + sent["recType"].text(),
            "11othernear");
  phone.http.answer(Like, ok({}));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("2"));
  EXPECT_EQ(shown["likeNum"].num() + shown["isLike"].num(), 3);

  phone.http.on(Like, ok({}));
  phone.tapPicture("nimbus_liked");
  phone.advance(1);
  EXPECT_EQ(phone.http.last(Like).params["toggle"].text(), "0");
  EXPECT_TRUE(phone.shows("1"));
}

// The row that asked has shown other posts since.
TEST_F(CardsTest, countsALikeOfAPostThatIsOutOfSight) {
  Record rows = Value::list();
  for (int i = 1; i <= 30; ++i) rows.add(post(std::to_string(i), 0, R"({"likeNum": 5})"));
  show({post("0")});
  list->fillData(rows, true, true);
  std::vector<Value> posts;
  for (const Value& row : rows.items()) posts.push_back(nimbus.posts().take(row["source"], SourceFrom::feed));
  phone.advance(0.1);
  phone.http.hold(Like);
  phone.tapPicture("nimbus_like");
  const std::string id = phone.http.last(Like).params["feedid"].text();
  // Four drags of 500 points carry the liked post out of view before its answer comes.
  for (int i = 0; i < 4; ++i) phone.drag({187, 600}, {187, 100}, 0.2);
  phone.advance(1);
  phone.http.answer(Like, ok({}));
  phone.advance(1);
  for (const Value& post : posts) {
    const bool isLiked = post["feedid"].text() == id;
    EXPECT_EQ(post["likeNum"].num(), isLiked ? 6 : 5) << post["feedid"].text();
  }
}

TEST_F(CardsTest, losesAPostThatIsGone) {
  constexpr std::string_view Thanks = "v4/nimbus/feed/answerThanks";
  // A refusal with 501 takes the card out of its list, while the one with 500 further down leaves
  // it there.
  for (const std::string_view path : {Like, Reward, Thanks}) phone.http.on(path, refusal(501, "电波已删除"));
  const std::function<void()> taps[] = {[this] { phone.tap("点赞"); }, [this] { phone.tap(star()); },
                                        [this] { phone.tap("感谢"); }};
  for (const auto& tap : taps) {
    phone.toasts.clear();
    // Theme 4 with helpUserView and refFeedId brings out the thanks button that the third tap
    // needs.
    show(4, R"({"content": "post 1", "helpUserView": true, "refFeedId": "3"})");
    ASSERT_TRUE(phone.shows("post 1"));
    tap();
    phone.advance(1);
    // The difference of the two pointers is the index of the tap that failed.
    EXPECT_FALSE(phone.shows("post 1")) << &tap - taps;
    EXPECT_THAT(phone.toasts, ElementsAre("电波已删除"));
  }
}

TEST_F(CardsTest, followsWhatOtherPagesReport) {
  // Each case shows a post, reports news and names a text that must stand on the card by itself.
  // Where the news must change nothing, that is the old text. Counts from a later look replace
  // older ones, but a missing field leaves its number alone, and a post with 3 likes, the reader's
  // own among them, is not set back to an older 2. The id may be spelled feedId or feedid.
  const struct {
    const char* name;
    std::string_view post, news, shown;
  } cases[] = {
      {"a comment", R"({"commentNum": 3})", R"({"types": "comment", "feedId": "1", "count": 1})", "4"},
      {"comments in all", R"({"commentNum": 3})", R"({"types": "comment", "feedid": "1", "total": 12345})", "1.2W"},
      {"not beside a picked comment", R"({"commentNum": 3, "commentItem": {"content": "c"}})",
       R"({"types": "comment", "feedId": "1", "count": 1})", "3"},
      {"a share", R"({"share": true})", R"({"types": "share", "feedId": "1"})", "1"},
      {"a dislike", R"({"userRole": 1, "likeNum": 5})", R"({"types": "dislike", "feedId": "1"})", "1"},
      {"time since", R"({"createTimeFormat": "now"})",
       R"({"types": "counts", "post": {"feedid": "1", "createTimeFormat": "long ago"}})", "long ago"},
      {"time since, beside a picked comment",
       R"({"theme": 0, "createTimeFormat": "now", "commentItem": {"content": "c"}})",
       R"({"types": "counts", "post": {"feedid": "1", "createTimeFormat": "long ago"}})", "long ago"},
      {"time of a comment", R"({"theme": 5, "createTimeFormat": "now", "commentItem": {"content": "c"}})",
       R"({"types": "counts", "post": {"feedid": "1", "createTimeFormat": "long ago"}})", "now"},
      {"likes since", R"({"likeNum": 3})", R"({"types": "counts", "post": {"feedid": "1", "likeNum": 5}})", "5"},
      {"older likes", R"({"likeNum": 3, "isLike": 1})", R"({"types": "counts", "post": {"feedid": "1", "likeNum": 2}})",
       "3"},
      {"likes that a page doesn't know", R"({"likeNum": 3})",
       R"({"types": "counts", "post": {"feedid": "1", "commentNum": 5}})", "3"},
      {"meteors since", R"({"lightNum": 3})", R"({"types": "counts", "post": {"feedid": "1", "lightNum": 5}})", "5"},
      {"comments since", R"({"commentNum": 3})", R"({"types": "counts", "post": {"feedid": "1", "commentNum": 5}})",
       "5"},
      {"comments since, beside a picked one", R"({"commentNum": 3, "commentItem": {"content": "c"}})",
       R"({"types": "counts", "post": {"feedid": "1", "commentNum": 5}})", "3"},
      {"shares since", R"({"share": true, "shareNum": 3})",
       R"({"types": "counts", "post": {"feedid": "1", "shareNum": 5}})", "5"},
      {"another post", R"({"commentNum": 3})", R"({"types": "comment", "feedId": "2", "count": 1})", "3"},
  };
  for (const auto& each : cases) {
    show(0, each.post);
    hear(Noti::FeedStatus, each.news);
    // Contains compares whole texts, so a 3 is not found within 30.
    EXPECT_THAT(phone.texts(), testing::Contains(each.shown)) << each.name;
  }
}

TEST_F(CardsTest, saysWhyAPostIsRecommendedAlsoAfterNews) {
  // The reason stands where other cards show the time; Theme8Cell overrides subtitle, and news of
  // the time must not put the time in its place.
  show(8, R"({"createTimeFormat": "now", "outerItem": {"recommendFormat": "on air"}})");
  hear(Noti::FeedStatus, R"({"types": "counts", "post": {"feedid": "1", "createTimeFormat": "long ago"}})");
  EXPECT_TRUE(phone.shows("on air"));
}

TEST_F(CardsTest, shakesThePhoneForTheReadersOwnLikes) {
  show(0, R"({"likeNum": 3})");
  // Two likes from elsewhere change the number without a shake; the reader's tap then brings one.
  hear(Noti::FeedStatus, R"({"types": "counts", "post": {"feedid": "1", "likeNum": 5}})");
  EXPECT_EQ(phone.count("nimbus.vibrate"), 0);
  phone.tap("5");
  phone.advance(0.5);
  EXPECT_EQ(phone.count("nimbus.vibrate"), 1);
}

TEST_F(CardsTest, countsAnswersAsTheServiceDoes) {
  show(3, R"({"answerNum": 3})");
  // The news reaches one card in turn. Without a number it keeps 3 instead of adding one, news of
  // post 2 is not this card's, and 5 replaces 3.
  for (const auto& [news, shown] : {std::pair{R"({"refFeedId": "1"})", "3人回复"},
                                    {R"({"refFeedId": "2", "answerNum": 9})", "3人回复"},
                                    {R"({"refFeedId": "1", "answerNum": 5})", "5人回复"}}) {
    hear(Noti::Answered, news);
    EXPECT_TRUE(phone.find(shown)) << news;
  }
}

// ---- Meteors

TEST_F(CardsTest, sendsAsManyMeteorsAsWereCounted) {
  phone.http.on(Reward, [](const auto& request) {
    return ok(Value::map({{"status", 1}, {"starCount", request.params["star_count"]}, {"remainStarCount", 40}}));
  });
  const Value shown = show(0, R"({"lightNum": 10})");
  phone.tap(star());
  // The second tap comes too soon after the first, and is answered with a notice instead of a
  // request.
  phone.tap(star());
  EXPECT_EQ(phone.http.count(Reward), 1);
  EXPECT_THAT(phone.toasts, ElementsAre("操作过于频繁"));
  phone.advance(3);
  hold(1.3);
  EXPECT_EQ(phone.http.last(Reward).params["star_count"].num(), 3) << "at 0.6, 0.9 and 1.2 s";
  // 10, one from the tap and three from the press.
  EXPECT_EQ(shown["lightNum"].num(), 14);
  EXPECT_TRUE(phone.findPicture("nimbus_meteor_on"));
  EXPECT_EQ(phone.host.nimbus.stars(), 40);
}

TEST_F(CardsTest, givesNothingForASwipeThatBeginsOnTheStar) {
  const Value shown = show(0, R"({"lightNum": 10})");
  const Point at = star().frameInWindow().center();
  // Quick and slow swipes alike, also one of 1 s, which lasts beyond the 0.6 s that would count a
  // meteor.
  for (const double seconds : {0.2, 0.5, 1.}) {
    phone.drag(at, at - Point{150, 0}, seconds);
    phone.advance(2);
    EXPECT_EQ(phone.http.count(Reward), 0) << seconds;
    EXPECT_TRUE(phone.findPicture("nimbus_meteor")) << seconds;
  }
  // Shows that the star still works, so the zeros above are due to the swipe.
  phone.tap(star());
  EXPECT_EQ(phone.http.count(Reward), 1);
}

// What was counted is not given: the star is as it was before the press, unless an earlier tap has lit it.
TEST_F(CardsTest, givesNothingWhenAnotherPageTakesTheFinger) {
  phone.http.on(Reward, ok(Value::map({{"status", 1}, {"starCount", 1}})));
  for (const bool hasTapped : {false, true}) {
    phone.http.requests.clear();
    const Value shown = show(0, R"({"lightNum": 10})");
    // With 4 s of delay the answer to the tap arrives during the press: 2 s pass here, 1 s in
    // hold, and about one more with the finger down. The tap's meteor must be kept while those of
    // the press are dropped.
    phone.http.delay = 4;
    if (hasTapped) phone.tap(star());
    phone.advance(2);
    PageHost& page = phone.page();
    // 1.3 s into the press, when three meteors have been counted and before the finger would lift
    // at 1.5 s.
    page.after(2.3, page.life(), [this] { phone.openEmpty(); });
    hold(1.5);
    phone.back();
    phone.advance(1);
    EXPECT_EQ(phone.http.count(Reward), int(hasTapped));
    EXPECT_EQ(shown["lightNum"].num(), 10 + hasTapped);
    EXPECT_EQ(shown["isReward"].num(), hasTapped);
    EXPECT_EQ(phone.findPicture("nimbus_meteor_on") != nullptr, hasTapped);
  }
}

// An answer may take longer than the next press.
TEST_F(CardsTest, givesAgainWhatWasCountedAgain) {
  // The second press is over 2.8 s after the first, so it has been counted before the first answer
  // comes.
  phone.http.delay = 3;
  phone.http.on(Reward, [](const auto& request) {
    return ok(Value::map({{"status", 1}, {"starCount", request.params["star_count"]}}));
  });
  const Value shown = show(0, R"({"lightNum": 10})");
  hold(1.3);
  hold(1.3);
  phone.advance(4);
  EXPECT_EQ(phone.http.count(Reward), 2);
  EXPECT_EQ(shown["lightNum"].num(), 16);
  // The second of these taps falls 1.5 s after the first, while the answer needs 3 s.
  phone.tap(star());
  phone.advance(1.5);
  phone.tap(star());
  EXPECT_EQ(phone.http.count(Reward), 3) << "a tap shows nothing yet, and the finger is impatient";
}

TEST_F(CardsTest, keepsTheMeteorsThatTheLatestRewardHasLeft) {
  show(0, R"({"lightNum": 10})");
  // The first reward is answered after 5 s and the second after 1 s, so 83 arrives before 87
  // although it belongs to the later one.
  for (const auto& [delay, left] : {std::pair{5, 87}, {1, 83}}) {
    phone.http.delay = delay;
    phone.http.on(Reward, ok(Value::map({{"status", 1}, {"starCount", 3}, {"remainStarCount", left}})));
    hold(1.3);
  }
  phone.advance(6);
  EXPECT_EQ(phone.http.count(Reward), 2);
  EXPECT_EQ(phone.host.nimbus.stars(), 83) << "the answer to the first came last";
}

TEST_F(CardsTest, rewardsOnlyWhatThereIs) {
  // The reader is user 7. A press of 2 s would count more than two meteors, so the first case
  // stops at what is left.
  const struct {
    const char* name;
    int stars;
    std::string_view author, saying;
    int sent;
  } cases[] = {{"two are left", 2, "9", "你的流星不足", 2},
               {"none is left", 0, "9", "你的流星不足", 0},
               {"one's own post", 9, "7", "", 0}};
  for (const auto& each : cases) {
    phone.host.nimbus.setStars(each.stars);
    phone.http.requests.clear();
    show(0, toJson(Value::map({{"userVo", Value::map({{"userId", each.author}})}})));
    hold(2);
    // Without a request the parameter is missing and reads as 0.
    EXPECT_EQ(phone.http.last(Reward).params["star_count"].num(), each.sent) << each.name;
    EXPECT_TRUE(each.saying.empty() || phone.shows(each.saying)) << each.name;
    // Closes the question, which would otherwise lie over the next card.
    if (!each.saying.empty()) phone.tap("暂不");
    phone.advance(0.3);
  }
  EXPECT_THAT(phone.toasts, testing::Contains("不能打赏自己 --"));
}

// A refresh puts another post under the finger; nobody has meant its author.
TEST_F(CardsTest, paysNobodyWhosePostHasComeUnderTheFinger) {
  const Record others = Value::list({post("2"), post("3")});
  show({post("1"), post("2")});
  // star finds the lower of the two rows, so the finger goes down on post 2. One second into the
  // press, post 3 takes its place.
  phone.page().after(2, nimbus.life(), [&] { list->fillData(others, true, true); });
  hold(1.5);
  EXPECT_EQ(phone.http.count(Reward), 0);
  // 0.7 s is just long enough for one meteor.
  hold(0.7);
  EXPECT_EQ(phone.http.last(Reward).params["feedid"].text(), "3") << "the next press counts";
}

// The card under the finger leaves its list and hears no more of it.
TEST_F(CardsTest, letsGoOfAPostThatHasGone) {
  // Twenty would be used up within the ten seconds below if the counting went on, at one every 0.3
  // s, and the notice would appear.
  phone.host.nimbus.setStars(20);
  show({post("1")});
  phone.advance(1);
  // No end of this touch follows, so the counting has to stop because the card is lost, not
  // because the finger lifts.
  phone.window().touch(Touch::Begin, star().frameInWindow().center());
  phone.advance(1.5);
  Record others = Value::list();
  for (int i = 2; i < 20; ++i) others.add(post(std::to_string(i), 1));
  list->fillData(others, true, true);
  phone.advance(10);
  EXPECT_FALSE(phone.shows("你的流星不足"));
  EXPECT_EQ(phone.http.count(Reward), 0);
  phone.drag({187, 600}, {187, 200}, 0.3);
  EXPECT_GT(list->tableView().offset(), 0) << "the list scrolls again";
}

TEST_F(CardsTest, showsTheMeteorAfterManyOnes) {
  show({post("1")});
  const auto views = [this] { return phone.window().children().size(); };
  hold(1.3);
  hear(Noti::FeedStatus, R"({"types": "star", "feedId": "1", "count": 3})");
  phone.advance(5);
  const std::size_t before = views();
  // Posted without hear, whose half second would be long for a meteor that is looked for right
  // away.
  phone.host.events.post(Noti::FeedStatus, eventMessage(parseJson(R"({"types": "star", "feedId": "1", "count": 1})")));
  phone.advance(0.1);
  EXPECT_GT(views(), before) << "it falls over the page";
}

TEST_F(CardsTest, thanksWithMeteors) {
  phone.http.on("v4/nimbus/feed/answerThanks", ok(Value::map({{"cost", 5}, {"toast", "已送出 5 颗流星"}})));
  const Value shown = show(4, R"({"lightNum": 10, "helpUserView": true, "refFeedId": "3"})");
  phone.tap("感谢");
  phone.advance(1);
  EXPECT_EQ(phone.http.last("v4/nimbus/feed/answerThanks").params["refFeedId"].text(), "3");
  EXPECT_TRUE(phone.shows("已感谢"));
  EXPECT_EQ(shown["lightNum"].num(), 15);
  phone.tap("已感谢");
  EXPECT_EQ(phone.http.count("v4/nimbus/feed/answerThanks"), 1);
}

TEST_F(CardsTest, givesBackWhatTheServiceRefused) {
  // The press counts three meteors before the service answers; total is what must remain: 10 and
  // the 2 accepted, or 10 again.
  const struct {
    const char* name;
    Value reply;
    std::string_view toast;
    int total;
  } cases[] = {{"some", ok(Value::map({{"status", 1}, {"starCount", 2}})), "您的流星不足，成功打赏2", 12},
               {"nothing", ok(Value::map({{"status", 0}})), "打赏失败", 10},
               {"a refusal", refusal(500, "稍后再试"), "稍后再试", 10}};
  for (const auto& each : cases) {
    phone.toasts.clear();
    phone.http.on(Reward, each.reply);
    const Value shown = show(0, R"({"lightNum": 10})");
    hold(1.3);
    EXPECT_THAT(phone.toasts, ElementsAre(each.toast)) << each.name;
    EXPECT_EQ(shown["lightNum"].num(), each.total) << each.name;
    // Looks for the last digit as a text of its own: 2 for 12, 0 for 10.
    EXPECT_THAT(phone.texts(), testing::Contains(std::to_string(each.total % 10))) << each.name;
    EXPECT_EQ(phone.findPicture("nimbus_meteor_on") != nullptr, each.total > 10) << each.name;
  }
}

TEST_F(CardsTest, leavesAPressToTheListThatScrolls) {
  show({post("1"), post("2"), post("3"), post("4"), post("5"), post("6"), post("7"), post("8"), post("9")});
  const Point at = star().frameInWindow().center();
  phone.drag(at, at - Point{0, 80}, 0.3);
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Reward), 0);
}

// ---- Votes

TEST_F(CardsTest, votesOnce) {
  // 9999 is the last number written in full: one more vote makes the total 1.0W. voted is missing,
  // so counts are not yet shown.
  constexpr std::string_view Question =
      R"({"commentNum": 4, "voteInfo": {"icon": "i", "type": 0, "title": "Tea?", "totalCount": 9999,
      "options": [{"index": 5, "text": "Yes", "count": 9999}, {"index": 6, "text": "No", "count": 0}]}})";
  const Value shown = show(12, Question);
  EXPECT_FALSE(phone.shows("0人")) << "counts come with the vote";
  phone.tap("No");
  phone.advance(0.2);
  EXPECT_EQ(phone.http.last(Vote).params["choiceIndex"].num(), 6);
  // No goes from 0 to 1, Yes keeps its 9999, and the hint now names the choice. The line that
  // invites a comment, hidden while showComment was missing, has appeared as well.
  EXPECT_THAT(phone.texts(),
              testing::IsSupersetOf({"1人", "9999人", "1.0W人参与", "已选择「No」", "说说你投票的理由"}));
  phone.tap("Yes");
  EXPECT_EQ(phone.http.count(Vote), 1);
  EXPECT_THAT(phone.toasts, ElementsAre("你已完成投票，不可取消"));
  phone.tap("说说你投票的理由");
  EXPECT_EQ(lastPosted(Noti::VoteKeyboard)["commentNum"].num(), 4);
  // In the feed VoteView does not post this event; from trends, below, it does.
  EXPECT_EQ(countPosted(Noti::VoteSuccess), 0);

  show(12, Question, SourceFrom::trends);
  phone.tap("Yes");
  phone.advance(0.2);
  EXPECT_EQ(lastPosted(Noti::VoteSuccess)["desc"].text(), "已选择「Yes」");

  nimbus.user().rememberBan(Value::map({{"userId", "7"}, {"ban", true}}));
  // This vote is already cast, yet the notice is the one for the ban, as vote asks about that
  // first.
  phone.tap("No");
  EXPECT_EQ(phone.toasts.back(), "你已违规，小云穹封禁中");
}

// The list has moved on while the first vote is on its way.
TEST_F(CardsTest, votesForWhatItShowsNow) {
  constexpr std::string_view Question = R"({"voteInfo": {"icon": "i", "options": [{"index": 5, "text": "Yes"}]}})";
  show(12, Question);
  phone.http.hold(Vote);
  phone.tap("Yes");
  phone.tap("Yes");
  // The row now shows post 2, whose vote must not be blocked by the one still held.
  list->fillData(Value::list({post("2", 12, Question)}), true, true);
  phone.advance(0.5);
  phone.tap("Yes");
  EXPECT_EQ(phone.http.count(Vote), 2);
  EXPECT_EQ(phone.http.last(Vote).params["feedId"].text(), "2");
}

// ---- Voices

TEST_F(CardsTest, playsOneVoiceAtATime) {
  const auto voice = [](std::string_view id) {
    return post(id, 2, toJson(Value::map({{"audioFeedVo", Value::map({{"guid", id}, {"duration", 20.2}})}})));
  };
  show({voice("1"), voice("2")});
  const auto waves = [this] { return phone.findPicture("nimbus_wave") != nullptr; };
  phone.tap("21\"");
  phone.advance(0.5);
  EXPECT_EQ(phone.lastCall("nimbus.playAudio")["feedId"].text(), "2") << "the uppermost of two";
  EXPECT_EQ(nimbus.player().playing().address, "2");
  EXPECT_TRUE(waves()) << "the other one is still";
  phone.tap("21\"");
  // The same voice is paused and, with the next tap, goes on.
  EXPECT_EQ(phone.lastCall("nimbus.setPlaying")["playing"], Value(false));
  phone.tap("21\"");
  phone.advance(21);
  EXPECT_EQ(nimbus.player().playing().address, "") << "it has come to its end";
  // Pause and resumption do not report a second play.
  EXPECT_EQ(phone.http.count("v4/nimbus/feed/music/play"), 1);
}

TEST_F(CardsTest, knowsTwoPostsOfOneRecordingApart) {
  const auto voice = [](std::string_view id, int seconds) {
    const Value recording = Value::map({{"guid", "recording.mp3"}, {"duration", seconds}});
    return post(id, 2, toJson(Value::map({{"audioFeedVo", recording}})));
  };
  show({voice("1", 20), voice("2", 30)});
  phone.tap("20\"");
  phone.advance(0.5);
  EXPECT_TRUE(phone.findPicture("nimbus_wave")) << "the other one is still";
  phone.tap("30\"");
  phone.advance(0.5);
  EXPECT_EQ(phone.lastCall("nimbus.playAudio")["feedId"].text(), "2");
  // Matching by address alone would take the second tap for a pause of the first voice.
  EXPECT_EQ(phone.count("nimbus.setPlaying"), 0) << "the first one was not paused";
  EXPECT_TRUE(phone.findPicture("nimbus_wave"));
}

// Rows of Android's lists settle first.
TEST_F(CardsTest, showsThatAVoiceIsHeardAlready) {
  const std::string voice = R"({"audioFeedVo": {"guid": "v", "duration": 9}})";
  // The voice begins before the list exists, so the card has to learn of it when it is filled and
  // not from the event.
  hear(Noti::Audio, R"({"isPlaying": true, "audioUrl": "v", "feedId": "1"})");
  for (const auto& [os, settled] : {std::pair{Os::iOS, true}, {Os::Android, false}}) {
    phone.host.system.os = os;
    show(2, voice);
    // nimbus_wave is the picture of a voice at rest; its absence means playing. After the tenth of
    // a second in show, iOS is ready and Android is not yet.
    EXPECT_EQ(phone.findPicture("nimbus_wave") == nullptr, settled);
    phone.advance(0.3);
    EXPECT_FALSE(phone.findPicture("nimbus_wave"));
  }
}

// ---- Kinds of cards

TEST_F(CardsTest, tellWhetherAMemberHasTapped) {
  for (const bool isMember : {true, false}) {
    nimbus.user().isRegistered = isMember;
    show(0, "{}");
    phone.tap("post 1");
    EXPECT_EQ(phone.lastCall("statistics.click")["args"]["is_register"].text(), isMember ? "1" : "0");
  }
}

TEST_F(CardsTest, openWhatIsTapped) {
  constexpr std::string_view To = R"({"m":{"a":"goto_x","prm":"{}"}})";
  const std::string detail = toJson(Value::map({{"detailGoto", To}}));
  const struct {
    const char* name;
    int theme;
    std::string post;
    std::string_view tap, opened, toast;
  } cases[] = {
      {"a text leads to its post", 0, "{}", "post 1", "FeedDetailView.vela", ""},
      {"or where the service says", 0, detail, "post 1", "goto_x", ""},
      {"an author to his page", 0, "{}", "avatar", "NimbusProfilePage.vela", ""},
      {"a hidden worry", 4, R"({"title": "Why?"})", "Why?", "", "内容已被设置为仅求助者可见"},
      {"a comment's post", 5, R"({"commentItem": {"commentid": "c", "content": "So true", "user": {}}})", "So true", "",
       "该评论已删除"},
      {"the assistant's button", 7, detail, "查看", "goto_x", ""},
      {"a recommendation", 8,
       R"({"outerItem": {"content": "Look", "button": {"text": "Go", "btnGoto": "{\"m\":{\"a\":\"goto_y\",\"prm\":\"{}\"}}"}}})",
       "Go", "goto_y", ""},
  };
  for (const auto& each : cases) {
    phone.opened.clear(), phone.toasts.clear();
    show(each.theme, each.post);
    phone.advance(0.5);
    if (each.tap == "avatar") {
      phone.tap(Point{35, 35});
    } else {
      phone.tap(each.tap);
    }
    phone.turn();
    phone.opened.resize(1);  // a text that names nothing when nothing was opened
    // An empty expectation needs a match of the whole text, as HasSubstr with an empty one would
    // accept anything.
    EXPECT_THAT(phone.opened[0],
                each.opened.empty() ? testing::Matcher<std::string>("") : testing::HasSubstr(std::string(each.opened)))
        << each.name;
    EXPECT_EQ(phone.toasts, each.toast.empty() ? std::vector<std::string>() : std::vector{std::string(each.toast)})
        << each.name;
  }
}

TEST_F(CardsTest, leaveRoomForTheButtonOfTheirTail) {
  show(0, R"({"tailVo": {"source": {"title": "A party of all stars that are awake tonight", "desc": "Come",
                                    "button": {"text": "马上去参加聚会"}}}})");
  const auto texts = phone.texts();
  const auto title = std::ranges::find_if(texts, [](const std::string& text) { return text.starts_with("A party"); });
  // The title must end before the button begins. The card adds the arrow to the button's text.
  EXPECT_LE(phone.find(*title)->frameInWindow().right(), phone.find("马上去参加聚会 ›")->frameInWindow().x);
}

TEST_F(CardsTest, knowsOfLikesGivenToThePickedCommentElsewhere) {
  constexpr std::string_view Picked =
      R"({"commentItem": {"commentid": "c", "feedid": "1", "content": "So true", "likeCount": 7, "user": {}}})";
  show(0, Picked);
  // status 1 marks the like as the reader's own, so the next tap takes it back: toggle 0, and 7
  // again.
  hear(Noti::RefreshTheme5BottomView, R"({"commentid": "c", "types": "like", "status": 1, "count": 8})");
  EXPECT_TRUE(phone.shows("8"));
  phone.http.on(CommentLike, ok(Value::map()));
  phone.tapPicture("nimbus_liked");
  phone.advance(1);
  EXPECT_EQ(phone.http.last(CommentLike).params["toggle"].text(), "0");
  EXPECT_TRUE(phone.shows("7"));

  // The fresh record says 7 and not liked, and the next tap must start from there with toggle 1.
  nimbus.posts().take(post("1", 0, Picked)["source"], SourceFrom::trends);  // another list brings it anew
  phone.tap("7");
  phone.advance(1);
  EXPECT_EQ(phone.http.last(CommentLike).params["toggle"].text(), "1");
  EXPECT_TRUE(phone.shows("8"));
}

TEST_F(CardsTest, keepsWhatItsOwnListBroughtWithAPost) {
  constexpr std::string_view Picked =
      R"({"likeNum": 3, "commentItem": {"commentid": "c", "feedid": "1", "content": "So true", "likeCount": 7, "user": {}}})";
  show(0, Picked);
  // Their addresses are what counts, as marks that keep the lists apart.
  const int latest = 0, hottest = 0;  // two other lists
  const Value plain = nimbus.posts().take(post("1", 0, R"({"likeNum": 3})")["source"], SourceFrom::trends, &latest);
  const Value again = nimbus.posts().take(post("2", 0, Picked)["source"], SourceFrom::trends, &hottest);
  hear(Noti::FeedStatus, R"({"feedId": "1", "types": "like", "isLike": 1})");
  EXPECT_TRUE(phone.shows("So true")) << "the other list knows of no comment";
  EXPECT_EQ(plain["likeNum"].num(), 4) << "a like counts in both";
  phone.http.on(CommentLike, ok(Value::map()));
  phone.tap("7");
  phone.advance(1);
  EXPECT_EQ(phone.http.last(CommentLike).params["commentid"].text(), "c");
  // The comment is known by its own id: the like given on post 1 also counts here, 7 becoming 8.
  EXPECT_EQ(again["commentItem"]["likeCount"].num(), 8) << "one comment on the cards of two posts";
}

TEST_F(CardsTest, likesACommentApartFromItsPost) {
  const Value shown = show(
      5,
      R"({"likeNum": 70, "commentItem": {"commentid": "c", "feedid": "1", "content": "So true", "likeCount": 7, "user": {"userId": "8", "name": "Bo"}}})");
  EXPECT_TRUE(phone.shows("Bo"));
  phone.http.on(CommentLike, ok(Value::map({{"status", 1}, {"count", 12}})));
  phone.tapPicture("nimbus_like");
  phone.advance(1);
  EXPECT_EQ(phone.http.last(CommentLike).params["toggle"].text(), "1");
  // The comment takes the 12 from the answer and the post keeps its 70.
  EXPECT_EQ(shown["commentItem"]["likeCount"].num() + shown["likeNum"].num(), 82);
  hear(Noti::RefreshTheme5BottomView, R"({"commentid": "c", "types": "comment", "countType": "add"})");
  EXPECT_EQ(shown["commentItem"]["childCount"].num(), 1);
  EXPECT_FALSE(phone.findPicture("nimbus_meteor"));

  // A post without a comment follows in the row: the words must go, the bar falls back to the
  // post's 6 likes, and the avatar leads nowhere as there is no writer.
  list->fillData(Value::list({post("2", 5, R"({"likeNum": 6})")}), true, true);
  phone.advance(0.1);
  EXPECT_FALSE(phone.shows("So true")) << "the row before had it";
  EXPECT_TRUE(phone.shows("6"));
  phone.opened.clear();
  phone.tap(Point{35, 35});
  EXPECT_EQ(phone.opened, std::vector<std::string>()) << "nobody wrote this one";
}

TEST_F(CardsTest, showWhoWroteThem) {
  // Each case names a text that must be there and one that must not, often the one that loses: a
  // remark hides the name, and being above all others hides the note on privacy.
  const struct {
    const char* name;
    std::string_view author, from;
    std::string_view post, shown, hidden;
  } cases[] = {
      {"a remark wins", R"({"userId": "9", "name": "Ada", "remark": "Sis"})", "feed", "{}", "Sis", "Ada"},
      {"a companion", R"({"name": "Ada", "ext": {"companionAi": 1}})", "feed", "{}", "AI", "求助者"},
      {"thanks once", R"({"name": "Ada"})", "feed", R"({"helpUserView": true, "alreadyThanks": true})", "已感谢",
       "回复"},
      {"secret, for its owner", R"({"name": "Ada"})", "feed_detail", R"({"isOwner": 1, "privacy": 1})", "仅自己可见",
       "置顶"},
      {"above all others", R"({"name": "Ada"})", "feed_detail", R"({"isOwner": 1, "privacy": 1, "top": 1})", "置顶",
       "仅自己可见"},
      {"a place among the hot", R"({"name": "Ada"})", "trends", R"({"buttonInfo": {"content": []}})", "1", "回复"},
  };
  for (const auto& each : cases) {
    show(0, toJson(parseJson(each.post).set("userVo", parseJson(each.author))), each.from);
    EXPECT_TRUE(phone.shows(each.shown)) << each.name;
    EXPECT_FALSE(phone.shows(each.hidden)) << each.name;
  }
  show(0, "{}");
  // The event names the author by uid 9, so the name on the card changes without a new fill.
  hear(Noti::RemarkName, R"({"uid": "9", "data": "Bestie"})");
  EXPECT_TRUE(phone.shows("Bestie"));
}

}  // namespace
}  // namespace kx::nimbus
