/*
 * Tests the popups and notices of the hall, and two further pages, on a simulated phone. A test
 * sets the server's answers first, opens a page, moves the time forward and then checks the texts
 * in sight, the targets opened and the requests sent. Preferences and answers outlive a page, and
 * several tests use this to open the hall again under the same conditions. The order matters: an
 * answer set after openWith reaches only later requests.
 */
#include "foundation/sheet/PopoverContainerView.h"
#include "foundation/text/timeAgo.h"
#include "game_hall/core/HallFixture.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostTableView.h"
#include "platform/views/PageWindow.h"

namespace kx::hall {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

constexpr std::string_view Recommended =
    R"({"recommend":{"kanuid":"2","name":"知夏","sex":"F","age":23,"goto_url":"[a|b|room]"}})";

class HallPopups : public HallFixture {
 protected:
  HallPopups() {
    // Messages count as switched on unless a test says otherwise, so the weekly invitation doesn't
    // get in the way of the other popups.
    phone.host.notify.get = [](const Value&) { return std::string(R"({"switch":1})"); };
  }
  void push(std::string_view data) {
    // Wraps the data the way the game's own messages arrive, then gives the phone a turn to
    // deliver it before the test goes on.
    phone.host.events.post("kBusinessGameReceivedMessage",
                           eventMessage(Value::map({{"event", "wolf_hall"}, {"data", parseJson(data)}})));
    phone.turn();
  }
  // Leaves the page and enters it anew. The preferences stay, so this shows whether a limit
  // outlasts the page.
  void openAgain() {
    phone.back();
    phone.advance(0.5);
    open();
    phone.advance(0.5);
  }
  // Lists the buttons in the order of their requests, each followed by a space, so that one
  // HasSubstr can check several clicks together with their order.
  std::string clicks() const {
    std::string all;
    for (const auto& request : phone.http.requests)
      if (request.path.find("data/appLog") != std::string::npos) all += request.params["buttonid"].text() + " ";
    return all;
  }
  void openWith(const Record& params) {
    open("davo_rure_main", params);
    phone.advance(0.5);
  }
};

TEST_F(HallPopups, comeOneAfterAnother) {
  // With the switch off two popups are due at the same opening, the invitation and the
  // recommendation. They must not show together.
  phone.host.notify.get = [](const Value&) { return std::string(R"({"switch":0})"); };
  answer("v2/wolf/center/extraInfo", Recommended);
  openWith(Value::map());
  EXPECT_TRUE(phone.shows("开启消息通知"));
  EXPECT_FALSE(phone.shows("她正在房间聊天"));
  // A place beside the card. The invitation is opened with closesOutside false and has to stay.
  phone.tap({187, 60});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("开启消息通知")) << "only an answer closes it";
  phone.tap("开启提醒");
  phone.advance(0.6);
  EXPECT_EQ(phone.lastCall("notify.open")["needAlert"], 0);
  EXPECT_THAT(clicks(), HasSubstr("box001"));
  // The recommendation comes up once the invitation is dismissed, without a further request of the
  // test.
  EXPECT_TRUE(phone.shows("她正在房间聊天"));
  phone.tap("进房看看");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, Contains("[a|b|room]"));
  EXPECT_FALSE(phone.shows("她正在房间聊天"));
}

