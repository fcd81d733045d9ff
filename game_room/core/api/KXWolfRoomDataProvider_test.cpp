/*
 * Drives the provider against a simulated phone whose HTTP answers, delays and failures are set by
 * each test, then checks the events heard, the store's state and the requests that went out. The
 * tests move time on themselves with turn and advance, which lets them put a push or a second
 * question between a question and its answer. The store, room and phone come from the base
 * fixture.
 */
#include "game_room/core/api/KXWolfRoomDataProvider.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/messages/KXWolfRoomPushes.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/services/Goto.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

class Provider : public StoreFixture {
 protected:
  // Records the name constant of the event and not its type, so LuckyGiftEntrance is heard as
  // "luckyGiftEntrance". Types that are not listed leave no trace, and an expectation on `heard`
  // says nothing about them.
  template <class... Events>
  void listenTo() {
    (room.events().on<Events>(room.life(), [this](const Events&) { heard.emplace_back(Events::name); }), ...);
  }
  // With a delay set, the answer is still under way when this returns, and the test has to advance
  // the time itself.
  void sync(const char* data) {
    phone.http.on("v2/wolf/room/extra", Value::map({{"ec", 0}, {"data", parseJson(data)}}));
    room.provider().networkSyncRoomInfo();
    phone.turn();
  }
  // Bound safely here because `room` belongs to the base class, which is built before this member.
  KXWolfRoomDataProvider& provider = room.provider();
  std::vector<std::string> heard;
};

// ---- The full sync

TEST_F(Provider, spreadsASyncInItsOrder) {
  listenTo<RoomGrade, UserPkSwitch, LuckyGiftEntrance, HeadlineEntrance, RoomMessageTopViewMsg,
           V2RoomExtraFloatActiveEntrance, V2RoomVoteInfoBoxActiveEntrance, FlowCardStatus>();
  // Leaves out headlineEntrance, middleview and flow_card on purpose, as their events are expected
  // all the same. The family's id is a number and its time a text, to show both conversions.
  sync(
      R"({"roomLevel":3,"broadcast":0,"designEntryInfo":{"bottomEntry":{"id":1},"rightEntry":{}},
           "voteInfo":{"id":1},"family":{"id":9,"name":"摘星楼","time":"12"}})");
  EXPECT_EQ(heard, (std::vector<std::string>{"RoomGrade", "UserPkSwitch", "luckyGiftEntrance", "headlineEntrance",
                                             "RoomMessageTopViewMsg", "V2RoomExtraFloatActiveEntrance",
                                             "V2RoomVoteInfoBoxActiveEntrance", "FlowCardStatus"}));
  EXPECT_EQ(store.getRoomGrades().roomLevel, 3);
  EXPECT_EQ(store.dock.getBottomPermanentActivityEntrance()["id"], 1);
  EXPECT_EQ(
      toJson(store.getWolfFamilyInfo()),
      R"({"wolfFamilyId":"9","name":"摘星楼","cover":"","badge":"","badgeIcon":"","badgeBackColor":"","badgeFontColor":"",)"
      R"("wolfShowIcon":"","wolfEffectInfo":"","pushTime":12})");

  heard.clear();
  // Set to 1 first, so that the next sync, which has no "broadcast", can be seen to leave it
  // alone.
  store.switches.setPromotionBroadcastSwitch(1);
  sync(R"({"voteInfo":{},"family":{},"designEntryInfo":{}})");
  EXPECT_EQ(heard, (std::vector<std::string>{"RoomGrade", "UserPkSwitch", "luckyGiftEntrance", "headlineEntrance",
                                             "RoomMessageTopViewMsg", "FlowCardStatus"}))
      << "their listeners must know that there is nothing";
  // An empty family is skipped and does not wipe the one from the first sync.
  EXPECT_EQ(store.getWolfFamilyInfo()["name"], "摘星楼");
  EXPECT_EQ(store.switches.getPromotionBroadcastSwitch(), 1);
  sync(R"({"broadcast":0})");
  EXPECT_EQ(store.switches.getPromotionBroadcastSwitch(), 0);

  // None of the syncs so far held a badly formed colour, so the trace below can only come from the
  // next one. There "#f31c79" passes and "red" is reported.
  EXPECT_EQ(phone.count("logger.trace"), 0);
  sync(R"({"family":{"id":9,"badge":{"back_color":"#f31c79","font_color":"red"}}})");
  EXPECT_EQ(phone.lastCall("logger.trace")["record"]["msg"], "font_color format error,color=red");
}

