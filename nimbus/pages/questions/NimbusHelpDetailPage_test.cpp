/*
 * Drives the worry page on a simulated phone: each test prepares replies for the worry, the
 * answers and the actions, opens the page, moves the clock on and looks at texts, pictures and
 * requests. Many tests hold, delay or fail a reply to settle what happens when worry, answers and
 * the user's own steps come in an awkward order. Time passes only by advance, so the delays decide
 * which reply comes first. Replies set for an address stay in force until they are replaced, also
 * across several pages within one test.
 */
#include <algorithm>
#include <string>
#include <utility>

#include "nimbus/pages/questions/MsgTypeSwitchPopView.h"
#include "nimbus/pages/questions/QuestionsFixture.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostEditText.h"

namespace kx::nimbus {
namespace {

using testing::HasSubstr;
using testing::IsSupersetOf;

class WorryPageTest : public QuestionsTest {
 protected:
  // A row as the list receives it. What more holds is merged into the source, over the defaults,
  // not into the row.
  static Value answer(std::string_view id, std::string_view more = "{}") {
    return Value::map(
        {{"theme", 0},
         {"source", Value::map({{"feedid", id}, {"userId", "3"}, {"content", "answer " + std::string(id)}})
                        .merge(parseJson(more))}});
  }
  // A remain above 0 tells the page that more can be had and adds the mark 77, which the next
  // request must bring back. With 0 the list has reached its end.
  static Value page(const Value& feeds, int remain = 0) {
    return ok(Value::map(
        {{"feeds", feeds}, {"remain", remain}, {"index", 0}, {"count", feeds.size()}, {"untilTime", remain ? 77 : 0}}));
  }
  // Unless a test says otherwise the worry belongs to user 9, a stranger. Tests that need the
  // reader's own worry give userId 7 or isOwner 1.
  void open(std::string_view worry = "{}", std::string_view params = R"({"feedId": "5"})") {
    phone.http.on(Detail, ok(Value::map({{"feedid", "5"}, {"userId", "9"}, {"title", "Stay or go?"}, {"answerNum", 2}})
                                 .merge(parseJson(worry))));
    phone.open("NimbusHelpDetailPage.vela", parseJson(params));
    phone.advance(0.5);
  }
};

TEST_F(WorryPageTest, showsTheWorry) {
  // Large numbers are shortened: 12345 reads 1.2W, 1000 reads 1K and 999 stays. A share count of 0
  // gives way to the word for sharing, which is missing altogether where sharing is not allowed.
  // Without answers there is no order to choose.
  const struct {
    const char* worry;
    std::vector<std::string> shown, hidden;
  } cases[] = {
      {R"({"comfortNum": 12345, "angerNum": 1000, "share": true, "shareNum": 999})",
       {"1.2W人摸摸头 · 1K人很生气", "999", "全部回复 (2)", "默认"},
       {"转发"}},
      {R"({"comfortNum": 3, "angerNum": 0, "share": true, "answerNum": 0})",
       {"3人摸摸头", "转发", "全部回复 (0)"},
       {"人很生气", "默认"}},
      {R"({"userId": "7", "privacy": 1})", {"仅自己可见"}, {"转发"}},
      {R"({"privacy": 1})", {"Stay or go?"}, {"仅自己可见"}},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.worry);
    open(each.worry);
    for (const std::string& text : each.shown) EXPECT_TRUE(phone.shows(text)) << text;
    for (const std::string& text : each.hidden) EXPECT_FALSE(phone.shows(text)) << text;
  }
  // With hideImage set, the picture is shown to its owner, 7, and kept from a reader who meets the
  // worry of 9.
  for (const auto& [owner, seen] : {std::pair{"7", true}, {"9", false}}) {
    open(R"({"pics": [{"small": "secret", "origin": "big"}], "ext": {"hideImage": "true"}, "userId": ")" +
         std::string(owner) + "\"}");
    EXPECT_EQ(phone.findPicture("secret") != nullptr, seen) << owner;
  }
}

TEST_F(WorryPageTest, countsItsShares) {
  // 9999 is cut to 9.9K, not rounded up, so a single share more is visible as 1W.
  open(R"({"share": true, "shareNum": 9999})");
  const auto news = [this](const char* message) {
    phone.host.events.post(Noti::FeedStatus, eventMessage(parseJson(message)));
    phone.advance(0.1);
  };
  // Neither a share of another post nor a like of this one may move the number.
  news(R"({"types": "share", "feedId": "6"})");
  news(R"({"types": "like", "feedId": "5"})");
  EXPECT_TRUE(phone.shows("9.9K"));
  // The id comes under another spelling and as a number here, and must match the text "5" all the
  // same.
  news(R"({"types": "share", "feedid": 5})");
  EXPECT_TRUE(phone.shows("1W"));
}

