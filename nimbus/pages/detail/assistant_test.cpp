/*
 * Checks the panel in which an assistant proposes ready-made comments below a post: when it opens,
 * what it sends, and when it asks for more. The tests set answers for a simulated phone, open the
 * post, tap and let time pass, then look at the texts shown and at the last request. The answers
 * have to be set before the step that asks for them, as open() and a tap on the panel send
 * requests of their own.
 */
#include "nimbus/pages/detail/DetailFixture.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/TextStore.h"

namespace kx::nimbus {
namespace {

using testing::Contains;

constexpr std::string_view Profile = "v4/nimbus/feed/profile", Lists = "v4/nimbus/comment/lists",
                           Add = "v4/nimbus/comment/add", Propose = "v4/nimbus/comment/recommend";

TEST_F(DetailTest, proposesComments) {
  // Each text has a logMap of its own beside the one for the whole batch, so that the checks below
  // can tell which of them was sent back.
  const auto texts = [](std::initializer_list<std::string_view> all) {
    Record list = Value::list();
    for (const std::string_view text : all)
      list.add(Value::map({{"content", text}, {"logMap", Value::map({{"id", text}})}}));
    return ok(Value::map({{"texts", list}, {"remainCount", 3}, {"logMap", Value::map({{"batch", 1}})}}));
  };
  phone.http.on(Profile, detail(R"({"showAiComment": 1})"));
  phone.http.on(Lists, page({comment("a")}));
  phone.http.on(Propose, texts({"well said", "so true"}));
  phone.http.on(Add, ok(comment("new")));
  open();
  phone.advance(1);
  EXPECT_TRUE(phone.shows("点击展开，查看更多定制评论"));
  EXPECT_EQ(sent(Propose)["source"].text(), "init");

  tap("so true");
  // The chosen text's own logMap, with two keys added. It was the second of two, hence comment_id
  // 2.
  EXPECT_EQ(sent(Add)["logMap"].text(), R"({"id":"so true","comment_source":"out","comment_id":2})");
  EXPECT_FALSE(phone.shows("so true"));
  // Tapped right after the first one: no second request goes out, and the reader is told to slow
  // down. The two seconds that follow let this pass.
  tap("well said");
  EXPECT_EQ(phone.http.count(Add), 1);
  EXPECT_THAT(phone.toasts, Contains("😰操作过于频繁"));

  phone.advance(2);
  phone.tapPicture("nimbus_fold");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("今日剩余 3 次"));
  EXPECT_FALSE(phone.shows("点击展开，查看更多定制评论"));
  phone.http.on(Propose, refusal(500));
  tap("今日剩余 3 次");
  phone.advance(1);
  // Whoever asks for other proposals sends the batch's logMap back. The source goes from init over
  // change to load_more, which is sent after a failure.
  EXPECT_EQ(sent(Propose)["source"].text() + sent(Propose)["logMap"].text(), R"(change{"batch":1})");
  EXPECT_TRUE(phone.shows("加载失败"));
  phone.http.on(Propose, ok(parseJson(R"({"countEmpty": {"title": "tomorrow", "desc": ""}})")));
  tap("重新加载");
  phone.advance(1);
  EXPECT_EQ(sent(Propose)["source"].text(), "load_more");
  EXPECT_TRUE(phone.shows("tomorrow"));
  phone.tap({187, 150});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("今日剩余"));

  // Whoever has seen the tip once does not see it again; a post without comments opens the panel.
  phone.http.on(Lists, page({}));
  phone.http.on(Propose, texts({"first!"}));
  phone.http.delay = 0.1;
  phone.http.on(Profile, detail(R"({"showAiComment": 1, "commentNum": 0})"));
  open();
  phone.advance(1);
  EXPECT_FALSE(phone.shows("点击展开，查看更多定制评论"));
}

// It points to the way in which the panel is opened, which has come down since.
TEST_F(DetailTest, takesTheTipAlongWhenTheAssistantFolds) {
  constexpr std::string_view Tip = "点击展开，查看更多定制评论";
  phone.http.on(Lists, page({}));
  phone.http.on(Propose, ok(parseJson(R"({"texts": [{"content": "first!", "logMap": {}}], "remainCount": 3})")));
  phone.http.on(Add, ok(comment("new")));
  // Folds the panel in both ways: by a tap outside it, and by sending a proposal.
  for (const bool sends : {false, true}) {
    // Sets the stored mark for this user again in each round, since the tip is shown only once and
    // the round before has used it up.
    phone.host.preferences.set("show_new_ai_comment_tips" + phone.host.user.id, "1");
    phone.http.hold(Profile);
    open();
    phone.http.answer(Profile, detail(R"({"showAiComment": 1, "commentNum": 0})"));
    phone.advance(1.5);
    ASSERT_TRUE(phone.shows(Tip) && phone.shows("今日剩余 3 次"));
    if (sends) {
      phone.tap("first!");
    } else {
      phone.tap({187, 150});
    }
    phone.advance(1);
    EXPECT_FALSE(phone.shows("今日剩余 3 次"));
    EXPECT_FALSE(phone.shows(Tip));
  }
}