// The first answer is due after 2 seconds and the second after 0.5, so the older one would land
// last and put the level back to 3 if it still counted.
TEST_F(Provider, keepsTheNewestSyncOnASlowLine) {
  phone.http.delay = 2;
  sync(R"({"roomLevel":3})");
  phone.http.delay = 0.5;
  sync(R"({"roomLevel":4})");
  phone.advance(3);
  EXPECT_EQ(store.getRoomGrades().roomLevel, 4);
}

// What has been pushed since the question is newer than its answer.
TEST_F(Provider, takesNothingBackThatWasPushedMeanwhile) {
  listenTo<RoomGrade, HeadlineEntrance, RoomMessageTopViewMsg, V2RoomVoteInfoBoxActiveEntrance, FlowCardStatus>();
  constexpr const char* Older = R"({"roomLevel": 3, "headlineEntrance": {"a": 1}, "voteInfo": {"id": 1},
      "middleview": {}, "family": {"id": 1}, "flow_card": {"state": 1}})";
  KXWolfRoomPushes pushes(room);
  phone.http.delay = 2;
  // The answer is due in 2 seconds, so the pushes below all fall between question and answer.
  sync(Older);
  // One push for each of the six parts that a sync checks: flow card, vote, headline, middle view,
  // level and family. Each differs from what the older answer says.
  for (const auto& [id, packet] : {std::pair{568, R"({"state": 0})"},
                                   {584, R"({"voteInfo": {"id": 2}})"},
                                   {620, R"({"headlineEntrance": {"a": 2}})"},
                                   {629, R"({"middleview": {"countdown": 9}})"},
                                   {636, R"({"levelInfo": {"level": 4}})"},
                                   {1101, R"({"wolfFamilyId": "2"})"}})
    pushes.handle(id, parseJson(packet));
  // Drops what the pushes themselves have posted, so that only events from the late answer could
  // show up.
  heard.clear();
  phone.advance(3);
  EXPECT_EQ(heard, std::vector<std::string>());
  EXPECT_FALSE(store.switches.getFlowCardUsing());
  EXPECT_EQ(toJson(store.getHeadlineEntrance()) + toJson(store.getLevelInfo()) + toJson(store.getWolfFamilyInfo()),
            R"({"a":2}{"level":4}{"wolfFamilyId":"2"})");

  // The same answer again, but asked after the pushes: the question's count now includes them,
  // none is newer, and all five event types listened to are heard.
  sync(Older);
  phone.advance(3);
  EXPECT_EQ(heard.size(), 5u) << "a later answer counts";
  EXPECT_EQ(store.getWolfFamilyInfo()["wolfFamilyId"], "1");
}

// ---- Leaving

TEST_F(Provider, quitsOnceAndOnlyFromAJoinedRoom) {
  int done = 0;
  // Passes no leave reason. `done` counts the ends, whichever way each quit comes to its end.
  const auto quit = [&] { provider.networkQuitRoom(1, {}, room.life(), [&] { ++done; }); };
  store.roomStatus = KX_WOLF_ROOM_STATUS::UnInit;
  quit();
  EXPECT_EQ(done, 1) << "nothing to wait for";
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 0);

  store.roomStatus = KX_WOLF_ROOM_STATUS::Init;
  phone.http.fail("v2/wolf/room/quit");
  quit();
  EXPECT_EQ(store.roomStatus, KX_WOLF_ROOM_STATUS::Destroy);
  // Still 1, because the request is on its way and `done` waits for its answer.
  EXPECT_EQ(done, 1);
  // The visit is used up by now: this quit runs `done` at once, which makes 2, and networkQuitWin
  // sends nothing.
  quit();
  provider.networkQuitWin();
  EXPECT_EQ(done, 2);
  phone.turn();
  EXPECT_EQ(done, 3) << "a failure is an end too";
  EXPECT_EQ(phone.http.count("v2/wolf/room/quit"), 1);
  EXPECT_EQ(phone.http.count("v2/wolf/room/quitWin"), 0);
}

// ---- Users

