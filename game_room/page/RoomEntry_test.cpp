/*
 * Drives the whole page on a simulated phone against a local service and checks what a user sees,
 * which requests go out and who sits in which room afterwards. Visitor opens the page, and a test
 * may replace, delay or drop single answers before or between its steps. Results are read from the
 * toasts, requests and calls that the phone records, and from the service's own rooms. Time moves
 * with advance(), so many numbers below are sums of http.delay: the question about the password
 * takes one delay, the join a second one, and what startRoom() asks for a third.
 */
#include "game_room/page/RoomEntry.h"

#include <gmock/gmock.h>

#include <algorithm>

#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/core/wayTo.h"
#include "local_service/room/Room.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostVolumeControl.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/HttpForm.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr std::string_view Join = "v2/wolf/room/join", HasPassword = "v2/wolf/room/hasPwd";

// Somebody who goes into a room of the service.
struct Visitor {
  explicit Visitor(Os os = Os::Android) : phone(os), service(service::serve(phone)) { addGameRoomPages(phone.host); }

  // Without a delay the one turn is enough for the whole chain up to the joined room, so tests may
  // look at the result right after it.
  void open(std::string_view params) {
    phone.open("KXWolfMain.vela", parseJson(params));
    phone.turn();
  }
  // Stands in for the service on this path. The service then doesn't carry out the request, so a
  // join answered this way puts nobody into a room.
  void answer(std::string_view path, std::string_view reply) { phone.http.on(path, parseJson(reply)); }
  void minimise() {
    phone.tapPicture("set");
    phone.advance(1);
    phone.tap("小窗");
  }
  // True for whatever page is on top, not just for the room's.
  bool isOpen() const { return phone.host.navigator.top(); }
  // Asks the service and not the page: 10001 is the user's id there. The two may differ while an
  // answer is on its way or lost.
  bool isInside(std::string_view room = "1001") const { return bool(service->room(room)->find("10001")); }
  bool isLoading() const { return !phone.window().above(PageWindow::Above::Loading).children().empty(); }

  // "quit type, leave reason, error code" of the way out; empty while the room is open.
  std::string closing() const {
    // The first closing that was logged counts. Type 15 with reason 1015 and code 403 reads "15
    // 1015 403"; the "---" of a record without a code is left out, as in "3 1003".
    for (const TestHost::Call& call : phone.calls) {
      const Value& record = call.arguments["record"];
      if (record["biz2"].text() != "close_room") continue;
      const std::string reason = parseJson(record["content"].text())["leave_reason"].text(),
                        code = record["msg"].text();
      return record["biz3"].text() + ' ' + reason + (code == "---" ? "" : ' ' + code);
    }
    return {};
  }

  // Declared before the service, which is attached to it in the initialiser list: members are
  // built in the order of their declaration.
  TestHost phone;
  std::shared_ptr<service::GameService> service;
};

TEST(RoomEntry, takesOneStepAfterTheOther) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1001", "follow_kanuid": "3", "show_follow_tips": 1, "inner_source": "hall"})");
  std::vector<std::string> requests = visitor.phone.http.paths();
  // Keeps the room's own calls and the two configurations. The others, such as those for relations
  // and pictures, would make the order below depend on other parts of the page.
  std::erase_if(requests, [](const std::string& path) {
    return !path.starts_with("v2/wolf/room/") && !path.ends_with("getConfig");
  });
  EXPECT_THAT(requests,
              ElementsAre("common/dynamic/getConfig", "union/dynamic/getConfig", HasPassword, "v2/wolf/room/extra",
                          Join, "v2/wolf/room/getJoinUserInfo", "v2/wolf/room/extraInfo", "v2/wolf/room/getGiftInfo"));
  const std::vector<std::string> fetched = visitor.phone.http.paths();
  EXPECT_EQ(std::ranges::count_if(fetched, [](const std::string& path) { return path.ends_with("effect_3.mp4"); }), 1)
      << "before a friend enters with it";
  // The user to follow is passed on as the guide because show_follow_tips is 1.
  const Value& join = visitor.phone.http.last(Join).params;
  EXPECT_EQ(join["guide_kanuid"].text() + ' ' + join["inner_source"].text(), "3 hall");
  // An empty password means that there is none, and isn't sent at all.
  EXPECT_FALSE(join.has("password"));
  EXPECT_THAT(join["enter_room_session_time"].text(), testing::StartsWith("10001-1001-"));

  // Puts the shared values, the media calls and the logs into one list, so that their order among
  // each other is checked too.
  std::vector<std::string> steps;
  for (const auto& [name, arguments] : visitor.phone.calls) {
    if (name == "wolf.set") steps.push_back(arguments["key"].text());
    if (name == "wolf.setMediaBusy" || name == "media.join") steps.push_back(name);
    if (name == "logger.trace") steps.push_back(arguments["record"]["biz1"].text());
  }
  // init() writes the trace id before anything is asked. The media are marked as busy once the
  // join has succeeded, and the voice is joined before the version is logged, since traceVersion()
  // is the last step of startRoom().
  EXPECT_THAT(steps,
              ElementsAre("kx_wolf_room_trace_id", "wolf.setMediaBusy", "WolfRoomPackageVersion", "kxwolf_owner_info",
                          "kxwolf_host_info", "kxwolf_roomid", "kxwolf_can_send_self", "kxwolf_category",
                          "kxwolf_gameMode", "kxwolf_showid", "im", "media.join", "wolf_room_version", "rtc", "im"));
}

