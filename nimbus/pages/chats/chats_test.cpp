/*
 * Drives the settings, remark and warning pages on a simulated phone. A test prepares the answers
 * of the service or the app's bridge, opens a page by its script name, taps, and checks what is
 * shown, posted or called. Time is simulated and moved on by the test, so the order of replies and
 * timeouts can be chosen exactly. The fixture's own open and tap let half a second pass; tests
 * call the phone directly where they must look sooner.
 */
#include "nimbus/core/NimbusFixture.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostEditText.h"
#include "platform/views/TextTarget.h"

namespace kx::nimbus {
namespace {

using testing::HasSubstr;

constexpr std::string_view Profile = "v4/nimbus/user/profile", Remark = "v4/nimbus/intimacy/remark";

class ChatsTest : public NimbusFixture {
 protected:
  // Half a second is also enough for the warning card, which waits 0.2 seconds and fades in for
  // 0.15.
  void open(std::string_view script, std::string_view params) {
    phone.open(script, parseJson(params));
    phone.advance(0.5);
  }
  void openSettings(std::string_view profile = R"({"userId": "9", "name": "Ada", "lightCount": 12})") {
    phone.http.on(Profile, ok(Value::map({{"profile", parseJson(profile)}})));
    open("NimbusIMSettingPage.vela", R"({"userId": "9"})");
  }
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(0.5);
  }
  // The switch has no text to tap, so its height on the screen is taken from the row's title. No
  // time is added here, which lets a test tap again before the answer.
  void tapSwitch() {
    phone.tap({338, phone.find("置顶聊天")->frameInWindow().center().y});
    phone.turn();
  }
  // Posts what a saved remark would post, but without savedAt, which the settings page does not
  // read.
  void rename(std::string_view uid, std::string_view name) {
    phone.host.events.post("NIMBUS_CHAT_REMARKS_NAME", eventMessage(Value::map({{"uid", uid}, {"data", name}})));
    phone.advance(0.1);
  }
};

TEST_F(ChatsTest, offerWhatTheAppCan) {
  // The versions lie around the Android limits: 8090 is the first with pinning, 8089 the last
  // without, and 7971 is just below 7972, where remarks begin. 9000 shows that a new version alone
  // does not bring the pin row.
  const struct {
    int version;
    bool canPin, canClear;
    std::vector<std::string_view> rows;
  } cases[] = {{8090, true, true, {"备注", "置顶聊天", "清空聊天记录", "举报"}},
               {8089, true, true, {"备注", "清空聊天记录", "举报"}},
               {7971, true, false, {"举报"}},
               {9000, false, true, {"备注", "清空聊天记录", "举报"}}};
  // Each case takes its functions from this copy, so one that was removed for an earlier case
  // comes back.
  const HostNimbusBridge whole = phone.host.nimbus;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.version);
    phone.host.system.appVersion = each.version;
    phone.host.nimbus.getPinned = each.canPin ? whole.getPinned : nullptr;
    phone.host.nimbus.clearChat = each.canClear ? whole.clearChat : nullptr;
    openSettings();
    EXPECT_TRUE(phone.shows("流光值12"));
    for (const std::string_view row : {"备注", "置顶聊天", "清空聊天记录", "举报"})
      EXPECT_EQ(phone.shows(row), std::ranges::find(each.rows, row) != each.rows.end()) << row;
  }
}

TEST_F(ChatsTest, fillTheirSettingsWhenTheAnswerWasLostAtFirst) {
  phone.http.fail(Profile);
  open("NimbusIMSettingPage.vela", R"({"userId": "9"})");
  EXPECT_THAT(phone.toasts, testing::ElementsAre(HasSubstr("网络")));
  EXPECT_FALSE(phone.shows("举报"));
  phone.http.on(Profile, ok(Value::map({{"profile", Value::map({{"name", "Ada"}})}})));
  // Nothing is tapped here: the page has to fill itself once the service answers.
  phone.advance(6);
  EXPECT_TRUE(phone.shows("Ada") && phone.shows("举报"));
}