TEST_F(HallPopups, restBetweenTwoOffers) {
  struct Case {
    std::string_view key, text;
    double pause;
    int isOn;
  };
  // Each case sets up the phone so that its own popup is the one due: switched off for the
  // invitation, switched on with a recommendation for the other.
  for (const Case& c : {Case{"kx_wolf_message_box_popup_time", "开启消息通知", 604800, 0},
                        {"kx_wolf_recommend_popup_time", "她正在房间聊天", 28800, 1}}) {
    phone.host.notify.get = [&c](const Value&) { return c.isOn ? R"({"switch":1})" : R"({"switch":0})"; };
    answer("v2/wolf/center/extraInfo", c.isOn ? Recommended : "{}");
    for (const bool isOver : {false, true}) {
      // The clock is set back in each round, since the rounds before have moved it.
      phone.host.setUnixTime(2'000'000'000);
      // For the invitation the kept time lies 604795 seconds back in the first round, five short
      // of the pause, and nothing shows. In the second it is exactly 604800 and the popup comes.
      phone.host.preferences.set(c.key, Value(std::int64_t(2'000'000'000 - c.pause + (isOver ? 0 : 5))).text());
      openWith(Value::map());
      EXPECT_EQ(phone.shows(c.text), isOver) << c.text;
      // The next round needs a page of its own, because the offer is made while a page opens.
      phone.page().close();
      phone.advance(0.5);
    }
  }
}

TEST_F(HallPopups, greetNewcomersBeforeAllElse) {
  // Holds both a welfare popup and a recommendation, so the test can tell which one wins.
  answer(
      "v2/wolf/center/extraInfo",
      R"({"new_welfare_pop":{"type":7,"title":"新人福利","ext":{"online":"128人在线"}},"recommend":{"kanuid":"2"}})");
  openWith(Value::map());
  EXPECT_TRUE(phone.shows("新人福利"));
  EXPECT_TRUE(phone.shows("128人在线"));
  // The default "-" comes back, so no time was written: a recommendation that gave way hasn't
  // begun its pause.
  EXPECT_EQ(phone.host.preferences.get("kx_wolf_recommend_popup_time", "-"), "-");
  phone.tap("进房看看");
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("新人福利"));
  // Closing the welfare popup doesn't bring the recommendation up after it either.
  EXPECT_FALSE(phone.shows("正在房间聊天"));
}

TEST_F(HallPopups, showFromWhomAMessageCame) {
  struct Case {
    std::string_view type, target, sex, button;
    bool hasCancel;
  };
  // The second row has the type of a gift but no target, and shows that the missing target decides
  // the button. The last two differ in the sex alone.
  for (const Case& c : {Case{"1", "[a|b|c]", "F", "去恭喜", false},
                        {"3", "", "F", "确定", false},
                        {"3", "[a|b|c]", "F", "去领取", false},
                        {"0", "[a|b|c]", "F", "去找她", true},
                        {"0", "[a|b|c]", "M", "去找他", true}}) {
    answer("v2/wolf/center/window",
           toJson(Value::map({{"kanuid", "2"}, {"name", "知夏"}, {"sex", c.sex}, {"goto_url", c.target}})));
    openWith(Value::map({{"kanuid", "2"}, {"type", c.type}}));
    EXPECT_TRUE(phone.shows("知夏"));
    EXPECT_EQ(phone.find("取消") != nullptr, c.hasCancel) << c.button;
    // Opening the page may have left something here, and the count below is meant for the tap
    // alone.
    phone.opened.clear();
    phone.tap(c.button);
    phone.advance(0.6);
    // 确定 on a card without a target closes the card and opens nothing.
    EXPECT_EQ(phone.opened.size(), c.target.empty() ? 0u : 1u);
    EXPECT_EQ(phone.find(c.button), nullptr) << "asked twice, it is shown once";
    phone.page().close();
    phone.advance(0.5);
  }
  openWith(Value::map({{"kanuid", "2"}, {"source", "IM-Box"}}));
  EXPECT_THAT(phone.opened, Contains("[a|b|c]"));
  // The answer of the last round still stands, with sex "M", so this is the button that a card
  // would have had.
  EXPECT_EQ(phone.find("去找他"), nullptr);
}

// The page is built anew when the server's tabs come, for the first time on this phone.
TEST_F(HallPopups, leadOnFromAMessageOnce) {
  answer("v2/wolf/center/window", R"({"kanuid":"2","goto_url":"[a|b|room]"})");
  openWith(Value::map({{"kanuid", "2"}, {"source", "IM-Box"}}));
  // Long enough for the 0.2 seconds before leading on, and for a second lead if the rebuilt page
  // had asked again.
  phone.advance(1);
  EXPECT_THAT(phone.opened, Contains("[a|b|room]").Times(1));
}

TEST_F(HallPopups, askAgainForAMessageThatWasRefused) {
  constexpr std::string_view Tabs = "v3/wolf/center/tabConfig", Message = "v2/wolf/center/window";
  // Holding back the tabs puts off the rebuilding of the page until the test has changed the
  // answer for the message.
  phone.http.hold(Tabs);
  // A refusal sets m_hasAsked back to false, which is what lets the rebuilt page ask again.
  phone.http.on(Message, Value::map({{"ec", 500}}));
  openWith(Value::map({{"kanuid", "2"}}));
  answer(Message, R"({"kanuid":"2","name":"久别的人"})");
  // Now the page is built again, and its second request meets the good answer.
  phone.http.answer(Tabs, parseJson(R"({"ec":0,"data":{"config":[{"title":"甲"},{"title":"乙","tabkey":"friend"}]}})"));
  phone.advance(1);
  EXPECT_TRUE(phone.shows("久别的人"));
}

// On a slow line the user has chosen something himself by then.
TEST_F(HallPopups, leadNobodyAwayFromWhereHeHasGone) {
  // Three answers that can each open a page without a tap. The test gives them one at a time.
  const struct {
    std::string_view path, data;
    Record params;
  } cases[] = {{"v2/wolf/center/window", R"({"kanuid":"2","goto_url":"[a|b|message]"})",
                Value::map({{"kanuid", "2"}, {"source", "IM-Box"}})},
               {"v2/wolf/center/login", R"({"goto_url":"[a|b|room]"})", Value::map()},
               {"v2/wolf/mall/newUsersActivityInfo",
                R"({"list":[{"activity_id":5,"is_goto":1,"goto_url":"[a|b|festival]"}]})", Value::map()}};
  for (const auto& each : cases) {
    // Clears the login's target left by an earlier round. In the round for the login itself the
    // next line sets it again.
    answer("v2/wolf/center/login", "{}");
    answer(each.path, each.data);
    // The answers take two seconds while openWith waits half a second, so the user opens his room
    // before they arrive.
    phone.http.delay = 2;
    phone.opened.clear();
    openWith(each.params);
    phone.host.openPage({"a room of his choice", {}, ""});
    phone.advance(6);
    EXPECT_THAT(phone.opened, testing::IsEmpty()) << each.path;
  }
}

// The first answer was lost, and he reads the hall by now. He gets its news.
TEST_F(HallPopups, leadNobodyAwayWhenTheLoginIsAskedAgain) {
  // Lets the first login fail. The good answer is set three seconds later, after the user has had
  // time to look at the hall.
  phone.http.fail("v2/wolf/center/login");
  openWith(Value::map());
  phone.advance(3);
  answer("v2/wolf/center/login", R"({"goto_url":"[a|b|room]"})");
  answer("v2/wolf/mall/newUsersActivityInfo",
         R"({"list":[{"activity_id":5,"is_goto":1,"goto_url":"[a|b|festival]"}]})");
  phone.advance(10);
  EXPECT_THAT(phone.opened, testing::IsEmpty());
  // The hall's news are fetched once all the same: what is withheld is the leading away.
  EXPECT_EQ(phone.http.count("v2/wolf/center/extraInfo"), 1);
}

// Nor from a sheet in which he writes.
TEST_F(HallPopups, leadNobodyAwayFromWhatHeWrites) {
  answer("v2/wolf/center/hall", R"({"profile":{"name":"星星","avatar":"portrait_7"},"list":[]})");
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"v2/wolf/center/login", R"({"goto_url":"[a|b|room]"})"},
      {"v2/wolf/mall/newUsersActivityInfo", R"({"list":[{"activity_id":5,"is_goto":1,"goto_url":"[a|b|festival]"}]})"}};
  for (const auto& [path, data] : cases) {
    // The plain login comes first, so that the login's own case overwrites it and the other case
    // isn't led away by it.
    answer("v2/wolf/center/login", "{}");
    answer(path, data);
    // Held until he is typing, so the answer comes in the middle of his writing.
    phone.http.hold(path);
    phone.opened.clear();
    openWith(Value::map());
    // Opens the sheet in which the room gets its name. The text 星星 from the profile is what he
    // then taps to write in.
    phone.tap({300, 755});
    phone.advance(0.5);
    phone.tap("星星");
    phone.type("的家");
    phone.http.answer(path, Value::map({{"ec", 0}, {"data", parseJson(data)}}));
    phone.advance(3);
    // It isn't enough that no page opens: the keyboard has to stay up as well.
    EXPECT_TRUE(phone.page().window().typing()) << path;
    EXPECT_THAT(phone.opened, testing::IsEmpty()) << path;
    phone.page().close();
    phone.advance(0.5);
  }
}

// Whoever follows a link to a page sees that one, however long the login takes.
TEST_F(HallPopups, leaveOnTopWhatTheUserHasAskedFor) {
  // Two pages that show nothing. They are there so that scriptUrl can tell which one ended up on
  // top.
  phone.host.navigator.add("mine", [](PageHost&) { return nullptr; });
  phone.host.navigator.add("theirs", [](PageHost&) { return nullptr; });
  answer("v2/wolf/center/login", R"({"goto_url":"[a|theirs|b]"})");
  // Without a delay the login answers while the page opens, with two seconds it answers after the
  // link was followed. The user's own page has to be on top both times.
  for (const double delay : {0, 2}) {
    phone.http.delay = delay;
    openWith(Value::map({{"nextpage", "[a|mine|b]"}}));
    phone.advance(6);
    EXPECT_EQ(phone.window().scriptUrl(), "mine") << delay;
    // The bool counts as 0 or 1: no request for news with the immediate answer, one with the late
    // one.
    EXPECT_EQ(phone.http.count("v2/wolf/center/extraInfo"), delay > 0) << "only a hall that he comes back to has news";
  }
}

TEST_F(HallPopups, callTheClan) {
  openWith(Value::map());
  const std::string_view call =
      R"({"eventid":1102,"name":"星狼","senderName":"小满","gotoRoomName":"月圆之夜","gotoUrl":"[a|b|battle]"})";
  push(call);
  phone.advance(5);
  // The same call again while the first is in sight. The countdown goes on from 15 to 10 and
  // doesn't start anew.
  push(call);
  EXPECT_TRUE(phone.shows("小满召唤你一起去占领月圆之夜"));
  EXPECT_TRUE(phone.shows("拒绝(10s)"));
  // Outlasts the 10 seconds that were left, so the call goes away without an answer.
  phone.advance(11);
  EXPECT_FALSE(phone.shows("小满召唤你"));
  // A call that merely ran out may come back at once.
  push(call);
  phone.advance(0.5);
  // Ticks the box before agreeing, and the pushes that follow are kept quiet for a time.
  phone.tapPicture("check_empty");
  phone.tap("同意");
  phone.turn();
  EXPECT_THAT(phone.opened, Contains("[a|b|battle]"));
  // The order tells the story: the call appears, the box is ticked, the call is accepted.
  EXPECT_THAT(clicks(), HasSubstr("langzu0034 langzu0036 langzu0033"));
  phone.advance(3500);
  push(call);
  EXPECT_FALSE(phone.shows("小满召唤你"));
  // 3500 seconds after the tick a call was still silent. With these 110 more, 3610 have gone by
  // and the next one counts again.
  phone.advance(110);
  PopoverContainerView& sheet = openSheet(phone.page());
  push(call);
  phone.advance(20);
  EXPECT_FALSE(phone.shows("小满")) << "the sheet would hide it";
  sheet.dismiss();
  phone.advance(1);
  // The full 15 seconds are left: the time spent waiting behind the sheet isn't taken off the
  // countdown.
  EXPECT_TRUE(phone.shows("小满召唤你") && phone.shows("拒绝(15s)"));
}

TEST_F(HallPopups, leadFromABannerIntoARoom) {
  openWith(Value::map({{"source", "friends"}, {"ext", "null"}}));
  // "prm" is a text that holds JSON, as withSources expects, and brings a source of its own to be
  // told apart from the page's "friends".
  const Value target = Value::map({{"m", Value::map({{"a", "go"}, {"prm", R"({"roomid":"7","source":"banner"})"}})}});
  push(toJson(Value::map({{"eventid", 401},
                          {"texts", Value::list({Value::map({{"text", "流星雨来了"}})})},
                          {"gotoUrl", toJson(target)}})));
  phone.advance(3);
  phone.tap("流星雨来了");
  const Value prm = parseJson(parseJson(phone.opened.back())["m"]["prm"].text());
  // Joined into one text to check both at once: "banner" from the notice as inner_source,
  // "friends" from the page as source.
  EXPECT_EQ(prm["inner_source"].text() + prm["source"].text() + prm["ext"].text("-"), "bannerfriends");
  push(R"({"eventid":557,"text":"任务完成","windowType":2,"gotoUrl":"[a|b|task]"})");
  phone.advance(1);
  phone.tap("任务完成");
  // The target of a tip is opened as it came. It doesn't go through withSources.
  EXPECT_EQ(phone.opened.back(), "[a|b|task]");
}

// He was about to tap what lies there.
TEST_F(HallPopups, leadNowhereBeforeATipCouldBeRead) {
  openWith(Value::map());
  push(R"({"eventid":557,"text":"任务完成","windowType":2,"gotoUrl":"[a|b|task]"})");
  // The times add up: the first tap comes 0.3 seconds after the push and leads nowhere, the second
  // at 1.3 seconds and leads on.
  for (const auto& [after, leads] : {std::pair{0.3, false}, {1., true}}) {
    phone.advance(after);
    // Taps the spot where the tip lies at that moment, like a finger that was already on its way.
    phone.tap(phone.find("任务完成")->frameInWindow().center());
    EXPECT_EQ(std::ranges::count(phone.opened, "[a|b|task]"), int(leads)) << after;
  }
}

TEST_F(HallPopups, inviteToTheClansBattleOnce) {
  answer("v2/wolf/center/hall", R"({"family":{"family_war":"[a|b|war]","war_switch":1}})");
  openWith(Value::map());
  EXPECT_TRUE(phone.shows("参与狼族战"));
  phone.tap("去看看");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, Contains("[a|b|war]"));
  EXPECT_FALSE(phone.shows("参与狼族战"));
  // The battle is still on in the answer, so it is the earlier showing that keeps the guide away.
  openAgain();
  EXPECT_FALSE(phone.shows("参与狼族战"));
}

