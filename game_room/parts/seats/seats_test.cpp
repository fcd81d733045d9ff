/*
 * Plays through the seats above a game, the room-wide controls, the claw panel and the level
 * notices, judging by what the phone shows and which requests it has sent. Most cases fill the
 * store, post an event and let the phone turn or advance before they look. Replies can be set
 * beforehand, held or delayed, and so slow and failed lines are played. Seats records what the bar
 * calls back; Claws starts with the panel open and 12 claws counted.
 */
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/messages/KXWolfRoomPushes.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostAndGuestPresenterV2.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostPresenter.h"
#include "game_room/parts/seats/hostLevels.h"
#include "game_room/parts/seats/roomControl.h"
#include "game_room/parts/settings/clawPanel.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

using testing::Contains;
using testing::HasSubstr;

// The bar above a game, with user "7" before it.
class Seats : public StoreFixture {
 protected:
  Seats() { room.layers().initContainer(); }
  void open(std::string_view info) {
    // The record goes in before the bar is built, so the bar finds its room already described.
    store.setRoomInfo(parseJson(info));
    bar = std::make_unique<KXWolfRoomCpnHostAndGuestPresenterV2>(
        room, SeatBarActions{[this](const AvatarAction& action) { cards.push_back(action.user.kanuid); },
                             [this] { ++onlineLists; }});
    room.layers().getLayerView().insert(bar->hostAndGuestView());
    phone.turn();
  }
  // The event carries no record, so the store has to be filled before it is posted.
  void changeHost(std::string_view record) {
    store.setHostInfo(parseJson(record));
    room.events().post(RefreshHostInfoData{});
    phone.turn();
  }

  // Ends before the room it refers to, since the room belongs to the base class.
  std::unique_ptr<KXWolfRoomCpnHostAndGuestPresenterV2> bar;
  std::vector<std::string> cards;
  int onlineLists = 0;
};

constexpr std::string_view Host2 =
    R"({"kanuid": "2", "uid": 12, "name": "知夏姐", "avatar": "photo_2", "mic_status": 1})";

// User "7" is neither the owner "9" nor a manager at first, so the guest's free seat answers with
// a hint. Once he is a manager, the same tap opens the online list, and the host's seat can be
// asked for.
TEST_F(Seats, onlyThoseWhoRunTheRoomTakeTheHostsSeat) {
  open(R"({"roomid": "100", "model_type": 15, "owner": "9"})");
  phone.tap("空");  // the guest's: it lies above the other
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("获得管理员的邀请才能上座"));
  store.roles.setRoomManager(Value::list({"7"}));
  room.events().post(SetupManagerInfo{});
  phone.tap("空");
  EXPECT_EQ(onlineLists, 1);

  // Held, so that the request is still open at the second tap, which must not send another.
  phone.http.hold("v2/wolf/mic/start");
  const Point hostSeat{100, 40};
  phone.tap(hostSeat);
  EXPECT_TRUE(phone.shows("上座中"));
  phone.tap(hostSeat);
  EXPECT_EQ(phone.http.count("v2/wolf/mic/start"), 1);
  EXPECT_EQ(phone.http.last("v2/wolf/mic/start").params["flag"].num(), 1);
  phone.http.answer("v2/wolf/mic/start", {});  // no connection
  phone.turn();
  // A failed request has to end the waiting as well.
  EXPECT_FALSE(phone.shows("上座中"));
}