TEST_F(ChatsTest, pinAsTheAppKnows) {
  openSettings();
  const auto ask = phone.host.nimbus.getPinned;
  // Answers after 0.3 seconds, so that the second tap falls while the first still waits. Only one
  // setPinned may result.
  phone.host.nimbus.getPinned = [this](std::string_view, const LifeSign& owner, auto answer) {
    phone.host.loop.after(0.3, owner, [answer] { answer(false); });
  };
  tapSwitch();
  tapSwitch();  // before the answer to the first
  phone.advance(0.5);
  phone.host.nimbus.getPinned = ask;
  EXPECT_EQ(phone.count("nimbus.setPinned"), 1);
  EXPECT_TRUE(phone.lastCall("nimbus.setPinned")["pinned"].flag());
  // Changes the app's state without telling the page by a tap. The next tap must therefore pin
  // again, not unpin.
  phone.host.nimbus.setPinned("9", false);  // from the list of chats
  phone.advance(0.5);
  tapSwitch();
  phone.advance(0.5);
  EXPECT_TRUE(phone.lastCall("nimbus.setPinned")["pinned"].flag());
}

TEST_F(ChatsTest, clearWhenSure) {
  openSettings();
  tap("清空聊天记录");
  // A tap beside the alert dismisses it, and nothing may be cleared.
  phone.tap({187, 100});
  phone.advance(0.5);
  EXPECT_EQ(phone.count("nimbus.clearChat"), 0);

  phone.host.nimbus.clearChat = [](std::string_view) {};  // an app that never says when it is done
  tap("清空聊天记录");
  tap("删除");
  tap("备注");
  EXPECT_FALSE(phone.shows("保存")) << "nothing can be touched meanwhile";
  // Goes past the 8 seconds after which the page frees itself.
  phone.advance(10);
  tap("备注");
  EXPECT_TRUE(phone.shows("保存"));
}

TEST_F(ChatsTest, showNewNamesAtOnce) {
  openSettings();
  rename("8", "Sister");
  EXPECT_TRUE(phone.shows("Ada"));
  rename("9", "Boss");
  EXPECT_TRUE(phone.shows("Boss"));
  tap("备注");
  EXPECT_EQ(phone.find<HostEditText>()->text(), "Boss");
  phone.back();
  phone.advance(0.5);
  // With the remark gone, the name from the loaded profile shows again.
  rename("9", "");
  EXPECT_TRUE(phone.shows("Ada"));

  phone.host.nimbus.inExperiment = nullptr;
  tap("备注");
  EXPECT_THAT(phone.opened.back(), HasSubstr("goto_nimbus_remarks"));
}

TEST_F(ChatsTest, sayThatNobodyIsThere) {
  open("NimbusIMSettingPage.vela", "{}");
  EXPECT_TRUE(phone.shows("获取用户信息失败"));
  // Without a user id the page shows its error and sends no request.
  EXPECT_EQ(phone.http.count(Profile), 0);

  // A successful answer whose data is no map also leads to the error view, whose button then loads
  // the good one.
  phone.http.on(Profile, Value::map({{"ec", 0}, {"data", "none"}}));
  open("NimbusIMSettingPage.vela", R"({"userId": "9"})");
  phone.http.on(Profile, ok(Value::map({{"profile", Value::map({{"name", "Ada"}})}})));
  tap("刷新看看");
  EXPECT_TRUE(phone.shows("Ada"));
}

TEST_F(ChatsTest, beginTheRemarkWithWhatIsKnown) {
  // The remark goes before the name, and the name fills in for a missing remark. "Ada Lovelace"
  // has 12 characters and is cut to the 10 that the field allows. The cross is there only when
  // there is something to clear.
  const struct {
    std::string_view params, text;
  } cases[] = {{R"({"userId": "9", "userName": "Ada", "remarkName": "Boss"})", "Boss"},
               {R"({"userId": "9", "userName": "Ada"})", "Ada"},
               {R"({"userId": "9", "userName": "Ada Lovelace"})", "Ada Lovela"},
               {R"({"userId": "9"})", ""}};
  for (const auto& each : cases) {
    open("NimbusIMRemarks.vela", each.params);
    EXPECT_EQ(phone.find<HostEditText>()->text(), each.text);
    EXPECT_EQ(phone.findPicture("close_gray") != nullptr, !each.text.empty());
  }
}