TEST_F(HallPopups, coverNobodyWhoNamesHisRoom) {
  constexpr std::string_view List = "v2/wolf/center/hall";
  answer(List, R"({"profile":{"name":"星星","avatar":"portrait_7"},"list":[]})");
  openWith(Value::map());
  // Changed after the page has opened, so the battle becomes known through the pull of the list
  // below.
  answer(List, R"({"family":{"family_war":"[a|b|war]","war_switch":1}})");
  // Gives him two seconds to open the sheet and start typing before the battle arrives.
  phone.http.delay = 2;
  phone.drag({187, 300}, {187, 600});
  phone.tap({300, 755});
  phone.advance(0.5);
  phone.tap("星星");
  phone.type("的家");
  phone.advance(3);
  EXPECT_FALSE(phone.shows("参与狼族战"));
  EXPECT_TRUE(phone.page().window().typing());
  // After two steps back nothing lies above the page any more, and whenInSight finds the way clear
  // at its next look.
  phone.back();
  phone.back();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("参与狼族战"));
}

TEST_F(HallPopups, rewardPeopleNearby) {
  answer(
      "v2/wolf/center/extraInfo",
      R"({"entrance_task":{"type":1,"name":"玫瑰","price":5,"list":[{"name":"一二三四五六","goto_url":"[a|b|1]"},{"name":"第二间","goto_url":"[a|b|2]"}]}})");
  // One below the limit of three, so this showing is the last one and writes "3".
  phone.host.preferences.set("WolfGameNearbyHallTask", "2");
  openWith(Value::map());
  EXPECT_TRUE(phone.shows("玫瑰·5缇缇币"));
  // Six characters are cut to five, and the two dots are added.
  EXPECT_TRUE(phone.shows("一二三四五.."));
  // Sets m_chosen to 1, away from the first room that is chosen by itself.
  phone.tap("第二间");
  phone.tap("立即进房领取");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, Contains("[a|b|2]"));
  // Shown, room chosen, button pressed, in this order.
  EXPECT_THAT(clicks(), HasSubstr("gdrkjf008 gdrkjf010 gdrkjf009"));
  openAgain();
  EXPECT_FALSE(phone.shows("玫瑰")) << "three times are enough";
}

