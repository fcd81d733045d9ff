/*
 * Plays the registration through on a simulated phone, whose clock the tests move forward
 * themselves. The fixture answers both requests with success, and single tests replace an answer
 * with a failure, a refusal or a delay. Most tests open the page, let the greetings pass, tap by
 * visible text and then look at requests, events and opened pages. Waiting times matter, as they
 * decide which step of the talk has been reached.
 */
#include "nimbus/core/NimbusFixture.h"
#include "nimbus/pages/register/wayIn.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"

namespace kx::nimbus {
namespace {

using testing::HasSubstr;

constexpr std::string_view Questions = "v4/nimbus/register/welcome", Make = "v4/nimbus/register/index",
                           Done = "NIMBUS_BUSINESS_REGISTER_DONE_NOTI", Closed = "NIMBUS_BUSINESS_REGISTER_CLOSE_NOTI";
// Seconds for the greetings and the bubble after them, until the options can be tapped.
constexpr double Greetings = 8;

// The cases sit on both sides of each version limit: 8840 and 8841 on Android, 4541 and 4542 on
// iOS. The last one has all that the app's home needs, and still the service's action wins.
TEST(WayIn, followsTheServiceThenTheApp) {
  const struct {
    Os os;
    int version;
    bool inExperiment;
    std::string_view action;
    RegisterWay way;
  } cases[] = {
      {Os::Android, 8840, true, "", RegisterWay::FeedList},  {Os::Android, 8841, true, "", RegisterWay::AppHome},
      {Os::Android, 8841, false, "", RegisterWay::FeedList}, {Os::iOS, 4541, true, "", RegisterWay::FeedList},
      {Os::iOS, 4542, true, "", RegisterWay::AppHome},       {Os::iOS, 4542, true, "x", RegisterWay::ServersGoto}};
  for (const auto& each : cases) {
    HostSystem system;
    system.os = each.os;
    system.appVersion = each.version;
    EXPECT_EQ(wayIn(system, each.inExperiment, each.action), each.way) << each.version;
  }
}

class RegisterTest : public NimbusFixture {
 protected:
  RegisterTest() {
    phone.http.on(Questions, questions());
    phone.http.on(Make, ok(parseJson(R"({"userId": "7", "name": "Moon", "attribute": "You listen."})")));
  }
  static Value questions() {
    // Two of the four can't be answered, one without options and one with an empty list. The long
    // text of the last has to wrap.
    return ok(parseJson(R"({"questions": [
        {"id": 3, "question": "Where?", "options": [{"id": 31, "desc": "sea"}, {"id": 32, "desc": "roof"}]},
        {"id": 5, "question": "Nothing to choose"},
        {"id": 6, "question": "Nothing here either", "options": []},
        {"id": 7, "question": "When do you feel most awake, and what would you like to do then?", "options": [{"id": 71, "desc": "dawn"}, {"id": 72, "desc": "dusk"}]}]})"));
  }
  void open(double seconds = Greetings) {
    phone.open("NimbusRegisterPage.vela", Value::map({{"feedId", "12"}}));
    phone.advance(seconds);
  }
  void tap(std::string_view text, double wait = 0.7) {
    phone.tap(text);
    phone.advance(wait);
  }
  void answerAll() {
    tap("sea");
    tap("dusk");
    tap("选好了");
  }
};

TEST_F(RegisterTest, makesAPassOfTheAnswers) {
  open();
  EXPECT_TRUE(phone.shows("先了解几个简单问题"));
  EXPECT_FALSE(phone.shows("Nothing"));
  // Comparing heights shows that the long question takes more than one line.
  EXPECT_GT(phone.find("When do")->frame().height, 1.5 * phone.find("Where?")->frame().height) << "it can be read";
  tap("sea");
  tap("dusk");
  // The second tap takes "dusk" back, so the button sleeps again and the next tap must send
  // nothing.
  tap("dusk");
  tap("选好了");
  EXPECT_EQ(phone.http.count(Make), 0) << "a choice was taken back";
  tap("roof");
  tap("dusk");
  // 0.9 seconds stay below the least time of one second: the request is out, but the pass must not
  // be there yet.
  tap("选好了", 0.9);
  const Value sent = phone.http.last(Make).params;
  EXPECT_EQ(sent["questionIds"].text(), "3,7");
  EXPECT_EQ(sent["answerIds"].text(), "32,72");
  EXPECT_EQ(sent["feedId"].text(), "12");
  EXPECT_FALSE(phone.lastCall("statistics.click")["logid"]) << "not even an empty one";
  EXPECT_TRUE(phone.shows("正在为你生成云穹通行证"));
  EXPECT_EQ(countPosted(Done), 0) << "it takes a second at least";

  phone.advance(3);
  EXPECT_TRUE(phone.shows("You listen."));
  EXPECT_TRUE(phone.shows("Moon"));
  EXPECT_EQ(countPosted(Done), 1);
  EXPECT_TRUE(phone.lastCall("nimbus.updateUser")["registered"].flag());
  tap("进入小云穹");
  EXPECT_THAT(phone.opened.back(), HasSubstr("NimbusFeedPage.vela"));
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
}

TEST_F(RegisterTest, canBeReadWhenThePhoneIsFolded) {
  phone.unfold({800, 1000});
  open();
  // The window's width after folding, less the space that a bubble leaves free at its far side.
  const double most = 375 - 70;
  // Makes sure that the bubble was wider before. Otherwise the check after folding would prove
  // nothing.
  ASSERT_GT(phone.find("先了解几个简单问题")->frameInWindow().right(), most);
  phone.unfold({375, 667});
  phone.advance(0.5);
  EXPECT_LE(phone.find("先了解几个简单问题")->frameInWindow().right(), most);
  EXPECT_TRUE(phone.shows("选好了")) << "the talk goes on at its end";
}

TEST_F(RegisterTest, asksForTheQuestionsAgain) {
  phone.http.fail(Questions);
  // Long enough for the attempts, 2 seconds apart, and for the greetings, after which the retry is
  // on offer.
  open(12);
  EXPECT_EQ(phone.http.count(Questions), 3);
  phone.http.on(Questions, questions());
  tap("请点击重试", 2);
  EXPECT_EQ(phone.http.count(Questions), 4);
  EXPECT_TRUE(phone.shows("Where?"));
  EXPECT_FALSE(phone.shows("请点击重试"));

  phone.http.on(Questions, refusal(1009));
  open(12);
  // One more than the 4 from before: this refusal ends the attempts after the first.
  EXPECT_EQ(phone.http.count(Questions), 5) << "there are none";
}

TEST_F(RegisterTest, triesTheSameAnswersAgain) {
  phone.http.on(Make, refusal(1, "busy"));
  open();
  answerAll();
  tap("请点击重试");
  phone.http.on(Make, ok(Value::map()));  // an answer without anything in it
  tap("请点击重试");
  // No "attribute" here, so the page's own sentence must appear, and an action that must decide
  // the way in.
  phone.http.on(Make, ok(parseJson(R"({"userId": "7", "action": "{\"m\": {\"a\": \"far\"}}"})")));
  tap("请点击重试", 4);
  // The first try and three taps. The offer has to survive each failure to be tapped again.
  EXPECT_EQ(phone.http.count(Make), 4);
  EXPECT_EQ(phone.http.last(Make).params["answerIds"].text(), "31,72");
  EXPECT_TRUE(phone.shows("我们为你分配了最契合的头像和昵称"));
  tap("进入小云穹");
  EXPECT_THAT(phone.opened.back(), HasSubstr("far"));
}

TEST_F(RegisterTest, knowsANewMemberWhoDidNotWait) {
  phone.http.hold(Make);
  open();
  answerAll();
  // The page closes while the reply is still held back, so what follows can't come from the page's
  // own handler.
  phone.host.navigator.close();
  phone.advance(0.5);
  phone.http.answer(Make, ok(parseJson(R"({"userId": "7", "name": "Moon"})")));
  phone.advance(2);
  EXPECT_TRUE(phone.lastCall("nimbus.updateUser")["registered"].flag());
  EXPECT_EQ(countPosted(Done), 1);
}

TEST_F(RegisterTest, letsKnownUsersInAtOnce) {
  phone.http.on(Make, refusal(1002));
  open();
  answerAll();
  // Nobody taps the button here: the refusal alone opens the feed.
  EXPECT_THAT(phone.opened.back(), HasSubstr("NimbusFeedPage.vela"));
  // No new member was made, so the event for it must not go out.
  EXPECT_EQ(countPosted(Done), 0);
}

TEST_F(RegisterTest, asksNothingAboutAnswersThatAreSaved) {
  open();
  answerAll();
  phone.back();
  // 0.7 + 0.2 seconds after sending, the identity isn't recorded yet, and the question still
  // appears. It has to vanish by itself once the identity is there.
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("退出后将无法保存当前进度"));
  phone.advance(4);
  EXPECT_FALSE(phone.shows("退出后将无法保存当前进度"));
}

TEST_F(RegisterTest, asksBeforeTheAnswersAreLost) {
  phone.unfold({800, 1000});
  open();
  phone.back();
  phone.advance(0.5);
  // The alert keeps its width in a window of 800 instead of stretching with it.
  EXPECT_EQ(phone.find("是否继续退出？")->parent()->size().width, 315);
  phone.back();
  // "取消" calls off the leaving, so the questions must still be there.
  tap("取消");
  EXPECT_TRUE(phone.shows("Where?"));
  phone.tapPicture("close");
  phone.advance(0.5);
  tap("退出");
  EXPECT_FALSE(phone.host.navigator.top());
  EXPECT_EQ(countPosted(Closed), 1);
}

}  // namespace
}  // namespace kx::nimbus
