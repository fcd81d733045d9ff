/*
 * Drives the whole room page on a simulated phone against a local service, and checks what is left
 * once the user is out. The fixture enters a room, lets simulated time pass, presses back or posts
 * an event of another page, and then looks at requests, pages, sockets and media calls.
 * expectSilence sums up a complete departure: no page, no socket, no user in room 1001 and, as a
 * rule, no voice. The later tests cut in at awkward moments: a slow farewell, a game that begins
 * below a question, a phone call, a newer room, or an entry that is only half done.
 */
#include "game_room/page/leaving/RoomExit.h"

#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/media/TalkRoom.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/page/MediaEar.h"
#include "game_room/page/leaving/KXWolfRoomCpnFloatWindowPresenter.h"
#include "game_room/pages.h"
#include "local_service/attach.h"
#include "local_service/games/hosted/HostedGame.h"
#include "local_service/room/Room.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostGiftPanel.h"
#include "platform/services/HostNavigator.h"
#include "platform/services/HostUserProfile.h"
#include "platform/services/HostWolfBridge.h"
#include "platform/simulated/TestHost.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

// A way into another page of rooms. Its prm is JSON inside a JSON string, hence the escaped
// quotes.
constexpr const char* Room =
    R"({"m": {"a": "goto_universal_velapage", "prm": "{\"url\": \"http://a/Other.vela?_abid=1000538\"}"}})";

// A phone whose user goes into rooms of the service and out again.
class Leaving : public testing::Test {
 protected:
  explicit Leaving(Os os = Os::Android) : phone(os), service(service::serve(phone)) {
    addGameRoomPages(phone.host);
    // Records every event that passes the host channel, those that the tests post through say
    // included.
    phone.host.events.onPost = [this](std::string_view name, const Value& message) {
      posted.emplace_back(name, payloadOf(message));
    };
  }
  void enter(Record params = Value::map(), double stay = 3) {
    // Room 1001 unless the test names another. isInside and expectSilence look at 1001 only, so
    // tests in other rooms ask the service themselves.
    if (!params["roomid"]) params.set("roomid", "1001");
    phone.open("KXWolfMain.vela", params);
    phone.advance(stay);
  }
  Record info() { return service->room("1001")->info(); }
  void say(std::string_view event, std::string_view payload = "{}") {
    phone.host.events.post(event, eventMessage(parseJson(payload)));
    phone.turn();
  }
  // Forgets older events first, so only what the question sets off can count. The first match
  // wins, and an empty value means that nobody answered.
  Value answerTo(std::string_view event, std::string_view answer) {
    posted.clear();
    say(event);
    for (const auto& [name, payload] : posted) {
      if (name == answer) return payload;
    }
    return {};
  }
  const Value& quit() { return phone.http.last("v2/wolf/room/quit").params; }
  int pages() const { return int(phone.host.navigator.pages().size()); }
  bool isInside() const { return bool(service->room("1001")->find("10001")); }
  // Walks back to the latest of the three media calls: he is in the channel if that one is a join.
  // No such call at all counts as being outside.
  bool isInChannel() const {
    const auto ends = [](const TestHost::Call& call) {
      return call.name == "media.join" || call.name == "media.leave" || call.name == "media.release";
    };
    const auto last = std::ranges::find_if(phone.calls.rbegin(), phone.calls.rend(), ends);
    return last != phone.calls.rend() && last->name == "media.join";
  }
  // Pass true where a small window is meant to keep the voice; everything else must be gone even
  // then.
  void expectSilence(bool butTheVoice = false) {
    EXPECT_EQ(isInChannel(), butTheVoice);
    EXPECT_EQ(pages(), 0);
    EXPECT_EQ(phone.sockets.open(), 0);
    EXPECT_FALSE(isInside());
    EXPECT_THAT(phone.errors, testing::IsEmpty());
  }

  // Declared before the phone, whose onPost writes into it: members are destroyed in reverse
  // order, so the list outlives the callback.
  std::vector<std::pair<std::string, Value>> posted;
  TestHost phone;
  std::shared_ptr<service::GameService> service;

 private:
};