TEST_F(HallPopups, checkInOnceADay) {
  answer(
      "v2/wolf/center/extraInfo",
      R"({"entrance_task":{"type":"2","list":[{"goto_url":"[a|b|1]"}],"clockInEntranceTaskItems":[{"name":"金币","price":1,"num":9,"status":1}]}})");
  openWith(Value::map());
  EXPECT_TRUE(phone.shows("金币×9"));
  // Beside the card. The button must still be there for the tap that follows.
  phone.tap({187, 60});
  phone.advance(0.5);
  phone.tap("立即打卡领取");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, Contains("[a|b|1]"));
  EXPECT_EQ(phone.host.preferences.get("WolfGameNearbyLoginRewardHall", ""), "1");
  // Still the same day by the phone's clock, so the kept date holds the card back.
  openAgain();
  EXPECT_FALSE(phone.shows("金币"));
}

TEST_F(HallPopups, askForTheUsersHandWhileItStands) {
  phone.host.user.id = "7";
  // The invitations are measured against this clock: one with the time 900 has run out, one with
  // 9000 still stands.
  phone.host.setUnixTime(1000);
  const auto invitation = [](std::string_view from, int time) {
    return Value::map(
        {{"m_ext", Value::map({{"activity_id", "3"}, {"kanuid", from}, {"name", "阿树"}, {"id", 5}, {"time", time}})}});
  };
  answer("v2/activity/marry/handQuery", R"({"flag":1})");
  // Three invitations that must not even cause a request. The first names the user's own id 7 as
  // the sender.
  openWith(invitation("7", 9000));
  openWith(invitation("2", 900));
  // The same valid invitation, but with m_ext as a JSON text in place of a map.
  openWith(Value::map({{"m_ext", toJson(invitation("2", 9000)["m_ext"])}}));
  EXPECT_EQ(phone.http.count("v2/activity/marry/handQuery"), 0) << "from oneself, too late, and a mere text";
  openWith(invitation("2", 9000));
  EXPECT_TRUE(phone.shows("阿树向你发出了牵手邀请"));
  // No answer arrives at all, so the card stays and he can try again.
  phone.http.fail("v2/activity/marry/inviteResponse");
  phone.tap("接受邀请");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("接受邀请")) << "nobody knows whether she has heard it";
  // Here the server has answered, though with a refusal. The card closes, and the refusal isn't
  // shown to him.
  phone.http.on("v2/activity/marry/inviteResponse", Value::map({{"errcode", 409}, {"errmsg", "邀请已结束"}}));
  phone.tap("接受邀请");
  phone.advance(2);
  EXPECT_FALSE(phone.shows("接受邀请") || phone.shows("邀请已结束"));
  EXPECT_EQ(phone.http.last("v2/activity/marry/inviteResponse").params["rekanuid"], "2");
  openWith(invitation("2", 9000));
  // The same invitation a second time isn't looked up again.
  EXPECT_EQ(phone.http.count("v2/activity/marry/handQuery"), 1);
}

