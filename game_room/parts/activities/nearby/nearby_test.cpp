/*
 * Follows the nearby task from the first gift to the daily check-in on a simulated phone. Each
 * test sends news through tell() and sets the marks in the preferences to start at the stage it
 * needs. Server answers are delayed, refused or lost to check which cards stay, which marks are
 * kept and who still hears of the reward.
 */
#include <optional>

#include "game_room/core/events/TopBarEvents.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/nearby/KXWolfRoomCpnActivityNearbyPresenter.h"
#include "platform/services/HostNotifySwitch.h"
#include "platform/views/HostDialog.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

constexpr const char *ClockIn = "v2/wolf/room/clockIn", *Follow = "v2/wolf/room/noticeRoom";

class Nearby : public ActivityFixture {
 protected:
  void tell(std::string_view task) {
    room.events().post(ShowNearbyTaskReward{parseJson(task)});
    phone.advance(0.5);
  }
  // The last day is the one to check in, or some other.
  static std::string done(int today) {
    // Status 2 stands for the days before today, 1 for today and 3 for those to come: done(2)
    // gives 2, 1, 3, 3, 3, 3, 3.
    std::string days;
    for (int i = 1; i <= 7; ++i)
      days += (i > 1 ? ", " : "") + std::string(R"({"name": "gift)") + std::to_string(i) +
              R"(", "price": 5, "num": 2, "status": )" +
              (i < today    ? "2}"
               : i == today ? "1}"
                            : "3}");
    return R"({"type": 2, "name": "cake", "price": 52, "clockInEntranceTaskItems": [)" + days + "]}";
  }
  // Optional, so that a test can leave the room by destroying the presenter and enter again with a
  // new one.
  std::optional<KXWolfRoomCpnActivityNearbyPresenter> nearby{std::in_place, room};
};

TEST_F(Nearby, giftWaitsInTheHall) {
  std::vector<std::string> entries;
  Lifetime life;
  room.events().on<ActivitySyncItemData>(life, [&](const auto& entry) { entries.push_back(toJson(entry.item)); });
  tell(R"({"type": 1, "remindSecond": 60, "icon": "cake", "name": "蛋糕", "price": 52})");
  EXPECT_THAT(
      entries,
      ElementsAre(
          R"({"icon":"cake","entry_icon":"nearby_entry","remain_time":60,"activity_id":20000,"postEventName":"ShowNearbyTaskGuide"})"));
  EXPECT_TRUE(phone.shows("恭喜你获得礼物") && phone.shows("蛋糕·52缇缇币"));
  // A tap beside the card closes it without its button, and the guide has to follow even so.
  phone.tap(Point{20, 400});
  phone.advance(1);
  EXPECT_TRUE(phone.shows("如何找到星沙夜局")) << "whichever way it is closed";
  tap("知道了");
  // The entry comes again with each such task, while the gift card is held back by the time just
  // kept.
  tell(R"({"type": 1, "remindSecond": 60})");
  EXPECT_EQ(entries.size(), 2u);
  EXPECT_FALSE(phone.shows("恭喜你获得礼物")) << "not within ten days";
  EXPECT_THAT(buttons(), ElementsAre("gdrkjf001", "gdrkjf003", "gdrkjf004"));
}

TEST_F(Nearby, checksInDayByDay) {
  // Starts as true, so only the event that hides the button can make it false.
  bool follows = true;
  Lifetime life;
  room.events().on<TopInfoShowFocus>(life, [&](const auto& focus) { follows = focus.shown; });
  phone.host.notify.get = [](const Value&) { return std::string(R"({"switch": 0})"); };
  answer(ClockIn, R"({"result": 1})");
  answer(Follow, R"({"status": 1})");
  tell(done(2));
  EXPECT_TRUE(phone.shows("恭喜你完成任务"));
  tap("知道了");
  EXPECT_TRUE(phone.shows("第 2 天") && phone.shows("gift7×2"));
  phone.tap("立即打卡领取");
  // No time passes between the two taps, yet only one request may go out.
  phone.tap("立即打卡领取");
  phone.advance(1);
  EXPECT_EQ(phone.http.count(ClockIn), 1);
  // The test ticks nothing: both this option and the one for messages below start out chosen.
  EXPECT_EQ(store.getRoomFavorite(), 1);
  EXPECT_FALSE(follows) << "the top bar needs no button any more";
  EXPECT_TRUE(phone.shows("今日打卡成功 明日还可领取") && phone.shows("gift2·5缇缇币"));
  EXPECT_FALSE(phone.shows("立即打卡领取"));
  EXPECT_TRUE(phone.shows("开启消息提醒打卡"));
  tap("知道了");
  phone.advance(0.5);
  EXPECT_EQ(phone.count("notify.open"), 1);
  EXPECT_FALSE(phone.shows("今日打卡成功"));

  tell(done(2));
  EXPECT_FALSE(phone.shows("立即打卡领取")) << "once a day";
  // The days were already shown today, so only this mark can set off the check-in.
  phone.host.preferences.set("WolfGameNearbyLoginRewardHall", "1");
  tell(done(7));
  EXPECT_TRUE(phone.shows("gift7·5缇缇币") && !phone.shows("明日还可领取")) << "the hall has asked for it";
  EXPECT_EQ(kept("WolfGameNearbyLoginRewardHall"), "0");
}

