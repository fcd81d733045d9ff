/*
 * Drives the answer composer, the sheet for a received worry and the list of companions as a user
 * would, on a simulated phone. A test scripts what the service will say, taps and types, lets time
 * run with advance(), and then looks at the screen, the toasts and the requests that went out. The
 * script has to be set before the tap that sends the request, and nothing can be judged until
 * enough time has passed. Requests, toasts and counted calls gather on the one phone during a
 * test, so later expectations include what earlier steps left there.
 */
#include <algorithm>
#include <string>

#include "nimbus/core/InPageViews.h"
#include "nimbus/core/NimbusSettings.h"
#include "nimbus/core/driftReply.h"
#include "nimbus/pages.h"
#include "nimbus/pages/questions/NimbusAnswerHelpDialogView.h"
#include "nimbus/pages/questions/QuestionsFixture.h"
#include "platform/values/Text.h"
#include "platform/views/HostEditText.h"

namespace kx::nimbus {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;

class AnswerComposerTest : public QuestionsTest {
 protected:
  // Puts a composer on an empty page and gives it a second to settle. It may be called again
  // within a test: the page before it is closed first, so that later taps and searches meet the
  // new composer. Tests that need another moment, or another sheet, build page and context
  // themselves.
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
  // The context is built from the page and the settings, so it goes while the fixture is still
  // whole.
  void TearDown() override { nimbus.reset(); }

  const NimbusSettings settings{.views = inPageViews()};
  PageHost* page = nullptr;
  std::unique_ptr<NimbusContext> nimbus;
};

// Each round publishes twice: first the check refuses the words, then it lets them through. The
// cases show how taps make the emotion: none gives 0, the same one twice takes it back to 0, and a
// second one replaces the first and gives 2.
TEST_F(AnswerComposerTest, publishesWhatTheServiceHasChecked) {
  const struct {
    const char* name;
    std::vector<const char*> taps;
    int emotion;
  } cases[] = {{"plain", {}, 0}, {"taken back", {"摸头", "摸头"}, 0}, {"changed", {"摸头", "气愤"}, 2}};
  // Answers need time here, so that the second tap and the late emotion below fall while the first
  // request is still on its way.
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
    // No time passes between these three taps. The emotion sent must be the one chosen before the
    // first of them.
    phone.tap("发布");
    phone.tap("发布");
    phone.tap("气愤");  // too late for this answer
    phone.advance(1);
    EXPECT_EQ(phone.http.last(Check).params["content"].text(), "hold on");
    const Value sent = phone.http.last(Send).params;
    // The two fields are compared in one go: feed "5" and the words without the blanks around them
    // make "5hold on".
    EXPECT_EQ(sent["refFeedId"].text() + sent["content"].text(), "5hold on");
    EXPECT_EQ(sent["emotion"].num(), each.emotion);
    EXPECT_EQ(phone.http.count(Send), 1) << "a second tap sends nothing twice";
    EXPECT_FALSE(phone.shows("回复烦恼"));
    EXPECT_EQ(lastPosted(Noti::Answered)["answerNum"].num(), 8);
    // The next round counts requests from zero. Toasts are left to gather, which is why the list
    // at the end holds two for each of the three rounds.
    phone.http.requests.clear();
  }
  EXPECT_THAT(phone.toasts, ElementsAre("no", "发布成功", "no", "发布成功", "no", "发布成功"));
}

// Here the check lets the words pass and publishing itself fails, once by a refusal with its
// reason and once by a reply that is no map. The second gets words of its own, which ask the user
// to look at the replies before publishing again.
TEST_F(AnswerComposerTest, keepsWordsThatWereNotPublished) {
  open({.feedId = "5"});
  phone.type("hold on");
  const struct {
    Value reply;
    const char* why;
  } failures[] = {{refusal(1, "no"), "no"}, {Value(""), "网络异常，重新发布前请先查看回复"}};
  for (const auto& [reply, why] : failures) {
    phone.http.on(Send, reply);
    phone.tap("发布");
    phone.advance(1);
    EXPECT_THAT(phone.toasts, Contains(why));
    ASSERT_TRUE(phone.find<HostEditText>());
    EXPECT_EQ(phone.find<HostEditText>()->text(), "hold on");
  }
  // The same words go out a third time without being typed again, so a failure must leave the
  // composer able to send.
  phone.http.on(Send, ok(Value::map()));
  phone.tap("发布");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("回复烦恼"));
}

