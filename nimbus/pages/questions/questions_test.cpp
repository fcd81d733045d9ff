#include <algorithm>
#include <string>
#include <utility>

#include "local_service/attach.h"
#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/core/driftReply.h"
#include "nimbus/pages.h"
#include "nimbus/pages/questions/MsgTypeSwitchPopView.h"
#include "nimbus/pages/questions/NimbusAnswerHelpDialogView.h"
#include "platform/services/HostNavigator.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"

namespace kx::nimbus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

constexpr std::string_view Check = "v4/nimbus/feed/check", Send = "v4/nimbus/feed/helpSend",
                           Answers = "v4/nimbus/feed/answerLists", Detail = "v4/nimbus/feed/profile";

class QuestionsTest : public NimbusFixture {
 protected:
  explicit QuestionsTest(Os os = Os::Android) : NimbusFixture(os) {
    phone.host.preferences.set("key_guide_help_detail_page", "1");
  }
  double bottomOf(std::string_view text) const { return phone.find(text)->frameInWindow().bottom(); }
  std::string lastClick() const { return phone.lastCall("statistics.click")["require_id"].text(); }
};

// ---- The composer

class AnswerComposerTest : public QuestionsTest {
 protected:
  void open(const InPageViews::Answer& answer, Size size = {375, 812}) {
    if (page) {
      page->close();
      phone.turn();
    }
    page = &phone.openEmpty(size);
    nimbus = std::make_unique<NimbusContext>(*page, settings);
    inPageViews().answerComposer(*nimbus, answer);
    phone.advance(1);
  }
  void TearDown() override { nimbus.reset(); }

  const NimbusSettings settings{.views = inPageViews()};
  PageHost* page = nullptr;
  std::unique_ptr<NimbusContext> nimbus;
};

TEST_F(AnswerComposerTest, publishesWhatTheServiceHasChecked) {
  const struct {
    const char* name;
    std::vector<const char*> taps;
    int emotion;
  } cases[] = {{"plain", {}, 0}, {"taken back", {"摸头", "摸头"}, 0}, {"changed", {"摸头", "气愤"}, 2}};
  phone.http.delay = 0.2;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    open({.feedId = "5"});
    phone.type("  hold on ");
    for (const char* tap : each.taps) phone.tap(tap);
    phone.http.on(Check, refusal(1, "no"));
    phone.tap("发布");
    phone.advance(1);
    EXPECT_TRUE(phone.shows("回复烦恼")) << "refused words stay for another try";
    EXPECT_EQ(phone.http.count(Send), 0);

    phone.http.on(Check, ok(Value::map()));
    phone.http.on(Send, ok(Value::map({{"answerNum", 8}})));
    phone.tap("发布");
    phone.tap("发布");
    phone.tap("气愤");  // too late for this answer
    phone.advance(1);
    EXPECT_EQ(phone.http.last(Check).params["content"].text(), "hold on");
    const Value sent = phone.http.last(Send).params;
    EXPECT_EQ(sent["refFeedId"].text() + sent["content"].text(), "5hold on");
    EXPECT_EQ(sent["emotion"].num(), each.emotion);
    EXPECT_EQ(phone.http.count(Send), 1) << "a second tap sends nothing twice";
    EXPECT_FALSE(phone.shows("回复烦恼"));
    EXPECT_EQ(lastPosted(Noti::Answered)["answerNum"].num(), 8);
    phone.http.requests.clear();
  }
  EXPECT_THAT(phone.toasts, ElementsAre("no", "发布成功", "no", "发布成功", "no", "发布成功"));
}

TEST_F(AnswerComposerTest, beginsWithTheWordsOfAnEmotion) {
  constexpr const char* Hint = "友善的表达见解和建议，即有机会获得流星感谢";
  open({.feedId = "5", .emotion = 1});
  EXPECT_EQ(phone.find<HostEditText>()->text(), Hint);
  phone.tap("发布");
  phone.advance(0.1);
  EXPECT_EQ(phone.http.last(Check).params["content"].text(), Hint);
  EXPECT_EQ(phone.http.last(Send).params["emotion"].num(), 1);
}

TEST_F(AnswerComposerTest, invitesToTheActivity) {
  phone.http.on(Send, ok(parseJson(R"({"popWindow": true, "activityGoto": "{\"m\": {\"a\": \"prizes\"}}"})")));
  open({.feedId = "5"});
  phone.type("hold on");
  phone.tap("发布");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("解答或倾诉烦恼赢奖金"));
  phone.tap("去看看");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened.back(), HasSubstr("prizes"));
}

