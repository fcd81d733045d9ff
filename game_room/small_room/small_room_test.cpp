/*
 * Plays the small room on a simulated phone against a local game service and judges it from
 * outside: by the texts and pictures shown, the requests sent and the pages left open. The fixture
 * opens hut 1013 of show 1012, and helpers push events or seat the user before he enters. The
 * tests move time on with phone.advance(), so their waits have to cover the delays of the code
 * that they check. Many of them count the quit requests, because one stay should give the server
 * one farewell.
 */
#include <gmock/gmock.h>

#include <set>

#include "game_room/pages.h"
#include "local_service/GameService.h"
#include "local_service/attach.h"
#include "local_service/games/blind_date/blindDate.h"
#include "local_service/room/Room.h"
#include "local_service/room/loveHut.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/services/TextStore.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostEditText.h"

namespace kx::room {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::string_view Join = "v2/wolf/cabin/join", Quit = "v2/wolf/cabin/quit", Send = "v1/vgift/service/sendGift";

// The user of this phone, who looks in on 麦冬 and 南枝, or sits there with 阿远.
struct SmallRoom : testing::Test {
  // The crowd is off unless a test asks for it, so that nobody comes, goes or gives while lines
  // and requests are being checked.
  explicit SmallRoom(bool crowd = false) : service(service::serve(phone, {.crowd = crowd})) {
    addGameRoomPages(phone.host);
  }
  // Holds for the tests built on this fixture: one that meets its own expectations still fails if
  // the phone has noted an error.
  ~SmallRoom() override { EXPECT_THAT(phone.errors, IsEmpty()); }

  void open(const char* roomId = "1013", const char* parent = "1012") {
    phone.open("KXWolfMain.vela",
               Value::map({{"entry", "loveSmallRoom"}, {"roomid", roomId}, {"parentRoomId", parent}}));
  }
  void enter() {
    open();
    // Long enough for the join and the connection, so a test can begin with a room that is ready.
    phone.advance(2.5);
  }
  void enterAsPlayer() {
    const Value me = Value::map({{"kanuid", self()}, {"uid", Value(self()).whole(1)}, {"name", "我"}, {"sex", "F"}});
    // The seat is taken before the page opens, so the join already answers with the user as one of
    // the couple. The partner is guest 3 of the show.
    service::love_hut::moveIn(hut(), me, show().find("3"));
    enter();
  }
  void push(int event, std::string_view json = "{}") {
    // The event id is added to the JSON here; a test writes down just the content of its push.
    service->push("1013", parseJson(json).set("eventid", event));
    phone.advance(1.2);  // lines come to the chat once a second
  }
  service::Room& hut() { return *service->room("1013"); }
  service::Room& show() { return *service->room("1012"); }
  const std::string& self() const { return phone.host.user.id; }
  std::size_t pages() const { return phone.host.navigator.pages().size(); }
  std::string leaveReason() const {
    // Gives the reason if exactly one quit was sent in the whole test. With none or several the
    // words can't match a number, so comparing the reason checks the count too.
    return phone.http.count(Quit) == 1 ? phone.http.last(Quit).params["leave_reason"].text() : "not once";
  }