TEST(RoomEntry, saysWhatBlocksItAndCloses) {
  struct Case {
    std::string_view name, params, path, reply, toast, closing;  // without a reply no answer comes
  };
  constexpr std::string_view Room = R"({"roomid": "1001"})", Followed = R"({"enter_type": 2, "follow_kanuid": "9"})",
                             NoText = "获取房间信息失败，请稍后重试", Full = "当前房间人数已满去其他房间看看吧";
  // The closing holds quit type, leave reason and error code. The password check always reports 1
  // as its code, whatever the server said, while a join passes on the server's, with -1 for a lost
  // answer. The texts show the fallbacks: "nil" and an empty text count as nothing, and a full
  // room has a fallback of its own.
  for (const Case& c : {
           Case{"no room", R"({"follow_kanuid": "3"})", "", "", "参数错误，请稍后重试.", "1 1001"},
           {"nobody to follow", R"({"enter_type": 2, "roomid": "1001"})", "", "", "参数错误，请稍后重试.", "1 1001"},
           {"he is in no room", Followed, "", "", "对方已离开房间", "1 0"},
           {"nobody knows where he is", Followed, "v2/wolf/room/currentInfo", R"({"ec": 500})", "对方已离开房间",
            "1 0"},
           {"nobody says where he is", Followed, "v2/wolf/room/currentInfo", "", NoText, "1 0"},
           {"no line at the door", Room, HasPassword, "", NoText, "10 1010 1"},
           {"no line behind it", Room, Join, "", NoText, "9 1009 -1"},
           {"not asked", Room, HasPassword, R"({"errcode": 9, "errmsg": "nil"})", NoText, "10 1010 1"},
           {"not asked, with a reason", Room, HasPassword, R"({"ec": 9, "em": "歇一会儿"})", "歇一会儿", "10 1010 1"},
           {"full", Room, Join, R"({"errcode": 403})", Full, "15 1015 403"},
           {"full, with a reason", R"({"roomid": "1004"})", Join, R"({"errcode": 403, "errmsg": "满了"})", "满了",
            "15 1015 403"},
           {"refused", Room, Join, R"({"errcode": 417, "errmsg": ""})", NoText, "9 1009 417"},
           {"an unknown game", Room, Join, R"({"ec": 0, "data": {"model_type": 99}})", "当前版本暂不支持此模式，请升级",
            "13 1013"},
       }) {
    SCOPED_TRACE(c.name);
    Visitor visitor;
    // An empty path leaves the service as it is, a path without a reply cuts the line there, and
    // otherwise the given reply is sent.
    if (!c.path.empty()) c.reply.empty() ? visitor.phone.http.fail(c.path) : visitor.answer(c.path, c.reply);
    visitor.open(c.params);
    EXPECT_THAT(visitor.phone.toasts, ElementsAre(c.toast));
    // Just under the 0.3 seconds that the page waits between the toast and its closing.
    visitor.phone.advance(0.29);
    EXPECT_FALSE(visitor.isLoading());
    EXPECT_EQ(visitor.closing(), "") << "the text can be read first";
    visitor.phone.advance(1);
    EXPECT_EQ(visitor.closing(), c.closing);
    EXPECT_FALSE(visitor.isOpen());
    EXPECT_EQ(visitor.phone.sockets.open(), 0);
  }
}

// Told so at once, he would be in no room.
TEST(RoomEntry, letsNobodyStandOutsideWhoseSeatWaitsThere) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1001"})");
  visitor.phone.advance(1);
  // The first visit has given him a seat in 1001, so now a lost answer must not be taken as a
  // refusal.
  visitor.phone.http.fail(HasPassword);
  visitor.open(R"({"roomid": "1001"})");
  // Longer than the 20 seconds after which an ordinary spinner ends by itself.
  visitor.phone.advance(25);
  EXPECT_TRUE(visitor.isLoading());
  EXPECT_THAT(visitor.phone.toasts, IsEmpty());
  EXPECT_EQ(visitor.phone.http.count("v2/wolf/room/quit"), 0);

  Visitor slow;
  slow.open(R"({"roomid": "1001"})");
  slow.phone.advance(1);
  slow.phone.http.delay = 10;
  // The question about the password takes 10 seconds, and the join after it gets no answer. The
  // spinner's 20 seconds are over before the loss is noticed, so it has to be shown anew and not
  // just kept.
  slow.phone.http.hold(Join);
  slow.open(R"({"roomid": "1001"})");
  slow.phone.advance(26);
  EXPECT_TRUE(slow.isLoading()) << "no answer came after 25 seconds";
}