TEST_F(AnswerComposerTest, invitesNobodyWhoHasGoneOn) {
  phone.http.hold(Send);
  open({.feedId = "5"});
  phone.type("hold on");
  phone.tap("发布");
  phone.advance(0.5);
  phone.back();
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(0.5);
  inPageViews().answerComposer(*nimbus, {.feedId = "6"});
  phone.advance(1);
  phone.http.answer(Send, ok(parseJson(R"({"popWindow": true, "activityGoto": "{\"m\": {\"a\": \"prizes\"}}"})")));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("解答或倾诉烦恼赢奖金"));
  EXPECT_TRUE(phone.shows("回复烦恼"));
}

TEST_F(AnswerComposerTest, asksBeforeWordsAreLost) {
  open({.feedId = "5"});
  phone.type(" \n ");
  phone.tap("发布");
  EXPECT_EQ(phone.http.count(Check), 0);
  phone.back();
  EXPECT_TRUE(phone.shows("回复烦恼")) << "the keyboard goes first";
  phone.back();
  phone.advance(1);
  EXPECT_FALSE(phone.shows("回复烦恼"));

  open({.feedId = "5"});
  phone.type("x");
  const auto goBack = [&] { phone.back(), phone.back(), phone.back(); };  // once more than it takes to be asked
  for (const auto& leave : std::vector<std::function<void()>>{goBack, [&] { phone.tap("取消"); },
                                                              [&] {
                                                                phone.tap({187, 60});
                                                              }}) {
    leave();
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("要放弃写的内容吗？"));
    phone.tap("继续编辑");
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows("回复烦恼"));
  }
  goBack();
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("回复烦恼") || phone.shows("要放弃写的内容吗？"));
  EXPECT_EQ(phone.count("statistics.pageExit"), 2);
}

TEST_F(AnswerComposerTest, itsQuestionGoesWithIt) {
  open({.feedId = "5"});
  phone.type("hold on");
  phone.http.hold(Send);
  phone.tap("发布");
  phone.advance(0.5);
  phone.tap("取消");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("要放弃写的内容吗？"));
  ASSERT_TRUE(phone.http.answer(Send, ok(Value::map())));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("要放弃写的内容吗？")) << "they are published";
}

TEST_F(AnswerComposerTest, restsInTheMiddleOfAnyScreen) {
  phone.unfold({800, 1000});
  open({.feedId = "5"}, {800, 1000});
  page->window().dropFocus();
  for (const Size screen : {Size{375, 667}, Size{667, 375}, Size{800, 1000}}) {
    phone.unfold(screen);
    phone.advance(0.5);
    EXPECT_NEAR((phone.find("回复烦恼")->frameInWindow().y + bottomOf("摸头")) / 2, screen.height / 2, 50);
  }
}

TEST_F(AnswerComposerTest, standsOnTheKeyboard) {
  const struct {
    PageFrom from;
    double height;  // the rest of the screen belongs to the app's tabs
  } cases[] = {{PageFrom::Default, 812}, {PageFrom::MainTabList, 812}, {PageFrom::MainTabList, 812 - 58}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.height);
    open({.feedId = "5", .from = each.from}, {375, each.height});
    EXPECT_NEAR(bottomOf("摸头"), 812 - phone.host.system.keyboardHeight - 20, 8);
    page->window().keyboard({true, 700});  // no keyboard is so high
    phone.advance(0.5);
    EXPECT_NEAR(bottomOf("摸头"), 406 - 20, 8);
  }
  EXPECT_EQ(phone.count("logger.realtime"), 3);
}

TEST_F(AnswerComposerTest, takesAThousandCharacters) {
  open({.feedId = "5"});
  phone.type(std::string(1005, 'x'));
  EXPECT_EQ(phone.find<HostEditText>()->text().size(), 1000u);
  EXPECT_THAT(phone.toasts, ElementsAre("已达到最大字数限制"));
}

// ---- The page of a worry