TEST_F(Leaving, asksAndLeavesInFull) {
  enter();
  EXPECT_TRUE(isInside() && isInChannel());
  EXPECT_EQ(phone.host.wolf.get("kxwolf_roomid"), "1001");
  phone.back();
  // Time for the question to appear. The later second covers the 0.2 seconds of closeLater and the
  // server's answer.
  phone.advance(0.3);
  phone.tap("取消");
  phone.advance(1);
  EXPECT_EQ(pages(), 1);
  phone.back();
  phone.advance(0.3);
  phone.tap("确定");
  phone.advance(1);
  // Both texts joined: "0" for no favorite and "0" for no reason.
  EXPECT_EQ(quit()["is_favorite"].text() + quit()["leave_reason"].text(), "00");
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 1);
  EXPECT_EQ(phone.lastCall("logger.trace")["record"]["msg"], "---") << "nothing went wrong";
  EXPECT_EQ(phone.host.wolf.get("kxwolf_roomid"), "");
  // destroy posts it once as a bare map and once for the web side.
  EXPECT_EQ(std::ranges::count(posted, "RoomClose", &std::pair<std::string, Value>::first), 2);
  expectSilence();
}

TEST_F(Leaving, offersToFollowTheRoomAfterHalfAMinute) {
  // After 31 seconds the short first stay is over, so the left button follows and leaves instead
  // of cancelling.
  enter({}, 31);
  phone.back();
  phone.advance(0.3);
  phone.tap("关注并退出");
  phone.advance(1);
  EXPECT_EQ(quit()["is_favorite"].text(), "1");
  // The room is marked by the farewell and its host, user 2, by a request of his own.
  EXPECT_EQ(phone.http.last("v2/wolf/user/follow").params["remoteid"].text(), "2");
  expectSilence();
}

TEST_F(Leaving, followsTheRoomButNotOneself) {
  // Makes the user the host of the room, the case that followMCOrRoomOwnerOnQuitRoom leaves out.
  info().part("host_info").set("kanuid", "10001");
  enter({}, 31);
  phone.back();
  phone.advance(0.3);
  phone.tap("关注并退出");
  phone.advance(1);
  EXPECT_EQ(quit()["is_favorite"].text(), "1");
  EXPECT_EQ(phone.http.count("v2/wolf/user/follow"), 0);
}

TEST_F(Leaving, doesWhatOtherPagesAskInTheRoomsName) {
  enter();
  // Its user stands beside whatever else the message says.
  phone.host.events.post("ShowUserNotify", eventMessage(Value::map({{"from", "pk"}})).set("kanuid", "2"));
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last("v2/wolf/user/profile").params["remoteid"].text(), "2");
  say("jumpRoomNotify", R"({"msg": "blank"})");
  // The hint is held back at first: absent after 0.2 seconds, there after 0.5.
  phone.advance(0.2);
  EXPECT_FALSE(phone.shows("您已在当前房间"));
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("您已在当前房间"));
}

// The phone's other pages ask it whether one is in a room.
TEST_F(Leaving, thePhoneKnowsThatNobodyIsInARoomAnyMore) {
  const struct {
    const char* name;
    std::function<void()> leave;
  } ways[] = {
      {"by the phone", [this] { say("wolf_game_media_close"); }},
      {"by a page", [this] { say("NTF_KX_ROOM_REMOVE_PAGE"); }},
      {"back where he came from",
       [this] {
         phone.back();
         phone.advance(0.3);
         phone.tap("确定");
       }},
      {"without a word", [this] { phone.host.navigator.close(); }},
  };
  // Each way starts from a fresh entry, whose first check proves that the phone knew of the room
  // before it was left.
  for (const auto& way : ways) {
    enter(Value::map({{"back_gotoUrl", "[首页|goto_home|1]"}}));
    ASSERT_EQ(phone.host.wolf.get("kxwolf_roomid"), "1001") << way.name;
    way.leave();
    phone.advance(2);
    EXPECT_EQ(phone.host.wolf.get("kxwolf_roomid"), "") << way.name;
    EXPECT_EQ(phone.host.wolf.get("kxwolf_can_send_self"), "0") << way.name;
  }
}