// Also those far below, which the service hands out with a later page. The list stays where it is.
TEST_F(WorryPageTest, countsWhatIsLikedAndSaidBelowAnAnswer) {
  // Two pages are needed: answers 0 to 19 come first, 20 to 29 with the second request, so answer
  // 29 is known from a later page only.
  static constexpr int All = 30, PageSize = 20;
  phone.http.on(Answers, [](const auto& request) {
    // Serves whatever index the page asks for: index 20 gives to = min(40, 30) = 30 and nothing
    // remains.
    const int from = int(request.params["index"].whole()), to = std::min(from + PageSize, All);
    Record feeds = Value::list();
    for (int i = from; i < to; ++i)
      feeds.add(
          answer(std::to_string(i), R"({"likeNum": 3, "commentNum": 1, "userVo": {"userId": "3", "name": "Ann"}})"));
    return ok(Value::map({{"feeds", feeds}, {"remain", All - to}, {"index", from}, {"count", to - from}}));
  });
  open(R"({"answerNum": 30})");
  // Twelve pulls, each with a pause in which the next page can arrive, bring the list to its end.
  for (int i = 0; i < 12; ++i) phone.drag({187, 600}, {187, 200}, 0.2), phone.advance(0.5);
  ASSERT_TRUE(phone.shows("answer 29"));
  // The cases build on each other. The like turns 3 into 4, the comment's total sets 2, and a post
  // without counts leaves both alone. The next post brings 7 likes of its own, and the thanks
  // appear as text.
  const std::pair<const char*, const char*> cases[] = {
      {R"({"types": "like", "feedId": "29", "isLike": 1})", "4赞同 · 1评论"},
      {R"({"types": "comment", "feedId": "29", "count": 1, "total": 2})", "4赞同 · 2评论"},
      {R"({"types": "counts", "post": {"feedid": "29", "content": "answer 29"}})", "4赞同 · 2评论"},
      {R"({"types": "counts", "post": {"feedid": "29", "isLike": 1, "likeNum": 7, "commentNum": 2}})", "7赞同 · 2评论"},
      {R"({"types": "thank", "feedId": "29", "comment": {"content": "thank you"}})", "thank you"}};
  for (const auto& [news, counts] : cases) {
    phone.host.events.post(Noti::FeedStatus, eventMessage(parseJson(news)));
    phone.advance(1);
    // Checked after each piece of news, since a reload that moved the list would take the last
    // answer off the screen.
    EXPECT_TRUE(phone.shows("answer 29")) << news;
    EXPECT_THAT(phone.texts(), testing::Contains(HasSubstr(counts))) << news;
  }
  // A new name for user 3 must reach answers that are already listed.
  phone.host.events.post(Noti::RemarkName, eventMessage(parseJson(R"({"uid": "3", "data": "Bestie"})")));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("answer 29") && phone.shows("Bestie"));
}

TEST_F(WorryPageTest, listsAnswersInTheChosenOrder) {
  // With 5 remaining and just two short rows the page asks for more at once. It gets the same two
  // rows again, which are not listed twice.
  phone.http.on(Answers, page(Value::list({answer("1", R"({"emotion": 2, "commentList": [{"content": "thanks"}],
                                        "userVo": {"photo": "bo.png"}})"),
                                           answer("2")}),
                              5));
  open();
  EXPECT_TRUE(phone.findPicture("bo.png"));
  EXPECT_THAT(phone.texts(), IsSupersetOf({"answer 1", "answer 2", "求助者：", "thanks", " · 0赞同 · 0评论"}));
  // That second request has to carry the mark of the first reply and begin after the two rows that
  // stand.
  EXPECT_EQ(phone.http.last(Answers).params["untilTime"].num(), 77) << "the next page";
  EXPECT_EQ(phone.http.last(Answers).params["index"].num(), 2);

  const int before = phone.http.count(Answers);
  phone.tap("默认");
  phone.advance(0.6);
  // A tap beside the open menu closes it without a choice, so no request may follow.
  phone.tap({187, 500});
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Answers), before) << "nothing was chosen";
  phone.http.on(Answers, page(Value::list({answer("3")})));
  phone.tap("默认");
  phone.advance(0.6);
  phone.tap("最新");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Answers).params["sort"].text(), "new");
  EXPECT_EQ(phone.http.last(Answers).params["index"].num(), 0);
  // A new order starts at index 0 without the old mark, which belongs to a place in the former
  // list.
  EXPECT_FALSE(phone.http.last(Answers).params.has("untilTime"));
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
  EXPECT_FALSE(phone.shows("answer 1"));
  // Answer 3 has no picture. A cell used again must not keep the one from answer 1.
  EXPECT_FALSE(phone.findPicture("bo.png")) << "nobody lends his face";
}