class WorryPageTest : public QuestionsTest {
 protected:
  static Value answer(std::string_view id, std::string_view more = "{}") {
    return Value::map(
        {{"theme", 0},
         {"source", Value::map({{"feedid", id}, {"userId", "3"}, {"content", "answer " + std::string(id)}})
                        .merge(parseJson(more))}});
  }
  static Value page(const Value& feeds, int remain = 0) {
    return ok(Value::map(
        {{"feeds", feeds}, {"remain", remain}, {"index", 0}, {"count", feeds.size()}, {"untilTime", remain ? 77 : 0}}));
  }
  void open(std::string_view worry = "{}", std::string_view params = R"({"feedId": "5"})") {
    phone.http.on(Detail, ok(Value::map({{"feedid", "5"}, {"userId", "9"}, {"title", "Stay or go?"}, {"answerNum", 2}})
                                 .merge(parseJson(worry))));
    phone.open("NimbusHelpDetailPage.vela", parseJson(params));
    phone.advance(0.5);
  }
};

TEST_F(WorryPageTest, showsTheWorry) {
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
  for (const auto& [owner, seen] : {std::pair{"7", true}, {"9", false}}) {
    open(R"({"pics": [{"small": "secret", "origin": "big"}], "ext": {"hideImage": "true"}, "userId": ")" +
         std::string(owner) + "\"}");
    EXPECT_EQ(phone.findPicture("secret") != nullptr, seen) << owner;
  }
}

TEST_F(WorryPageTest, countsItsShares) {
  open(R"({"share": true, "shareNum": 9999})");
  const auto news = [this](const char* message) {
    phone.host.events.post(Noti::FeedStatus, eventMessage(parseJson(message)));
    phone.advance(0.1);
  };
  news(R"({"types": "share", "feedId": "6"})");
  news(R"({"types": "like", "feedId": "5"})");
  EXPECT_TRUE(phone.shows("9.9K"));
  news(R"({"types": "share", "feedid": 5})");
  EXPECT_TRUE(phone.shows("1W"));
}

// Also those far below, which the service hands out with a later page. The list stays where it is.
TEST_F(WorryPageTest, countsWhatIsLikedAndSaidBelowAnAnswer) {
  static constexpr int All = 30, PageSize = 20;
  phone.http.on(Answers, [](const auto& request) {
    const int from = int(request.params["index"].whole()), to = std::min(from + PageSize, All);
    Record feeds = Value::list();
    for (int i = from; i < to; ++i)
      feeds.add(
          answer(std::to_string(i), R"({"likeNum": 3, "commentNum": 1, "userVo": {"userId": "3", "name": "Ann"}})"));
    return ok(Value::map({{"feeds", feeds}, {"remain", All - to}, {"index", from}, {"count", to - from}}));
  });
  open(R"({"answerNum": 30})");
  for (int i = 0; i < 12; ++i) phone.drag({187, 600}, {187, 200}, 0.2), phone.advance(0.5);
  ASSERT_TRUE(phone.shows("answer 29"));
  const std::pair<const char*, const char*> cases[] = {
      {R"({"types": "like", "feedId": "29", "isLike": 1})", "4赞同 · 1评论"},
      {R"({"types": "comment", "feedId": "29", "count": 1, "total": 2})", "4赞同 · 2评论"},
      {R"({"types": "counts", "post": {"feedid": "29", "content": "answer 29"}})", "4赞同 · 2评论"},
      {R"({"types": "counts", "post": {"feedid": "29", "isLike": 1, "likeNum": 7, "commentNum": 2}})", "7赞同 · 2评论"},
      {R"({"types": "thank", "feedId": "29", "comment": {"content": "thank you"}})", "thank you"}};
  for (const auto& [news, counts] : cases) {
    phone.host.events.post(Noti::FeedStatus, eventMessage(parseJson(news)));
    phone.advance(1);
    EXPECT_TRUE(phone.shows("answer 29")) << news;
    EXPECT_THAT(phone.texts(), testing::Contains(HasSubstr(counts))) << news;
  }
  phone.host.events.post(Noti::RemarkName, eventMessage(parseJson(R"({"uid": "3", "data": "Bestie"})")));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("answer 29") && phone.shows("Bestie"));
}