// The small window has gone when another room began, which then didn't let him in.
TEST(RoomEntry, closesAgainForWhoeverIsInItNoLonger) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1001"})");
  visitor.phone.advance(1);
  visitor.minimise();
  visitor.phone.advance(1);
  ASSERT_TRUE(visitor.phone.host.wolf.hasFloat());
  visitor.phone.http.fail(HasPassword);
  // 1012 comes first and takes the small window away. Then even 1001, where he was before, is a
  // strange room to him, and a lost answer closes the page instead of leaving it waiting.
  for (const char* room : {"1012", "1001"}) {
    visitor.open(toJson(Value::map({{"roomid", room}})));
    visitor.phone.advance(1);
    EXPECT_FALSE(visitor.isOpen()) << room;
  }
}

// Other pages ask the phone whether its user is in a room.
TEST(RoomEntry, leavesHimInNoRoomWhoIsNotLetIn) {
  // The older room may lie open below or be a small window; the new page has to clear up after
  // both.
  for (const bool isMinimised : {false, true}) {
    Visitor visitor;
    visitor.open(R"({"roomid": "1001"})");
    visitor.phone.advance(1);
    if (isMinimised) visitor.minimise();
    visitor.phone.advance(1);
    visitor.phone.http.fail(HasPassword);
    visitor.open(R"({"roomid": "1012"})");
    visitor.phone.advance(3);
    EXPECT_FALSE(visitor.isOpen());
    // Ending the older room must empty the shared id, although no new room ever sets it.
    EXPECT_EQ(visitor.phone.host.wolf.get("kxwolf_roomid"), "") << isMinimised;
    EXPECT_EQ(visitor.phone.host.wolf.get("kxwolf_can_send_self"), "0") << isMinimised;
  }
}

// The links fill by themselves later.
TEST(RoomEntry, tellsOnceThatItKnowsNoMoreAboutTheRoom) {
  constexpr const char* More = "v2/wolf/room/extraInfo";
  Visitor visitor;
  visitor.phone.http.fail(More);
  visitor.open(R"({"roomid": "1001"})");
  visitor.phone.advance(0.5);
  EXPECT_TRUE(visitor.phone.shows("接口错误"));
  visitor.phone.advance(3);
  // From a lost line to a refusal with a text: neither may be shown once the first failure has
  // been told.
  visitor.answer(More, R"({"errcode": 9, "em": "歇一会儿"})");
  visitor.phone.advance(3);
  // Proves that it has asked again. Without that, the silence checked below would mean nothing.
  EXPECT_GT(visitor.phone.http.count(More), 1);
  EXPECT_FALSE(visitor.phone.shows("接口错误") || visitor.phone.shows("歇一会儿"));
}

TEST(RoomEntry, leavesTheMicrophoneToWhoeverHasIt) {
  Visitor visitor;
  // Somebody else holds the media whichever way the page asks. It must close without a word and
  // before any question to the server.
  visitor.phone.host.wolf.mediaBusy = [](bool) { return true; };
  visitor.open(R"({"roomid": "1001"})");
  visitor.phone.advance(1);
  EXPECT_EQ(visitor.closing(), "20 1011");
  EXPECT_THAT(visitor.phone.toasts, IsEmpty());
  EXPECT_EQ(visitor.phone.http.count(HasPassword), 0);
}

TEST(RoomEntry, followsAUserIntoHisRoom) {
  Visitor visitor;
  visitor.open(R"({"enter_type": 2, "follow_kanuid": "3"})");
  // The room is taken from the join itself, so the test doesn't depend on where the service has
  // put user 3.
  EXPECT_TRUE(visitor.isInside(visitor.phone.http.last(Join).params["roomid"].text()));
  EXPECT_EQ(visitor.phone.http.last(Join).params["guide_kanuid"].text(), "")
      << "only the entrance that asks for it names him";
}

TEST(RoomEntry, asksForThePasswordUntilItIsRight) {
  for (const bool known : {true, false}) {
    Visitor visitor;
    // The room is said to have no password, though the service wants one. The first join then goes
    // out without any and is refused, which is the way into askPasswordAgain() with no window on
    // the screen.
    if (!known) visitor.answer(HasPassword, R"({"ec": 0, "data": {"has_password": 0, "mode": 15}})");
    visitor.open(R"({"roomid": "1003"})");
    EXPECT_EQ(visitor.phone.http.count(Join), !known);
    EXPECT_FALSE(visitor.isLoading());
    for (const auto& [password, inside] : {std::pair{"4321", false}, {"1234", true}}) {
      visitor.phone.tap("请输入密码");
      visitor.phone.type(password);
      // The place is remembered before the first tap, so that the second one lands there even if
      // the button has gone or changed.
      const Point done = visitor.phone.find("确定")->frameInWindow().center();
      // A double tap sends the same password twice; the second must change nothing, or the toasts
      // below would be one too many.
      for (int tap = 0; tap < 2; ++tap) visitor.phone.tap(done);
      visitor.phone.advance(1);
      EXPECT_EQ(visitor.isInside("1003"), inside);
      EXPECT_EQ(visitor.phone.shows("请输入密码"), !inside);
    }
    // One refusal for "4321", and one more for the empty password where the room was said to have
    // none.
    EXPECT_EQ(visitor.phone.toasts, std::vector<std::string>(known ? 1 : 2, "密码错误"));
    EXPECT_EQ(visitor.closing(), "");
  }
}