// The first composer is given up while its answer is on the way, and a second one publishes the
// same words for the same feed. That must not send them twice: one request is counted, and its
// answer closes the second composer.
TEST_F(AnswerComposerTest, closesWithTheSameWordsOfAnEarlierOne) {
  phone.http.hold(Send);
  open({.feedId = "5"});
  const auto publish = [this] {
    phone.type("hold on");
    phone.tap("发布");
    phone.advance(0.5);
  };
  publish();
  phone.tap("取消");
  phone.advance(0.5);
  phone.tap("放弃");
  phone.advance(1);
  // Not open(), which would replace the context. Both composers have to share the one that knows
  // of the first request.
  inPageViews().answerComposer(*nimbus, {.feedId = "5"});
  phone.advance(1);
  publish();
  EXPECT_EQ(phone.http.count(Send), 1);
  phone.http.answer(Send, ok(Value::map()));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("回复烦恼"));
}

// Nothing is typed: emotion 1 fills the field by itself, and what it filled in is sent like words
// of the user's own.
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
  // The place to go to is itself JSON, packed as a string inside the reply, hence the escaped
  // quotes.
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

// The answer for feed 5 arrives when the composer for feed 6 is open. It may neither show its
// invitation over the new composer nor close it.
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

// Blanks and line breaks count as nothing written: they are not sent to be checked, and the
// composer closes without a question. A single "x" is enough to be asked, whichever way the user
// leaves.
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
                                                                // A point near the top of the 375 by 812 screen,
                                                                // beside no button: a tap there is one more way to
                                                                // leave.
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
  // Two composers were opened in this test and each is counted once when it goes, however often
  // the second one asked its question.
  EXPECT_EQ(phone.count("statistics.pageExit"), 2);
}

// Leaving soon after opening must not let the keyboard come up over the question or over the
// closed composer. So the test waits 0.3 seconds where open() would wait a whole one.
TEST_F(AnswerComposerTest, itsKeyboardCoversNoQuestion) {
  page = &phone.openEmpty();
  nimbus = std::make_unique<NimbusContext>(*page, settings);
  inPageViews().answerComposer(*nimbus, {.feedId = "5", .text = "There, there", .emotion = 1});
  phone.advance(0.3);
  phone.tap("取消");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("要放弃写的内容吗？"));
  EXPECT_FALSE(page->window().typing());
  phone.tap("放弃");
  phone.advance(1);
  inPageViews().answerComposer(*nimbus, {.feedId = "5"});
  phone.advance(0.3);
  phone.tap("取消");  // which closes it, as nothing is written
  // Looked at shortly after the tap, as a keyboard that came up late would show here.
  phone.advance(0.15);
  EXPECT_FALSE(page->window().typing());
}

// The answer arrives while the user is being asked whether to give the words up. Composer and
// question must go together, or the question would be about words that are already published.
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
  // With the keyboard up the composer stands on it instead, so the focus has to go before the
  // middle can be measured.
  page->window().dropFocus();
  for (const Size screen : {Size{375, 667}, Size{667, 375}, Size{800, 1000}}) {
    phone.unfold(screen);
    phone.advance(0.5);
    // Halfway between the top of the heading and the bottom of the emotions has to lie within 50
    // of the middle. On a screen 667 high that is 333.5, give or take 50.
    EXPECT_NEAR((phone.find("回复烦恼")->frameInWindow().y + bottomOf("摸头")) / 2, screen.height / 2, 50);
  }
}

// In the last case the page is 754 high and ends 58 above the bottom of the screen, yet the
// expected place is the same as in the others. The keyboard is measured from the bottom of the
// screen, so only the part that reaches into the page may lift the composer.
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
    // A keyboard of 700 is taken for no more than half the screen: 812 less 406 leaves 406, and
    // the emotions end about 20 above that.
    EXPECT_NEAR(bottomOf("摸头"), 406 - 20, 8);
  }
  // One for each composer opened, not one for each change of the keyboard.
  EXPECT_EQ(phone.count("logger.realtime"), 3);
}

TEST_F(AnswerComposerTest, takesAThousandCharacters) {
  open({.feedId = "5"});
  // Five more than fit: the first 1000 stay, and the user is told once.
  phone.type(std::string(1005, 'x'));
  EXPECT_EQ(phone.find<HostEditText>()->text().size(), 1000u);
  EXPECT_THAT(phone.toasts, ElementsAre("已达到最大字数限制"));
}