TEST_F(WorryPageTest, listsAnswersInTheChosenOrder) {
  phone.http.on(Answers, page(Value::list({answer("1", R"({"emotion": 2, "commentList": [{"content": "thanks"}],
                                        "userVo": {"photo": "bo.png"}})"),
                                           answer("2")}),
                              5));
  open();
  EXPECT_TRUE(phone.findPicture("bo.png"));
  EXPECT_THAT(phone.texts(), IsSupersetOf({"answer 1", "answer 2", "求助者：", "thanks", " · 0赞同 · 0评论"}));
  EXPECT_EQ(phone.http.last(Answers).params["untilTime"].num(), 77) << "the next page";
  EXPECT_EQ(phone.http.last(Answers).params["index"].num(), 2);

  const int before = phone.http.count(Answers);
  phone.tap("默认");
  phone.advance(0.6);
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
  EXPECT_FALSE(phone.http.last(Answers).params.has("untilTime"));
  EXPECT_TRUE(phone.shows("到达了小云穹的尽头"));
  EXPECT_FALSE(phone.shows("answer 1"));
  EXPECT_FALSE(phone.findPicture("bo.png")) << "nobody lends his face";
}

TEST_F(WorryPageTest, offersAllOrdersAlsoAtTheEndOfTheScreen) {
  for (const double at : {300., 790.}) {
    openTypeSwitch(phone.openEmpty(), {360, at}, {"默认", "最新"}, 0, {});
    phone.advance(0.6);
    EXPECT_LE(bottomOf("最新"), 812) << at;
    EXPECT_GE(bottomOf("默认"), std::min(at, 600.));
  }
}

TEST_F(WorryPageTest, keepsItsOrderWhenTheOtherOneDoesNotCome) {
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")}), 5));
  open();
  phone.http.fail(Answers);
  phone.tap("默认");
  phone.advance(0.6);
  phone.tap("最新");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("默认") && phone.shows("answer 1"));
  phone.http.on(Answers, page(Value::list({answer("3")})));
  phone.drag({187, 500}, {187, 300});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("默认")) << "also when more of it has come";
  phone.drag({187, 500}, {187, 300});
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Answers).params["sort"].text(), "default");
  EXPECT_TRUE(phone.shows("answer 1") && phone.shows("answer 3"));
}

// Somebody answers while one reads: the last answer of the first page has moved to the next one.
TEST_F(WorryPageTest, listsAnAnswerOnce) {
  phone.http.on(Answers, [](const auto& request) {
    return request.params["index"].num() == 0 ? page(Value::list({answer("1"), answer("2")}), 5)
                                              : page(Value::list({answer("2"), answer("3")}));
  });
  open();
  EXPECT_EQ(std::ranges::count(phone.texts(), "answer 2"), 1);
  EXPECT_TRUE(phone.shows("answer 3"));
}

TEST_F(WorryPageTest, aLateWorryCountsTheAnswersThatStandThere) {
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")})));
  for (const char* worry : {R"({"feedid": "5", "title": "Go?"})", R"({"feedid": "5", "answerNum": 1})"}) {
    phone.http.hold(Detail);
    phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
    phone.advance(1);
    ASSERT_FALSE(phone.shows("全部回复 (2)"));
    phone.http.answer(Detail, ok(parseJson(worry)));
    phone.advance(1);
    EXPECT_TRUE(phone.shows("全部回复 (2)")) << worry;
  }
}

TEST_F(WorryPageTest, putsANewAnswerFirst) {
  phone.http.on(Answers, page(Value::list()));
  phone.http.on("v4/nimbus/feed/emotionContent", ok(Value::map({{"comfortContent", "There, there"}})));
  phone.http.on(Send, ok(parseJson(R"({"content": "There, there", "emotion": 1, "ext": {"refFeedId": "5"}})")));
  open(R"({"answerNum": 0})");
  EXPECT_TRUE(phone.shows("这里还没有内容"));
  phone.tap("摸头");
  phone.advance(1);
  EXPECT_FALSE(phone.http.last("v4/nimbus/feed/emotionContent").params.has("is_vela"));
  phone.tap("发布");
  phone.advance(1);
  for (const char* text : {"全部回复 (1)", "1人摸摸头", "There, there", "到达了小云穹的尽头"})
    EXPECT_TRUE(phone.shows(text)) << text;
  EXPECT_FALSE(phone.shows("这里还没有内容"));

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
  phone.tap("回复");
  phone.advance(1);
  phone.type("I know");
  phone.http.answer(Words, ok(Value::map({{"comfortContent", "There, there"}})));
  phone.advance(1);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "I know");
  EXPECT_EQ(std::ranges::count(phone.texts(), "回复烦恼"), 1);
}