TEST(RoomEntry, joinsOnceHoweverOftenItIsToldTo) {
  Visitor visitor;
  visitor.phone.http.delay = 0.5;
  visitor.open(R"({"roomid": "1003"})");
  visitor.phone.advance(1);
  // The first join leaves at 1.0 seconds and is answered at 1.5. The second tap comes at 1.4,
  // while it is still on its way, and brings the same password.
  for (int tap = 0; tap < 2; ++tap) {
    visitor.phone.tap("请输入密码");
    visitor.phone.type("1234");
    visitor.phone.tap("确定");
    visitor.phone.advance(0.4);
  }
  visitor.phone.advance(3);
  EXPECT_EQ(visitor.phone.http.count(Join), 1);
  EXPECT_EQ(visitor.phone.count("media.join"), 1);
}

// On a slow line the right password may follow before the wrong one is refused.
TEST(RoomEntry, triesThePasswordThatWasTypedMeanwhile) {
  Visitor visitor;
  visitor.phone.http.delay = 2;
  visitor.open(R"({"roomid": "1003"})");
  visitor.phone.advance(3);
  // "1111" leaves at 3 seconds and is refused at 5. "1234" is typed at 4, waits for that refusal
  // and is then sent at once, which makes two joins and no toast about the wrong one.
  for (const std::string_view password : {"1111", "1234"}) {
    visitor.phone.tap("请输入密码");
    visitor.phone.type(password);
    visitor.phone.tap("确定");
    visitor.phone.advance(1);
  }
  visitor.phone.advance(5);
  EXPECT_TRUE(visitor.isInside("1003"));
  EXPECT_EQ(visitor.phone.http.count(Join), 2);
  EXPECT_THAT(visitor.phone.toasts, IsEmpty());
}

TEST(RoomEntry, canBeLeftWhileItLoads) {
  Visitor visitor;
  visitor.phone.http.delay = 5;
  visitor.open(R"({"roomid": "1001"})");
  // The password was answered at 5 seconds and the join is due at 10, so he leaves in the middle
  // of the join.
  visitor.phone.advance(7);
  ASSERT_TRUE(visitor.isLoading());
  // The first answer keeps him on the page, the second takes him out.
  for (const std::string_view answer : {"取消", "确定"}) {
    EXPECT_TRUE(visitor.isOpen());
    visitor.phone.back();
    visitor.phone.advance(0.5);
    visitor.phone.tap(answer);
    visitor.phone.advance(0.5);
  }
  EXPECT_FALSE(visitor.isOpen());
  // Long enough for the late welcome to arrive and for the farewell that has to follow it.
  visitor.phone.advance(20);
  EXPECT_FALSE(visitor.isInside()) << "though the server has let him in";
}

// He would sit in a room that he doesn't see.
TEST(RoomEntry, saysGoodbyeWhenTheWelcomeIsLost) {
  for (const bool isForTwo : {false, true}) {
    Visitor visitor;
    const std::string_view room = isForTwo ? "1013" : "1001";
    for (const std::string_view join : {Join, std::string_view("v2/wolf/cabin/join")}) {
      // The service carries the join out, but the phone gets an empty value, which counts as a
      // lost answer. So he sits in the room while the page believes he doesn't.
      visitor.phone.http.on(join, [&visitor](const SimulatedHttp::Request& request) {
        visitor.service->answer(request.path, HttpForm::read(request.body));
        return Value();
      });
    }
    visitor.open(isForTwo ? R"({"entry": "loveSmallRoom", "roomid": "1013", "parentRoomId": "1012"})"
                          : R"({"roomid": "1001"})");
    visitor.phone.advance(1);
    EXPECT_TRUE(visitor.isInside(room));
    // More than the time it takes to notice the loss, close the page and say goodbye.
    visitor.phone.advance(60);
    EXPECT_FALSE(visitor.isOpen());
    EXPECT_FALSE(visitor.isInside(room));
  }
}