TEST_F(WorryPageTest, offersAllOrdersAlsoAtTheEndOfTheScreen) {
  // The menu opens once with room below it and once near the lower edge. At 790 it has to move up
  // so that its last entry still ends by 812.
  for (const double at : {300., 790.}) {
    openTypeSwitch(phone.openEmpty(), {360, at}, {"默认", "最新"}, 0, {});
    phone.advance(0.6);
    EXPECT_LE(bottomOf("最新"), 812) << at;
    // It may not move further than needed: the first entry ends no higher than 300 for the first
    // place, and no higher than 600 for the second.
    EXPECT_GE(bottomOf("默认"), std::min(at, 600.));
  }
}

TEST_F(WorryPageTest, keepsItsOrderWhenTheOtherOneDoesNotCome) {
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")}), 5));
  open();
  // Only the request for the new order fails; the list in the old order is already there.
  phone.http.fail(Answers);
  phone.tap("默认");
  phone.advance(0.6);
  phone.tap("最新");
  phone.advance(0.5);
  // Both the label and the rows must go back to, or stay with, what was listed.
  EXPECT_TRUE(phone.shows("默认") && phone.shows("answer 1"));
  phone.http.on(Answers, page(Value::list({answer("3")})));
  phone.drag({187, 500}, {187, 300});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("默认")) << "also when more of it has come";
  phone.drag({187, 500}, {187, 300});
  phone.advance(0.5);
  // Further pages are asked for in the order of the rows that stand, not in the one that failed,
  // and are added below them.
  EXPECT_EQ(phone.http.last(Answers).params["sort"].text(), "default");
  EXPECT_TRUE(phone.shows("answer 1") && phone.shows("answer 3"));
}

// Somebody answers while one reads: the last answer of the first page has moved to the next one.
TEST_F(WorryPageTest, listsAnAnswerOnce) {
  // Answer 2 is in both pages, as if a newer answer had pushed it down by one between the
  // requests.
  phone.http.on(Answers, [](const auto& request) {
    return request.params["index"].num() == 0 ? page(Value::list({answer("1"), answer("2")}), 5)
                                              : page(Value::list({answer("2"), answer("3")}));
  });
  open();
  // Counted rather than looked for, because a search for the text would also be content with two.
  EXPECT_EQ(std::ranges::count(phone.texts(), "answer 2"), 1);
  EXPECT_TRUE(phone.shows("answer 3"));
}

TEST_F(WorryPageTest, aLateWorryCountsTheAnswersThatStandThere) {
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")})));
  // The first worry brings no count, the second one too small. Two answers stand there, so the
  // head must say 2 in both cases.
  for (const char* worry : {R"({"feedid": "5", "title": "Go?"})", R"({"feedid": "5", "answerNum": 1})"}) {
    phone.http.hold(Detail);
    phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
    phone.advance(1);
    // Makes sure that the worry is really still on its way, otherwise the check below would prove
    // nothing.
    ASSERT_FALSE(phone.shows("全部回复 (2)"));
    phone.http.answer(Detail, ok(parseJson(worry)));
    phone.advance(1);
    EXPECT_TRUE(phone.shows("全部回复 (2)")) << worry;
  }
}

// Whatever the service says of the worry, and however few it counts.
TEST_F(WorryPageTest, asksForItsAnswersOnce) {
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")})));
  // A small delay keeps worry and answers apart from the opening of the page, so that a reply
  // arrives on a page already built.
  phone.http.delay = 0.05;
  for (const char* const worry :
       {R"({"ec": 0})", R"({"ec": 0, "data": {}})", R"({"ec": 0, "data": {"feedid": "5", "answerNum": 1}})"}) {
    phone.http.on(Detail, parseJson(worry));
    const int before = phone.http.count(Answers);
    phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
    phone.advance(3);
    // One request for each opening: neither a reply without data nor a count below the number of
    // rows may start another.
    EXPECT_EQ(phone.http.count(Answers), before + 1) << worry;
    EXPECT_TRUE(phone.shows("answer 1") && phone.shows("全部回复 (2)")) << worry;
  }
}