TEST_F(WorryPageTest, lateWordsCoverNothingThatWasOpenedSince) {
  constexpr std::string_view Words = "v4/nimbus/feed/emotionContent";
  open();
  phone.advance(4);  // the first-time tip goes
  phone.http.hold(Words);
  phone.tap("摸头");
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
  EXPECT_FALSE(phone.shows("全部回复")) << "it may have many";
  EXPECT_FALSE(phone.shows("默认"));
  phone.http.hold(Answers);
  const int before = phone.http.count(Answers);
  for (int i = 0; i < 3; ++i) phone.tap("网络开小差了"), phone.advance(1);
  EXPECT_EQ(phone.http.count(Answers), before + 1) << "an impatient finger would wait for ever";
  phone.http.answer(Answers, page(Value::list({answer("1")})));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("answer 1")) << "a tap anywhere in the empty place";

  phone.http.on(Detail, ok(parseJson(R"({"feedid": "5", "title": "Stay or go?"})")));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
  phone.advance(0.5);
  phone.host.events.post(Noti::Answered, eventMessage(parseJson(R"({"content": "Stay", "emotion": 1})")));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("全部回复 (1)") && phone.shows("1人摸摸头")) << "nobody had answered, and no number came";
}

TEST_F(WorryPageTest, countsWhoHasAnsweredMeanwhile) {
  phone.http.on(Answers, page(Value::list()));
  phone.http.on(Detail, ok(parseJson(R"({"feedid": "5", "title": "Stay or go?"})")));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedId": "5"})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("全部回复 (0)"));
  phone.http.on(Answers, page(Value::list({answer("1"), answer("2")})));
  phone.tap("刷新看看");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("answer 2") && phone.shows("全部回复 (2)"));
}

TEST_F(WorryPageTest, offersWhatTheReaderMayDo) {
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
    for (const char* action : {"举报", "仅自己可见", "置顶", "取消置顶", "设为公开"})
      EXPECT_EQ(std::ranges::count(phone.texts(), action), std::ranges::count(each.actions, action))
          << each.worry << action;
  }
  phone.tap("设为公开");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v4/nimbus/feed/setPrivacy").params["privacy"].text(), "0");
  EXPECT_EQ(countPosted("NIMBUS_BUSINESS_REFRESH_PROFILE_HELP"), 1);

  phone.http.delay = 2;
  open(cases[1].worry);
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("举报")) << "nobody knows yet whose worry it is";
  phone.advance(2);
  EXPECT_TRUE(phone.shows("仅自己可见"));
  phone.http.delay = 0;
  open();
  phone.tapPicture("more_gray");
  phone.advance(0.5);
  phone.tap("举报");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened.back(), HasSubstr("post_id=5&feedOwnerId=9"));
}

TEST_F(WorryPageTest, closesWithoutAWorry) {
  const std::size_t pages = phone.host.navigator.pages().size();
  open("{}", "{}");
  EXPECT_EQ(phone.host.navigator.pages().size(), pages);
  EXPECT_EQ(phone.http.requests.size(), 0u);
  phone.http.on(Detail, refusal(501, "gone"));
  phone.open("NimbusHelpDetailPage.vela", parseJson(R"({"feedid": "5"})"));
  phone.advance(1);
  EXPECT_EQ(phone.host.navigator.pages().size(), pages);
}

// ---- One worry after another

class AnswerHelpTest : public QuestionsTest {
 protected:
  void open(std::string_view params = "{}") {
    phone.http.on("v4/nimbus/feed/activityDrift", [this](const auto& request) {
      const std::string id = request.params["feedId"].text();
      return ok(Value::map(
          {{"feedid", id.empty() ? "next" : id}, {"title", "worry " + id}, {"userVo", Value::map({{"name", "Ada"}})}}));
    });
    page = &phone.open("NimbusAnswerHelpPage.vela", parseJson(params));
    phone.advance(1);
  }
  bool isOpen() const {  // also below a warning
    return std::ranges::any_of(phone.host.navigator.pages(), [this](const auto& open) { return open.get() == page; });
  }
  int loaded() const { return phone.http.count("v4/nimbus/feed/activityDrift"); }
  PageHost* page = nullptr;
};