  TestHost phone;
  std::shared_ptr<service::GameService> service;
};

TEST_F(SmallRoom, underDevelopmentHasADebugEntrance) {
  // The same page is opened without and with the debug mode, and the version line may show in the
  // second case alone.
  for (const bool isTest : {false, true}) {
    phone.open("KXWolfMain.vela", Value::map({{"entry", "loveSmallRoom"},
                                              {"roomid", "1013"},
                                              {"parentRoomId", "1012"},
                                              {"kVelaDebugModeKey", isTest ? "kVelaDebugModeHotReload" : ""}}));
    phone.advance(2.5);
    EXPECT_EQ(phone.shows("version:"), isTest);
    phone.host.navigator.close();
    phone.advance(1);
  }
}

// No room can begin while a phone call has the microphone, but each can end.
TEST_F(SmallRoom, canBeLeftDuringACall) {
  bool isCalling = false;
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  for (const bool isDisbanded : {false, true}) {
    // The call begins after the entry, since with busy microphones the room would not open in the
    // first place.
    isCalling = false;
    enter();
    isCalling = true;
    const int before = phone.http.count(Quit);
    if (isDisbanded) {
      push(504);
    } else {
      phone.back();
    }
    phone.advance(3);
    // Compared with the count before the end, because both rounds share one phone and its requests
    // add up.
    EXPECT_EQ(phone.http.count(Quit), before + 1) << (isDisbanded ? "disbanded" : "back");
    EXPECT_EQ(pages(), 0u);
  }
}

// ---- The whole way

TEST_F(SmallRoom, takesAPairFromTheShowAndBack) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1012"}}));
  phone.advance(3);
  show().stand("4");
  ASSERT_TRUE(show().sit(self(), *show().game->freeSeat(1)));
  phone.advance(0.5);
  service::blind_date::match(show(), "3");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("配对成功"));
  // Covers the time that the matched pair is shown and the move to the hut that follows by itself.
  phone.advance(8);
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 1);
  ASSERT_EQ(phone.http.count(Join), 1);
  EXPECT_EQ(phone.http.last(Join).params["parent_roomid"].text(), "1012");
  EXPECT_TRUE(phone.shows("待入座")) << "the other is on his way";
  EXPECT_TRUE(phone.shows("说点什么"));
  EXPECT_TRUE(phone.shows("0/1314"));
  // The hut was made for this pair, so it is another one than the 1013 of the fixture.
  service::Room& hut = *service->room("1034");
  // Lets the partner take his place, after which the sign for the empty seat has to go.
  hut.enter(hut.seats().at({hut.seats().gameFlag(), 1}));
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("待入座"));

  phone.back();
  phone.advance(0.5);
  // The user sits here as one of the couple, so the back key brings the question first and the
  // room stays until it is confirmed.
  EXPECT_TRUE(phone.shows("退出后，zire将自动关闭"));
  phone.tap("确定");
  phone.advance(4);
  EXPECT_EQ(leaveReason(), "0");
  // The first join was the visit before the match, the second is the way back. One page at the end
  // means that the show took the place of the hut and was not laid over it.
  EXPECT_EQ(phone.http.count("v2/wolf/room/join"), 2);
  EXPECT_TRUE(phone.shows("为你亮灯"));
  EXPECT_EQ(pages(), 1u);
}

TEST_F(SmallRoom, isEnteredFromTheListOfHuts) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1012"}}));
  phone.advance(3);
  phone.tap("zire");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("麦冬"));
  EXPECT_TRUE(phone.shows("21分钟"));
  EXPECT_TRUE(phone.shows("620"));
  phone.tap("麦冬");
  phone.advance(5);
  EXPECT_EQ(phone.http.count(Join), 1);
  EXPECT_TRUE(phone.shows("发个弹幕吧"));
  phone.tapPicture("back");
  // An onlooker leaves after 0.1 seconds. The checks fall between that and the arrival of the
  // show, when the chat has gone but the couple is still to be seen.
  phone.advance(0.4);
  EXPECT_EQ(leaveReason(), "0") << "an onlooker is not asked";
  EXPECT_TRUE(phone.shows("麦冬")) << "until the next page comes";
  EXPECT_FALSE(phone.shows("请文明聊天"));
  phone.advance(4);
  EXPECT_TRUE(phone.shows("为你亮灯"));
}

// ---- The ways in that fail