TEST_F(WorryPageTest, believesNoReplyThatIsOlderThanAnAnswer) {
  phone.http.delay = 1;
  // Each request gets its own number, 41 for the first and 42 for the second, which shows whose
  // reply the page believed.
  phone.http.on(Detail, [this](const auto&) {
    return ok(Value::map({{"feedid", "5"}, {"answerNum", 40 + phone.http.count(Detail)}}));
  });
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
  phone.advance(0.5);
  // At 0.5 s the worry is still unknown, so the page asks again. The first reply would come at 1
  // s, the second comes at 1.5 s.
  phone.host.events.post(Noti::Answered, eventMessage(parseJson(R"({"content": "x", "ext": {"refFeedId": "5"}})")));
  phone.advance(0.7);
  // At 1.2 s the first reply is due but was dropped, since it may have been counted before the
  // answer.
  EXPECT_FALSE(phone.shows("全部回复 (41)"));
  phone.advance(1);
  // 42 and not 43: the second reply counts the new answer already, so nothing is added on top.
  EXPECT_TRUE(phone.shows("全部回复 (42)"));
}

TEST_F(WorryPageTest, putsANewAnswerFirst) {
  phone.http.on(Answers, page(Value::list()));
  phone.http.on("v4/nimbus/feed/emotionContent", ok(Value::map({{"comfortContent", "There, there"}})));
  phone.http.on(Send, ok(parseJson(R"({"content": "There, there", "emotion": 1, "ext": {"refFeedId": "5"}})")));
  // Starting from no answer at all makes the one and the empty place easy to tell apart.
  open(R"({"answerNum": 0})");
  EXPECT_TRUE(phone.shows("这里还没有内容"));
  // Asks for kind words first; the composer opens with them, and they are then sent as they stand.
  phone.tap("摸头");
  phone.advance(1);
  EXPECT_FALSE(phone.http.last("v4/nimbus/feed/emotionContent").params.has("is_vela"));
  phone.tap("发布");
  phone.advance(1);
  for (const char* text : {"全部回复 (1)", "1人摸摸头", "There, there", "到达了小云穹的尽头"})
    EXPECT_TRUE(phone.shows(text)) << text;
  EXPECT_FALSE(phone.shows("这里还没有内容"));

  // Names worry 6 while this page shows 5, so neither count nor list may change.
  phone.host.events.post(Noti::Answered, eventMessage(parseJson(R"({"content": "x", "ext": {"refFeedId": "6"}})")));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("全部回复 (1)")) << "an answer to another worry";
}

// The service has many kind words, and takes its time over them.
TEST_F(WorryPageTest, lateWordsDisturbNobodyWhoWrites) {
  constexpr std::string_view Words = "v4/nimbus/feed/emotionContent";
  open();
  phone.http.hold(Words);
  phone.tap("摸头");
  phone.advance(1);
  // A plain reply opens the composer at once while the words for the first tap are still held
  // back.
  phone.tap("回复");
  phone.advance(1);
  phone.type("I know");
  phone.http.answer(Words, ok(Value::map({{"comfortContent", "There, there"}})));
  phone.advance(1);
  // The late words must neither replace the typed text nor, by the count of titles below, open a
  // second composer on top.
  EXPECT_EQ(phone.find<HostEditText>()->text(), "I know");
  EXPECT_EQ(std::ranges::count(phone.texts(), "回复烦恼"), 1);
}

TEST_F(WorryPageTest, lateWordsCoverNothingThatWasOpenedSince) {
  constexpr std::string_view Words = "v4/nimbus/feed/emotionContent";
  open();
  phone.http.hold(Words);
  phone.tap("摸头");
  // The menu opens while the words are under way; when they come the page is no longer
  // undisturbed, and the composer stays away.
  phone.tapPicture("more_gray");
  phone.advance(1);
  phone.http.answer(Words, ok(Value::map({{"comfortContent", "There, there"}})));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("举报"));
  EXPECT_FALSE(phone.shows("回复烦恼"));
}