// His page lies below the next one for a moment.
TEST(RoomEntry, asksForNoRoomThatHeHasLeft) {
  const Value hut = Value::map({{"entry", "loveSmallRoom"}, {"roomid", "1013"}, {"parentRoomId", "1012"}});
  const struct {
    std::string_view join;
    Value room;
    // The next room is of the other kind and is joined on another path. A count of 1 below
    // therefore shows that the first room wasn't asked again, and can't be spoilt by the second.
    std::string next;
  } cases[] = {{Join, Value::map({{"roomid", "1001"}}), service::wayTo("1013", hut)},
               {"v2/wolf/cabin/join", hut, service::wayTo("1001")}};
  for (const auto& [join, room, next] : cases) {
    Visitor visitor;
    visitor.phone.http.fail(join);
    visitor.phone.open("KXWolfMain.vela", room);
    visitor.phone.advance(4.5);
    visitor.phone.host.events.post("close_wolfgame_room", eventMessage(Value::map({{"msg", next}})));
    visitor.phone.advance(6);
    EXPECT_EQ(visitor.phone.http.count(join), 1);
  }
}

// A phone that was told to send no logs goes on so, unless a room says something else.
TEST(RoomEntry, keepsTheSwitchOfTheLogs) {
  // With "{}" the join's reply has no such field and the stored "0" must stay; a 1 in the reply
  // replaces it.
  for (const auto& [switches, kept] : {std::pair{"{}", "0"}, {R"({"app_debug_log_es_switch": 1})", "1"}}) {
    Visitor visitor;
    visitor.phone.host.preferences.set("app_debug_log_es_switch", "0");
    visitor.service->room("1001")->info().merge(parseJson(switches));
    visitor.open(R"({"roomid": "1001"})");
    EXPECT_EQ(visitor.phone.host.preferences.get("app_debug_log_es_switch", ""), kept);
  }
}

TEST(RoomEntry, opensNothingForSomebodyWhoHasLeft) {
  for (const bool leaves : {false, true}) {
    Visitor visitor;
    visitor.answer("v2/wolf/room/extraInfo", R"({"ec": 0, "data": {"tree": {"status": 1, "goto_url": "[|tree|1]"}}})");
    visitor.phone.http.delay = 1;
    visitor.open(R"({"roomid": "1001", "source": "yqs-fenxiang"})");
    // Joined at 2 seconds; the answer with the address is due at 3. He leaves in between, by a
    // confirmation at 2.4.
    visitor.phone.advance(2.1);
    ASSERT_TRUE(visitor.isInside());
    if (leaves) {
      visitor.phone.back();
      visitor.phone.advance(0.3);
      visitor.phone.tap("确定");
    }
    visitor.phone.advance(1);
    EXPECT_EQ(visitor.phone.opened.size(), leaves ? 0u : 1u);
    // A page is still open when the answer comes, so the address has to be turned down
    // deliberately, and not because there is no page left.
    EXPECT_TRUE(visitor.isOpen());
  }
}

TEST(RoomEntry, keepsWhoWasPushedAsTheBestGiverBeforeTheAnswer) {
  Visitor visitor;
  visitor.answer("v2/wolf/room/extraInfo", R"({"ec": 0, "data": {"rank_list": [{"kanuid": 5, "score": 111}]}})");
  visitor.phone.http.delay = 1;
  visitor.open(R"({"roomid": "1001"})");
  // The push arrives at 2.1 seconds, the answer to the question asked at 2 only at 3. The answer
  // is the older news by then and must not replace what was pushed.
  visitor.phone.advance(2.1);
  visitor.service->push("1001", parseJson(R"({"eventid": 517, "onlineTop20": [{"kanuid": 3, "score": 777}]})"));
  visitor.phone.advance(3);
  EXPECT_TRUE(visitor.phone.shows("777"));
  EXPECT_FALSE(visitor.phone.shows("111"));
}

// The second answer may come late, and brings cards that nobody has asked for.
TEST(RoomEntry, showsItsCardsToNobodyWhoWrites) {
  // Four kinds of news, each with a card of its own, so that no card is forgotten in the waiting.
  for (const auto& [news, card] :
       {std::pair{R"("nobility": {"nobility_level": 103, "nobility_level_name": "侯爵"})", "您已升级为"},
        {R"("family": {"family_war": "[|battle|1]", "war_switch": 1})", "参与狼族战"},
        {R"("host": {"level": 1, "down_timestamp": 5})", "未完成保级任务"},
        {R"("new_bottom_gift": {"id": "9", "type": 1, "num": 2, "name": "烟花"})", "你购买的新手礼包"}}) {
    SCOPED_TRACE(news);
    Visitor visitor;
    visitor.answer("v2/wolf/room/extraInfo", R"({"ec": 0, "data": {)" + std::string(news) + "}}");
    visitor.phone.http.delay = 1;
    visitor.open(R"({"roomid": "1001"})");
    visitor.phone.advance(2.1);
    visitor.phone.tap("说点什么...");
    visitor.phone.advance(0.5);
    visitor.phone.type("你好");
    // The answer comes at about 3 seconds, while the keyboard is up. The card has to wait without
    // ending the typing.
    visitor.phone.advance(3);
    EXPECT_TRUE(visitor.phone.window().typing());
    EXPECT_FALSE(visitor.phone.shows(card));
    // Putting the keyboard away lets the card come; it was put off and not dropped.
    visitor.phone.back();
    visitor.phone.advance(2);
    EXPECT_TRUE(visitor.phone.shows(card));
  }
}

