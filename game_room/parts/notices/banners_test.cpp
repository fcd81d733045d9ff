// News that cross the top of the page, and the card above the chat.
#include <gmock/gmock.h>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "game_room/parts/notices/KXWolfComponentBroadcastPresenter.h"
#include "game_room/parts/notices/RVNewTopMarqueeBroadcastPresenter.h"
#include "game_room/parts/notices/WolfMessageMidOperatePresenter.h"

namespace kx::room {
namespace {

// Plays broadcasts into the WINDOW layer of a recorded room and collects each tap as its target, a
// space and the room id. The destructor makes any error that the phone has noted fail the test.
class Banners : public RecordedRoom {
 protected:
  Banners() { phone.turn(); }
  ~Banners() override { EXPECT_THAT(phone.errors, testing::ElementsAre()); }

  HostView& layer() const { return room.layers().getLayerView(LAYER::WINDOW); }
  std::function<void(const std::string&, const std::string&)> tapped() {
    return [this](const std::string& target, const RoomId& roomId) { taps.push_back(target + " " + roomId); };
  }
  // Builds a broadcast with a single text; more brings the fields that a test is about, such as
  // prior or extra.
  static Record banner(const std::string& text, std::string_view more = "{}") {
    return Value::map({{"texts", Value::list({Value::map({{"text", text}})})}}).merge(parseJson(more));
  }
  std::vector<std::string> taps;
};

// A broadcast takes six seconds here, so each round looks at its middle and then lets it end.
// "one" is already playing when "urgent" arrives and is not interrupted; after it prior 1 goes
// before 2, and a broadcast without prior comes last. The prior of "two" is a string and counts
// like a number.
TEST_F(Banners, urgentOnesGoFirstWithoutCuttingShort) {
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  news.addBroadcast(banner("one", R"({"prior": 2})"));
  news.addBroadcast(banner("two", R"({"prior": "2"})"));
  news.addBroadcast(banner("any"));
  news.addBroadcast(banner("urgent", R"({"prior": 1})"));
  for (const char* text : {"one", "urgent", "two", "any"}) {
    phone.advance(3);
    EXPECT_TRUE(phone.shows(text));
    phone.advance(3);
  }
  phone.advance(0.1);
  EXPECT_TRUE(layer().children().empty());
}

// While "playing" is on the screen, twelve others are added: "urgent" and eleven calm ones. Ten of
// them stay in line, so calm0 and calm1, the oldest calm ones, are dropped and calm2 follows
// "urgent".
TEST_F(Banners, aCrowdPushesOutWhatCanWait) {
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  news.addBroadcast(banner("playing"));
  news.addBroadcast(banner("urgent", R"({"prior": 1})"));
  for (int at = 0; at < 11; ++at) news.addBroadcast(banner("calm" + std::to_string(at), R"({"prior": 9})"));
  for (const char* text : {"playing", "urgent", "calm2"}) {
    phone.advance(3);
    EXPECT_TRUE(phone.shows(text)) << text;
    phone.advance(3);
  }
}

// Broadcasts with a name and a text are not subject to that limit: all thirteen appear, in the
// order in which they came.
TEST_F(Banners, allThatWasPaidForIsRead) {
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  for (int at = 0; at < 13; ++at)
    news.addBroadcast(Value::map({{"name", "Ada"}, {"text", "word" + std::to_string(at)}}));
  for (int at = 0; at < 13; ++at) {
    phone.advance(3);
    EXPECT_TRUE(phone.shows("word" + std::to_string(at)));
    phone.advance(3);
  }
}

TEST_F(Banners, longWordsPassByAsOftenAsTheyShall) {
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  const std::string text(80, 'm');
  news.addBroadcast(banner(text, R"({"extra": {"loop": 1, "loopNum": 3}})"));
  phone.advance(2 + 0.5 + 3 * 2 + 1 + 0.9);
  EXPECT_FALSE(layer().children().empty());
  phone.advance(0.2);
  EXPECT_TRUE(layer().children().empty());
}

// Without a gotoUrl there is neither an arrow nor a reaction to the tap, which is why taps holds
// one entry at the end. The second broadcast joins name and text with a colon and hands on the cid
// 9 from its extra as the room id.
TEST_F(Banners, leadSomewhereOrAreNotTapped) {
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  news.addBroadcast(banner("plain"));
  phone.advance(3);
  const Rect pill = layer().children().front()->frameInWindow();
  EXPECT_EQ(pill.center().x, room.screen().width / 2) << "it rests in the middle";
  phone.tap("plain");
  EXPECT_FALSE(phone.findPicture("arrow_right"));
  phone.advance(3);
  news.addBroadcast(parseJson(R"({"name": "Ada", "text": "hello", "gotoUrl": "there", "extra": {"cid": 9}})"));
  phone.advance(3);
  phone.tap("Ada : hello");
  EXPECT_THAT(taps, testing::ElementsAre("there 9"));
}

// Both bounds belong to the range: 2400 and 2500 see the banner, 2399 and 2600 do not. The lower
// bound is a string and the upper one a number, so both forms must be understood.
TEST_F(Banners, areMeantForSomeVersions) {
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  const Value some = parseJson(
      R"({"android_version": "part", "android_version_conf_lo": "2400", "android_version_conf_hi": 2500, "ios_version": "part"})");
  for (const auto& [version, shown] : {std::pair{2399, false}, {2400, true}, {2500, true}, {2600, false}}) {
    phone.host.system.appVersion = version;
    news.addBroadcast(banner("some").set("extra", some));
    phone.advance(3);
    EXPECT_EQ(phone.shows("some"), shown) << version;
    // Three seconds and these four outlast the six of a banner, so none is left over for the next
    // version.
    phone.advance(4);
  }
}

// The clock starts at 1000 and the promotion ends at 1045. "first" plays at the start; "changed"
// has the same pmd_id and arrives after eight seconds, so it replaces the content for later rounds
// instead of playing at once. It then comes after 20 and 40 seconds, while a round at 60 would
// fall on 1060.
TEST_F(Banners, comeAgainUntilTheirEnd) {
  phone.host.setUnixTime(1000);
  KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  const auto promotion = [](const std::string& text) {
    return banner(text, R"({"type": 3, "extra": {"pmd_id": 5, "start_time": "1", "end_time": "1045", "interval": 8}})");
  };
  news.addBroadcast(promotion("first"));
  phone.advance(3);
  EXPECT_TRUE(phone.shows("first"));
  phone.advance(5);
  news.addBroadcast(promotion("changed"));
  phone.advance(3);
  EXPECT_FALSE(phone.shows("changed")) << "it waits for the next time";
  std::string seconds;
  // Eleven seconds have passed before the loop, so second is the time since the first push once
  // the clock has moved on.
  for (int second = 12; second < 100; ++second) {
    phone.advance(1);
    if (phone.shows("changed")) seconds += std::to_string(second) + " ";
  }
  EXPECT_EQ(seconds, "21 22 23 24 25 41 42 43 44 45 ") << "every 20 seconds; the third time would be too late";
}

// The second toast waits until the first has left. Only the tap on the first one, which has a
// gotoUrl and no windowType, is logged; the tap on "clan" leaves the count at one.
TEST_F(Banners, taskWordsFollowEachOther) {
  const KXWolfComponentBroadcastPresenter news(room, layer(), tapped());
  room.events().post(ShowBroadCastToast{parseJson(R"({"text": "done", "gotoUrl": "mall"})")});
  room.events().post(ShowBroadCastToast{parseJson(R"({"text": "clan", "windowType": 1})")});
  phone.advance(1);
  phone.tap("done");
  EXPECT_THAT(phone.opened, testing::ElementsAre("mall"));
  EXPECT_EQ(phone.http.last("v2/wolf/data/appLog").params["buttonid"].text(), "PointsMall_banner");
  EXPECT_FALSE(phone.shows("clan"));
  phone.advance(3);
  phone.tap("clan");
  EXPECT_EQ(phone.http.count("v2/wolf/data/appLog"), 1);
  phone.advance(3);
  EXPECT_FALSE(phone.shows("clan"));
}

// The first strip enters for 0.5 seconds and stays for 4, so it is still there at 4.4. "bare" has
// no background and is passed over, which lets "next" show at 6.9.
TEST_F(Banners, widerStripsTakeTheirOwnTime) {
  const RVNewTopMarqueeBroadcastPresenter marquee(room, layer(), tapped());
  const auto push = [this](std::string_view strip) { room.events().post(NewTopMarquee{parseJson(strip)}); };
  // Escaped several times over, because this JSON is put into a string of another JSON and holds a
  // third one in prm.
  const std::string target = R"({\"m\": {\"prm\": \"{\\\"roomid\\\": 100}\"}})";
  push(
      R"({"background": "sky", "textArr": [{"t": "slow", "c": "#FF0000"}], "playAction": {"animateEnter": 500, "animateStay": 4000}})");
  push(R"({"textArr": [{"t": "bare"}]})");
  push(R"({"background": "sky", "textArr": [{"t": "next"}], "gotoUrl": ")" + target + "\"}");
  phone.advance(4.4);
  EXPECT_TRUE(phone.shows("slow"));
  phone.advance(2.5);
  EXPECT_TRUE(phone.shows("next")) << "without a ground there is no strip";
  phone.tap("next");
  phone.advance(0.2);
  EXPECT_TRUE(phone.shows("您已在当前房间"));
  EXPECT_TRUE(taps.empty());
  // The target names room 100. While the user is there, a tap only brings a toast; once the store
  // says 101, the same tap is handed on with 100.
  store.setRoomId("101");
  phone.tap("next");
  ASSERT_EQ(taps.size(), 1u);
  EXPECT_TRUE(taps[0].ends_with(" 100"));
}

TEST_F(Banners, cardCountsDownAndGoes) {
  // The written return type is needed: a deduced one would drop the reference and try to copy the
  // layer.
  const WolfMessageMidOperatePresenter card(room, [this]() -> HostView& { return layer(); });
  const auto push = [this](std::string_view view) {
    room.events().post(RoomMessageTopViewMsg{parseJson(view)});
    phone.turn();
  };
  push(R"({"title": [{"text": "sale"}], "countdown": 3725, "status": 1, "gotoStr": "shop"})");
  EXPECT_TRUE(phone.shows("01:02:05"));
  phone.tap("sale");
  phone.tap("sale");
  EXPECT_THAT(phone.opened, testing::ElementsAre("shop")) << "one tap at a time";
  push(R"({"title": [{"text": "last"}], "countdown": 59, "gotoStr": "shop"})");
  EXPECT_FALSE(phone.shows("sale"));
  EXPECT_TRUE(phone.shows("00:59"));
  phone.tap("last");
  EXPECT_EQ(phone.opened.size(), 1u);
  phone.advance(59.5);
  EXPECT_TRUE(phone.shows("00:00"));
  phone.advance(1);
  EXPECT_FALSE(phone.shows("last"));
  push(R"({"title": [{"text": "again"}], "countdown": 5})");
  push("{}");
  EXPECT_FALSE(phone.shows("again"));
}

}  // namespace
}  // namespace kx::room
