/*
 * Walks a simulated phone through routes that cross the hall, the rooms, the mall and the pages
 * for writing, with a local game service answering behind it. Tests open pages or links, tap texts
 * and pictures, push events and let time pass, then compare the stack of pages, the texts and
 * toasts shown, the requests counted and whom the service holds in a room or on a seat. Since work
 * set off by a tap or an event needs time to arrive, an advance comes between the cause and most
 * checks. The last test builds a Writer for each case instead of using the fixture.
 */
#include <gmock/gmock.h>

#include "app/Writer.h"
#include "app/knownPages.h"
#include "app/openings.h"
#include "desktop/gifts/offerGifts.h"
#include "desktop/offerFloatingRoom.h"
#include "local_service/attach.h"
#include "local_service/core/wayTo.h"
#include "local_service/room/Room.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostMediaEngine.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostNimbusBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/views/HostTabSegmentView.h"

namespace kx {
namespace {

// Ways that lead from one package into another, as people take them.
class WaysTest : public testing::Test {
 protected:
  // The members are ready before this body runs, so the service is already attached when the pages
  // are added.
  WaysTest() { addAllPages(phone); }
  // Includes one second for what the tap sets off. A test that needs longer adds its own advance,
  // as after "portrait_13" below, which makes two seconds in all.
  void tap(std::string_view text) {
    phone.tap(text);
    phone.advance(1);
  }
  void tapPicture(std::string_view part) {
    phone.tapPicture(part);
    phone.advance(1);
  }

  // Must stay above `service`, whose initializer takes it. Members are built in the order of their
  // declaration and destroyed in reverse, so the phone also outlives this pointer.
  TestHost phone;
  const std::shared_ptr<service::GameService> service = service::serve(phone);
};

// A page of the hall that was opened from a room knows it: nobody is in two rooms, or loses his seat unasked.
TEST_F(WaysTest, fromOneRoomToAFriendInAnother) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  // He needs a seat here, since the question expected further down is about leaving one.
  tapPicture("seat_apply");
  tap("暂不开启");
  tapPicture("set");
  tap("密友");
  tap("我知道了");
  tapPicture("portrait_13");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("您正在麦上，是否跳转前往？"));
  tap("前往");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("为你亮灯"));
  // One page means that neither the first room nor the list of friends has stayed below the new
  // room.
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
}

// Nobody else hears by then where he wants to go.
TEST_F(WaysTest, fromARoomThatHasClosedToAFriend) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  tapPicture("set");
  tap("密友");
  tap("我知道了");
  service->push("1001", Value::map({{"eventid", 504}, {"text", "再见"}}));
  phone.advance(5);
  // The room's page has to be gone before the friend is tapped, or this would be the same case as
  // the test above.
  ASSERT_EQ(phone.host.navigator.pages().size(), 1u);
  tapPicture("portrait_13");
  phone.advance(5);
  EXPECT_TRUE(phone.shows("为你亮灯"));
}

// On a slow line its page stays for some seconds.
TEST_F(WaysTest, fromARoomThatIsClosingToAnother) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  phone.openEmpty();
  // Set after the room has loaded, so that entering is quick and what follows the push is slow.
  phone.http.delay = 3;
  service->push("1001", Value::map({{"eventid", 504}, {"text", "再见"}}));
  phone.advance(1);
  // One second into a delay of three, the closing room still lies on the stack beside the empty
  // page. Without this check the event below could come too late to meet a closing room.
  ASSERT_EQ(phone.host.navigator.pages().size(), 2u);
  phone.host.events.post("close_wolfgame_room", eventMessage(Value::map({{"msg", service::wayTo("1018")}})));
  // Long enough for six requests in a row at three seconds each.
  phone.advance(20);
  EXPECT_TRUE(service->room("1018")->find("10001"));
}