TEST_F(WorryPageTest, countsFromWhatItKnows) {
  phone.http.fail(Answers);
  phone.http.fail(Detail);
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
  phone.advance(0.5);
  // With both requests failed neither the worry's count nor the number of rows is known, so no
  // number is shown, not even 0.
  EXPECT_FALSE(phone.shows("全部回复")) << "it may have many";
  EXPECT_FALSE(phone.shows("默认"));
  phone.http.hold(Answers);
  const int before = phone.http.count(Answers);
  // The first tap starts a request that is held. The two that follow must not start it over, or a
  // slow reply would be thrown away each time.
  for (int i = 0; i < 3; ++i) phone.tap("网络开小差了"), phone.advance(1);
  EXPECT_EQ(phone.http.count(Answers), before + 1) << "an impatient finger would wait for ever";
  phone.http.answer(Answers, page(Value::list({answer("1")})));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("answer 1")) << "a tap anywhere in the empty place";

  phone.http.on(Detail, ok(parseJson(R"({"feedid": "5", "title": "Stay or go?"})")));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
  phone.advance(0.5);
  // Neither the worry has a count nor does the answer name its worry. The page takes the answer
  // for its own and counts 0 + 1.
  phone.host.events.post(Noti::Answered, eventMessage(parseJson(R"({"content": "Stay", "emotion": 1})")));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("全部回复 (1)") && phone.shows("1人摸摸头")) << "nobody had answered, and no number came";
}

// Its answers stand there all the same, and those that were lost with it come with it.
TEST_F(WorryPageTest, fillsByItselfWhenNoAnswerCame) {
  const Value answers = page(Value::list({answer("1")}));
  // The first round loses just the worry, the second the answers as well.
  for (const bool losesAnswers : {false, true}) {
    SCOPED_TRACE(losesAnswers);
    phone.toasts.clear();
    phone.http.on(Answers, answers);
    phone.http.fail(Detail);
    if (losesAnswers) phone.http.fail(Answers);
    phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
    phone.advance(0.5);
    // One toast in both rounds, even when two requests fail together.
    EXPECT_THAT(phone.toasts, testing::ElementsAre(HasSubstr("网络")));
    EXPECT_EQ(phone.shows("answer 1"), !losesAnswers);
    const int asked = phone.http.count(Answers);
    phone.http.on(Answers, answers);
    phone.http.on(Detail, ok(parseJson(R"({"feedid": "5", "title": "Stay or go?", "isOwner": 1})")));
    // Nobody taps here: within these seconds the page has to come by the worry on its own.
    phone.advance(6);
    EXPECT_TRUE(phone.shows("Stay or go?") && phone.shows("answer 1"));
    // The flag adds 0 or 1: answers that came are not asked for again, lost ones are asked for
    // exactly once more.
    EXPECT_EQ(phone.http.count(Answers), asked + losesAnswers);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    // The owner's actions show that the late worry reached the menu and not only the head.
    EXPECT_TRUE(phone.shows("仅自己可见"));
  }
}

TEST_F(WorryPageTest, countsWhoHasAnsweredMeanwhile) {
  phone.http.on(Answers, page(Value::list()));
  phone.http.on(Detail, ok(parseJson(R"({"feedid": "5", "title": "Stay or go?"})")));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("全部回复 (0)"));
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")})));
  phone.tap("刷新看看");
  // The worry still has no count of its own, so the 2 can come from the listed rows alone.
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("answer 2") && phone.shows("全部回复 (2)"));
}