TEST_F(SmallRoom, saysWhyItCantBeEntered) {
  // In the reply column a null pointer makes the join fail without an answer, an empty text leaves
  // the service as it is, and other texts are sent as the answer. A plain refusal needs no quit. A
  // lost answer needs one, and so does an entry that the server granted but the page can't use.
  const struct {
    const char *name, *room, *parent, *reply, *words;
    int joins, quits;
  } cases[] = {
      {"no parent", "1013", "", "", "参数错误，请稍后重试。", 0, 0},
      {"refused", "1013", "1012", R"({"errcode": 5, "errmsg": "小屋已满"})", "小屋已满", 1, 0},
      {"words in the second place", "1013", "1012", R"({"errcode": 5, "errmsg": "nil", "em": "小屋已满员"})",
       "小屋已满员", 1, 0},
      {"no words", "1013", "1012", R"({"errcode": 5})", "获取房间信息失败，请稍后重试", 1, 0},
      {"no line", "1013", "1012", nullptr, "获取房间信息失败，请稍后重试", 1, 1},  // he may have been let in
      {"another game", "1013", "1012", R"({"ec": 0, "data": {"model_type": 15}})", "当前版本暂不支持此模式，请升级", 1,
       1},
      {"no socket", "1013", "1012", R"({"ec": 0, "data": {"model_type": 13}})", "网络异常，请稍后重试", 1, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    // Counts are taken anew for each case and compared as differences, since the phone is shared.
    // The toasts are cleared, because two cases expect the same words.
    const int joins = phone.http.count(Join), quits = phone.http.count(Quit);
    phone.toasts.clear();
    if (!each.reply) phone.http.fail(Join);
    if (each.reply && *each.reply) phone.http.on(Join, parseJson(each.reply));
    open(each.room, each.parent);
    phone.advance(2);
    EXPECT_THAT(phone.toasts, testing::Contains(each.words));
    EXPECT_EQ(phone.http.count(Join) - joins, each.joins);
    EXPECT_EQ(phone.http.count(Quit) - quits, each.quits);
    EXPECT_EQ(pages(), 0u) << "without a way back the page closes";
  }
}

TEST_F(SmallRoom, canBeLeftWhileItLoads) {
  // The join is still on its way when the back key comes, so the page closes before the server has
  // answered.
  phone.http.delay = 5;
  open();
  phone.advance(1);
  phone.back();
  phone.advance(0.5);
  EXPECT_EQ(pages(), 0u);
  // Enough for the late answer to arrive and for the quit to get through after it. In the end the
  // server must not have the user in the hut any more.
  phone.advance(15);
  EXPECT_EQ(leaveReason(), "0") << "the server has let him in meanwhile";
  EXPECT_FALSE(hut().find(self()));
}

// ---- Chat

TEST_F(SmallRoom, showsLinesAsTheServerMeansThem) {
  enter();
  EXPECT_TRUE(phone.shows("送礼可以增加亲密值"));
  // An ordinary line, a barrage and a line for hut 1033: the first two must show, the third must
  // not.
  hut().say(hut().find("56"), parseJson(R"({"text": "晚上好"})"));
  hut().say(hut().find("56"), parseJson(R"({"text": "飞过去", "type": 1})"));
  hut().say(hut().find("56"), parseJson(R"({"text": "别处的话", "type": 2, "cid": "1033"})"));
  push(503, R"({"text": "系统消息"})");
  push(5001, R"({"tip": "亲密值增加"})");
  // The heat 123456 is shown as 12.3万, in units of ten thousand. The tip beside it must stay away,
  // unlike that of event 5001, because a heat change doesn't go to the hut.
  push(5002, R"({"heatValue": "123456", "tip": "没有这句"})");
  push(510, R"({"kanuid": "99", "onlineNum": 120})");
  for (const char* text : {"晚上好", "飞过去", "系统消息", "亲密值增加", "12.3万", "匿名用户来了", "99+"})
    EXPECT_TRUE(phone.shows(text)) << text;
  for (const char* text : {"别处的话", "没有这句"}) EXPECT_FALSE(phone.shows(text)) << text;
  // 3000000000 would be 300000万, far above the limit, so the bar shows the limit with a plus.
  push(5002, R"({"heatValue": 3000000000})");
  EXPECT_TRUE(phone.shows("9999万+"));
}

TEST_F(SmallRoom, tellsOfActivitiesItself) {
  enter();
  push(552, R"({"text": "爱心满了", "funcType": 8})");
  phone.turn();
  // The text has to be on the page itself; phone.toasts holds what the phone was asked to show,
  // and it must not be there.
  EXPECT_TRUE(phone.shows("爱心满了"));
  EXPECT_THAT(phone.toasts, testing::Not(testing::Contains("爱心满了")));

  push(552, R"({"type": 2, "text": "有礼物", "funcText": "去看看", "funcType": 2, "gotoUrl": "[礼物|goto_gifts|1]"})");
  phone.advance(1.2);
  // The second push has a button, and the tap on it has to open the link that came in gotoUrl.
  phone.tap("去看看");
  phone.advance(1);
  EXPECT_THAT(phone.opened, testing::Contains("[礼物|goto_gifts|1]"));
}

TEST_F(SmallRoom, hangsNothingOfTheLargeRoomOnALine) {
  enter();
  // The line carries a tail, a medal, a bubble and further icons at once. Its text must stay and
  // none of the pictures may be found, so a new ornament that undressed() misses can be added
  // here.
  hut().say(hut().find("56"), parseJson(R"({"text": "晚上好", "type": 3, "msgTailText": "小尾巴", "msgTailIcon": "tail",
    "medalLvl": 3, "medalPublicIcon": "medal", "medalPublicBg": "medal_back", "flushLevel": 2, "flushIcon": "flush",
    "userPkIcon": "pk", "luckyGiftIcon": "lucky", "privileges": [{"type": 1, "chat_pic": "bubble"}]})"));
  phone.advance(1.2);
  EXPECT_TRUE(phone.shows("晚上好"));
  EXPECT_FALSE(phone.shows("小尾巴"));
  for (const char* picture : {"tail", "medal", "medal_back", "flush", "pk", "lucky", "bubble"})
    EXPECT_FALSE(phone.findPicture(picture)) << picture;
}

struct VisitedRoom : SmallRoom {
  VisitedRoom() : SmallRoom(true) {}
};

TEST_F(VisitedRoom, tellsOfWhoComesAndOfWhatTheyGive) {
  open();
  std::set<std::string> told;
  // Looks at the page once a second and gathers what it has shown, because a line may have gone
  // again by the end of the 45 seconds.
  for (int second = 0; second < 45; ++second) {
    phone.advance(1);
    for (const std::string& text : phone.texts()) told.insert(text);
  }
  for (const char* text : {"匿名用户来了", "亲密值增加52", "好甜呀，祝福你们", "请文明聊天，理性送礼", "zire 1013"})
    EXPECT_THAT(told, testing::Contains(testing::HasSubstr(text)));
  EXPECT_FALSE(hut().find("43")) << "the visitor has gone";
  EXPECT_FALSE(service::love_hut::listed(hut()).isNone()) << "the couple stays";
}

TEST_F(VisitedRoom, seesMasksAndANewRecord) {
  open();
  const auto masks = [this] { return std::ranges::count(phone.texts(), "神秘人"); };
  // These waits follow the timetable of the crowd: one mask after 67 seconds, on the seat, and a
  // second one 5 seconds later, in the chat.
  phone.advance(67);
  EXPECT_EQ(masks(), 1) << "on the seat";
  phone.advance(5);
  EXPECT_EQ(masks(), 2) << "and in the chat";
  phone.advance(20);
  EXPECT_GE(masks(), 1) << "where it stays";
  EXPECT_EQ(hut().find("60")["name"].text(), "南枝");
  phone.advance(40);
  // 67 + 5 + 20 + 40 seconds make 2 minutes and 12 seconds since the opening. The last digit of
  // the clock is left out, so a shift of a few seconds doesn't matter.
  EXPECT_TRUE(phone.shows("23:1")) << "the record that came two seconds ago says how long they have been here";
  EXPECT_TRUE(phone.shows("亲密爱人"));
}

TEST_F(VisitedRoom, isLeftWithItsCouple) {
  open("1033");
  // Stops shortly before the couple goes and proves that nothing has ended the stay until then.
  // The next 3 seconds bring the disbanding with its own words and reason 3.
  phone.advance(901);
  EXPECT_EQ(phone.http.count(Quit), 0);
  phone.advance(3);
  EXPECT_THAT(phone.toasts, testing::Contains("两位嘉宾牵手离开了，zire已解散"));
  EXPECT_EQ(leaveReason(), "3");
}

TEST_F(SmallRoom, letsPlayersWriteAndOthersPay) {
  enterAsPlayer();
  phone.tap("说点什么");
  phone.advance(0.5);
  phone.type("你好呀");
  phone.tap("发送");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("你好呀"));
  // A player writes for nothing, so no gift is sent with his line.
  EXPECT_EQ(phone.http.count(Send), 0);
  phone.host.navigator.close();
  phone.advance(1);

  // Opened anew without a seat: the same user is now an onlooker, and the dock invites him to a
  // paid barrage.
  enter();
  phone.tap("发个弹幕吧");
  phone.advance(0.5);
  phone.type("祝福你们");
  phone.tap("发送");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("发送弹幕需消耗9缇缇币,是否发送?"));
  phone.tap("确认，以后均不再提示");
  phone.advance(2);
  const Value sent = phone.http.last(Send).params;
  // The payment names the show as its scene and not the hut, while the text travels inside
  // biz_params.
  EXPECT_EQ(sent["scene_id"].text(), "1012");
  EXPECT_EQ(parseJson(sent["biz_params"].text())["barrage"].text(), "祝福你们");
  // The chosen button also promises not to ask again, and that has to be written to the
  // preferences.
  EXPECT_EQ(phone.host.preferences.get("kx_wolf_small_room_barrage_alert"), "9999-99-99");
  EXPECT_TRUE(phone.shows("祝福你们"));
}