// The same seat is seen in turn with another host, with the viewer himself as host, and empty.
TEST_F(Seats, showWhoSitsAndWhatTheViewerMayDo) {
  open(R"({"roomid": "100", "model_type": 15, "owner": "7"})");
  changeHost(Host2);
  // The name 知夏姐 has three characters; two are kept, followed by dots.
  EXPECT_TRUE(phone.shows("知夏.."));
  phone.tapPicture("photo_2");
  EXPECT_THAT(cards, testing::ElementsAre("2"));
  EXPECT_FALSE(phone.shows("房间控制"));  // it belongs to whoever hosts

  // Measured before the tap, as the menu's left edge is compared with it: at most 8 apart.
  const Point arrow = phone.findPicture("arrow_down")->frameInWindow().center();
  phone.tapPicture("arrow_down");
  EXPECT_NEAR(phone.find("离座")->parent()->frameInWindow().x, arrow.x, 8) << "the menu begins beside the arrow";
  phone.tap("离座");
  // The request has to name the host who is taken down, not the viewer who asks for it.
  EXPECT_EQ(phone.http.last("v2/wolf/mic/down").params["remoteid"].text(), "2");

  changeHost(R"({"kanuid": "7", "name": "我", "mic_status": 2})");
  EXPECT_TRUE(phone.shows("房间控制"));
  EXPECT_TRUE(phone.findPicture("mic_muted"));
  phone.advance(0.4);
  phone.tap("房间控制");
  phone.tap("全关麦");
  // Status 0 belongs to Item_MicAllOff in the table of roomControl.cpp, and its toast follows with
  // the reply.
  EXPECT_EQ(phone.http.last("v2/wolf/mic/allControl").params["status"].num(), 0);
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("关麦成功"));

  changeHost(R"({"kanuid": "7", "name": "我"})");
  EXPECT_TRUE(phone.findPicture("mic_muted")) << "nobody has said that it is open";

  // Who leaves the room leaves his seat.
  room.events().post(UserLeftRoom{"7"});
  phone.turn();
  // The role must go along with the picture: the store knows no host any more, and the seat shows
  // its title again.
  EXPECT_FALSE(store.roles.isHasHost());
  EXPECT_TRUE(phone.shows("主持"));
  EXPECT_FALSE(phone.shows("房间控制"));
}

// On a slow line, too, the menu offers the opposite of what the others hear.
TEST_F(Seats, theHostTakesBackWhatHeHasJustDone) {
  store.setRoomInfo(
      parseJson(R"({"roomid": "100", "owner": "7", "host_info": {"kanuid": "7", "name": "我", "mic_status": 1}})"));
  KXWolfRoomCpnHostPresenter host(room, {});
  room.layers().getLayerView().insert(host.hostAndGuestView());
  KXWolfRoomSoundManager sound(room);
  sound.joinChannel({.channelId = "100", .uid = 11, .role = HostMediaEngine::Speaker});
  phone.turn();
  // Replies take two seconds. The three choices fall at about 0.5, 1 and 1.5 seconds, the first
  // reply is due at about 2.5, so the menu cannot lean on an answer.
  phone.http.delay = 2;
  for (const auto& [item, isHeard] : {std::pair{"关麦", false}, {"开麦", true}, {"关麦", false}}) {
    phone.tapPicture("arrow_down");
    phone.advance(0.5);
    phone.tap(item);
    EXPECT_EQ(sound.getRtcMicStatus(), isHeard) << item;
    // The request carries the new state, 1 for heard and 0 for not, and agrees with the sound
    // manager at once.
    EXPECT_EQ(phone.http.last("v2/wolf/mic/switchManage").params["status"].num(), isHeard);
  }
}

TEST_F(Seats, aQuestionGoesWithWhomItIsAbout) {
  open(R"({"roomid": "100", "model_type": 15, "owner": "7"})");
  // The recommendation runs far into the future, so taking Ada down opens the question first.
  changeHost(R"({"kanuid": "2", "name": "Ada", "avatar": "photo_2", "mic_status": 1, "recommend_time": 99999999999})");
  phone.tapPicture("arrow_down");
  phone.tap("离座");
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("推荐将失效"));
  // Ada goes by herself while the question is open. It must not still be there when Bo has her
  // seat, or its answer would concern the wrong host.
  changeHost("{}");
  changeHost(R"({"kanuid": "3", "name": "Bo", "avatar": "photo_3", "mic_status": 1})");
  phone.advance(0.4);
  EXPECT_FALSE(phone.shows("推荐将失效"));
}

TEST_F(Seats, aMenuGoesWithWhomItIsAbout) {
  open(R"({"roomid": "100", "model_type": 15, "owner": "7"})");
  changeHost(Host2);
  phone.tapPicture("arrow_down");
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("离座"));
  // Bo follows without an empty seat in between, so the menu has to notice the change of person
  // and not just the absence of one.
  changeHost(R"({"kanuid": "3", "name": "Bo", "avatar": "photo_3", "mic_status": 1})");
  phone.advance(0.4);
  EXPECT_FALSE(phone.shows("离座"));
}