// From a hall above his room a link opens the same room anew: his seat waits for him, as nobody hears a farewell.
TEST_F(WaysTest, backToHisSeatFromTheHallAboveIt) {
  const Value room = Value::map({{"roomid", "1001"}});
  for (const Os os : {Os::Android, Os::iOS}) {
    phone.host.system.os = os;
    phone.open("KXWolfMain.vela", room);
    phone.advance(3);
    tapPicture("seat_apply");
    // The phone and the service are kept from the Android round to the iOS round, so the offer may
    // not come a second time.
    if (phone.shows("暂不开启")) tap("暂不开启");
    phone.open("DavoRureHall.vela");
    phone.advance(3);
    // The count runs on through both rounds, so it is compared with its value just before the link
    // and not with zero.
    const int farewells = phone.http.count("v2/wolf/room/quit");
    phone.open("KXWolfMain.vela", room);
    phone.advance(3);
    EXPECT_TRUE(service->room("1001")->seats().find("10001"));
    EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), farewells);

    phone.http.delay = 3;  // a room that he is leaving is no way back
    phone.host.events.post("NTF_KX_ROOM_REMOVE_PAGE");
    // Far less than the delay of three seconds, so that he is still on his way out when the room
    // is opened again.
    phone.advance(0.2);
    const PageHost& next = phone.open("KXWolfMain.vela", room);
    phone.advance(12);
    // Compares the page itself and not its script, because the room being left has the same script
    // and would pass for the new one.
    EXPECT_EQ(phone.host.navigator.top(), &next);
    EXPECT_TRUE(service->room("1001")->find("10001"));
    // The next round has to start on a quick line and without this room's page.
    phone.http.delay = 0;
    phone.host.navigator.close();
    phone.advance(2);
  }
}

// Meanwhile the friend whom he follows has gone on to another room.
TEST_F(WaysTest, afterAFriendWhoWasInTheSameRoom) {
  Record way = Value::map({{"roomid", "1001"}});
  phone.open("KXWolfMain.vela", way);
  phone.advance(3);
  phone.open("DavoRureHall.vela");
  phone.advance(3);
  // Replaces the answer after he has joined 1001. The link below still names 1001, so finding him
  // in 1018 shows that the friend's present room has won.
  phone.http.on("v2/wolf/room/currentInfo", parseJson(R"({"ec": 0, "data": {"roomid": "1018"}})"));
  // `set` works on the same record, which therefore keeps its "roomid" beside the two new entries.
  phone.open("KXWolfMain.vela", way.set("enter_type", 2).set("follow_kanuid", "3"));
  phone.advance(5);
  EXPECT_TRUE(service->room("1018")->find("10001"));
}

// The room that he has left by then has no page that would stay behind.
TEST_F(WaysTest, backFromARoomThatHeHasNotJoinedYet) {
  for (const Os os : {Os::Android, Os::iOS}) {
    phone.host.system.os = os;
    phone.openEmpty();
    // Taken anew in each round, as the empty page of the first round stays below. If all goes well
    // it is 1 for Android and 2 for iOS.
    const auto pages = phone.host.navigator.pages().size();
    // Undoes the delay of three seconds that the round before has left.
    phone.http.delay = 0;
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
    phone.advance(3);
    phone.http.delay = 3;
    phone.open("KXWolfMain.vela", Value::map({{"roomid", "1023"}}));
    // The answer takes three seconds, so after one he has not joined 1023 yet when he goes back.
    phone.advance(1);
    phone.back();
    tap("确定");
    phone.advance(8);
    EXPECT_EQ(phone.host.navigator.pages().size(), pages);
  }
}

// A room that would open finds the microphone taken, and closes. The one in the small window goes on all the same.
TEST_F(WaysTest, intoNoRoomDuringACall) {
  offerFloatingRoom(phone.openEmpty());
  bool isCalling = false;
  // Reads the flag at each question, so that the test can begin and end a call by setting
  // `isCalling`.
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  tapPicture("seat_apply");
  tap("暂不开启");
  tapPicture("set");
  tap("小窗");
  // Exactly one open socket: none would mean that the room was lost, two that another was entered
  // beside it.
  const auto isInside = [this] { return service->room("1001")->seats().find("10001") && phone.sockets.open() == 1; };
  ASSERT_EQ(phone.host.navigator.pages().size(), 1u);
  ASSERT_TRUE(isInside());

  isCalling = true;
  // During the call a tap on the small window must not cost him his seat. The same tap after the
  // call brings the room's page back.
  tapPicture("portrait_1");
  EXPECT_TRUE(isInside());
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1018"}}));
  phone.advance(2);
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
  EXPECT_TRUE(isInside());

  isCalling = false;
  tapPicture("portrait_1");
  phone.advance(2);
  EXPECT_TRUE(phone.shows("星夜闲聊"));
  EXPECT_TRUE(isInside());
}