TEST_F(SmallRoom, showsTheOwnLineWhateverTheServerSays) {
  enterAsPlayer();
  // Set after the entry, so that from now on a packet gets a refusal with code 406. The id is
  // taken from the packet, which lets the page match the answer to its line.
  phone.sockets.onPacket = [this](const SimulatedSockets::Packet& packet) {
    phone.sockets.pushTo(packet.socket, Value::map({{"_", "ret"},
                                                    {"_t", "msg"},
                                                    {"busi", "WOLF_SMALL"},
                                                    {"id", packet.body["id"]},
                                                    {"ec", 406},
                                                    {"em", "请文明发言"}}));
  };
  phone.tap("说点什么");
  phone.advance(0.5);
  phone.type("你好呀");
  phone.tap("发送");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("请文明发言"));
  // The toast comes at once, but lines reach the chat once a second, so the line needs this
  // further wait.
  phone.advance(1);
  EXPECT_TRUE(phone.shows("你好呀"));
}

TEST_F(SmallRoom, framesTheOwnPictureBesideItsLines) {
  phone.http.on(Join, [this](const SimulatedHttp::Request& request) {
    // Takes the real answer of the service and changes a clone of it, so the rest of the join
    // stays valid and just the frame is new.
    Record reply = service->answer(request.path, request.params).clone();
    reply.part("data").part("user_info").set("headFrame", Value::map({{"show_type", 1}, {"show_pic", "own_frame"}}));
    return reply;
  });
  enterAsPlayer();
  phone.tap("说点什么");
  phone.advance(0.5);
  phone.type("你好呀");
  phone.tap("发送");
  phone.advance(2);
  EXPECT_TRUE(phone.findPicture("own_frame"));
}