// With the keyboard asked for, the proposals keep back until his own comment is sent, whether the
// post has comments or not.
TEST_F(DetailTest, leavesTheLineToWhoeverIsWriting) {
  phone.http.on(Propose, ok(parseJson(R"({"texts": [{"content": "ready-made", "logMap": {}}]})")));
  phone.http.on(Add, ok(comment("new")));
  for (const bool hasComments : {true, false}) {
    phone.http.on(Lists, hasComments ? page({comment("a")}) : page({}));
    phone.http.hold(Profile);
    open(R"({"isShowKeyboard": 1})");
    phone.http.answer(Profile, detail(R"({"showAiComment": 1})"));
    phone.advance(2);
    EXPECT_FALSE(phone.shows("ready-made"));
    write("my own");
    EXPECT_THAT(sent(Add)["content"].text(), testing::HasSubstr("my own"));
    EXPECT_TRUE(phone.shows("ready-made")) << "then it comes";
  }
  phone.advance(2);
  tap("ready-made");
  // The proposal's own logMap is empty, so only the two added keys are left.
  EXPECT_EQ(sent(Add)["logMap"].text(), R"({"comment_source":"out","comment_id":1})");
}

TEST_F(DetailTest, asksForProposalsAgain) {
  phone.http.on(Profile, detail(R"({"showAiComment": 1})"));
  phone.http.on(Lists, page({comment("a")}));
  // Held, so that folding and unfolding happen while the first answer is still out.
  phone.http.hold(Propose);
  open();
  phone.tapPicture("nimbus_fold");
  phone.advance(0.5);
  phone.tapPicture("nimbus_unfold");
  phone.advance(0.5);
  phone.tapPicture("nimbus_fold");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.count(Propose), 1) << "the first ones are still on their way";
  const Value none = ok(parseJson(R"({"countEmpty": {"title": "tomorrow"}})"));
  phone.http.answer(Propose, none);
  phone.http.on(Propose, none);
  phone.advance(1);
  phone.tapPicture("nimbus_unfold");
  // No time passes between the two taps, so the panel is folded out again while it is still moving
  // down.
  phone.tapPicture("nimbus_fold");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(Propose), 2);
  EXPECT_TRUE(phone.find("今日剩余 0 次")) << "the panel has all its height, though it was on its way down";
}

// Some proposals are still there when the last ones of the day have been asked for.
TEST_F(DetailTest, proposesCommentsAgainAfterMidnight) {
  const Value some = ok(parseJson(R"({"texts": [{"content": "well said", "logMap": {}}], "remainCount": 1})"));
  phone.http.on(Profile, detail(R"({"showAiComment": 1})"));
  phone.http.on(Lists, page({comment("a")}));
  phone.http.on(Propose, some);
  open();
  phone.advance(1);
  phone.tapPicture("nimbus_fold");
  phone.advance(0.5);
  phone.http.on(Propose, ok(parseJson(R"({"countEmpty": {"title": "tomorrow"}})")));
  tap("今日剩余 1 次");
  phone.advance(1);
  ASSERT_TRUE(phone.shows("tomorrow"));
  // The service has proposals again from here on. That the old message stays shows that the panel
  // goes by the day and not by what it could get.
  phone.http.on(Propose, some);
  const auto unfold = [this] {
    phone.tapPicture("nimbus_unfold");
    phone.advance(1);
    phone.tapPicture("nimbus_fold");
    phone.advance(1);
  };
  unfold();
  EXPECT_TRUE(phone.shows("tomorrow")) << "it is still the same day";
  // Moves the local date on by one day without running the clock, so no timers fire on the way.
  phone.host.system.secondsEastOfUtc += 86'400;
  unfold();
  EXPECT_TRUE(phone.shows("well said"));
  EXPECT_FALSE(phone.shows("tomorrow"));
}

}  // namespace
}  // namespace kx::nimbus