TEST_F(WorryPageTest, offersWhatTheReaderMayDo) {
  // The last case is both pinned and private. Privacy wins, and making it public is the single
  // action.
  const struct {
    const char* worry;
    std::vector<std::string> actions;
  } cases[] = {{"{}", {"举报"}},
               {R"({"isOwner": 1})", {"仅自己可见", "置顶"}},
               {R"({"isOwner": 1, "top": 1})", {"取消置顶"}},
               {R"({"isOwner": 1, "top": 1, "privacy": 1})", {"设为公开"}}};
  for (const auto& each : cases) {
    open(each.worry);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    // Compares all five labels, so an action too many fails just like a missing one.
    for (const char* action : {"举报", "仅自己可见", "置顶", "取消置顶", "设为公开"})
      EXPECT_EQ(std::ranges::count(phone.texts(), action), std::ranges::count(each.actions, action))
          << each.worry << action;
  }
  // The page of the last case is still open, the one private worry of the table.
  phone.tap("设为公开");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v4/nimbus/feed/setPrivacy").params["privacy"].text(), "0");
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REFRESH_PROFILE_HELP"), 1);

  // The answer is lost, but the service has done it.
  const auto own = [](int privacy) {
    return ok(Value::map({{"feedid", "5"}, {"userId", "7"}, {"isOwner", 1}, {"privacy", privacy}}));
  };
  // The same story is played on both pages that can show a worry, since they must agree.
  for (const char* script : {"NimbusHelpDetailPage.vela", "FeedDetailView.vela"}) {
    phone.http.on(Detail, own(1));
    phone.open(script, parseJson(R"({"feedid": "5"})"));
    phone.advance(1);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    phone.http.fail("v4/nimbus/feed/setPrivacy");
    // The request to publish fails, yet the service reports the worry as public from now on. The
    // menu can offer to hide it only if the page has asked again after the failure.
    phone.http.on(Detail, own(0));
    phone.tap("设为公开");
    phone.advance(1);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("仅自己可见")) << script;

    // He hides it before the page knows, and the older answer comes last.
    phone.http.hold(Detail);
    // This first attempt still fails, and the question that follows it is held back.
    phone.tap("仅自己可见");
    phone.advance(1);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    phone.http.on("v4/nimbus/feed/setPrivacy", ok(Value::map()));
    phone.tap("仅自己可见");
    phone.advance(1);
    // The reply to the earlier question says public, though the second attempt to hide has
    // succeeded since. It may not undo that.
    phone.http.answer(Detail, own(0));
    phone.advance(0.5);
    phone.http.answer(Detail, own(1));  // where the page has asked once more
    phone.advance(0.5);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("设为公开")) << script;
  }

  // The same is lost, and then he puts it on top.
  while (phone.host.navigator.top()) phone.host.navigator.close(), phone.advance(0.5);  // they have asked, too
  while (phone.http.answer(Detail, own(0))) phone.advance(0.1);
  // Pages left open above were closed and their held replies used up, so the replies released
  // below belong to the new page.
  phone.http.on(Detail, own(0));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedid": "5"})"));
  phone.advance(1);
  phone.http.fail("v4/nimbus/feed/setPrivacy");
  phone.http.hold(Detail);
  phone.http.on("v4/nimbus/feed/setTop", ok(Value::map()));
  // Hiding fails and leaves the page asking; pinning succeeds while that reply is still held back.
  for (const char* action : {"仅自己可见", "置顶"}) {
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    phone.tap(action);
    phone.advance(1);
  }
  // The first reply says public, the second hidden. The page must end with the second, and the pin
  // in between may not keep it from doing so.
  for (const int privacy : {0, 1}) {
    phone.http.answer(Detail, own(privacy));
    phone.advance(0.5);
  }
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("设为公开")) << "the service had hidden it";
  phone.http.on(Detail, own(0));

  phone.http.delay = 2;
  open(cases[1].worry);
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  // The menu opens before the 2 s are over, when isOwner is not known yet, so it offers what a
  // stranger gets.
  EXPECT_TRUE(phone.shows("举报")) << "nobody knows yet whose worry it is";
  phone.advance(2);
  // The worry has come meanwhile, but a menu already open keeps its entries.
  EXPECT_FALSE(phone.shows("仅自己可见"));
  phone.http.delay = 0;
  open();
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  phone.tap("举报");
  phone.advance(0.5);
  // The report names the worry and its owner, here the 9 from the default worry.
  EXPECT_THAT(phone.opened.back(), HasSubstr("post_id=5&feedOwnerId=9"));

  // Unlike a worry that is gone, this refusal leaves the page open with the stranger's menu.
  phone.http.on(Detail, refusal(403, "Not now"));
  for (const char* const script : {"NimbusHelpDetailPage.vela", "FeedDetailView.vela"}) {
    phone.open(script, parseJson(R"({"feedid": "5"})"));
    phone.advance(0.5);
    phone.tapPicture("more_gray");
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("举报")) << "the service refuses to say whose it is: " << script;
  }
}

TEST_F(WorryPageTest, closesWithoutAWorry) {
  const std::size_t pages = phone.host.navigator.pages().size();
  // No id in either spelling: the page closes at once and sends no request, not even for its
  // answers.
  open("{}", "{}");
  EXPECT_EQ(phone.host.navigator.pages().size(), pages);
  EXPECT_EQ(phone.http.requests.size(), 0u);
  phone.http.on(Detail, refusal(501, "gone"));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedid": "5"})"));
  // Longer than the half second the page waits before it closes itself.
  phone.advance(1);
  EXPECT_EQ(phone.host.navigator.pages().size(), pages);
}

}  // namespace
}  // namespace kx::nimbus