// ---- The own camera

TEST_F(SmallRoom, closesTheOwnMicrophoneWhenItIsTold) {
  enterAsPlayer();
  EXPECT_EQ(hut().seats().find(self())["mic_status"].whole(), 1);
  // The order to close the microphone must end at the server: its status goes from 1 to 2 by a
  // request that names the show as parent.
  push(507, R"({"status": 2})");
  EXPECT_EQ(phone.http.last("v2/wolf/cabin/voiceSwitch").params["parent_roomid"].text(), "1012");
  EXPECT_EQ(hut().seats().find(self())["mic_status"].whole(), 2);
}

TEST_F(SmallRoom, showsTheOwnCameraOnItsSeat) {
  enterAsPlayer();
  EXPECT_EQ(phone.engine().settings.role, HostMediaEngine::Speaker);
  EXPECT_EQ(phone.engine().settings.channel, "1013");
  // Opens the menu that has the camera in it; the same two steps with the other picture turn the
  // camera off again further down.
  phone.tapPicture("mic_on");
  phone.advance(0.5);
  phone.tapPicture("camera_off");
  phone.advance(5);
  const Value asked = phone.http.last("v2/wolf/cabin/videoSwitch").params;
  EXPECT_EQ(asked["status"].text() + " " + asked["parent_roomid"].text(), "1 1012");
  // The engine gets the user's id as a whole number, while the rest of the test handles it as
  // text.
  EXPECT_EQ(phone.lastCall("media.showVideo")["uid"], Value(self()).whole(1));
  phone.tapPicture("mic_on");
  phone.advance(0.5);
  phone.tapPicture("camera_on");
  phone.advance(1);
  EXPECT_EQ(phone.lastCall("media.hideVideo")["uid"], Value(self()).whole(1));
}