// On a slow line the farewell takes seconds. Until then nothing in the room can be touched, and a second press goes.
TEST_F(Leaving, letsNobodyWaitWhoPressesAgain) {
  enter();
  // The request goes out, but its answer is kept back until the test gives it.
  phone.http.hold("v2/wolf/room/quit");
  phone.back();
  phone.advance(0.3);
  phone.tap("确定");
  // closeRoom runs after 0.2 seconds, so 0.8 of the 3 seconds of patience have passed: the page
  // must still be there.
  phone.advance(1);
  ASSERT_EQ(pages(), 1);
  const std::size_t requests = phone.http.requests.size();
  // Nine taps along the bottom, from x = 20 to x = 340. The window no longer takes touches, so
  // none of them may cause a request.
  for (int x = 20; x < 375; x += 40) phone.tap(Point{double(x), 785});
  phone.advance(0.5);
  EXPECT_EQ(phone.http.requests.size(), requests);
  // Finds m_next filled and takes the closing step without the answer.
  phone.back();
  phone.advance(0.5);
  EXPECT_EQ(pages(), 0);
  EXPECT_FALSE(isInChannel());
}

TEST_F(Leaving, waitsForNoServerThatHangs) {
  enter();
  phone.http.hold("v2/wolf/room/quit");
  phone.back();
  phone.advance(0.3);
  phone.tap("确定");
  // The limit falls 3.2 seconds after the tap, 0.2 for closeLater and 3 for the farewell. At 2
  // seconds the page is still there, at 4 it is gone.
  phone.advance(2);
  EXPECT_EQ(pages(), 1);
  phone.advance(2);
  EXPECT_EQ(pages(), 0);
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 1);
  // An answer that comes after the page has closed must find nobody listening and do no harm.
  EXPECT_TRUE(phone.http.answer("v2/wolf/room/quit", parseJson(R"({"ec": 0})"))) << "the farewell is still on its way";
  phone.advance(1);
  EXPECT_THAT(phone.errors, testing::IsEmpty());
}

// Once with a list that arrives after two seconds, once with one that never does.
TEST_F(Leaving, offersToFollowThePlayersHoweverOftenOnePresses) {
  constexpr std::string_view List = "v3/wolf/miniGame/followList";
  for (const bool isLost : {false, true}) {
    // The round before has left the delay at 2 seconds, which would slow down the entry.
    phone.http.delay = 0;
    enter(Value::map({{"roomid", "1108"}}));
    auto& game = dynamic_cast<service::HostedGame&>(*service->room("1108")->game);
    ASSERT_TRUE(game.join());
    ASSERT_TRUE(game.start());
    game.finishRound();
    phone.http.delay = 2;
    if (isLost) phone.http.hold(List);
    // One press each second. With two, the second falls into the wait for the list; with four, he
    // gives up on it and gets the ordinary question.
    for (int press = 0; press < (isLost ? 4 : 2); ++press) {
      phone.back();
      phone.advance(1);
    }
    // The count runs on through both rounds: 1 after the first, 2 after the second. Repeated
    // presses add no request.
    EXPECT_EQ(phone.http.count(List), 1 + isLost);
    EXPECT_EQ(phone.shows("关注TA们，下次一起"), !isLost);
    EXPECT_EQ(phone.shows("退出房间则默认为逃跑，是否退出房间？") || phone.shows("确定退出当前房间?"), isLost);
    phone.tap(isLost ? "确定" : "退出房间");
    phone.advance(3);
    EXPECT_EQ(pages(), 0);
  }
}

TEST(LeavingAGame, isWarnedOfWhenTheGameBeganBelowTheQuestion) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1101"}}));
  phone.advance(3);
  phone.tap(Point{49, 567});
  phone.advance(1);
  phone.tap("游戏准备");
  phone.back();
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("确定退出当前房间?"));
  // Waits up to 100 seconds for the game to begin while the question stays open.
  for (int i = 0; i < 100 && !phone.shows("你的身份"); ++i) phone.advance(1);
  // Confirms a question that was put before the game. The alert sees that isPlaying has changed
  // since and asks once more, now with the warning.
  phone.tap("确定");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("逃跑会被判输并记录逃跑次数，确定退出吗?"));
  phone.tap("确定");
  phone.advance(1);
  EXPECT_TRUE(phone.host.navigator.pages().empty());
}

