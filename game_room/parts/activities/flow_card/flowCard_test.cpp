/*
 * Plays the flow card list on a simulated phone and server: opens it with a given answer, taps or
 * pushes messages, then checks texts and requests. Answers have to be set before the step that
 * asks for them, which is why open() sets the list before it posts the event. Held answers and
 * pushes show how the list follows changes that come from elsewhere.
 */
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/activities/ActivityFixture.h"
#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardPresenter.h"
#include "game_room/parts/activities/flow_card/flowCardCells.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

constexpr const char *List = "v2/wolf/card/list", *Use = "v2/wolf/card/use";

class FlowCards : public ActivityFixture {
 protected:
  FlowCards() { store.setRoomInfo(parseJson(R"({"show_roomid": "1001", "model_type": 15})")); }
  void open(std::string_view cards) {
    answer(List, R"({"list": )" + std::string(cards) + "}");
    room.events().post(ShowFlowCardList{});
    phone.advance(0.5);
  }
  KXWolfRoomFlowCardPresenter cards{room};
};

TEST_F(FlowCards, sayHowLongTheyLast) {
  for (const auto& [minutes, text] : {std::pair<Value, const char*>{59, "59分钟"},
                                      {90, "1小时"},
                                      {1440, "1天"},
                                      {2879, "1天"},
                                      {{}, "0小时"},
                                      {"x", "0小时"}}) {
    EXPECT_EQ(durationText(minutes), text);
  }
}

TEST_F(FlowCards, areUsedAfterAQuestion) {
  // The expiry is in milliseconds: 1700000000000 is 22:13 UTC on 14 November, which is 06:13 on
  // the 15th at UTC+8.
  open(
      R"([{"id": 1, "name": "few", "pre_text": "+80", "interval": 30, "num": 2, "expire": 1700000000000}, {"id": 2, "name": "none"}])");
  EXPECT_TRUE(phone.shows("流量·+80") && phone.shows("11月15日 06:13 失效"));
  // The second card has no num, so its button bears no count and the tap ends in a message instead
  // of the question.
  phone.tap(*phone.find("使用"));
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("流量卡剩余数量不足"));
  phone.advance(3);
  tap("使用(2)");
  EXPECT_TRUE(phone.shows("将开始给1001房间引流，是否继续？"));
  // Code 409 gets a text of the client's own, whatever the server says. Other codes, such as 7
  // below, show the server's message.
  refuse(Use, 409, "whatever");
  tap("确定");
  EXPECT_EQ(sent(Use, "card_id"), "1");
  EXPECT_TRUE(phone.shows("房间已设置密码，不能使用流量卡"));
  tap("确定");
  refuse(Use, 7, "系统繁忙");
  tap("使用(2)");
  tap("确定");
  EXPECT_TRUE(phone.shows("系统繁忙"));
  // One request from open() and one after each of the two refused uses.
  EXPECT_EQ(phone.http.count(List), 3) << "it looks again in any case";
  store.setGameMode(GameType::Kill6);
  tap("使用(2)");
  EXPECT_TRUE(phone.shows("狼人杀模版不能使用流量卡"));
  EXPECT_EQ(phone.http.count(Use), 2);
}

TEST_F(FlowCards, runningOneIsWatched) {
  open(R"([{"id": 1, "num": 1, "roomid": "1001", "count_down": 3661, "enter_num": 5}, {"id": 2, "num": 1}])");
  // 3661 seconds are 1 hour, 1 minute and 1 second. One tick may already have passed while open()
  // waited.
  EXPECT_TRUE(phone.shows("01:01:01") || phone.shows("01:01:00"));
  push(MessageID::KX_WOLF_ROOM_FLOW_COUNT_CHANGED_EVENTID, R"({"roomId": 9, "cardId": 1, "enterNum": 70})");
  phone.advance(1);
  EXPECT_FALSE(phone.shows("70"));
  // Here the room is a number and the card a string, the reverse of the list, so the match mustn't
  // depend on the type.
  push(MessageID::KX_WOLF_ROOM_FLOW_COUNT_CHANGED_EVENTID, R"({"roomId": 1001, "cardId": "1", "enterNum": 80})");
  phone.advance(1);
  EXPECT_TRUE(phone.shows("80"));
  tap("使用(1)");
  EXPECT_EQ(phone.http.count(Use), 1) << "without a question";
  EXPECT_TRUE(phone.shows("使用成功"));
}

TEST_F(FlowCards, areSeenAtWorkBySomebodyWhoWasAwayMeanwhile) {
  constexpr const char *Idle = R"([{"id": 1, "num": 1}])", *Running = R"([{"id": 1, "num": 1, "roomid": "1001"}])";
  open(Idle);
  phone.http.hold(Use);
  tap("使用(1)");
  tap("确定");
  phone.back();
  phone.advance(0.5);
  open(Idle);
  // Changed only after the list was opened again, so the running card can only come from a reload
  // that the answer to the use sets off.
  answer(List, R"({"list": )" + std::string(Running) + "}");
  phone.http.answer(Use, parseJson(R"({"ec": 0})"));
  phone.advance(0.5);
  EXPECT_TRUE(phone.shows("使用成功") && phone.shows("实时流量监控"));
}

TEST_F(FlowCards, storeKnowsWhetherOneWorks) {
  push(MessageID::KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID, R"({"state": 1, "name": "big"})");
  EXPECT_EQ(store.switches.getFlowCardName(), "big");
  open(R"([{"id": 1, "num": 1, "roomid": "9"}, {"id": 2, "num": 1}])");
  tap("使用(1)");
  EXPECT_TRUE(phone.shows("当前房间正在使用流量卡，不能重复使用"));
  // Set before the push, because the end of a running card makes the open list load again.
  answer(List, R"({"list": []})");
  push(MessageID::KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID, R"({"state": 0})");
  phone.advance(0.1);
  EXPECT_FALSE(store.switches.getFlowCardUsing());
  EXPECT_TRUE(phone.shows("暂无数据"));
  EXPECT_THAT(buttons(), ElementsAre("flow_en"));
}

}  // namespace
}  // namespace kx::room