// A call that begins on the room's page goes on into the small window, which then has to take up
// the sound when the call ends.
TEST_F(WaysTest, intoTheSmallWindowDuringACall) {
  offerFloatingRoom(phone.openEmpty());
  bool isCalling = false;
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  const auto call = [&](bool begins) {
    // The flag changes before the event is posted, so that whoever hears the event and asks
    // `mediaBusy` gets the new state.
    isCalling = begins;
    phone.host.events.post(begins ? "wolf_game_media_pause" : "wolf_game_media_resume");
    phone.advance(1);
  };
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  call(true);
  tapPicture("set");
  tap("小窗");
  const int joins = phone.count("media.join");
  // The call ends, another begins, and that ends too. Of the two resumes just one may join again,
  // hence `joins + 1`.
  for (const bool begins : {false, true, false}) call(begins);
  EXPECT_EQ(phone.count("media.join"), joins + 1) << "he hears the room again";
  // He has taken no seat in this test, so he comes back as a listener.
  EXPECT_EQ(phone.lastCall("media.join")["role"].num(), HostMediaEngine::Listener);
}

// Nobody speaks in a room and on the radio at once.
TEST_F(WaysTest, toTheRadioOnlyFromNoRoom) {
  const auto mayHost = [this] {
    // Stays empty if no answer comes within the second, which equals neither true nor false and so
    // fails both kinds of check.
    std::optional<bool> answer;
    phone.host.nimbus.mayStartRadio(phone.host.life(), [&answer](bool may) { answer = may; });
    phone.advance(1);
    return answer;
  };
  EXPECT_EQ(mayHost(), true);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  EXPECT_EQ(mayHost(), false);
  tapPicture("set");
  tap("小窗");
  // The small window still counts as being in a room.
  EXPECT_EQ(mayHost(), false);
  EXPECT_THAT(phone.toasts, testing::Contains("你正在房间里，退出后再来主持"));
}

// What the cards on the way say has been given can be given away there.
TEST_F(WaysTest, fromTheCheckInToItsPresents) {
  offerGifts(phone.host, "http://gifts/");
  phone.open("DavoRureHall.vela", Value::map({{"source", "checkin"}}));
  phone.advance(3);
  tap("立即打卡领取");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("恭喜你完成任务") && phone.shows("生日蛋糕·52缇缇币"));
  tap("知道了");
  EXPECT_TRUE(phone.shows("今日打卡成功"));
  tap("知道了");
  tapPicture("gift");
  tap("背包");
  // Matches in any order and among other texts, so the rest of the bag does not matter here.
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"生日蛋糕", "x1", "棒棒糖", "x3"}));
}

// The hall is opened twice from the same source: at first it offers the present, and once that has
// been fetched it must not offer it again.
TEST_F(WaysTest, fromATaskThatIsDoneToItsPresent) {
  offerGifts(phone.host, "http://gifts/");
  phone.open("DavoRureHall.vela", Value::map({{"source", "nearby"}}));
  phone.advance(3);
  tap("立即进房领取");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("恭喜你完成任务") && phone.shows("抱抱熊·20缇缇币"));
  tap("知道了");
  phone.back();
  phone.advance(1);
  tapPicture("gift");
  tap("背包");
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"抱抱熊", "x1"}));
  phone.open("DavoRureHall.vela", Value::map({{"source", "nearby"}}));
  phone.advance(3);
  EXPECT_FALSE(phone.shows("立即进房领取")) << "he has it";
}

// Two presents in a row: one for the first look into a room, then one for the task that the hall
// offers when it is opened again without a source.
TEST_F(WaysTest, fromTheGreetingOfANewcomerToHisPresents) {
  phone.open("DavoRureHall.vela", Value::map({{"source", "newcomer"}}));
  phone.advance(3);
  ASSERT_TRUE(phone.shows("进房聊聊天，就能领到小礼物"));
  tap("进房看看");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("恭喜你获得礼物"));
  phone.open("DavoRureHall.vela");
  phone.advance(3);
  tap("立即进房领取");
  phone.advance(3);
  EXPECT_TRUE(phone.shows("恭喜你完成任务") && phone.shows("生日蛋糕·52缇缇币"));
}