// No small window takes these games: the close button that otherwise opens one ends them.
TEST(LeavingAGame, isWarnedOfInARoomThatOtherwiseGoesOnInTheSmallWindow) {
  TestHost phone;
  const auto service = service::serve(phone, {.crowd = true});
  addGameRoomPages(phone.host);
  // With this enter_type the back key would shrink the room without a question, if no game were
  // running.
  phone.open("KXWolfMain.vela", Value::map({{"roomid", "1101"}, {"enter_type", 3}}));
  phone.advance(3);
  phone.tap(Point{49, 567});
  phone.advance(1);
  phone.tap("游戏准备");
  for (int i = 0; i < 100 && !phone.shows("你的身份"); ++i) phone.advance(1);
  phone.advance(4);
  phone.back();
  phone.advance(1);
  // Neither left nor shrunk: the press has only brought up the warning.
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 0);
  EXPECT_TRUE(phone.shows("逃跑会被判输并记录逃跑次数，确定退出吗?"));
}

// The older window shows the room, but its user has left it on the server.
TEST_F(Leaving, isWarnedOfBeforeTheOlderSmallWindow) {
  // Without this function the phone has only the older window, for which losesGameInWindow is true
  // during a game.
  phone.host.wolf.showFloatV2 = nullptr;
  enter(Value::map({{"roomid", "1108"}, {"enter_type", 3}}));
  auto& game = dynamic_cast<service::HostedGame&>(*service->room("1108")->game);
  ASSERT_TRUE(game.join() && game.start());
  phone.advance(1);
  // First the back key, then the item in the settings. The answer to the warning keeps him in the
  // room, so the second round needs no new entry.
  for (const bool byItem : {false, true}) {
    if (byItem) {
      phone.tapPicture("set");
      phone.advance(1);
      phone.tap("小窗");
    } else {
      phone.back();
    }
    phone.advance(1);
    ASSERT_EQ(pages(), 1) << byItem;
    EXPECT_TRUE(phone.shows("退房后，本局游戏结束前无法再加入")) << byItem;
    phone.tap("再想想");
    phone.advance(1);
  }
  EXPECT_TRUE(isInChannel());
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 0);
}

TEST_F(Leaving, isWarnedOfOnlyIfTheGameBeganBelowTheOfferToFollowItsPlayers) {
  // One player is enough for the offer to appear.
  phone.http.on("v3/wolf/miniGame/followList", parseJson(R"({"ec": 0, "data": {"followList": [{"kanuid": "2"}]}})"));
  for (const auto& [id, beginsBelow] : {std::pair{"1108", true}, {"1107", false}}) {
    enter(Value::map({{"roomid", id}}));
    auto& game = dynamic_cast<service::HostedGame&>(*service->room(id)->game);
    ASSERT_TRUE(game.join());
    // Starts the game now only if it is not to begin below the offer; the left side of the or
    // spares the call. The line after the press does the opposite.
    ASSERT_TRUE(beginsBelow || game.start());
    phone.advance(1);
    phone.back();
    phone.advance(1);
    ASSERT_TRUE(!beginsBelow || game.start());
    phone.advance(1);
    phone.tap("退出房间");
    phone.advance(1);
    // One page remains where the game began in between, since the warning has replaced the
    // departure; none where he was already playing at the press.
    EXPECT_EQ(pages(), beginsBelow);
    if (!beginsBelow) continue;
    EXPECT_TRUE(phone.shows("退房后，本局游戏结束前无法再加入"));
    phone.tap("退出");
    phone.advance(1);
  }
}

// A run of gifts has nobody to tell of its end while the server thinks about the farewell.
TEST_F(Leaving, countsNoGiftsForTheRoomThatWasLeft) {
  enter();
  say("davo_rure_send_gift", R"({"app_id": 2033, "to_kanuid": "2", "gift_id": 1, "count": 1})");
  phone.http.hold("v2/wolf/room/quit");
  phone.back();
  phone.advance(0.3);
  phone.tap("确定");
  // Longer than the patience with the server, so the run of gifts would have had time to report
  // its end if destroy had not stopped it.
  phone.advance(5);
  EXPECT_EQ(phone.http.count("v1/vgift/service/sendGift"), 1);
  EXPECT_EQ(phone.http.count("v1/vgift/service/getLastRepeat"), 0);
}

// During a call another room would close at once, and one would never come out.
TEST_F(Leaving, staysWhereTheServerKnowsSomethingBetter) {
  bool isCalling = false;
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  // Each row names the recommended way, whether a call is on, and whether that way is opened. Only
  // the last row opens one, so the count of opened pages needs no clearing.
  for (const auto& [instead, calls, stays] :
       {std::tuple{Room, true, false}, {"nowhere", false, false}, {"[更多|goto_feed|1]", true, true}}) {
    // The call begins only after the entry, so that it bears on the way out alone.
    isCalling = false;
    info().set("new_quit_recommend", 1).set("new_quit_goto", instead);
    enter();
    isCalling = calls;
    phone.back();
    phone.advance(0.5);
    EXPECT_EQ(phone.opened.size(), stays) << instead;
    EXPECT_TRUE(isInside());
    if (stays) continue;
    phone.tap("确定");
    phone.advance(1);
    expectSilence();
  }
}