TEST_F(HallPopups, bringMastersAndApprenticesTogether) {
  phone.host.user.id = "7";
  struct Case {
    int type;
    std::string_view user, question, yes, click, sent, done;
  };
  // The type sent back is the other one of the pair: an apply of type 1 is answered with "2", and
  // 2 with "1". The third row has sex "F" with maskState 1 and must read 他 like the first.
  for (const Case& c :
       {Case{1, R"({"kanuid":"2"})", "他想拜你为师，你是否成为他的师父?", "收他徒弟", "master005", "2", "收徒成功"},
        {2, R"({"kanuid":"2","sex":"F"})", "她想做你的师父，你是否成为她的徒弟?", "拜她为师", "master006", "1",
         "拜师成功"},
        {1, R"({"kanuid":"2","sex":"F","maskState":1})", "他想拜你为师，你是否成为他的师父?", "收他徒弟", "master005",
         "2", "收徒成功"}}) {
    answer("v2/wolf/teacher/hasApprenticeFlag", R"({"flag":1,"user_info":)" + std::string(c.user) + "}");
    answer("v2/wolf/teacher/changeRelation", "{}");
    const Value apply = Value::map({{"fromKanuid", 2}, {"toKanuid", 7}, {"type", c.type}});
    openWith(Value::map({{"ext", toJson(Value::map({{"hallSectData", apply}}))}}));
    EXPECT_TRUE(phone.shows(c.question));
    // The height stays the same for each question.
    EXPECT_EQ(phone.find<PopoverContainerView>()->panel().size().height, 387);
    phone.tap(c.yes);
    phone.advance(0.4);
    EXPECT_TRUE(phone.shows(c.done));
    EXPECT_FALSE(phone.shows(c.question));
    EXPECT_EQ(phone.http.last("v2/wolf/teacher/changeRelation").params["type"].text(), c.sent);
    EXPECT_THAT(clicks(), HasSubstr(c.click));
  }
}