// Where the panel's entrances lead comes with the same answer.
TEST(RoomEntry, opensWhatWasTappedBeforeItsAddressCame) {
  for (const auto& [item, place] : {std::pair{"狼族", "/family]"}, {"发红包", "/red_packet]"}}) {
    for (const bool closes : {false, true}) {
      Visitor visitor;
      visitor.phone.http.delay = 2;
      visitor.open(R"({"roomid": "1001"})");
      // Two delays of 2 seconds bring him into the room at 4, and the addresses follow at 6. The
      // tap at 4.7 therefore has nowhere to lead yet.
      visitor.phone.advance(4.2);
      visitor.phone.tapPicture("set");
      visitor.phone.advance(0.5);
      visitor.phone.tap(item);
      EXPECT_THAT(visitor.phone.opened, IsEmpty());
      if (closes) {
        // It is 5.9 seconds now, a tenth before the addresses arrive.
        visitor.phone.advance(1.2);  // the panel still slides away when they come
        visitor.phone.back();
      }
      visitor.phone.advance(3);
      if (closes) {
        EXPECT_THAT(visitor.phone.opened, IsEmpty()) << "he has thought better of it";
      } else {
        EXPECT_THAT(visitor.phone.opened, ElementsAre(HasSubstr(place)));
      }
    }
  }
}

TEST(RoomEntry, thanksAHostWhoIsThere) {
  for (const auto& [room, isHosted] : {std::pair{"1001", true}, {"1002", false}}) {
    Visitor visitor;
    visitor.open(R"({"roomid": ")" + std::string(room) + R"("})");
    visitor.phone.advance(1);
    // Guards the test's own ground: 1001 must have a host and 1002 none, or the result below would
    // say nothing.
    ASSERT_EQ(visitor.service->room(room)->host().empty(), !isHosted);
    bool isAsked = false;
    // Looks once a second, because the bubble may have come and gone by the end.
    for (int second = 0; second < 65; ++second) {
      visitor.phone.advance(1);
      isAsked = isAsked || visitor.phone.shows("觉得主持人不错就送朵小花花吧");
    }
    EXPECT_EQ(isAsked, isHosted) << room;
  }
}

TEST(RoomEntry, gamesAreForThoseWhoHaveProvedWhoTheyAre) {
  struct Case {
    std::string_view reply;
    bool asks;
  };
  // Each reply also wants a password, so exactly one of the two windows must be there, which shows
  // that the proof is asked for first. The second case differs from the third in verifySwitch, and
  // the first shows that a missing one counts as 1. The last shows the same for a missing
  // hasBindIdCard, and mode 15 needs no proof.
  for (const Case& c : {Case{R"({"mode": 101, "hasBindIdCard": 0, "has_password": 1})", true},
                        {R"({"mode": 107, "hasBindIdCard": 0, "verifySwitch": 1, "has_password": 1})", true},
                        {R"({"mode": 101, "hasBindIdCard": 0, "verifySwitch": 0, "has_password": 1})", false},
                        {R"({"mode": 15, "hasBindIdCard": 0, "has_password": 1})", false},
                        {R"({"mode": 101, "has_password": 1})", false}}) {
    Visitor visitor;
    visitor.answer(HasPassword, R"({"ec": 0, "data": )" + std::string(c.reply) + '}');
    visitor.open(R"({"roomid": "1001"})");
    EXPECT_EQ(visitor.phone.shows("实名认证"), c.asks) << c.reply;
    EXPECT_EQ(visitor.phone.shows("请输入密码"), !c.asks) << c.reply;
    EXPECT_FALSE(visitor.isLoading());
    // Both windows have this button, but they close the page for different reasons.
    visitor.phone.tap("取消");
    EXPECT_EQ(visitor.closing(), c.asks ? "22 0" : "3 1003");
    EXPECT_EQ(visitor.phone.http.count(Join), 0);
  }
}

// Its host tries a game, and thinks better of it.
TEST(RoomEntry, asksWhoTheyAreOnlyWhileThatGameIsChosen) {
  Visitor visitor;
  // He comes in without a question, as mode 15 needs no proof. What the reply says about his card
  // is kept and matters again when the mode changes.
  visitor.answer(HasPassword, R"({"ec": 0, "data": {"mode": 15, "hasBindIdCard": 0}})");
  visitor.open(R"({"roomid": "1001"})");
  visitor.phone.advance(1);
  // Going back to 15 must take the question away again, and not merely ask no new one.
  for (const int mode : {101, 102, 15}) {
    // The room itself is changed along with the push, so that whoever asks the service hears the
    // same mode.
    visitor.service->room("1001")->info().set("model_type", mode);
    visitor.service->push("1001", Value::map({{"eventid", 521}, {"mode", mode}}));
    visitor.phone.advance(2);
    EXPECT_EQ(visitor.phone.shows("您暂未完成实名认证"), mode != 15) << mode;
  }
}

