/*
 * Drives the answering page as a user would, by typing, tapping and letting time pass on a
 * simulated phone, then checks what was requested, shown and closed. The prepared service returns
 * the worry that is asked for by id and one called "next" otherwise, so a test can tell which of
 * them is on the page. Held and delayed replies make the overlaps that matter here, such as an
 * answer still out while the next worry is read.
 */
#include <algorithm>
#include <string>
#include <utility>

#include "local_service/attach.h"
#include "nimbus/pages/questions/QuestionsFixture.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/HostEditText.h"
#include "platform/views/TextTarget.h"

namespace kx::nimbus {
namespace {

class AnswerHelpTest : public QuestionsTest {
 protected:
  // The reply is prepared before the page opens, because the page asks for its first worry while
  // it is being built. The second that passes afterwards lets that reply and the delayed keyboard
  // through.
  void open(std::string_view params = "{}") {
    phone.http.on("v4/nimbus/feed/activityDrift", [this](const auto& request) {
      const std::string id = request.params["feedId"].text();
      // An id of 5 gives the title "worry 5"; without an id the title is just "worry " and the
      // feedid is "next".
      return ok(Value::map(
          {{"feedid", id.empty() ? "next" : id}, {"title", "worry " + id}, {"userVo", Value::map({{"name", "Ada"}})}}));
    });
    page = &phone.open("NimbusAnswerHelpPage.vela", parseJson(params));
    phone.advance(1);
  }
  bool isOpen() const {  // also below a warning
    // Only addresses are compared, so this also works when the page has been closed and `page`
    // points to nothing that lives.
    return std::ranges::any_of(phone.host.navigator.pages(), [this](const auto& open) { return open.get() == page; });
  }
  // The count runs on over several openings, so tests that load more than once compare it with an
  // earlier value.
  int loaded() const { return phone.http.count("v4/nimbus/feed/activityDrift"); }
  PageHost* page = nullptr;
};

TEST_F(AnswerHelpTest, endsAfterAsManyAnswersAsAreRewarded) {
  constexpr std::string_view Comment = "v4/nimbus/comment/add";
  const struct {
    // The same 9 answers end the page for a man in the activity and for a woman outside it, but
    // not for a woman inside it. 14 for a man and 10 outside show that only the exact number ends
    // it.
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
    // Taken after the opening, so that just the load that follows the answer is counted.
    const int before = loaded();
    phone.type("long enough");
    phone.tap("发送");
    phone.advance(1);
    const bool isActivity = std::string_view(each.source) == "act";
    const Value sent = phone.http.last(isActivity ? Comment : Send).params;
    // In the activity the text travels as a list of parts, elsewhere as it was typed.
    EXPECT_EQ(sent["content"].text(), isActivity ? R"([{"type":1,"text":"long enough"}])" : "long enough");
    EXPECT_EQ(sent[isActivity ? "feedid" : "refFeedId"].text(), "5");
    EXPECT_EQ(isOpen(), !each.ends);
    EXPECT_EQ(loaded() - before, each.ends ? 0 : 1);
  }
  // Once for each of the six cases, with or without the activity and whether or not the page ends.
  EXPECT_EQ(countPosted("NIMBUS_EMOTIONACTIVE_SUCCESSREQUEST"), 6);
}

TEST_F(AnswerHelpTest, theActivityEndsWithTheLastAnswerEachTime) {
  constexpr int LastOfWomen = 14;
  // No count is prepared here: the local service keeps it from one answer to the next. The second
  // opening shows that the page can be gone through to its end again.
  const auto service = service::serve(phone);
  for (const char* opening : {"first", "second"}) {
    SCOPED_TRACE(opening);
    page = &phone.open("NimbusAnswerHelpPage.vela", parseJson(R"({"source": "act"})"));
    phone.advance(1);
    for (int i = 1; i <= LastOfWomen; ++i) {
      // The page has to be open before each of the 14 answers, so closing one too early fails here
      // with its number.
      ASSERT_TRUE(isOpen()) << i;
      phone.type("long enough");
      phone.tap("发送");
      phone.advance(1);
    }
    EXPECT_FALSE(isOpen());
  }
}

TEST_F(AnswerHelpTest, keepsTheWorryThatIsAnsweredAfterAll) {
  for (const bool isComposed : {false, true}) {  // by an input method
    open(R"({"feedid": "5"})");
    // The next worry takes 2 seconds, and the text is begun before it comes. The page must then
    // drop it and keep worry 5.
    phone.http.delay = 2;
    phone.tap("换一条");
    if (isComposed)
      phone.window().typing()->compose("I know this", 11);
    else
      phone.type("I know this");
    phone.advance(3);
    EXPECT_TRUE(phone.shows("worry 5") && phone.shows("I know this")) << isComposed;
    phone.http.delay = 0;
  }
}

TEST_F(AnswerHelpTest, goesOnWithWhoeverGivesHisWordsUp) {
  open(R"({"feedid": "5"})");
  // The first skip finds nothing written and its request is out for 3 seconds. The confirmed
  // second skip sends no request of its own but must change what the first one does to the words.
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
  // With no worry loaded, sending must ask for one again and must not have the text checked: two
  // loads and no check.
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
  // Nothing is written yet, so this skip loads at once and brings no question.
  phone.tap("换一条");
  phone.advance(0.5);
  EXPECT_EQ(loaded(), before + 1);
  // Two characters are a draft and also fewer than 5, so all three buttons have something to ask.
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
  // Staying brought the keyboard back, so the first press closes it and the second reaches the
  // page.
  phone.back(), phone.back();
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(0.5);
  EXPECT_FALSE(phone.host.navigator.top());
}

// Also when it was the last one that is rewarded.
TEST_F(AnswerHelpTest, aLateReplyLeavesTheNextWorryAlone) {
  // A count of 3 would load another worry and 9 would close the page. Neither may happen while the
  // next answer is being written.
  for (const int answers : {3, 9}) {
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
    ASSERT_TRUE(phone.http.answer(Send, ok(Value::map({{"answerSendNum", answers}}))));
    phone.advance(1);
    EXPECT_EQ(loaded(), before);
    ASSERT_TRUE(isOpen());
    EXPECT_TRUE(phone.shows("to the next"));
  }
}

TEST_F(AnswerHelpTest, aQuestionGoesWithItsWords) {
  for (const auto& [tap, question] : {std::pair{"扔回", "是否放弃发送？"}, {"换一条", "确认要换一条吗？"}}) {
    open(R"({"feedid": "5"})");
    // The answer is held, so the question comes up while the words are still on their way. Their
    // success must then take it down and bring the next worry.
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
    // The second tap finds worry 5 or "next" already being answered, so two answers make two
    // requests, not four.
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

// The first answer was sent, and still counts.
TEST_F(AnswerHelpTest, givesUpOnlyTheWordsForTheWorryThatIsRead) {
  constexpr std::string_view Delete = "v4/nimbus/feed/del";
  for (const std::string_view waits : {Check, Send}) {
    SCOPED_TRACE(waits);
    open(R"({"feedid": "5"})");
    // The first round leaves the check held; this gives the second round a check that replies at
    // once.
    phone.http.on(Check, ok(Value::map()));
    phone.http.hold(Send);
    // In the first round he moves on before the text is even checked, in the second while it is
    // being published.
    phone.http.hold(waits);
    phone.type("to the first");
    phone.tap("发送");
    phone.advance(0.5);
    phone.tap("换一条");
    phone.advance(0.5);
    phone.tap("确定");
    phone.advance(1);
    if (waits == Check) phone.http.answer(Check, ok(Value::map()));
    phone.type("to the next");
    phone.back(), phone.back();
    phone.advance(0.5);
    phone.tap("放弃");
    phone.advance(0.5);
    // The reply carries an id that a deletion could use. No deletion and one toast show that
    // giving up the second answer left the first alone.
    ASSERT_TRUE(phone.http.answer(Send, ok(Value::map({{"feedid", "31"}}))));
    phone.advance(0.5);
    EXPECT_EQ(phone.http.count(Delete), 0);
    EXPECT_EQ(std::ranges::count(phone.toasts, "发布成功"), 1);
    phone.toasts.clear();
  }
}

TEST_F(AnswerHelpTest, leavesNothingOfAWorryThatIsAnswered) {
  constexpr std::string_view Next = "v4/nimbus/feed/activityDrift";
  open(R"({"feedid": "5"})");
  // The page is caught between two worries: the first is answered and the next hasn't come, yet
  // the editor must be empty already.
  phone.http.hold(Next);
  phone.type("long enough");
  phone.tap("发送");
  phone.advance(1);
  EXPECT_EQ(phone.find<HostEditText>()->text(), "") << "it can't be sent again";
  // It has neither a title nor a user, so whatever was shown of the worry before has to be
  // cleared, not just overwritten.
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
    // Long enough for the half second that the page waits before it closes on a refusal.
    phone.advance(1);
    EXPECT_EQ(isOpen(), !each.ends);
    EXPECT_EQ(phone.opened.size(), each.silences ? 1u : 0u);
  }
}

}  // namespace
}  // namespace kx::nimbus