// ---- A worry that drifted here

TEST_F(AnswerComposerTest, answersAReceivedWorryAsTheServiceDecides) {
  constexpr std::string_view Private = "v4/nimbus/drift/reply";
  // The group decides where an answer goes: A privately, B publicly, C both ways, and none at all
  // nowhere. A refused public answer keeps the sheet open, even in group C, where the private one
  // is sent all the same.
  const struct {
    const char *way, *button;
    bool isPublicOk;
    int publicly, privately;
    bool closes;
  } cases[] = {{"A", "发送", true, 0, 1, true}, {"B", "发布", true, 1, 0, true},   {"B", "发布", false, 1, 0, false},
               {"C", "发送", true, 1, 1, true}, {"C", "发送", false, 1, 1, false}, {"", "发送", true, 0, 0, false}};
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
    // Going back with nothing written puts the writing away but not the worry, so the hint can be
    // tapped to begin again.
    phone.back(), phone.back();
    phone.tap("说点什么吧...");
    phone.type(" found ");
    phone.tap(each.button);
    phone.advance(1);
    EXPECT_EQ(phone.http.count(Send), each.publicly);
    EXPECT_EQ(phone.http.count(Private), each.privately);
    EXPECT_EQ(phone.shows("收到烦恼电波"), !each.closes);
  }
  EXPECT_EQ(phone.count("statistics.task"), 3);
  // The last case sent nothing and left its sheet open, so there is still a worry to throw back.
  phone.tap("扔回");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("收到烦恼电波"));
}

// In group C the public answer is refused twice while the private one is still waiting. Sending
// the corrected words must try the public way again without writing to the other person a second
// time.
TEST_F(AnswerComposerTest, whoCorrectsAPublicAnswerTellsTheOtherOneOnce) {
  constexpr std::string_view Private = "v4/nimbus/drift/reply";
  phone.http.on(Send, refusal(1, "no"));
  phone.http.hold(Private);
  page = &phone.openEmpty();
  nimbus = std::make_unique<NimbusContext>(*page, settings);
  openReceivedWorry(*nimbus, Value::map({{"helpMd5Group", "C"}, {"feed", parseJson(R"({"feedid": "789"})")}}));
  phone.advance(1);
  for (const char* text : {"found", " it"}) {
    phone.tap(*phone.find<HostEditText>());
    phone.type(text);
    phone.tap("发送");
    phone.advance(1);
  }
  EXPECT_EQ(phone.http.count(Send), 2);
  EXPECT_EQ(phone.http.count(Private), 1);
}

// The sheet is laid out on a wide screen and then has to fit a small one. Twelve drags of 240
// each, 2880 in all, bring up the end of the long text, which must come to rest above the field
// for the answer.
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

// The sign is the MD5 of four parts joined by dashes, and an empty part keeps its dash. The post
// carries two ids for its author: the one in userVo, 456, goes into the sign, while the plain
// userId, 8, is the receiver.
TEST_F(AnswerComposerTest, signsPrivateAnswers) {
  constexpr std::string_view Private = "v4/nimbus/drift/reply";
  EXPECT_EQ(signDriftReply("123", "456", "789", "key"), md5Hex("123-456-789-key"));
  EXPECT_EQ(signDriftReply("", "456", "789", "key"), md5Hex("-456-789-key"));
  page = &phone.openEmpty();
  nimbus = std::make_unique<NimbusContext>(*page, settings);
  const Value post = parseJson(R"({"feedid": "789", "userId": "8", "userVo": {"userId": "456"}})");
  // Code 702 has words of its own. For other codes the service's message is shown, and a general
  // one stands in when that is empty.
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
  // The mark "AI" needs the number 1, so Ann with the text "1" gets none. The entry of type "line"
  // turns into a divider with fixed words, and its name stays hidden.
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
  // Ann comes first, while nothing has been opened yet: without an action a tap on her leads
  // nowhere.
  phone.tap("Ann");
  EXPECT_TRUE(phone.opened.empty());
  phone.tap("Robo");
  EXPECT_THAT(phone.opened.back(), HasSubstr("talk"));

  // A failed request and an empty list must look different. After the failure a tap on the words
  // to refresh asks again.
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