TEST_F(Seats, theGameHearsOfAHostWhoLeavesTheRoomFromHisSeat) {
  struct : RunningMode {
    void refreshHostInfoData(const Value& record) override { hosts.push_back(record["kanuid"].text("nobody")); }
    std::vector<std::string> hosts;
  } game;
  // Set before open(), so that a call made while the bar is built would turn up in the list too.
  room.running.mode = &game;
  open(R"({"roomid": "100", "model_type": 15, "host_info": {"kanuid": "2"}})");
  // The empty id and "3" are not the host and must be passed over. "2" is, and the game then gets
  // a record without `kanuid`, which reads as "nobody".
  for (const char* id : {"", "3", "2"}) room.events().post(UserLeftRoom{id});
  EXPECT_THAT(game.hosts, testing::ElementsAre("nobody"));
  // The bar goes first, then the pointer: `game` is local and ends before the fixture's room.
  bar.reset();
  room.running.mode = nullptr;
}

TEST_F(Seats, aPaidRecommendationIsNotLostByAccident) {
  open(R"({"roomid": "100", "model_type": 15, "owner": "7"})");
  changeHost(Host2);
  // Sixty seconds ahead by the phone's own clock, so it is still running at both attempts.
  store.roles.setHostRecommendTime(std::int64_t(phone.host.unixTime()) + 60);
  const auto takeDown = [this] {
    phone.tapPicture("arrow_down");
    phone.tap("离座");
    phone.advance(0.3);
    EXPECT_TRUE(phone.shows("当前主持人正在使用推荐特权"));
  };
  takeDown();
  // Leaving the question without an answer counts as a no, and no request may go out.
  phone.tap(Point{187, 790});  // beside the question
  phone.advance(0.3);
  EXPECT_EQ(phone.http.count("v2/wolf/mic/down"), 0);
  takeDown();
  phone.tap("确认");
  EXPECT_EQ(phone.http.count("v2/wolf/mic/down"), 1);
  // Once he is taken down the kept time is 0, so it cannot pass to the next host.
  EXPECT_EQ(store.roles.getHostRecommendTime(), 0);
}

TEST_F(Seats, companionsFollowTheirOwner) {
  open(R"({"roomid": "100", "model_type": 15})");
  // `stick` is the place beside the host: the first holds a gift, the second a companion with an
  // id of his own.
  changeHost(R"({"kanuid": "2", "name": "b", "avatar": "a", "stick_gift": [
      {"stick": 1, "gift_info": {"img": "ring"}}, {"stick": 2, "companyInfo": {"kanuid": "3", "avatar": "friend"}}]})");
  EXPECT_TRUE(phone.findPicture("ring"));
  EXPECT_TRUE(phone.findPicture("friend"));
  // The push speaks of the first place alone, so it has to be merged by place and not put in for
  // the whole list.
  KXWolfRoomPushes(room).handle(
      int(MessageID::KX_WOLF_ROOM_SYNC_STICK_GIFT_EVENTID),
      parseJson(R"({"kanuid": "2", "stick_gift": [{"stick": 1, "gift_info": {"img": "crown"}}]})"));
  phone.turn();
  EXPECT_TRUE(phone.findPicture("crown") && phone.findPicture("friend")) << "the other place keeps its gift";
  // The mask is for "3", who is here as a companion and not as the host.
  room.events().post(SyncMaskedUserInfo{.kanuid = "3", .maskState = 1, .smallAvatar = "mask"});
  phone.turn();
  EXPECT_TRUE(phone.findPicture("mask"));
  // Companion "3" leaves the room: his picture goes, while the gift in the first place stays.
  room.events().post(UserLeftRoom{"3"});
  phone.turn();
  EXPECT_FALSE(phone.findPicture("mask"));
  EXPECT_TRUE(phone.findPicture("crown"));
  changeHost(R"({"kanuid": "4", "name": "c", "avatar": "a"})");  // nobody inherits gifts
  EXPECT_FALSE(phone.findPicture("crown"));
}