// The first answer was lost, and he has opened something by now.
TEST_F(HallPopups, waitUntilTheUserIsDone) {
  phone.host.user.id = "7";
  phone.host.setUnixTime(1000);
  // Each row names the request that fails at first, what the page is opened with, the later good
  // answer and the text that it brings. The invitation's 9000 lies after the clock's 1000, so it
  // still stands.
  const struct {
    std::string_view path, params, data, text;
  } cases[] = {
      {"v2/wolf/teacher/hasApprenticeFlag", R"({"ext":{"hallSectData":{"fromKanuid":2,"toKanuid":7,"type":1}}})",
       R"({"flag":1,"user_info":{"kanuid":"2"}})", "他想拜你为师"},
      {"v2/activity/marry/handQuery", R"({"m_ext":{"activity_id":"3","kanuid":"2","name":"阿树","id":5,"time":9000}})",
       R"({"flag":1})", "牵手邀请"},
      {"v2/wolf/center/hall", "{}", R"({"host":{"level":3,"down_timestamp":900}})", "银牌主持"}};
  for (const auto& [path, params, data, text] : cases) {
    SCOPED_TRACE(text);
    phone.http.fail(path);
    openWith(parseJson(params).copy());
    // A failed handQuery is passed over in silence, while the other two tell the user.
    EXPECT_EQ(phone.shows("网络请求失败，请稍后重试"), !path.ends_with("handQuery"));
    PopoverContainerView& sheet = openSheet(phone.page());
    answer(path, data);
    // Time enough for the request to be repeated and answered. The popup still has to wait behind
    // the open sheet.
    phone.advance(10);
    EXPECT_FALSE(phone.shows(text));
    sheet.dismiss();
    // More than the half second between two looks of whenInSight.
    phone.advance(2);
    EXPECT_TRUE(phone.shows(text));
  }
}