TEST_F(ChatsTest, keepARemark) {
  open("NimbusIMRemarks.vela", R"({"userId": "9", "userName": "Ada"})");
  // A refusal without a message of its own brings the page's default words, and no name is posted.
  phone.http.on(Remark, refusal(1));
  tap("保存");
  EXPECT_TRUE(phone.shows("修改备注失败"));
  EXPECT_EQ(countPosted("NIMBUS_CHAT_REMARKS_NAME"), 0);

  phone.tapPicture("close_gray");
  phone.turn();
  // The service answers with another text than the empty one it was sent, which shows that the
  // posted name is the service's.
  phone.http.on(Remark, ok("kept"));
  // Tapped without the usual half second, because the page closes that long after the reply and
  // must still be there two lines below.
  phone.tap("保存");
  EXPECT_EQ(phone.http.last(Remark).params["remark"].text(), "");
  EXPECT_EQ(lastPosted("NIMBUS_CHAT_REMARKS_NAME")["data"].text(), "kept");
  EXPECT_TRUE(phone.host.navigator.top());
  phone.advance(1);
  EXPECT_FALSE(phone.host.navigator.top());
}

TEST_F(ChatsTest, leaveARemarkThatIsStillWritten) {
  phone.http.on(Remark, ok("Ada"));
  open("NimbusIMRemarks.vela", R"({"userId": "9", "userName": "Ada"})");
  // The reply comes after "!" has been typed, so the field no longer matches what was saved and
  // the page stays open. The second save finds it unchanged and closes.
  phone.http.delay = 2;
  tap("保存");
  phone.tap("Ada");
  phone.advance(0.5);
  phone.type("!");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("!"));
  tap("保存");
  phone.advance(3);
  EXPECT_FALSE(phone.host.navigator.top());
}

// Also when he has left the page between the two.
TEST_F(ChatsTest, callAFriendByTheNameThatWasSavedLast) {
  constexpr std::string_view Named = "NIMBUS_CHAT_REMARKS_NAME";
  phone.http.on(Remark, [](const SimulatedHttp::Request& request) { return ok(request.params["remark"]); });
  const auto save = [this](std::string_view who, std::string_view name, double delay) {
    open("NimbusIMRemarks.vela", toJson(Value::map({{"userId", who}, {"userName", name}})));
    phone.http.delay = delay;
    tap("保存");
  };
  // Counted from the first opening, the saves happen at 0.5, 1.5 and 2.5 seconds and are answered
  // at 9.5, 7.5 and 3.5. "Sis" is posted first and outdates "Ada", which is dropped at 9.5. "Bo"
  // concerns another person and is posted, which makes two messages.
  save("9", "Ada", 9);
  save("8", "Bo", 6);
  save("9", "Sis", 1);
  phone.advance(2);
  EXPECT_EQ(lastPosted(Named)["data"].text(), "Sis");
  phone.advance(9);
  EXPECT_EQ(lastPosted(Named)["data"].text(), "Bo") << "he is somebody else";
  EXPECT_EQ(countPosted(Named), 2);
}

TEST_F(ChatsTest, warnWhoeverIsBanned) {
  for (const std::string_view text : {"be quiet", ""}) {
    open("NimbusNoSpeaAlterView.vela", toJson(Value::map({{"contentText", text}})));
    EXPECT_TRUE(phone.shows("警告提示"));
    EXPECT_TRUE(phone.shows(text));
    // A tap on the card itself must not close the page.
    phone.tap("警告提示");
    phone.turn();
    EXPECT_TRUE(phone.host.navigator.top());
    tap("确定");
    EXPECT_FALSE(phone.host.navigator.top());
  }
  phone.open("NimbusNoSpeaAlterView.vela");
  // No time has passed since opening, so the card is still hidden and the ground takes the tap.
  phone.tap({187, 60});  // before the card is there
  phone.advance(0.5);
  EXPECT_FALSE(phone.host.navigator.top());
}

}  // namespace
}  // namespace kx::nimbus