// What the server recommends may be another room, on a slow line, or no room at all.
TEST_F(Leaving, isLedElsewhereOnlyOnceInAVisit) {
  phone.http.delay = 4;
  for (const char* instead : {"", "[更多|goto_feed|1]"}) {
    SCOPED_TRACE(instead);
    // The empty entry leaves in place whatever room 1016 recommends by itself.
    if (*instead) service->room("1016")->info().set("new_quit_goto", instead);
    enter(Value::map({{"roomid", "1016"}}), 12);
    // Confirms any question and otherwise presses back, every 1.5 seconds for at most 30. Were he
    // led elsewhere at each press, the pages would never come to an end.
    for (int presses = 0; presses < 20 && pages() > 0; ++presses) {
      if (phone.shows("确定")) {
        phone.tap("确定");
      } else {
        phone.back();
      }
      phone.advance(1.5);
    }
    EXPECT_EQ(pages(), 0);
  }
}

// During a call no hut can begin.
TEST_F(Leaving, goesOnHearingTheRoomThatHeCannotLeaveForAHut) {
  bool isCalling = false;
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  enter(Value::map({{"roomid", "1012"}}));
  phone.tap("zire");
  phone.advance(1);
  // The same tap is tried twice. During the call it must cost him nothing, neither page nor voice;
  // afterwards it takes him out of room 1012.
  isCalling = true;
  phone.tapPicture("dating_ring");
  phone.advance(3);
  EXPECT_EQ(pages(), 1);
  EXPECT_TRUE(isInChannel());
  isCalling = false;
  phone.tapPicture("dating_ring");
  phone.advance(3);
  EXPECT_FALSE(service->room("1012")->find("10001"));
}

// He has said that he leaves: what he opens next takes nothing of that back.
TEST_F(Leaving, leavesAlsoWhenAnotherPageOpensBeforeTheWayBack) {
  for (const char* back : {"[首页|goto_home|1]", Room}) {
    enter(Value::map({{"back_gotoUrl", back}}));
    phone.back();
    phone.advance(0.3);
    phone.tap("确定");
    // Just as long as closeLater waits, so the other page comes to lie above the room around the
    // moment of closing.
    phone.advance(0.2);
    phone.openEmpty();
    phone.advance(3);
    EXPECT_FALSE(isInChannel()) << back;
    // The page on top is the one that stays: the room below it must be gone.
    EXPECT_EQ(pages(), 1) << back;
    while (pages()) phone.host.navigator.close(), phone.advance(1);
  }
}

TEST_F(Leaving, goesBackWhereTheVisitorCameFrom) {
  constexpr const char* Home = "[首页|goto_home|1]";
  bool isCalling = false;
  phone.host.wolf.mediaBusy = [&isCalling](bool) { return isCalling; };
  // Each row names the way back, whether a call is on, and how many pages open. A call bars the
  // way to another room but not to the home page, and a barred way still ends the room.
  for (const auto& [back, calls, opened] :
       {std::tuple{Home, false, 1u}, {"nowhere", false, 0u}, {Home, true, 1u}, {Room, true, 0u}}) {
    phone.opened.clear();
    isCalling = false;
    enter(Value::map({{"back_gotoUrl", back}}));
    isCalling = calls;
    phone.back();
    phone.advance(0.3);
    phone.tap("确定");
    phone.advance(1.5);
    EXPECT_EQ(phone.opened.size(), opened) << back;
    expectSilence();
  }
}

// Its page lies there for half a second more, and what has waited since the entry finds none of its parts.
TEST_F(Leaving, roomMayEndBeforeAllOfItHasBegun) {
  // Each pass interrupts the entry a tenth of a second later, so the departure meets every stage
  // of it.
  for (double stay = 0.1; stay < 1.3; stay += 0.1) {
    enter(Value::map({{"back_gotoUrl", "[首页|goto_home|1]"}}), stay);
    phone.back();
    phone.advance(0.1);
    phone.tap("确定");
    phone.advance(1.5);
    expectSilence();
  }
}