TEST_F(WaysTest, fromEachTaskToItsPresent) {
  offerGifts(phone.host, "http://gifts/");
  int cakes = 0;
  phone.open("DavoRureHall.vela");
  const auto leave = [this] {
    phone.host.navigator.close();
    phone.advance(1);
  };
  const auto visit = [this](const char* room) {
    phone.open("KXWolfMain.vela", Value::map({{"roomid", room}}));
    phone.advance(3);
  };
  // Three rounds, of which the first two announce a finished task. `cakes` goes 1, 2, 2, so the
  // bag must show "x1", "x2" and again "x2".
  for (const bool isTold : {true, true, false}) {
    visit("1007");
    EXPECT_EQ(phone.shows("恭喜你完成任务"), isTold);
    cakes += isTold;
    // Not each round brings the same cards, so a button is tapped if it is there. "知道了" stands
    // twice because another card may follow the check-in.
    for (const char* button : {"知道了", "立即打卡领取", "知道了"}) {
      if (phone.shows(button)) tap(button);
    }
    tapPicture("gift");
    tap("背包");
    EXPECT_THAT(phone.texts(), testing::IsSupersetOf({std::string("生日蛋糕"), "x" + std::to_string(cakes)}));
    leave();
    visit("1016");
    leave();
  }
}

// Where a task of the mall is done is a room, and the way back leads to what it has earned.
TEST_F(WaysTest, fromATaskIntoARoomAndBack) {
  phone.open("DavoRureHall.vela", Value::map({{"entry", "scoreMallPage"}}));
  phone.advance(3);
  const auto hasDot = [this] {
    // The dot belongs to the tab around the title, hence the parent. A cast to a reference throws
    // if that is something else, which fails the test instead of reading as no dot.
    return dynamic_cast<HostTabItem&>(*phone.find("积分任务")->parent()).isRedPointShown();
  };
  tap("积分任务");
  tap("领取");
  tap("确认");
  // Nothing is left to claim at this point. The dot that is back at the end therefore comes from
  // the three gifts.
  EXPECT_FALSE(hasDot());
  tap("去玩");
  phone.advance(3);
  ASSERT_TRUE(phone.shows("星夜闲聊"));
  // Three gifts fill the task, which counts to "3/3".
  for (int gift = 0; gift < 3; ++gift) {
    phone.host.events.post("davo_rure_send_gift",
                           eventMessage(parseJson(R"({"app_id": 2033, "to_kanuid": "2", "gift_id": 1, "count": 1})")));
    phone.advance(5);
  }
  phone.back();
  phone.advance(1);
  tap("确定");
  phone.advance(1);
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"3/3", "领取"}));
  EXPECT_TRUE(hasDot());
}

// Where he is he can play and give, too, and nobody asks whether he leaves.
TEST_F(WaysTest, fromTheMallBackToHisSeat) {
  const std::string& me = phone.host.user.id;
  // Room 1013 is a hut and is entered with these parameters. The other two rooms leave `more`
  // empty.
  const Value hut = Value::map({{"entry", "loveSmallRoom"}, {"parentRoomId", "1012"}});
  const struct {
    const char *id, *title;
    Value more;
  } rooms[] = {{"1018", "围炉夜话"}, {"1001", "星夜闲聊"}, {"1013", "zire", hut}};
  for (const auto& [id, title, more] : rooms) {
    // Two ways out of the mall, by a task or by a present, for each of three rooms: six rounds.
    for (const auto& [first, then] : {std::pair{"积分任务", "去玩"}, {"300", "去房间送礼"}}) {
      SCOPED_TRACE(std::string(id) + " " + then);
      service::Room& room = *service->room(id);
      phone.host.navigator.open(service::wayTo(id, more));
      phone.advance(3);
      const bool sits = room.sit(me, {room.seats().gameFlag(), 0});
      // A hut gives him no seat. `sits` remembers which case this is, and after the way back he
      // must be seated exactly if he was before.
      ASSERT_EQ(sits, !room.isHut());
      phone.advance(1);
      phone.open("DavoRureHall.vela", Value::map({{"entry", "scoreMallPage"}}));
      phone.advance(3);
      tap(first);
      tap(then);
      phone.advance(3);
      EXPECT_TRUE(phone.shows(title));
      EXPECT_FALSE(phone.shows("您正在麦上，是否跳转前往？"));
      EXPECT_TRUE(room.find(me) && bool(room.seats().find(me)) == sits);
      // Closes page by page, with time for each to leave, so that the next round begins on an
      // empty stack.
      while (!phone.host.navigator.pages().empty()) {
        phone.page().close();
        phone.advance(1);
      }
    }
  }
  // Asked once after all rounds, so a single such toast among the six is enough.
  EXPECT_THAT(phone.toasts, testing::Contains("您已在当前房间"));
}