// The hall has shown the days, and he has tapped there.
TEST_F(Nearby, checksInForTheHallUntilTheServerAnswers) {
  constexpr std::string_view Mark = "WolfGameNearbyLoginRewardHall";
  // Keeps the card of the days away, which leaves the hall's mark as the only reason to ask the
  // server.
  phone.host.preferences.set("WolfGameNearbyLoginPopup", phone.host.localDate("%Y-%m-%d"));
  phone.host.preferences.set(Mark, "1");
  phone.http.fail(ClockIn);
  tell(done(2));
  ASSERT_TRUE(phone.shows("恭喜你完成任务"));
  tap("知道了");
  EXPECT_EQ(phone.http.count(ClockIn), 1) << "also after the card of his task";
  EXPECT_EQ(kept(Mark), "1");
  answer(ClockIn, R"({"result": 1})");
  tell(done(2));
  EXPECT_TRUE(phone.shows("今日打卡成功"));
  EXPECT_EQ(kept(Mark), "0");
}

TEST_F(Nearby, tellsOfTheRewardHoweverLate) {
  phone.host.preferences.set("WolfGameNearbyRewardPopup", "1");
  // With the room already followed, the tap sends the check-in alone.
  store.setRoomFavorite(1);
  answer(ClockIn, R"({"result": 1})");
  phone.http.delay = 2;
  tell(done(2));
  tap("立即打卡领取");
  // The answer is still 2 seconds away, so it finds no presenter and the toast has to come through
  // the host.
  nearby.reset();
  phone.advance(2);
  EXPECT_THAT(phone.toasts, ElementsAre("奖励已成功发放 请查收～")) << "he has left the room";

  // Nobody has tapped for what the hall has asked for.
  phone.back();
  phone.advance(1);
  nearby.emplace(room);
  phone.host.preferences.set("WolfGameNearbyLoginRewardHall", "1");
  tell(done(2));
  // Opened half a second after the news, before the answer arrives. No card of the days stands
  // this time, so the reward waits until the dialog is closed.
  HostDialog other(phone.page());
  other.show();
  phone.advance(3);
  EXPECT_FALSE(phone.shows("今日打卡成功"));
  other.dismiss();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("今日打卡成功"));
}

TEST_F(Nearby, leavesTheBackKeyAlive) {
  phone.host.preferences.set("WolfGameNearbyRewardPopup", "1");
  tell(done(1));
  phone.tap(Point{5, 400});
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("立即打卡领取")) << "a tap beside the card is no answer";
  phone.back();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("立即打卡领取"));
}

TEST_F(Nearby, staysOpenUntilTheServerHasCheckedIn) {
  phone.host.preferences.set("WolfGameNearbyRewardPopup", "1");
  store.setRoomFavorite(1);
  refuse(ClockIn, 9, "稍后再试");
  tell(done(1));
  EXPECT_FALSE(phone.shows("关注房间"));
  tap("立即打卡领取");
  // A refusal shows its message and leaves the card there for another try.
  EXPECT_TRUE(phone.shows("稍后再试") && phone.shows("立即打卡领取"));
  // A success without a result closes the days but brings no reward card.
  answer(ClockIn, "{}");
  phone.advance(1);
  tap("立即打卡领取");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("立即打卡领取") || phone.shows("今日打卡成功"));
  EXPECT_EQ(phone.http.count(Follow), 0);
}

}  // namespace
}  // namespace kx::room