TEST_F(Leaving, roomGoesOnInTheSmallWindowOnlyWhereOneShows) {
  for (const bool allowed : {false, true}) {
    // Only the list with 15 permits the window here; with 14 the same press closes the room for
    // good.
    info().set("quit_win_mode", allowed ? Value::list({15}) : Value::list({14}));
    enter(Value::map({{"enter_type", 3}}));
    phone.back();
    phone.advance(1);
    EXPECT_EQ(pages(), 0);
    // The counts compare with a bool: 0 in the first round, 1 in the second.
    EXPECT_EQ(phone.http.count("v2/wolf/room/quitWin"), allowed);
    EXPECT_EQ(phone.count("wolf.showFloatV2"), allowed);
    EXPECT_EQ(phone.sockets.open(), allowed) << "the window keeps the socket";
  }
  // The window leads back into the room, and goes then.
  phone.host.navigator.open(phone.lastCall("wolf.showFloatV2")["gotoUrl"].text());
  phone.advance(3);
  EXPECT_EQ(pages(), 1);
  EXPECT_TRUE(isInside());
  EXPECT_EQ(phone.sockets.open(), 1);

  // An older one keeps nothing but the voice channel.
  phone.host.wolf.showFloatV2 = nullptr;
  say("NTF_KX_ROOM_REMOVE_PAGE", R"({"event_type": 1})");
  phone.advance(1);
  // The older window sends the ordinary farewell with its own reason, where the newer one sends
  // quitWin.
  EXPECT_EQ(quit()["leave_reason"].num(), KX_WOLF_SMALL_WINDOW_LEAVE_REASON);
  EXPECT_EQ(phone.count("wolf.showFloat"), 1);
  expectSilence(true);
}

// Long after he has left, he is on another seat, whose microphone is closed.
TEST_F(Leaving, aMicrophoneStaysOpenOnlyForWhoeverComesBackFromTheSmallWindow) {
  service::Room& room = *service->room("1001");
  const std::string self = phone.host.user.id;
  const service::SeatPlace any{room.seats().gameFlag(), 0};
  MediaEar ear(phone);
  for (const std::string_view way : {"window", "window, after a friend who has gone", "closed window", "door"}) {
    enter();
    room.sit(self, any);
    phone.advance(1);
    // "closed window" does not begin with "window", so it counts with the door as a real
    // departure.
    const bool isBack = way.starts_with("window");
    say("NTF_KX_ROOM_REMOVE_PAGE", way == "door" ? "{}" : R"({"event_type": 1})");
    phone.advance(1);
    // An entry that follows somebody who is nowhere must not use up what was remembered about the
    // microphone.
    if (way.ends_with("gone")) enter(Value::map({{"enter_type", 2}, {"follow_kanuid", "nobody"}}));
    if (!isBack) {
      phone.host.wolf.hideFloat();
      // Plays what happens in the meantime: he is out, comes in again and sits with a closed
      // microphone. What the page remembers must not open it.
      room.leave(self);
      room.enter(Value::map({{"kanuid", self}, {"uid", 10001}}));
      room.sit(self, any);
      room.switchMicrophones({self}, service::MediaClosed);
      phone.advance(1);
    }
    // The ear is set to the engine of the coming entry before that entry starts it.
    ear.meetNewEngine();
    enter();
    ear.listen();
    EXPECT_EQ(ear.gets(MediaWitness::Microphone), isBack) << way;
    EXPECT_EQ(room.seats().find(self)["mic_status"].whole(), isBack ? service::MediaOpen : service::MediaClosed) << way;
    say("NTF_KX_ROOM_REMOVE_PAGE");
    phone.advance(1);
  }
}

