/*
 * Plays gift purchases against a recorded room with a scripted server and a clock moved by hand.
 * The fixture sets up the room, `answer` fixes the reply, and `buy` or a direct call sends the
 * gift; the tests then read the shown texts, the number of requests, the collected results and the
 * room's log. Time matters: questions and replies are looked at after the clock or the phone has
 * moved on.
 */
#include "game_room/core/api/PaidActions.h"

#include "foundation/api/ServiceClient.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/messages/RecordedRoom.h"
#include "platform/services/Goto.h"

namespace kx::room {
namespace {

constexpr std::string_view Send = "v1/vgift/service/sendGift";

class Paid : public RecordedRoom {
 protected:
  // The closing take() empties the log of what the set-up has recorded, as the web page test
  // compares the whole log.
  Paid() {
    store.setRoomInfo(parseJson(R"({"model_type": 3, "owner": 9, "user_info": {"kanuid": "7"}})"));
    phone.host.setUnixTime(1'700'000'000);
    take();
  }
  void answer(const char* reply) { phone.http.on(Send, parseJson(reply)); }
  void buy(const char* key = "KX_WolfBaby") {
    sendGiftWithApi(
        room, {.giftId = 8, .appId = 2001, .receiver = "5", .price = 52, .count = 10, .params = Value::map({{"a", 1}})},
        key, room.life(), hears());
    phone.advance(0.5);
  }
  // Adds one word for each reply, so a single string checks the number and the order of the
  // results.
  GiftDone hears() {
    return [this](const ApiReply& reply) { results += reply.ok ? "sent " : reply.lacksCoins() ? "poor " : "refused "; };
  }
  std::string results;
};

// The count of requests tells who was asked: 0 after the refusal, 1 after the consent for today, 2
// after a silent purchase. A day later the question is back and the count stays 2 until the tap
// makes it 3; nine days on, the fourth goes out silently. Another key asks again.
TEST_F(Paid, asksBeforeAGiftUntilItIsToldNotTo) {
  buy();
  EXPECT_TRUE(phone.shows("本次消费你需要支付520缇缇币,确认支付吗?"));
  phone.tap("取消");
  EXPECT_EQ(phone.http.count(Send), 0);
  buy();
  phone.tap("确认，今日不再提示");
  buy();
  EXPECT_EQ(phone.http.count(Send), 2);
  EXPECT_EQ(phone.http.last(Send).params["num"], "10");
  EXPECT_EQ(parseJson(phone.http.last(Send).params["biz_params"].text())["a"], 1);
  phone.advance(86'400);
  buy();
  EXPECT_EQ(phone.http.count(Send), 2) << "a day has gone by";
  phone.tap("确认，以后均不再提示");
  phone.advance(86'400 * 9);
  buy();
  EXPECT_EQ(phone.http.count(Send), 4);
  EXPECT_EQ(results, "sent sent sent sent ");
  buy("another key");
  EXPECT_EQ(phone.http.count(Send), 4);
}

TEST_F(Paid, leadsToARechargeWithoutCoins) {
  answer(R"({"ec":508,"em":"余额不足"})");
  reuestSendApi(room, {.giftId = 8, .receiver = "5"}, room.life(), hears());
  // Whichever offer comes first puts up the card; the other finds it open and adds none.
  offerRecharge(room);  // for another gift that lacks the same coins
  phone.advance(0.5);
  EXPECT_EQ(results, "poor ");
  const auto shown = phone.texts();
  EXPECT_EQ(std::ranges::count(shown, "缇缇币不足，是否充值？"), 1);
  phone.tap("确认");
  ASSERT_EQ(phone.opened.size(), 1u);
  const auto shop = readGoto(phone.opened[0]);
  EXPECT_EQ(shop->action, "goto_buy_kanu_gold_model");
  EXPECT_EQ(shop->params["product_charge"], "0");

  // Covers the room's page, so the offer becomes a toast instead of a question.
  phone.openEmpty();
  offerRecharge(room);
  EXPECT_TRUE(phone.shows("缇缇币不足")) << "above the page where he is by now";
}

// Three gifts are held back. The first refusal asks, and after the No the second stays silent. A
// direct offer may still ask. Then a fourth gift starts: the third one's refusal is silent, and
// the fourth one's asks again.
TEST_F(Paid, takesANoForAllGiftsThatWereUnderWay) {
  constexpr const char* Question = "缇缇币不足，是否充值？";
  phone.http.hold(Send);
  const auto give = [this] { reuestSendApi(room, {.giftId = 8, .receiver = "5"}, room.life()); };
  const auto refuse = [this] {
    phone.http.answer(Send, parseJson(R"({"ec":508,"em":"余额不足"})"));
    phone.advance(0.5);
  };
  for (int taps = 0; taps < 3; ++taps) give();
  refuse();
  phone.tap("取消");
  refuse();
  EXPECT_FALSE(phone.shows(Question));
  offerRecharge(room);  // something else that he wants now
  phone.advance(0.5);
  phone.tap("取消");
  give();
  refuse();
  EXPECT_FALSE(phone.shows(Question));
  refuse();
  EXPECT_TRUE(phone.shows(Question)) << "a new gift";
}

TEST_F(Paid, namesThePairOfASmallRoom) {
  store.setRoomInfo(
      parseJson(R"({"model_type": 13, "parent_roomid": "99", "player_info": [{"kanuid": 3}, {"kanuid": 4}]})"));
  reuestSendApi(room, {.giftId = 8, .receiver = "3", .params = Value::map({{"a", 1}})}, room.life(), hears());
  phone.turn();
  // The receiver 3 is the guest and the other player, 4, the object; the caller's "a" is gone.
  EXPECT_EQ(phone.http.last(Send).params["biz_params"],
            R"({"dating_guest":"3","dating_object":"4","small_cid":"100"})");
  EXPECT_EQ(results, "sent ");
  EXPECT_EQ(sweetGiftList(room), 2024);
  store.setGameMode(GameType::Spy);
  EXPECT_EQ(sweetGiftList(room), 0);
}

// Each case gives the page's request, the server's reply and the start of the expected event. The
// last two requests are refused before sending, so five cases make three requests.
TEST_F(Paid, tellsWebPagesWhatCameOfTheirGifts) {
  struct Case {
    const char *request, *reply, *heard;
  };
  const Case cases[] = {
      {R"({"gift_id":8,"to_kanuid":5,"count":1})", R"({"ec":0,"data":{}})",
       R"(web bm:davo_rure_send_gift_success {"code":"1","msg":"",)"},
      {R"({"gift_id":8,"to_kanuid":5,"count":1,"formType":"vela"})", R"({"ec":508})",
       R"(scripts bm:davo_rure_send_gift_fail {"code":"2","msg":"",)"},
      {R"({"gift_id":8,"to_kanuid":5,"count":1})", R"({"ec":12,"em":"礼物已下架"})",
       R"(web bm:davo_rure_send_gift_fail {"code":"3","msg":"礼物已下架",)"},
      {R"({"gift_id":8,"to_kanuid":5,"count":-4})", R"({"ec":0})",
       R"(web bm:davo_rure_send_gift_fail {"code":"3","msg":"参数异常",)"},
      {R"({"count":1})", R"({"ec":0})", R"(web bm:davo_rure_send_gift_fail {"code":"3","msg":"参数异常",)"},
  };
  for (const Case& c : cases) {
    answer(c.reply);
    dealRoomWebSendGiftToVela(room, parseJson(c.request));
    phone.turn();
    // The request must come back unchanged as giftInfo, and nothing else may stand in the log.
    EXPECT_EQ(take(), RoomLog{std::string(c.heard) + R"("giftInfo":)" + c.request + "}"});
  }
  EXPECT_EQ(phone.http.count(Send), 3);
  // One reply was 508, yet a web page's gift brings up neither the question nor the toast.
  EXPECT_FALSE(phone.shows("缇缇币不足"));
}

}  // namespace
}  // namespace kx::room