// Unlike the way back by hand above, the news itself is tapped here while he is in the room, and
// must lead to the mall.
TEST_F(WaysTest, fromTheNewsOfATaskToItsReward) {
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
  phone.advance(3);
  for (int gift = 0; gift < 3; ++gift) {
    phone.host.events.post("davo_rure_send_gift",
                           eventMessage(parseJson(R"({"app_id": 2033, "to_kanuid": "2", "gift_id": 1, "count": 1})")));
    phone.advance(1);
  }
  tap("积分任务完成了，去领取奖励吧");
  phone.advance(2);
  ASSERT_TRUE(phone.shows("积分任务"));
  tap("积分任务");
  EXPECT_TRUE(phone.shows("3/3") && phone.shows("领取"));
}

TEST_F(WaysTest, fromALinkToSomebodysCard) {
  phone.open("DavoRureHall.vela");
  phone.advance(3);
  const Value params = Value::map({{"url", "DavoRureUserCard.vela?_ibid=1000522&_abid=1000523"}, {"kanuid", "4"}});
  // The parameters go in as text, so the link is JSON that holds further JSON in a string, with
  // its quotes escaped.
  const Value action = Value::map({{"a", "goto_universal_velapage"}, {"prm", toJson(params)}});
  phone.host.navigator.open(toJson(Value::map({{"m", action}})));
  phone.advance(2);
  EXPECT_THAT(phone.texts(), testing::IsSupersetOf({"小满", "已关注"}));
  phone.back();
  phone.advance(1);
  EXPECT_FALSE(phone.shows("已关注"));
  // The card lay on top of the hall, so going back leaves the hall alone on the stack.
  EXPECT_EQ(phone.host.navigator.pages().size(), 1u);
}

// The back key would have asked him.
TEST(Ways, toTheRoomBelowFromWhatSomebodyWrites) {
  // Opens the room first, so that it lies below the page for writing that `person.open()` adds.
  const auto begin = [](Writer& person) {
    person.phone.open("KXWolfMain.vela", Value::map({{"roomid", "1001"}}));
    person.phone.advance(3);
    person.open();
  };
  const PlaceToWrite places[] = {
      {.name = "a wave", .script = "NimbusAttractionPage.vela", .begin = begin, .road = {"发布电波", "~1"}},
      {.name = "a post", .script = "NimbusPublishWave.vela", .begin = begin},
      {.name = "a comment",
       .script = "FeedDetailView.vela",
       .params = R"({"feedid": "1001"})",
       .begin = begin,
       .road = {"@nimbus_comment"}},
      {.name = "an answer", .script = "NimbusAnswerHelpPage.vela", .begin = begin, .road = {"~1"}},
  };
  for (const PlaceToWrite& place : places) {
    for (const bool byLink : {false, true}) {
      SCOPED_TRACE(std::string(place.name) + (byLink ? " by a link" : " by the menu"));
      // Each way gets a Writer of its own, so nothing written or opened in one case reaches the
      // next.
      Writer person(place);
      Host& host = person.phone.host;
      byLink ? host.navigator.open(service::wayTo("1001")) : goToKnownPage(host, "room");
      person.phone.advance(1);
      ASSERT_TRUE(person.phone.shows("星夜闲聊"));
      // Closes the room that has come to the top, to see whether the place where he was writing is
      // still there underneath.
      person.phone.page().close();
      person.phone.advance(1);
      EXPECT_TRUE(person.stands());
    }
  }
}

}  // namespace
}  // namespace kx