TEST(FloatWindow, takesWhatTheRoomHad) {
  struct Case {
    std::string_view host;
    int microphone, requests;
  };
  // Host 7 gives the window media type 2 either way, with one request first if mic_status is 1.
  // With host 2 the type is 0 and nothing is requested.
  for (const Case& c : {Case{R"({"kanuid": "7", "mic_status": 1})", 2, 1},
                        {R"({"kanuid": "7", "mic_status": 2})", 2, 0},
                        {R"({"kanuid": "2", "mic_status": 1})", 0, 0}}) {
    TalkRoom talk;
    KXWolfIMManager im(talk.room);
    KXWolfRoomCpnFloatWindowPresenter window(talk.room);
    talk.room.store().setRoomInfo(parseJson(R"({"model_type": 15, "quit_win_mode": ["15"]})"));
    talk.room.store().setHostInfo(parseJson(c.host));
    talk.room.store().media.hadMediaBusy = true;
    talk.room.events().post(ShowFloatWindow{});
    talk.phone.turn();
    const Value given = talk.phone.lastCall("wolf.showFloatV2");
    EXPECT_EQ(given["mediaType"].num(), c.microphone) << c.host;
    EXPECT_EQ(talk.phone.http.count("v2/wolf/mic/switchManage"), c.requests) << c.host;
    EXPECT_EQ(given["apiDict"]["roomid"].text(), "100");
    // The window has taken over the busy mark, so the destroy that follows in closeRoom does not
    // take it back.
    EXPECT_FALSE(talk.room.store().media.hadMediaBusy);

    // The same event now has to fall back on the older window.
    talk.phone.host.wolf.showFloatV2 = nullptr;
    talk.room.events().post(ShowFloatWindow{});
    EXPECT_EQ(talk.phone.lastCall("wolf.showFloat")["uid"].text(), "11");
  }
}

TEST_F(Leaving, hearsOtherPagesUntilItIsLeft) {
  enter();
  EXPECT_EQ(answerTo("get_room_host_id", "room_send_host_id")["hostId"].text(), "2");
  // Both events answer with the same seats; the second one encodes the names in base64.
  const std::string name = answerTo("wolf_get_seat_list", "wolf_get_seat_list_back")["seatList"][0]["name"].text();
  EXPECT_EQ(answerTo("wolf_get_seat_list_qp", "wolf_get_seat_list_back_qp")["seatList"][0]["name"].text(),
            base64(name));
  say("refresh_room_favorite", R"({"favorite": 1})");
  // Sending the app to the background and back is no departure.
  say("wolf_app_exit");
  say("wolf_app_enter");
  EXPECT_EQ(pages(), 1);
  say("app_exit_float_view_close_room");
  // destroy has removed the listener, so the question stays unanswered even before the farewell is
  // through.
  EXPECT_TRUE(answerTo("get_room_host_id", "room_send_host_id").isNone());
  phone.advance(1);
  EXPECT_EQ(quit()["leave_reason"].text(), "1015");
  expectSilence();
}

TEST_F(Leaving, eachVoiceFromOutsideEndsItInItsOwnWay) {
  struct Case {
    std::string_view event, payload, reason;
  };
  // Each row: the event, what it says, and the reason that the server must hear.
  for (const Case& c : {Case{"wolf_game_media_close", "{}", "1011"},
                        {"wolf_game_same_business_close", "{}", "1011"},
                        {"NTF_KX_ROOM_REMOVE_PAGE", R"({"event_type": 1})", "0"},
                        {"NTF_KX_ROOM_REMOVE_PAGE", "{}", "0"}}) {
    info().set("quit_win_mode", Value::list());  // or the second one would go on in the small window
    enter();
    phone.openEmpty();  // what asked for it
    say(c.event, c.payload);
    phone.advance(1);
    EXPECT_EQ(quit()["leave_reason"].text(), c.reason) << c.event;
    // The page that asked lies on top and must stay, so the room cannot simply close whatever is
    // uppermost.
    EXPECT_EQ(pages(), 1) << c.event;
    phone.host.navigator.close();
    phone.turn();
    expectSilence();
  }
}