// ---- Gifts

TEST_F(SmallRoom, warmsTheHeartWithGifts) {
  enter();
  // A fixed point that has to lie on guest 56: the gift panel must open with that id, so a changed
  // layout shows up here.
  phone.tap(Point{100, 320});
  phone.advance(1);
  phone.tap("送礼");
  phone.advance(1);
  const Value shown = phone.lastCall("gifts.show");
  EXPECT_EQ(shown["id"].text() + " " + shown["room"].text(), "56 1012");
  EXPECT_EQ(phone.lastCall("gifts.make")["listId"], 2024);
  const Value gift = Value::map({{"gift_id", "307"}, {"remote_id", "56"}, {"repeat_id", "r"}});
  const Value params = phone.giftPanel().sendParams();
  const Value said = parseJson(params["biz_params"].text());
  EXPECT_EQ(said["dating_guest"].text() + " " + said["dating_object"].text() + " " + said["small_cid"].text(),
            "56 60 1013");
  EXPECT_EQ(said["class1"].num(), 13) << "and what gifts say in every room";
  // Sends the gift on behalf of the panel, with the page's own parameters, so the service accepts
  // it only as the page has described it.
  service->answer("v1/vgift/shelf/send", params.copy().merge(gift));
  phone.advance(1.5);
  EXPECT_EQ(phone.count("gifts.play"), 1);
  EXPECT_TRUE(phone.shows("1140/1314"));
}

// ---- The end

TEST_F(SmallRoom, closesAWhileAfterAGuestHasLeft) {
  enter();
  hut().leave("56");
  // Time for the next ping answer, which is how the page learns that the room is closing. No quit
  // may have been sent yet.
  phone.advance(6.5);
  EXPECT_TRUE(phone.shows("嘉宾已离开"));
  EXPECT_TRUE(phone.shows("zire将在30s后关闭"));
  EXPECT_EQ(phone.http.count(Quit), 0);
  // The countdown of 29 seconds began within the wait above, so 32 more are past its end, and the
  // reason is the 0 that its last tick gives.
  phone.advance(32);
  EXPECT_EQ(leaveReason(), "0");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("为你亮灯"));
}