// Who asked has paid, and waits.
TEST_F(HallPopups, closeWithTheAnswerToAYes) {
  constexpr std::string_view Yes = "收他徒弟", Path = "v2/wolf/teacher/changeRelation";
  phone.host.user.id = "7";
  answer("v2/wolf/teacher/hasApprenticeFlag", R"({"flag":1,"user_info":{"kanuid":"2"}})");
  openWith(parseJson(R"({"ext":{"hallSectData":{"fromKanuid":2,"toKanuid":7,"type":1}}})").copy());
  const auto sayYes = [&] {
    phone.tap(Yes);
    phone.advance(1);
  };
  // A lost answer leaves the question open beside the notice of the failure, so the next sayYes
  // finds its button.
  phone.http.fail(Path);
  sayYes();
  EXPECT_TRUE(phone.shows(Yes) && phone.shows("网络请求失败，请稍后重试"));
  // An answer with an error settles the matter: its words are shown and the question closes.
  phone.http.on(Path, parseJson(R"({"errcode":409,"errmsg":"邀请已结束"})"));
  sayYes();
  EXPECT_TRUE(phone.shows("邀请已结束"));
  EXPECT_FALSE(phone.shows(Yes));
}

TEST_F(HallPopups, passOnTheCallsOfAMaster) {
  openWith(Value::map());
  // Both calls arrive before either is answered. The second has to wait its turn and must not
  // replace the first.
  for (const int at : {1, 2})
    push(R"({"eventid":1120,"name":"师父","desc":"第)" + std::to_string(at) + R"(次","gotoUrl":"[a|b|c]"})");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("第1次"));
  phone.tap("暂时不去");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("第2次"));
  phone.tap("前去看看");
  phone.advance(0.5);
  EXPECT_THAT(phone.opened, Contains("[a|b|c]"));
  EXPECT_THAT(clicks(), HasSubstr("master015"));
}

TEST_F(HallPopups, leaveAPhoneWithoutTheSwitchAlone) {
  // A phone that can't tell about its switch isn't taken for one that has it off.
  phone.host.notify = {};
  openWith(Value::map());
  EXPECT_FALSE(phone.shows("开启消息通知"));
}

// ---- Pages

TEST_F(HallPopups, listWhoCallsOthers) {
  answer(
      "v3/wolf/broadcast/getBroadcastMessageList",
      R"({"hasMore":1,"nextTimestamp":50,"currentTimestamp":90,"messages":[{"nickname":"知夏","message":"来玩","gotoUrl":"[a|b|c]"}]})");
  // One more than the label spells out, hence 99+ below.
  phone.http.on("v3/wolf/broadcast/getNewBroadcastCount", parseJson(R"({"ec":0,"data":100})"));
  open("WolfPromotionBroadcastListPage");
  phone.advance(1);
  const Value more = phone.http.last("v3/wolf/broadcast/getBroadcastMessageList").params;
  // The single message doesn't fill the page, so the next one is fetched without scrolling, from
  // nextTimestamp.
  EXPECT_EQ(more["timestamp"].text(), "50") << "there is room for more";
  EXPECT_THAT(phone.texts(), Not(Contains("0"))) << "she doesn't tell her age";
  phone.tap("来玩");
  EXPECT_THAT(phone.opened, Contains("[a|b|c]"));
  answer("v3/wolf/broadcast/getBroadcastMessageList", R"({"hasMore":0,"messages":[]})");
  phone.advance(21);
  // The count starts from the currentTimestamp of the list he sees, and is asked for again within
  // 21 seconds.
  EXPECT_EQ(phone.http.last("v3/wolf/broadcast/getNewBroadcastCount").params["timestamp"].text(), "90");
  // A tap on the label fetches the list afresh. That answer is empty by now, which explains 暂无数据.
  phone.tap("新增99+广播");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("新增"));
  EXPECT_TRUE(phone.shows("暂无数据"));

  // The count is asked for but not answered until the list has been pulled. Its 3 belongs to the
  // old list and must not be shown.
  phone.http.hold("v3/wolf/broadcast/getNewBroadcastCount");
  phone.advance(20);
  phone.drag({187, 300}, {187, 600});
  phone.advance(1);
  phone.http.answer("v3/wolf/broadcast/getNewBroadcastCount", parseJson(R"({"ec":0,"data":3})"));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("新增")) << "they have come meanwhile";
}