// From the hall, say, which lies between them.
TEST(NewerRoom, endsTheOlderOne) {
  const Value large = Value::map({{"roomid", "1001"}}), other = Value::map({{"roomid", "1014"}}),
              hut = Value::map({{"roomid", "1013"}, {"entry", "loveSmallRoom"}, {"parentRoomId", "1012"}});
  // Large rooms and a hut take turns as the older one, on both systems where the order allows it.
  for (const auto& [os, older, newer] : {std::tuple{Os::Android, large, other},
                                         {Os::iOS, large, other},
                                         {Os::Android, hut, large},
                                         {Os::iOS, hut, large},
                                         {Os::Android, large, hut}}) {
    SCOPED_TRACE(toJson(older) + (os == Os::iOS ? " on iOS" : ""));
    TestHost phone(os);
    const auto service = service::serve(phone);
    addGameRoomPages(phone.host);
    phone.open("KXWolfMain.vela", older);
    phone.advance(3);
    const PageHost& hall = phone.openEmpty();
    ASSERT_EQ(phone.count("media.join"), 1);
    const PageHost& room = phone.open("KXWolfMain.vela", newer);
    // A single turn, before the newer room has had time to join: the older one has to let go of
    // the channel first.
    phone.turn();
    EXPECT_GT(phone.count("media.release") + phone.count("media.leave"), 0)
        << "before anybody in the newer room hears him";
    phone.advance(3);
    EXPECT_EQ(phone.count("media.join"), 2);
    // If the older room reported the media as free after the newer one had taken them, the last
    // call would say false.
    EXPECT_TRUE(phone.lastCall("wolf.setMediaBusy")["busy"].flag());
    const auto& pages = phone.host.navigator.pages();
    // The hall and the newer room are left, in this order; the older room has vanished from
    // beneath them.
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_TRUE(pages[0].get() == &hall && pages[1].get() == &room);
  }
}

class LeavingIos : public Leaving {
 protected:
  LeavingIos() : Leaving(Os::iOS) {}
};

TEST_F(LeavingIos, closesTheRoomAndNoCardAboveIt) {
  enter();
  // The same page file with another entry opens a card, not a room.
  phone.open("KXWolfMain.vela", Value::map({{"entry", "userProfile"}, {"kanuid", "2"}}));
  phone.advance(1);
  say("wolf_game_media_close");
  phone.advance(1);
  ASSERT_EQ(pages(), 1);
  EXPECT_TRUE(phone.host.navigator.top()->window().isCard());
}

// The web page lies above a panel that was open before. One that is opened while the host is looked up means another.
TEST_F(LeavingIos, letsAWebPageGiveToTheHost) {
  enter();
  const auto openFor = [this](const char* user) {
    say("davo_rure_open_gift", toJson(Value::map({{"to_kanuid", user}})));
    phone.advance(1);
  };
  const auto receiver = [this] { return phone.lastCall("gifts.show")["id"].text(); };
  openFor("3");
  ASSERT_EQ(receiver(), "3");
  say("kx_wolf_room_web_to_vela_notification", R"({"event_type": 1})");
  phone.advance(1);
  EXPECT_EQ(receiver(), "2");

  phone.giftPanel().hide();
  phone.advance(1);
  // Now the host is looked up slowly, and the panel for user 3 is opened meanwhile. The late
  // answer must not turn it to the host.
  phone.http.delay = 2;
  say("kx_wolf_room_web_to_vela_notification", R"({"event_type": 1})");
  openFor("3");
  phone.advance(3);
  EXPECT_EQ(receiver(), "3");
}

TEST_F(LeavingIos, makesWayForANewerRoom) {
  enter();
  // Here the older room goes without a press, and its departure must not touch the channel or the
  // socket of the newer one.
  enter(Value::map({{"roomid", "1002"}}));
  EXPECT_EQ(pages(), 1);
  EXPECT_FALSE(isInside());
  EXPECT_TRUE(service->room("1002")->find("10001"));
  EXPECT_TRUE(isInChannel());
  EXPECT_EQ(phone.sockets.open(), 1);
}

// Wherever the road into the room is cut off, nothing of it goes on.
TEST_F(Leaving, canHappenAtEveryTurn) {
  phone.http.delay = 0.03;
  // Cuts off the entry after 0 to 2.98 seconds in steps of 0.02, with answers that take 0.03, so
  // the end also falls between a request and its answer.
  for (int turns = 0; turns < 150; ++turns) {
    for (const bool byServer : {false, true}) {
      enter({}, turns * 0.02);
      // Here the server's push arrives just before the page closes, so two ends meet in one room.
      if (byServer) {
        service->push("1001",
                      parseJson(R"({"_": "event", "busi": "WOLF", "cid": "1001", "eventid": 504, "text": "bye"})"));
        phone.turn();
      }
      phone.host.navigator.close();
      phone.advance(2);
      expectSilence();
      // Stops at the first failure and names its moment, which would be lost among the 300 passes.
      if (HasFailure()) FAIL() << "after " << turns * 0.02 << " s" << (byServer ? ", by the server" : "");
    }
  }
}

}  // namespace
}  // namespace kx::room