TEST_F(AnswerHelpTest, endsAfterAsManyAnswersAsAreRewarded) {
  constexpr std::string_view Comment = "v4/nimbus/comment/add";
  const struct {
    const char *source, *sex;
    int answers;
    bool ends;
  } cases[] = {{"act", "M", 9, true},   {"act", "F", 9, false}, {"act", "F", 14, true},
               {"act", "M", 14, false}, {"web", "F", 9, true},  {"web", "M", 10, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.source) + each.sex + std::to_string(each.answers));
    const Value reply = ok(Value::map({{"answerSendNum", each.answers}, {"user", Value::map({{"sex", each.sex}})}}));
    phone.http.on(Comment, reply);
    phone.http.on(Send, reply);
    open(R"({"feedid": "5", "source": ")" + std::string(each.source) + "\"}");
    EXPECT_TRUE(phone.shows("worry 5"));
    const int before = loaded();
    phone.type("long enough");
    phone.tap("发送");
    phone.advance(1);
    const bool isActivity = std::string_view(each.source) == "act";
    const Value sent = phone.http.last(isActivity ? Comment : Send).params;
    EXPECT_EQ(sent["content"].text(), isActivity ? R"([{"type":1,"text":"long enough"}])" : "long enough");
    EXPECT_EQ(sent[isActivity ? "feedid" : "refFeedId"].text(), "5");
    EXPECT_EQ(isOpen(), !each.ends);
    EXPECT_EQ(loaded() - before, each.ends ? 0 : 1);
  }
  EXPECT_EQ(countPosted("NIMBUS_EMOTIONACTIVE_SUCCESSREQUEST"), 6);
}

TEST_F(AnswerHelpTest, theActivityEndsWithTheLastAnswerEachTime) {
  constexpr int LastOfWomen = 14;
  const auto service = service::serve(phone);
  for (const char* opening : {"first", "second"}) {
    SCOPED_TRACE(opening);
    page = &phone.open("NimbusAnswerHelpPage.vela", parseJson(R"({"source": "act"})"));
    phone.advance(1);
    for (int i = 1; i <= LastOfWomen; ++i) {
      ASSERT_TRUE(isOpen()) << i;
      phone.type("long enough");
      phone.tap("发送");
      phone.advance(1);
    }
    EXPECT_FALSE(isOpen());
  }
}

TEST_F(AnswerHelpTest, keepsTheWorryThatIsAnsweredAfterAll) {
  open(R"({"feedid": "5"})");
  phone.http.delay = 2;
  phone.tap("换一条");
  phone.type("I know this");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("worry 5") && phone.shows("I know this"));
}

TEST_F(AnswerHelpTest, goesOnWithWhoeverGivesHisWordsUp) {
  open(R"({"feedid": "5"})");
  phone.http.delay = 3;
  phone.tap("换一条");
  phone.type("I know this");
  phone.tap("换一条");
  phone.advance(1);
  phone.tap("确定");
  phone.advance(5);
  EXPECT_FALSE(phone.shows("worry 5") || phone.shows("I know this"));
}

TEST_F(AnswerHelpTest, sendsNothingToNobody) {
  phone.http.fail("v4/nimbus/feed/activityDrift");
  phone.open("NimbusAnswerHelpPage.vela");
  phone.advance(1);
  phone.tap("20字以上更有机会获得流星奖励");
  phone.type("long enough");
  phone.tap("发送");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Check), 0);
  EXPECT_EQ(loaded(), 2) << "the worry is asked for once more";
}

TEST_F(AnswerHelpTest, asksBeforeAnAnswerIsLostOrUnrewarded) {
  open();
  const int before = loaded();
  phone.tap("换一条");
  phone.advance(0.5);
  EXPECT_EQ(loaded(), before + 1);
  phone.type("hm");
  const struct {
    const char *tap, *question, *stay;
  } cases[] = {{"换一条", "你写的解答还未发布，确认要换一条吗？", "取消"},
               {"扔回", "发送后可获得30流星，是否放弃发送？", "继续编辑"},
               {"发送", "小于5个字无法获得流星奖励", "取消"}};
  for (const auto& each : cases) {
    phone.tap(each.tap);
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows(each.question));
    phone.tap(each.stay);
    phone.advance(0.5);
  }
  EXPECT_EQ(loaded(), before + 1);
  EXPECT_EQ(phone.http.count(Check), 0);
  phone.back(), phone.back();
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(0.5);
  EXPECT_FALSE(phone.host.navigator.top());
}

