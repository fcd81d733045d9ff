/*
 * Drives the people sheets and the microphone popups through a simulated phone. Replies are laid
 * out in phone.http, time is moved by hand, and the tests tap on visible texts, then check the
 * screen and the requests sent. The state of the room comes from merge and can change in the
 * middle of a test. Where a step depends on a reply or a movement, the clock is advanced before
 * the next check.
 */
#include <gmock/gmock.h>

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/messages/KXWolfRoomPushes.h"
#include "game_room/core/state/StoreFixture.h"
#include "game_room/parts/people/KXWolfRoomCpnInviteListPresenter.h"
#include "game_room/parts/people/KXWolfRoomCpnOnlineListPresenter.h"
#include "game_room/parts/people/KXWolfRoomInviteMicPopupPresenter.h"
#include "game_room/parts/people/KXWolfRoomUpperSeatRemindDialog.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

constexpr std::string_view Online = "v2/wolf/list/online", Ranks = "v2/wolf/rank/contribute",
                           Invites = "v2/wolf/mic/inviteList", Invite = "v2/wolf/mic/sendInvite",
                           ToGuestSeat = "v2/wolf/mic/invite";

class PeopleTest : public StoreFixture {
 protected:
  // Each test also fails if the phone has gathered an error by its end, even when its own checks
  // pass.
  ~PeopleTest() override { EXPECT_THAT(phone.errors, ElementsAre()); }

  // A page of people whose ids are these.
  static Value people(std::vector<int> ids, int index = 0, int remain = 0) {
    // contribute equals the id, so a value on the screen tells whose row it is: user 5 has 5. The
    // default remain of 0 makes this the last page.
    Record lists = Value::list();
    for (const int id : ids)
      lists.add(
          Value::map({{"kanuid", std::to_string(id)}, {"name", "user" + std::to_string(id)}, {"contribute", id}}));
    return Value::map({{"ec", 0}, {"data", Value::map({{"index", index}, {"remain", remain}, {"lists", lists}})}});
  }
  void merge(std::string_view json) { store.setRoomInfo(parseJson(json)); }
};

TEST_F(PeopleTest, listsWhoIsHereAndWhoGaveMost) {
  KXWolfRoomCpnOnlineListPresenter list(room);
  merge(R"({"online_num": 57, "owner": "7"})");
  // Both online tabs use one address and differ in filter. Two people for filter 1 and five
  // otherwise tell them apart, and five are enough for the divider after the third.
  phone.http.on(Online, [](const auto& request) {
    return request.params["filter"].num() == 1 ? people({1, 2}) : people({5, 4, 3, 2, 1});
  });
  phone.http.on(Ranks, people({9, 8, 6, 5}));
  std::vector<std::string> chosen;
  list.showOnlineList(phone.window(),
                      [&](const std::string& id, int source) { chosen.push_back(id + "/" + std::to_string(source)); });
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("在线(57)"));
  EXPECT_TRUE(phone.shows("user2"));
  EXPECT_FALSE(phone.shows("人气贡献")) << "the plain list has no values";
  phone.tap("user1");

  phone.tap("贡献值");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("所有用户"));
  EXPECT_TRUE(phone.shows("5人气贡献"));

  phone.tap("贡献日榜");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("没有更多了")) << "ranks come whole";
  phone.tap("user9");
  // The number after the slash is the source: 1 for the plain online list, 3 for the daily ranks.
  EXPECT_THAT(chosen, ElementsAre("1/1", "9/3"));
  EXPECT_EQ(phone.http.last(Ranks).params["type"].num(), 1);

  list.hideOnlineList();
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("user9"));
}

TEST_F(PeopleTest, theMarkOnAHeadLiesOverItsFrame) {
  KXWolfRoomCpnOnlineListPresenter list(room);
  phone.http.on(Online, parseJson(R"({"ec": 0, "data": {"lists": [
      {"kanuid": "1", "name": "a", "flag": 1, "headFrame": {"show_pic": "laurel"}}]}})"));
  list.showOnlineList(phone.window(), [](const std::string&, int) {});
  phone.advance(0.5);
  const std::string row = phone.painting();
  ASSERT_TRUE(phone.shows("推荐"));
  // The painting is read in drawing order, so what stands earlier in it lies beneath.
  EXPECT_LT(row.find("laurel"), row.find("推荐"));
}