TEST_F(Seats, anOfferToKeepSomebodyCompanyOutlivesTheGame) {
  open(R"({"roomid": "100", "model_type": 15})");
  changeHost(Host2);
  bar->showFollowRoomCompanyGiftAnimation(parseJson(R"({"kanuid": "2", "switch": 1, "icon": "company"})"));
  phone.advance(0.5);
  // Now the seat shows two things at once, and clearPopup() may take just this one.
  bar->showSeatAllMicGiftView("2", {.giftNumType = 1, .num = 1, .gift_icon_url = "flower"});
  phone.turn();
  ASSERT_TRUE(phone.findPicture("company") && phone.findPicture("flower"));
  bar->clearPopup();  // another game begins
  phone.turn();
  EXPECT_TRUE(phone.findPicture("company"));
  EXPECT_FALSE(phone.findPicture("flower"));
}

// A tap for the first gift must not pay for the one that has just taken its place.
TEST_F(Seats, sellOnlyTheCompanyThatOneHasSeen) {
  constexpr std::string_view Send = "v1/vgift/service/sendGift";
  phone.host.preferences.set("whereIsMyHusbandLastAlertTime_1", "9999-99-99");
  open(R"({"roomid": "100", "model_type": 15})");
  changeHost(Host2);
  // Picture and gift id share one name, so the picture on show tells which gift a tap would pay
  // for.
  const auto offer = [this](std::string_view gift, double seconds) {
    bar->showFollowRoomCompanyGiftAnimation(
        Value::map({{"kanuid", "2"}, {"switch", 1}, {"icon", gift}, {"gift_id", gift}, {"price", 9}}));
    phone.advance(seconds);
  };
  offer("rose", 1);
  // The rose has stood for a second, the rocket for 0.3 seconds when it is tapped. That is too
  // soon, and nothing is sent; a second later the same point sells it.
  offer("rocket", 0.3);
  const Point at = phone.findPicture("rocket")->frameInWindow().center();
  phone.tap(at);
  EXPECT_EQ(phone.http.count(Send), 0);
  phone.advance(1);
  // Held so that the bear can take the rocket's place before the answer about the rocket arrives.
  phone.http.hold(Send);
  phone.tap(at);
  EXPECT_EQ(phone.http.count(Send), 1);
  offer("bear", 1);
  phone.http.answer(Send, parseJson(R"({"ec": 0})"));
  // Long enough for anything the late answer might set off to be over.
  phone.advance(5);
  EXPECT_TRUE(phone.findPicture("bear")) << "the late answer is about the rocket";
}

TEST_F(Seats, aClosedMicrophoneCoversNeitherFrameNorGifts) {
  open(R"({"roomid": "100", "model_type": 15})");
  changeHost(R"({"kanuid": "2", "name": "b", "avatar": "a", "mic_status": 2, "headFrame": {"show_pic": "laurel"},
      "stick_gift": [{"stick": 1, "gift_info": {"img": "ring"}}]})");
  const std::string seat = phone.painting();
  // A missing name gives npos, the largest value, so without this line an absent ring would pass
  // the last comparison. If one of the other two were absent, a comparison would fail.
  ASSERT_TRUE(phone.findPicture("ring"));
  EXPECT_LT(seat.find("mic_muted"), seat.find("laurel"));
  EXPECT_LT(seat.find("laurel"), seat.find("ring"));
}

TEST(roomControl, dependsOnTheMode) {
  TestHost phone;
  const RoomSettings settings;
  RoomContext room(phone.openEmpty(), settings);
  using enum menuItem;
  // Mode 15 has the plain list, 11 adds the camera pair, 1 the light and the support numbers.
  // Light status 1 offers Item_LightPause. The order counts, as whole vectors are compared.
  const struct {
    std::string_view info;
    std::vector<menuItem> items;
  } cases[] = {
      {R"({"model_type": 15})", {Item_MicAllOff, Item_MicAllOn, Item_SoundEffect}},
      {R"({"model_type": 11})", {Item_MicAllOff, Item_MicAllOn, Item_CameraAllOff, Item_CameraAllOn, Item_SoundEffect}},
      {R"({"model_type": 1, "all_light_status": 1})",
       {Item_MicAllOff, Item_MicAllOn, Item_LightPause, Item_SoundEffect, Item_ClearSupportNum}},
  };
  for (const auto& [info, items] : cases) {
    // One room serves all cases, so nothing of the mode before may remain in the list.
    room.store().setRoomInfo(parseJson(info));
    EXPECT_EQ(controlItems(room), items) << info;
  }
}