TEST_F(SmallRoom, leavesWhenItMust) {
  const struct {
    const char* name;
    void (*happens)(SmallRoom& test);
    const char *words, *reason;
  } cases[] = {
      {"disbanded", [](SmallRoom& test) { test.push(504, R"({"text": "nil"})"); }, "当前zire已被解散", "3"},
      {"sent out", [](SmallRoom& test) { test.push(509, R"({"text": "请离开", "reason": 7})"); }, "请离开", "7"},
      {"an answer to a ping that refuses",
       [](SmallRoom& test) { test.push(0, R"({"_": "PO", "ec": 409, "em": "nil"})"); }, "网络异常，请稍后重试", "409"},
      {"another game begins", [](SmallRoom& test) { test.push(0, R"({"_": "PO", "ec": 200, "mode": 15})"); },
       "当前版本暂不支持此模式，请升级.", "1013"},
      {"media taken",
       [](SmallRoom& test) {
         test.phone.host.events.post("wolf_game_media_close", Value::map());
         // The page waits 0.3 seconds before it closes for this event. The other cases get their
         // time from push().
         test.phone.advance(0.5);
       },
       "", "1011"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name);
    const int quits = phone.http.count(Quit);
    enter();
    each.happens(*this);
    EXPECT_EQ(phone.http.count(Quit) - quits, 1);
    EXPECT_EQ(phone.http.last(Quit).params["leave_reason"].text(), each.reason);
    if (*each.words) {
      EXPECT_THAT(phone.toasts, testing::Contains(each.words));
    }
    // Lets the show come back and then closes it, so the next case starts without a page.
    phone.advance(3);
    phone.host.navigator.close();
    phone.advance(1);
  }
  enter();
  // With no answers to the pings the connection has to time out within the 40 seconds, which
  // leaves with reason 1005.
  phone.sockets.onPacket = nullptr;
  phone.advance(40);
  EXPECT_EQ(phone.http.last(Quit).params["leave_reason"].text(), "1005") << "nobody answers any more";
}

TEST_F(SmallRoom, takesNobodyFromAnotherPageWhenItEnds) {
  enter();
  // The small room is no longer on top, so leave() must close it without the jump to the show, and
  // the other page stays where it is.
  const PageHost& his = phone.openEmpty();
  push(504);
  EXPECT_TRUE(phone.shows("当前zire已被解散"));
  phone.advance(3);
  EXPECT_EQ(phone.host.navigator.top(), &his);
  EXPECT_EQ(pages(), 1u);
  EXPECT_EQ(leaveReason(), "3");
}

TEST_F(SmallRoom, staysBelowOtherPages) {
  enter();
  const auto ask = [this](std::string_view to, std::string_view roomId) {
    // The content sits in event_msg beside the event's name, the wrapping that the page takes off
    // before it reads msg and roomId.
    phone.host.events.post("close_wolfgame_room",
                           Value::map({{"event_name", "close_wolfgame_room"},
                                       {"event_msg", Value::map({{"msg", to}, {"roomId", roomId}})}}));
    phone.advance(0.5);
  };
  constexpr std::string_view ToRoom =
      R"({"m":{"a":"goto_universal_velapage","prm":"{\"url\":\"KXWolfMain.vela?_abid=1000538\",\"roomid\":\"1001\"}"}})";
  // Three targets in turn: a web page opens and the stay goes on, the own room is refused with a
  // toast, and another room ends the stay with one quit.
  ask("[页面|url|https://pages.example]", "");
  EXPECT_EQ(phone.opened.size(), 1u);
  ask(ToRoom, "1013");
  EXPECT_THAT(phone.toasts, testing::Contains("您已在当前房间"));
  EXPECT_EQ(phone.http.count(Quit), 0);
  ask(ToRoom, "1001");
  EXPECT_EQ(phone.http.count(Quit), 1);
  EXPECT_FALSE(phone.http.last(Quit).params.has("leave_reason")) << "nobody has given one";
  phone.advance(4);
  EXPECT_TRUE(phone.shows("星夜闲聊"));
}

}  // namespace
}  // namespace kx::room