// The next page was lost, and he has pulled the list since.
TEST_F(HallPopups, leaveOutNoCallAfterALostAnswer) {
  constexpr std::string_view Calls = "v3/wolf/broadcast/getBroadcastMessageList";
  int now = 1000;
  const auto bringTheLineBack = [&] {
    phone.http.on(Calls, [&now](const SimulatedHttp::Request& request) {
      // A request with index 0 starts from the newest call, a later one from the timestamp it was
      // given. Each call's text is its own time, so 1000 gives the calls 1000 down to 981 and 980
      // as the next start.
      const int before = request.params["index"].num() == 0 ? now : int(request.params["timestamp"].num());
      Record calls = Value::list();
      for (int call = 0; call < 20; ++call) calls.add(Value::map({{"message", std::to_string(before - call)}}));
      const Value data = Value::map({{"hasMore", 1}, {"nextTimestamp", before - 20}, {"messages", calls}});
      return Value::map({{"ec", 0}, {"data", data}});
    });
  };
  const auto readToTheEnd = [this] {
    phone.find<HostTableView>()->scrollToEnd();
    phone.advance(1);
  };
  bringTheLineBack();
  open("WolfPromotionBroadcastListPage");
  phone.advance(1);
  // The page from 980 on gets lost.
  phone.http.fail(Calls);
  readToTheEnd();
  phone.find<HostTableView>()->scrollToStart();
  // Newer calls have come when he pulls: the fresh list runs from 2000 to 1981.
  now = 2000;
  bringTheLineBack();
  phone.drag({187, 300}, {187, 600});
  phone.advance(5);
  readToTheEnd();
  // Reading on must start from the fresh list. With the 980 of the lost request the calls from
  // 1980 down to 981 would be left out.
  EXPECT_EQ(phone.http.last(Calls).params["timestamp"].text(), "1980");
}

TEST(TimeAgo, isSaidAsPeopleSayIt) {
  // Pairs on both sides of each change of unit. 2592000 seconds are exactly 30 days and still
  // counted, one second more is not. A time in the future counts as just now.
  for (const auto& [seconds, text] : {std::pair{-5., "刚刚"},
                                      {59., "刚刚"},
                                      {60., "1分钟前"},
                                      {3599., "59分钟前"},
                                      {3600., "1小时前"},
                                      {86399., "23小时前"},
                                      {86400., "1天前"},
                                      {2592000., "30天前"},
                                      {2592001., "ta很久没来了"}})
    EXPECT_EQ(timeAgo(seconds), text);
}

// Each asks whenever its page comes into view, and the first answer may come last.
TEST_F(HallPopups, believeWhatTheServerSaidLast) {
  const struct {
    const char *entry, *path, *older, *newer;
  } cases[] = {
      {"WolfRevenueController", "union/income/index", R"({"todayVal": "older"})", R"({"todayVal": "newer"})"},
      {"davo_rure_main", "v3/wolf/broadcast/getNewBroadcastList", R"([{"message": "older"}])",
       R"([{"message": "newer"}])"},
      {"davo_rure_main", "v2/wolf/mall/newUsersActivityInfo",
       R"({"list": [{"activity_id": 5, "remain_time": 60, "remain_text": "older"}]})",
       R"({"list": [{"activity_id": 5, "remain_time": 60, "remain_text": "newer"}]})"},
  };
  for (const auto& each : cases) {
    open(each.entry);
    phone.advance(1);
    const int before = phone.http.count(each.path);
    // The older answer needs 2 seconds. The newer is asked for 0.1 seconds later and takes 0.5, so
    // it arrives at 0.6, well before the older one.
    for (const auto& [reply, delay] : {std::pair{each.older, 2.}, {each.newer, 0.5}}) {
      answer(each.path, reply);
      phone.http.delay = delay;
      // Going out of view and coming back is what makes the page ask again.
      phone.window().disappear();
      phone.window().appear();
      phone.advance(0.1);
    }
    // Makes sure that both requests were really sent, for otherwise nothing would have overtaken
    // anything.
    EXPECT_EQ(phone.http.count(each.path), before + 2) << each.path;
    phone.advance(3);
    EXPECT_TRUE(phone.shows("newer") && !phone.shows("older")) << each.path;
    // The next page should open with its answers at once.
    phone.http.delay = 0;
  }
}

TEST_F(HallPopups, tellAHostWhatHeEarned) {
  phone.http.on("union/income/index",
                parseJson(R"({"ec":0,"data":{"todayVal":12,"onMicTime":"3小时","gotoUrl":"[a|b|c]"}})"));
  open("WolfRevenueController");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("union/income/index").params["bizEnum"], "WOLF");
  EXPECT_TRUE(phone.shows("3小时"));
  phone.tap("详细数据");
  EXPECT_THAT(phone.opened, Contains("[a|b|c]"));
  phone.tapPicture("help_gray");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("收益提示"));
  phone.tap({187, 780});
  phone.advance(0.5);
  phone.tap("我的收益");
  // The address is passed inside another one, so its "://" has to be escaped as %3A%2F%2F.
  EXPECT_THAT(phone.opened.back(), HasSubstr("redirect_uri=https%3A%2F%2F"));
}

}  // namespace
}  // namespace kx::hall