// ---- Levels and claws

class Claws : public StoreFixture {
 protected:
  Claws() {
    room.layers().initContainer();
    // Set before the panel opens, because opening it asks for the count.
    phone.http.on(
        "v2/wolf/host/getClawInfo",
        parseJson(R"({"ec": 0, "data": {"host": {"kanuid": "2", "name": "知夏"}, "claw_num": 12, "time_stamp": 5}})"));
    showClawPanel(room);
    phone.advance(0.5);
  }
  // Belongs to the latest request, so it is called anew after each giving.
  const Value& given() { return phone.http.last("v2/wolf/host/giveClawV2").params; }
  const Point claw{187, 510};
};

TEST_F(Claws, areGivenOneByOneOrInARun) {
  EXPECT_TRUE(phone.shows("剩余12"));
  phone.http.on("v2/wolf/host/giveClawV2", parseJson(R"({"ec": 0, "data": {"claw_num": 11, "time_stamp": 6}})"));
  phone.tap(claw);
  // Two texts joined: `num` "1" and `host_id` "2". It is not the 12 claws of the count.
  EXPECT_EQ(given()["num"].text() + given()["host_id"].text(), "12");
  EXPECT_TRUE(phone.shows("X1"));
  EXPECT_TRUE(phone.shows("剩余11"));

  // Held for a second: the first 0.3 s wait, then ten a second. The combo before it has ended by then.
  phone.http.on("v2/wolf/host/giveClawV2", parseJson(R"({"errcode": 500, "errmsg": "busy"})"));
  phone.advance(0.5);
  // After the wait 0.75 seconds are left, which at ten a second make 7 whole claws.
  phone.press(claw, 1.05);
  EXPECT_EQ(given()["num"].text(), "7");
  // This one tells of the single claw before; the run of 7 is told after the pause of 3.1 seconds
  // below.
  EXPECT_EQ(phone.http.count("v2/wolf/host/sendClawRepeatMsg"), 1);
  EXPECT_TRUE(phone.shows("剩余11"));  // refused ones come back
  phone.advance(3.1);
  EXPECT_EQ(phone.http.count("v2/wolf/host/sendClawRepeatMsg"), 2);

  // Three seconds would be enough for 27, but 11 are left.
  phone.press(claw, 3);  // ends by itself with the last one
  EXPECT_EQ(given()["num"].text(), "11");
}

TEST_F(Claws, allArriveOnASlowLineAndNoneComesBackTwice) {
  const auto left = [](int claws, int time) {
    return Value::map({{"ec", 0}, {"data", Value::map({{"claw_num", claws}, {"time_stamp", time}})}});
  };
  constexpr std::string_view Give = "v2/wolf/host/giveClawV2";
  phone.http.hold(Give);
  // Four taps 0.4 seconds apart make four requests, all unanswered, and the panel counts down from
  // 12 to 8 by itself.
  for (int tap = 0; tap < 4; ++tap) {
    phone.tap(claw);
    phone.advance(0.4);
  }
  EXPECT_EQ(phone.http.count(Give), 4);
  EXPECT_TRUE(phone.shows("剩余8"));
  phone.http.answer(Give, left(9, 7));  // the server has counted three of them
  phone.turn();
  // The server's 9 already leaves out the claw refused here. Giving it back once more would show
  // 10.
  phone.http.answer(Give, Value::map({{"errcode", 500}}));
  phone.turn();
  EXPECT_TRUE(phone.shows("剩余9"));
}