// The room must not lie over the page where they prove it.
TEST(RoomEntry, goesWhereUsersProveWhoTheyAre) {
  for (const Os os : {Os::Android, Os::iOS}) {
    Visitor visitor(os);
    visitor.answer(HasPassword, R"({"ec": 0, "data": {"mode": 101, "hasBindIdCard": 0}})");
    visitor.open(R"({"roomid": "1001"})");
    visitor.phone.tap("确认");
    // The two systems go in opposite order. Android opens the address at once and closes the room
    // afterwards; iOS closes the room first and has opened nothing yet. A second later both have
    // done both.
    EXPECT_EQ(visitor.phone.opened.size(), os == Os::Android);
    EXPECT_EQ(visitor.closing(), os == Os::Android ? "" : "22 0");
    visitor.phone.advance(1);
    EXPECT_THAT(visitor.phone.opened, ElementsAre(HasSubstr("[实名认证|url|https://")));
    EXPECT_EQ(visitor.closing(), "22 0");
  }
}

TEST(RoomEntry, letsThoseInWhoHaveProvedWhoTheyAre) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1103"})");
  EXPECT_TRUE(visitor.phone.shows("您暂未完成实名认证，请认证后再进入"));
  // Nothing is answered by hand in this test: the service wants the proof on the first visit and
  // takes him as proved on the second.
  visitor.phone.tap("确认");
  visitor.phone.advance(1);
  EXPECT_FALSE(visitor.isInside("1103"));
  visitor.open(R"({"roomid": "1103"})");
  EXPECT_TRUE(visitor.isInside("1103"));
}

TEST(RoomEntry, offersAnotherGameForOneThatIsOutOfOrder) {
  struct Case {
    std::string_view fails, question, button, closing;
    // Without a line the request gets no answer instead of a refusal. Both have to end with the
    // same code.
    bool hasLine = true;
  };
  // The last number tells where it ended: 4755 he declined, 4756 the mode couldn't be changed,
  // 4757 he couldn't even be asked. The first case changes the mode and joins.
  for (const Case& c : {Case{"", "当前狼人杀模式暂不可用", "确定", ""},
                        {"", "当前狼人杀模式暂不可用", "取消", "9 1009 4755"},
                        {"v2/wolf/game/retry", "当前狼人杀模式暂不可用", "确定", "9 1009 4756"},
                        {"v2/wolf/game/retry", "当前狼人杀模式暂不可用", "确定", "9 1009 4756", false},
                        {"v2/wolf/game/retryWindow", "", "", "9 1009 4757"},
                        {"v2/wolf/game/retryWindow", "", "", "9 1009 4757", false}}) {
    Visitor visitor;
    if (!c.fails.empty()) c.hasLine ? visitor.answer(c.fails, R"({"errcode": 1})") : visitor.phone.http.fail(c.fails);
    visitor.open(R"({"roomid": "1005"})");
    if (!c.button.empty()) {
      EXPECT_TRUE(visitor.phone.shows(c.question));
      visitor.phone.tap(c.button);
    }
    visitor.phone.advance(1);
    EXPECT_EQ(visitor.closing(), c.closing);
    EXPECT_EQ(visitor.isInside("1005"), c.closing.empty());
    // A size of 0 or 1: the text of the first refusal is shown once at the end, and not at all if
    // he got in.
    EXPECT_EQ(visitor.phone.toasts, std::vector<std::string>(!c.closing.empty(), "当前模式维护中"));
  }
}

// What somebody says or gives before the room is there would be lost.
TEST(RoomEntry, nobodyUsesThePageBeforeItsRoomIsThere) {
  for (const auto& [params, room] :
       {std::pair{R"({"enter_type": 2, "follow_kanuid": "3"})", "1001"}, {R"({"roomid": "1005"})", "1005"}}) {
    Visitor visitor;
    visitor.phone.http.delay = 2;
    visitor.open(params);
    // Up to 20 seconds in steps of half a second, until the connection stands. At every step
    // either the spinner or the question has to cover the page.
    for (int i = 0; i < 40 && !visitor.phone.sockets.open(); ++i) {
      const bool isAsked = visitor.phone.shows("是否切换到其他模式");
      EXPECT_TRUE(visitor.isLoading() || isAsked) << params << " after " << i * 0.5 << " s";
      if (isAsked) visitor.phone.tap("确定");
      visitor.phone.advance(0.5);
    }
    EXPECT_TRUE(visitor.isInside(room));
    EXPECT_FALSE(visitor.isLoading());
  }
}