TEST_F(Provider, findsTheRoomOfAFollowedUser) {
  std::vector<std::string> rooms;
  // A room, an answer without data, and an error code. None of them is a lost answer, so the
  // optional holds a value each time and may be dereferenced below.
  for (const char* reply : {R"({"ec":0,"data":{"roomid":55}})", R"({"ec":0})", R"({"ec":1})"}) {
    phone.http.on("v2/wolf/room/currentInfo", parseJson(reply));
    provider.getFollowRoomInfo("5", room.life(), [&](const std::optional<RoomId>& id) { rooms.push_back(*id); });
    phone.turn();
  }
  EXPECT_EQ(rooms, (std::vector<std::string>{"55", "", ""}));
}

// ---- The gift in the dock

TEST_F(Provider, sendsTheDocksGiftToTheHostElseToTheOwner) {
  constexpr std::string_view Send = "v1/vgift/service/sendGift";
  provider.sendBottomGift();
  // Brings the owner, but a gift without an id, so that only the gift can be what stops the
  // sending.
  store.setRoomInfo(parseJson(R"({"owner":"3","bottom_gift":{"name":"rose"}})"));
  provider.sendBottomGift();
  EXPECT_EQ(phone.http.count(Send), 0) << "no gift, or one without an id";

  store.dock.setBottomGiftInfo(parseJson(R"({"id":8,"category":"2002","is_package":0})"));
  provider.sendBottomGift();
  EXPECT_EQ(phone.http.last(Send).params["remote_id"], "3");
  EXPECT_EQ(phone.http.last(Send).params["app_id"], "2002");
  EXPECT_EQ(phone.http.last(Send).params["is_package"], "0");
  // The owner is still 3, which shows that the host goes first.
  store.setHostInfo(parseJson(R"({"kanuid":"4"})"));
  provider.sendBottomGift();
  EXPECT_EQ(phone.http.last(Send).params["remote_id"], "4");
}

TEST_F(Provider, answersAFailedGiftByItsCode) {
  store.setHostInfo(parseJson(R"({"kanuid":"4"})"));
  store.dock.setBottomGiftInfo(parseJson(R"({"id":8})"));
  const auto fail = [&](const char* reply) {
    phone.http.on("v1/vgift/service/sendGift", parseJson(reply));
    provider.sendBottomGift();
    phone.advance(0.5);
  };
  fail(R"({"ec":12,"em":"礼物已下架"})");
  EXPECT_TRUE(phone.shows("礼物已下架"));
  // Gives the message time to go away, so that the next check for an empty screen is not misled by
  // it.
  phone.advance(3);

  phone.http.on("v2/wolf/novice/show", parseJson(R"({"ec":0,"data":{"id":9}})"));
  fail(R"({"ec":15,"em":"礼物变了"})");
  EXPECT_TRUE(phone.texts().empty());
  EXPECT_EQ(store.dock.getBottomGiftInfo()["id"], 9);

  phone.http.fail("v1/vgift/service/sendGift");
  // Both go out before either answer is there, and the two failures have to end in a single
  // message.
  provider.sendBottomGift(), provider.sendBottomGift();
  phone.advance(0.5);
  EXPECT_EQ(phone.texts(), std::vector<std::string>{"网络异常，重新赠送前请先查看余额"}) << "both may have been paid";
  phone.advance(3);

  // The server's own words must not appear, since the offer to recharge takes their place.
  fail(R"({"ec":508,"em":"余额不足"})");
  EXPECT_FALSE(phone.shows("余额不足"));
  phone.tap("确认");
  ASSERT_EQ(phone.opened.size(), 1u);
  EXPECT_EQ(readGoto(phone.opened[0])->action, "goto_buy_kanu_gold_model");
}

TEST_F(Provider, handsSpecialGiftsToStoreAndMode) {
  struct Mode final : RunningMode {
    void setupSpecailGiftData(const Value& gifts) override { given = gifts; }
    Value given;
  } mode;
  room.running.mode = &mode;
  phone.http.on("v2/wolf/room/getGiftInfo", parseJson(R"({"ec":0,"data":{"gift_config":{"a":1}}})"));
  provider.networkGiftInfo();
  phone.turn();
  // The second request fails and must leave the gifts of the first in the store and in the mode.
  phone.http.fail("v2/wolf/room/getGiftInfo");
  provider.networkGiftInfo();
  phone.turn();
  EXPECT_EQ(toJson(store.gifts.specailGiftData), R"({"a":1})");
  EXPECT_EQ(mode.given, store.gifts.specailGiftData);
  // The mode lives on this function's stack and the room outlives it, so the pointer must be
  // cleared before the end.
  room.running.mode = nullptr;
}

}  // namespace
}  // namespace kx::room