TEST_F(AnswerHelpTest, aLateReplyLeavesTheNextWorryAlone) {
  open(R"({"feedid": "5"})");
  phone.http.hold(Send);
  phone.type("long enough");
  phone.tap("发送");
  phone.advance(0.5);
  phone.tap("换一条");
  phone.advance(0.5);
  phone.tap("确定");
  phone.advance(1);
  phone.type("to the next");
  const int before = loaded();
  ASSERT_TRUE(phone.http.answer(Send, ok(Value::map({{"answerSendNum", 3}}))));
  phone.advance(1);
  EXPECT_EQ(loaded(), before);
  EXPECT_TRUE(phone.shows("to the next"));
}

TEST_F(AnswerHelpTest, aQuestionGoesWithItsWords) {
  for (const auto& [tap, question] : {std::pair{"扔回", "是否放弃发送？"}, {"换一条", "确认要换一条吗？"}}) {
    open(R"({"feedid": "5"})");
    phone.http.hold(Send);
    phone.type("long enough");
    phone.tap("发送");
    phone.advance(0.5);
    phone.tap(tap);
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows(question));
    ASSERT_TRUE(phone.http.answer(Send, ok(Value::map())));
    phone.advance(1);
    EXPECT_FALSE(phone.shows(question)) << "they are published";
    EXPECT_TRUE(phone.shows("worry ") && !phone.shows("worry 5"));
  }
}

TEST_F(AnswerHelpTest, answersTheNextWorryWhileTheFirstAnswerIsOnItsWay) {
  open(R"({"feedid": "5"})");
  phone.http.hold(Send);
  for (const char* answer : {"to the first", "to the next"}) {
    phone.type(answer);
    phone.tap("发送");
    phone.tap("发送");
    phone.advance(0.5);
    EXPECT_EQ(phone.http.last(Send).params["content"].text(), answer);
    if (phone.http.count(Send) > 1) break;
    phone.tap("换一条");
    phone.advance(0.5);
    phone.tap("确定");
    phone.advance(1);
  }
  EXPECT_EQ(phone.http.count(Send), 2);
  EXPECT_EQ(phone.http.last(Send).params["refFeedId"].text(), "next");
}

TEST_F(AnswerHelpTest, leavesNothingOfAWorryThatIsAnswered) {
  constexpr std::string_view Next = "v4/nimbus/feed/activityDrift";
  open(R"({"feedid": "5"})");
  phone.http.hold(Next);
  phone.type("long enough");
  phone.tap("发送");
  phone.advance(1);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "") << "it can't be sent again";
  phone.http.answer(Next, ok(parseJson(R"({"feedid": "6", "content": "no title, no name"})")));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("no title, no name"));
  EXPECT_FALSE(phone.shows("worry 5"));
  EXPECT_FALSE(phone.shows("Ada")) << "who asked the one before";
}

TEST_F(AnswerHelpTest, actsOnRefusals) {
  const struct {
    int code;
    bool ends, silences;
  } cases[] = {{501, true, false}, {515, true, false}, {10014, true, false}, {517, false, true}, {3, false, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(each.code);
    phone.opened.clear();
    open(R"({"source": "act"})");
    phone.http.on("v4/nimbus/comment/add", refusal(each.code, "no").set("data", "be quiet"));
    phone.type("long enough");
    phone.tap("发送");
    phone.advance(1);
    EXPECT_EQ(isOpen(), !each.ends);
    EXPECT_EQ(phone.opened.size(), each.silences ? 1u : 0u);
  }
}

// ---- A worry that drifted here

TEST_F(AnswerComposerTest, answersAReceivedWorryAsTheServiceDecides) {
  constexpr std::string_view Private = "v4/nimbus/drift/reply";
  const struct {
    const char *way, *button;
    bool isPublicOk;
    int publicly, privately;
    bool closes;
  } cases[] = {{"A", "发送", true, 0, 1, true},
               {"B", "发布", true, 1, 0, true},
               {"B", "发布", false, 1, 0, false},
               {"C", "发送", false, 1, 1, true},
               {"", "发送", true, 0, 0, false}};
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.way) + (each.isPublicOk ? "" : ", refused"));
    phone.http.requests.clear();
    phone.http.on(Send, each.isPublicOk ? ok(Value::map()) : refusal(1, "no"));
    page = &phone.openEmpty();
    nimbus = std::make_unique<NimbusContext>(*page, settings);
    openReceivedWorry(*nimbus, Value::map({{"helpMd5Group", each.way},
                                           {"feed", parseJson(R"({"feedid": "789", "userId": "8", "title": "Lost",
                                                                  "userVo": {"userId": "456"}})")}}));
    phone.advance(1);
    EXPECT_FALSE(phone.shows(each.button)) << "nothing to send yet";
    phone.back(), phone.back();
    phone.tap("说点什么吧...");
    phone.type(" found ");
    phone.tap(each.button);
    phone.advance(1);
    EXPECT_EQ(phone.http.count(Send), each.publicly);
    EXPECT_EQ(phone.http.count(Private), each.privately);
    EXPECT_EQ(phone.shows("收到烦恼电波"), !each.closes);
  }
  EXPECT_EQ(phone.count("statistics.task"), 2);
  phone.tap("扔回");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("收到烦恼电波"));
}