TEST_F(PeopleTest, hasNoFiltersForGuestsAndShowsEmptyRanks) {
  KXWolfRoomCpnOnlineListPresenter list(room);
  merge(R"({"owner": "2", "model_type": 14})");
  phone.http.on(Online, people({1}));
  // This reply holds its pairs directly in data, not under lists as people() does. The value 12
  // and the unit are then expected as one text.
  phone.http.on("v2/wolf/rank/modelRank",
                parseJson(R"({"ec": 0, "data": [{"value": 12, "left": {"name": "Ada"}, "right": {"name": "Bo"}}]})"));
  phone.http.on(Ranks, people({}));
  list.showOnlineList(phone.window(), [](const std::string&, int) {});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("财富等级"));
  phone.tap("情缘榜");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("12人气情缘"));
  // Going to another tab and back opens the pairs a second time, hence the two requests expected
  // below.
  phone.tap("在线");
  phone.advance(1);
  phone.tap("情缘榜");
  phone.advance(1);
  EXPECT_EQ(phone.http.count("v2/wolf/rank/modelRank"), 2) << "pairs change while one looks";
  phone.tap("贡献总榜");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("在等你做第一位"));
  EXPECT_LT(phone.findPicture("empty_list")->frameInWindow().center().y, 550) << "above the middle of the sheet";
}

TEST_F(PeopleTest, invitesToTheSeatThatWasMeant) {
  KXWolfRoomCpnInviteListPresenter list(room);
  merge(R"({"model_type": 1, "host_info": {"kanuid": "7"}, "guest_info": {"kanuid": "9", "name": "Guest"}})");
  phone.http.on(Invites, people({3, 4}));
  // Flag 0 and role 2 are given, so one tap invites without asking for the seat, and the two
  // joined read 02.
  list.showInviteList(phone.window(), 0, 2, false);
  phone.advance(0.5);
  phone.tap("邀请");
  phone.advance(0.3);
  const Value& known = phone.http.last(Invite).params;
  EXPECT_EQ(known["flag"].text() + known["flag_role"].text(), "02");

  // Without a flag, a tap on the invite button first asks which seat is meant.
  list.showInviteList(phone.window(), {}, 0, true);
  phone.advance(0.5);
  phone.tap("邀请");
  phone.advance(0.5);
  phone.tap("游戏对象");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(Invite).params["flag_role"].text(), "1");
  phone.tap("邀请");
  phone.advance(0.5);
  phone.tap("嘉宾");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("【Guest】已在麦上确认替换成【user"));
  // The guest changes while the question is open. Saying yes to the old name must not replace the
  // new guest: the question comes again with his name, and the request goes out only after the
  // second yes.
  store.setGuestInfo(parseJson(R"({"kanuid": "8", "name": "Other"})"));
  phone.tap("确定");
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("【Other】已在麦上确认替换成【user")) << "he is another than the question named";
  EXPECT_EQ(phone.http.count(ToGuestSeat), 0);
  phone.tap("确定");
  phone.advance(0.5);
  EXPECT_EQ(phone.http.last(ToGuestSeat).params["flag"].text(), "2");

  phone.tap("邀请");
  phone.advance(0.5);
  phone.tap("嘉宾");
  phone.advance(0.5);
  // The host changes from 7 to 5 while the question about the guest is still open, so both the
  // list and the question have to go.
  merge(R"({"host_info": {"kanuid": "5"}})");
  room.events().post(RefreshHostInfoData{});
  phone.advance(0.5);
  EXPECT_FALSE(phone.shows("未上麦")) << "only a host invites";
  EXPECT_FALSE(phone.shows("确认替换成")) << "nor is he asked about it";
}