TEST_F(Claws, areNotMissingBeforeTheyAreCounted) {
  constexpr std::string_view Info = "v2/wolf/host/getClawInfo";
  // Closes the fixture's panel, so that the next one has to count again.
  phone.back();
  phone.advance(0.5);
  phone.http.delay = 2;
  const int before = phone.http.count(Info);
  showClawPanel(room);
  phone.advance(1);
  // One second into a delay of two the number is unknown: the tap may not claim that none are
  // left, show a number or ask a second time.
  phone.tap(claw);
  phone.turn();
  EXPECT_FALSE(phone.shows("没有小爪子啦"));
  EXPECT_FALSE(phone.shows("剩余"));
  EXPECT_EQ(phone.http.count(Info), before + 1) << "they are being counted";
  phone.advance(1.5);
  EXPECT_TRUE(phone.shows("剩余12"));
}

TEST_F(Claws, areCountedForWhomTheyWereGiven) {
  // Adds a guest beside the host, so that there are two to choose from.
  store.setRoomInfo(parseJson(R"({"guest_info": {"kanuid": "3", "name": "Ada"}})"));
  phone.tap(claw);
  phone.tap("知夏");
  phone.advance(0.5);
  phone.tap("Ada");
  // Time for the combo to end. Its message must name "2", who got the claw, though Ada is chosen
  // by now.
  phone.advance(3.5);
  EXPECT_EQ(phone.http.count("v2/wolf/host/sendClawRepeatMsg"), 1);
  EXPECT_EQ(phone.http.last("v2/wolf/host/sendClawRepeatMsg").params["host_id"].text(), "2");
  phone.http.on("v2/wolf/host/giveClawV2", "");
  phone.tap(claw);
  phone.advance(0.5);
  phone.tap(claw);
  EXPECT_GT(phone.http.count("v2/wolf/host/getClawInfo"), 1) << "they were counted anew after the lost answer";
  // The choice of Ada has to outlast the new count.
  EXPECT_EQ(given()["host_id"].text(), "3");
}

TEST_F(Claws, heldWhileThePanelClosesAreSent) {
  PageWindow& window = phone.window();
  // Begin and End are sent by hand, since the finger has to stay down while the panel closes.
  window.touch(Touch::Begin, claw);
  phone.advance(1.05);
  phone.back();
  std::string combo;
  // Looks every 0.02 seconds, so `combo` ends up with the last number seen before the panel is
  // gone.
  for (; phone.shows("X"); phone.advance(0.02)) combo = phone.texts().front();  // while it slides away
  phone.advance(1);
  // Lifted after the panel has gone, the finger must not send the run again: one request and one
  // message in all.
  window.touch(Touch::End, claw);
  phone.advance(1);
  EXPECT_EQ("X" + given()["num"].text(), combo);
  EXPECT_EQ(phone.http.count("v2/wolf/host/giveClawV2"), 1);
  EXPECT_EQ(phone.http.count("v2/wolf/host/sendClawRepeatMsg"), 1);
}

TEST_F(Claws, levelsAreAnnounced) {
  KXWolfRoomCpnHostViewPresenter levels(room);
  const auto tell = [this](const ShowHostLevel& notice) {
    room.events().post(notice);
    phone.advance(0.5);
  };
  // The name is cut to four characters, and level 3 is the third title, 银牌.
  tell({.stage = ShowHostLevel::Rise, .user = "一个很长的名字", .level = 3});
  EXPECT_TRUE(phone.shows("恭喜主持人「一个很长..」 晋级为银牌主持"));
  // With the half second before, 4.5 seconds have passed, more than both fades and the three
  // seconds between them.
  phone.advance(4);
  EXPECT_FALSE(phone.shows("恭喜主持人"));
  // Meant for "8" and not for the viewer "7". It must not store its time either, or the next
  // notice with the same 100 would be taken for old.
  tell({.stage = ShowHostLevel::Fall, .kanuid = "8", .level = 1, .downTime = 100});
  EXPECT_FALSE(phone.shows("保级任务"));
  tell({.stage = ShowHostLevel::Fall, .kanuid = "7", .level = 1, .downTime = 100});
  EXPECT_FALSE(phone.shows("见习主持")) << "it waits until he is done with his gifts";
  // Closes the claw panel, for which the card has been waiting.
  phone.back();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("见习主持"));
  phone.tap("确定");
  // 100 is not above the kept 100, so this second report ends without a card.
  levels.showDegradeAlert(1, 100);  // the same loss, as the room's reply tells it
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("保级任务"));
}

}  // namespace
}  // namespace kx::room