TEST_F(AnswerComposerTest, aReceivedWorryStaysInReachWhenThePhoneIsFolded) {
  phone.unfold({800, 1000});
  page = &phone.openEmpty({800, 1000});
  nimbus = std::make_unique<NimbusContext>(*page, settings);
  const std::string lines(3000, 'x');
  openReceivedWorry(*nimbus,
                    Value::map({{"helpMd5Group", "B"}, {"feed", Value::map({{"content", lines + " the end"}})}}));
  phone.advance(1);
  page->window().dropFocus();
  phone.unfold({375, 667});
  phone.advance(0.5);
  for (int i = 0; i < 12; ++i) phone.drag({180, 400}, {180, 160}), phone.advance(0.5);
  EXPECT_LE(bottomOf("the end"), phone.find("说点什么吧...")->frameInWindow().y) << "it can be read whole";
  phone.tap("扔回");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("收到烦恼电波"));
}

TEST_F(AnswerComposerTest, signsPrivateAnswers) {
  constexpr std::string_view Private = "v4/nimbus/drift/reply";
  EXPECT_EQ(signDriftReply("123", "456", "789", "key"), md5Hex("123-456-789-key"));
  EXPECT_EQ(signDriftReply("", "456", "789", "key"), md5Hex("-456-789-key"));
  page = &phone.openEmpty();
  nimbus = std::make_unique<NimbusContext>(*page, settings);
  const Value post = parseJson(R"({"feedid": "789", "userId": "8", "userVo": {"userId": "456"}})");
  for (const auto& [code, message, shown] :
       {std::tuple{702, "", "你的流星不足"}, {3, "busy", "busy"}, {3, "", "发送私信失败"}}) {
    phone.http.on(Private, refusal(code, message));
    sendDriftReply(*nimbus, {post, "hi"}, page->life(), [](bool sent) { EXPECT_FALSE(sent); });
    phone.advance(0.5);
    EXPECT_TRUE(phone.shows(shown) || phone.toasts.back() == shown) << shown;
  }
  const Value sent = phone.http.last(Private).params;
  EXPECT_EQ(sent["sign"].text(), md5Hex("7-456-789-" + settings.driftKey));
  EXPECT_EQ(sent["receiver"].text(), "8");
}

// ---- Companions

TEST_F(QuestionsTest, listsCompanions) {
  constexpr std::string_view Companions = "v4/nimbus/user/companion";
  phone.http.on(Companions, ok(parseJson(R"({"index": 0, "count": 3, "remain": 0, "lists": [
      {"name": "Robo", "companionAi": 1, "action": "{\"m\": {\"a\": \"talk\"}}"},
      {"type": "line", "name": "hidden"}, {"name": "Ann", "companionAi": "1"}]})")));
  phone.open("NimbusHelpDeskView.vela");
  phone.advance(0.5);
  const std::vector<std::string> shown = phone.texts();
  EXPECT_THAT(shown, IsSupersetOf({"Robo", "以上为新通知", "Ann", "到达了小云穹的尽头"}));
  EXPECT_EQ(std::ranges::count(shown, "AI"), 1);
  EXPECT_FALSE(phone.shows("hidden"));
  phone.tap("Ann");
  EXPECT_TRUE(phone.opened.empty());
  phone.tap("Robo");
  EXPECT_THAT(phone.opened.back(), HasSubstr("talk"));

  phone.http.fail(Companions);
  phone.open("NimbusHelpDeskView.vela");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("网络开小差了"));
  phone.http.on(Companions, ok(parseJson(R"({"lists": []})")));
  phone.tap("下拉刷新");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("这里还没有内容"));
}

}  // namespace
}  // namespace kx::nimbus