TEST(RoomEntry, spinnerEndsWithTheConnectionOrByItself) {
  // With 0.5 seconds the password and the join take 1.0 together, and the room ends the spinner.
  // With 12 they would take 24, so the limit of 20 comes first.
  for (const auto& [delay, end] : {std::pair{0.5, 1.0}, {12., 20.}}) {
    Visitor visitor;
    visitor.phone.http.delay = delay;
    visitor.open(R"({"roomid": "1001"})");
    visitor.phone.advance(end - 0.05);
    EXPECT_TRUE(visitor.isLoading()) << delay;
    visitor.phone.advance(0.1);
    EXPECT_FALSE(visitor.isLoading()) << delay;
  }
}

TEST(RoomEntry, spinnerEndsNoneThatTurnsForSomethingElse) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1001"})");
  // The room's own spinner would have reached its limit at 20 seconds. Another one begins at 18
  // and must still turn at 21.
  visitor.phone.advance(18);
  visitor.phone.page().showLoading();
  visitor.phone.advance(3);
  EXPECT_TRUE(visitor.isLoading());
}

TEST(RoomEntry, canBeGivenUpAtEveryTurn) {
  for (const std::string_view params :
       {R"({"enter_type": 2, "follow_kanuid": "3"})", R"({"roomid": "1003"})", R"({"roomid": "1004"})",
        R"({"roomid": "1005"})", R"({"roomid": "1006"})", R"({})"}) {
    // Closes the page after 0 to 0.48 seconds in steps of 0.02. That is finer than the delay of
    // 0.03, so it strikes before, between and after the answers.
    for (int turns = 0; turns < 25; ++turns) {
      Visitor visitor;
      visitor.phone.http.delay = 0.03;
      visitor.open(params);
      visitor.phone.advance(turns * 0.02);
      visitor.phone.host.navigator.close();
      // Gives late answers time to arrive at a page that has gone; they must neither open a
      // connection nor leave him in a room.
      visitor.phone.advance(0.5);
      EXPECT_FALSE(visitor.isOpen());
      EXPECT_EQ(visitor.phone.sockets.open(), 0);
      for (const std::string_view room : {"1001", "1003", "1005"})
        EXPECT_FALSE(visitor.isInside(room)) << params << " after " << turns;
    }
  }
}

TEST(RoomEntry, isSilentOnlyWhereTheVolumeCanEndIt) {
  for (const bool knowsVolume : {true, false}) {
    Visitor visitor;
    // Takes away the function that reads the volume. The wish for silence is then dropped, as no
    // change of the volume could be noticed to end it.
    if (!knowsVolume) visitor.phone.host.volume.get = {};
    visitor.open(R"({"roomid": "1001", "mute_audio": 1})");
    visitor.phone.advance(1);
    EXPECT_EQ(visitor.phone.lastCall("media.muteAllRemote")["mute"].flag(), knowsVolume);
  }
}

// A link has led him there from another room, whose page ends later.
TEST(RoomEntry, endsItsSilenceWithTheVolumeAlsoAfterAnOlderRoom) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1002"})");
  visitor.phone.advance(2);
  visitor.open(R"({"roomid": "1001", "mute_audio": 1})");
  // By now the older page has ended too, and must not have taken the newer one's ear for the
  // volume with it.
  visitor.phone.advance(3);
  const auto isSilent = [&visitor] { return visitor.phone.lastCall("media.muteAllRemote")["mute"].flag(); };
  EXPECT_TRUE(isSilent());
  visitor.phone.host.volume.set(0.8);
  visitor.phone.turn();
  EXPECT_FALSE(isSilent());
}

// The volume key ends the silence, but not what a game keeps from its players.
TEST(RoomEntry, hearsOnlyWhomItMayAfterASilentEntry) {
  Visitor visitor;
  visitor.open(R"({"roomid": "1101", "mute_audio": 1})");
  visitor.phone.advance(2);
  visitor.service->push("1101", parseJson(R"({"eventid": 11003, "voiceBlackList": [12345]})"));
  visitor.phone.advance(0.5);
  // Forgets everything up to here, so that just the reaction to the volume is counted.
  visitor.phone.calls.clear();
  visitor.phone.host.events.post("NTF_SYSTEM_VOLUMN_DID_CHANGE", Value::map());
  visitor.phone.turn();
  std::string asked;
  for (const TestHost::Call& call : visitor.phone.calls) {
    if (call.name.starts_with("media.muteAllRemote") || call.name == "media.muteRemote")
      asked += call.name + call.arguments["uid"].text() + ' ';
  }
  // The order matters: first everybody is let through, then the one user on the list is dealt with
  // again. The other way round, the call for everybody would undo his. The call for all names no
  // user, so nothing follows its name.
  EXPECT_EQ(asked, "media.muteAllRemote media.muteRemote12345 ");
}

}  // namespace
}  // namespace kx::room