TEST_F(PeopleTest, takesNoOtherSeatThanTheOneThatWasRead) {
  constexpr std::string_view Accept = "v2/wolf/mic/acceptInvite";
  room.layers().initContainer();
  const KXWolfRoomInviteMicPopupPresenter popup(room);
  KXWolfRoomPushes pushes(room);
  // accept makes no call in a room without a host, so one is set first.
  merge(R"({"host_info": {"kanuid": "5"}})");
  const auto invite = [&](int role) {
    pushes.handle(int(MessageID::KX_WOLF_ROOM_INVITE_MIC_EVENTID), Value::map({{"flag", 6}, {"flagRole", role}}));
  };
  invite(1);
  phone.advance(1);
  // The point is kept because the second popup has its button in the same place. A tap 0.2 seconds
  // after the change was aimed at the first invitation and must do nothing; one a further second
  // later counts, and sends role 2.
  const Point yes = phone.find("接受")->frameInWindow().center();
  invite(2);
  phone.advance(0.2);
  phone.tap(yes);
  EXPECT_EQ(phone.http.count(Accept), 0);
  phone.advance(1);
  phone.tap(yes);
  EXPECT_EQ(phone.http.last(Accept).params["flag_role"].num(), 2) << "he has seen it by now";
}

TEST_F(PeopleTest, answersAnInvitationOnce) {
  room.layers().initContainer();
  KXWolfRoomInviteMicPopupPresenter popup(room);
  KXWolfRoomPushes pushes(room);
  merge(R"({"host_info": {"kanuid": "5"}})");
  // noticeFansBySeat 0 turns the box on, and as no limit is given, 3 used of the default 3 leave
  // no chance. The tap on the fans line therefore brings the toast and leaves the box on.
  const Value invitation = parseJson(
      R"({"flag": "14", "flagRole": 0, "inviteType": "1", "noticeFansBySeat": "0", "noticeFansBySeatNum": 3, "extra": {"master_avatar": "a"}})");
  const auto invite = [&] { pushes.handle(int(MessageID::KX_WOLF_ROOM_INVITE_MIC_EVENTID), invitation); };
  invite();
  invite();
  phone.advance(2);
  EXPECT_TRUE(phone.shows("再等一下(8s)"));
  phone.tap("上麦时通知我的粉丝");
  phone.tap("接受");
  phone.advance(0.3);
  EXPECT_TRUE(phone.shows("今日提醒机会已用光"));
  const Value& sent = phone.http.last("v2/wolf/mic/acceptInvite").params;
  // Flag 14 is followed by the switch, whose true goes out as 0.
  EXPECT_EQ(sent["flag"].text() + sent["fans_switch"].text(), "140");

  invite();
  // Eleven seconds outlast the countdown of ten.
  phone.advance(11);
  EXPECT_FALSE(phone.shows("接受"));
  EXPECT_EQ(phone.http.count("v2/wolf/mic/refuseInvite"), 0) << "the end of the countdown says nothing";
  invite();
  phone.turn();
  phone.tap("再等一下");
  phone.turn();
  EXPECT_EQ(phone.http.count("v2/wolf/mic/refuseInvite"), 1);

  // There is no extra here, so the fans line is left out and the switch counts as off, although
  // noticeFansBySeat is 0. False goes out as 1.
  pushes.handle(int(MessageID::KX_WOLF_ROOM_INVITE_MIC_EVENTID), parseJson(R"({"flag": 14, "noticeFansBySeat": 0})"));
  phone.turn();
  phone.tap("接受");
  EXPECT_EQ(phone.http.last("v2/wolf/mic/acceptInvite").params["fans_switch"].text(), "1") << "he was not asked";
}

TEST_F(PeopleTest, switchesTheNewsForHisFansOn) {
  constexpr std::string_view Switch = "v2/wolf/setting/setSwitch";
  phone.http.fail(Switch);
  KXWolfRoomUpperSeatRemindDialog dialog(room);
  dialog.show(phone.window());
  phone.turn();
  phone.tap("开启提醒");
  // Twenty seconds give a repeated request time to turn up; the failed one must remain the only
  // one. Its status of true is again read as 0.
  phone.advance(20);
  EXPECT_EQ(phone.http.count(Switch), 1) << "only he knows whether he still means it";
  EXPECT_EQ(phone.http.last(Switch).params["status"].text(), "0");
  EXPECT_FALSE(phone.shows("开启提醒"));
}

}  // namespace
}  // namespace kx::room
