/*
 * Drives GiftSender through a simulated phone: the tests send gifts, move the clock or answer
 * requests by hand, then look at the requests, the balance, the toasts and the callbacks. Held
 * answers show what happens between tap and answer, also when the room is gone by then. The own
 * user has the id 7 and the room the id 100, which the expected fields and showings rely on.
 */
#include "game_room/core/api/GiftSender.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/StoreFixture.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr std::string_view Send = "v1/vgift/service/sendGift", Close = "v1/vgift/service/getLastRepeat";

class Gifts : public StoreFixture {
 protected:
  void send(int gift, int receiver = 100, bool isCombo = true) {
    room.gifts().send({.appId = 2000, .receiver = receiver, .giftId = gift, .isCombo = isCombo}, room.life(), nullptr);
    // Brings the answer: a run starts with that, not with the tap.
    phone.turn();
  }
  // Which runs the gift service knows to have ended, by their gifts.
  std::string closed() const {
    std::string gifts;
    for (const auto& request : phone.http.requests) {
      if (request.path == Close) gifts += request.params["gift_id"].text() + ' ';
    }
    return gifts;
  }
};

TEST_F(Gifts, ofOneRunEndItTogether) {
  send(7);
  phone.advance(1);
  send(7);
  phone.advance(1.5);
  send(7);
  // Gifts at 0, 1 and 2.5 seconds move the end to 5.5: at 5.4 nothing is closed, at 5.6 the run
  // is.
  phone.advance(2.9);
  EXPECT_EQ(closed(), "") << "each gift starts the wait anew";
  phone.advance(0.2);
  EXPECT_EQ(closed(), "7 ");

  send(8);
  EXPECT_EQ(closed(), "7 7 ") << "another gift ends the run before it, even one that has ended";
  phone.advance(1);
  send(8, 101);
  EXPECT_EQ(closed(), "7 7 8 ") << "and so does another receiver";
  phone.advance(5);
  EXPECT_EQ(closed(), "7 7 8 8 ");
}

TEST_F(Gifts, outsideOfRunsEndNone) {
  // Neither gift starts the timer: the first is no combo, the second is refused with code 12, and
  // goOn() is reached by a combo with a good answer.
  send(7, 100, false);
  phone.http.on(Send, Value::map({{"ec", 12}}));
  send(7);
  phone.advance(5);
  EXPECT_EQ(closed(), "");
}

TEST_F(Gifts, sayWhoIsInTheRoom) {
  room.gifts().send(
      {.appId = 2000, .receiver = 5, .giftId = 7, .isPackage = 0, .params = Value::map({{"host_id", "9"}, {"bid", 1}})},
      room.life(), nullptr);
  const Value params = phone.http.last(Send).params;
  EXPECT_EQ(params["is_package"], "0");
  EXPECT_EQ(params["scene_id"], "100");
  const Value facts = parseJson(params["biz_params"].text());
  EXPECT_EQ(facts.size(), 10);
  EXPECT_EQ(facts["host_id"], "9") << "what the caller says wins";
  EXPECT_EQ(facts["send_role_play"], 5) << "he only listens";

  // The room now counts as small: scene_id becomes the parent's 99, small_cid keeps the room's own
  // 100, and the facts about the couple take the place of the ordinary ones.
  store.setParentRoomId("99");
  store.setRoomInfo(parseJson(R"({"player_info": [{"kanuid": 3}, {"kanuid": 4}]})"));
  room.gifts().send({.appId = 2000, .receiver = 5, .giftId = 7}, room.life(), nullptr);
  EXPECT_EQ(phone.http.last(Send).params["scene_id"], "99");
  EXPECT_EQ(phone.http.last(Send).params["biz_params"],
            R"({"dating_guest":"3","dating_object":"4","small_cid":"100"})");
}

TEST_F(Gifts, changeTheBalance) {
  phone.http.on(Send, parseJson(R"({"ec":0,"data":{"balance":"41"}})"));
  send(7);
  EXPECT_EQ(phone.host.user.balance, 41);
}

TEST_F(Gifts, leaveTheLatestBalance) {
  phone.http.hold(Send);
  send(7);
  send(8);
  const auto answer = [this](int balance) {
    phone.http.answer(Send, Value::map({{"ec", 0}, {"data", Value::map({{"balance", balance}})}}));
    phone.turn();
    return phone.host.user.balance;
  };
  EXPECT_EQ(answer(990), 990);
  EXPECT_EQ(answer(980), 980);

  // The first gift is answered after 2 seconds with 970, the second after 1 with 960. The late 970
  // belongs to the older request and must not replace 960.
  phone.http.delay = 2;
  phone.http.on(Send, Value::map({{"ec", 0}, {"data", Value::map({{"balance", 970}})}}));
  send(7);
  phone.http.delay = 1;
  phone.http.on(Send, Value::map({{"ec", 0}, {"data", Value::map({{"balance", 960}})}}));
  send(8);
  phone.advance(3);
  EXPECT_EQ(phone.host.user.balance, 960) << "the answer to the first gift came last";
}

TEST_F(Gifts, changeTheBalanceAlsoWhenTheRoomIsLeft) {
  phone.http.hold(Send);
  auto left = std::make_unique<RoomContext>(phone.openEmpty(), settings);
  for (const int gift : {7, 8}) left->gifts().send({.appId = 2000, .receiver = 100, .giftId = gift}, left->life(), {});
  phone.turn();
  // The room and its GiftSender are destroyed before the answers come; what sets the balance hangs
  // on the host's life instead.
  left.reset();
  for (const int balance : {990, 980}) {
    phone.http.answer(Send, Value::map({{"ec", 0}, {"data", Value::map({{"balance", balance}})}}));
    phone.turn();
    EXPECT_EQ(phone.host.user.balance, balance);
  }
}

TEST_F(Gifts, outsideOfRunsAreSentOnceUnlessEachIsMeant) {
  // No answer comes during the taps, so three equal ones count as one gift; with isEachMeant three
  // requests go out.
  phone.http.hold(Send);
  for (const bool isEachMeant : {false, true}) {
    const int before = phone.http.count(Send);
    for (int tap = 0; tap < 3; ++tap) {
      room.gifts().send({.appId = 2000, .receiver = 5, .giftId = 7, .isCombo = false, .isEachMeant = isEachMeant},
                        room.life(), nullptr);
    }
    EXPECT_EQ(phone.http.count(Send) - before, isEachMeant ? 3 : 1);
  }
}

TEST_F(Gifts, beyondOnesMeansAreLeftToTheCaller) {
  // An empty text stands for a refusal for lack of coins: send() shows no toast then, and the
  // caller learns of it from lacksCoins(). Code 12 without a message falls back to the general
  // words, as the gift brings no `refused`.
  for (const auto& [reply, shown] : {std::pair{R"({"ec":508,"em":"余额不足"})", ""},
                                     {R"({"ec":416,"em":"余额不足"})", ""},
                                     {R"({"ec":12})", "网络异常，请稍后重试"},
                                     {R"({"ec":12,"em":"礼物已下架"})", "礼物已下架"}}) {
    phone.http.on(Send, parseJson(reply));
    bool lacksCoins = false;
    room.gifts().send(
        {.appId = 2000, .receiver = 5, .giftId = 7}, room.life(),
        [&](const ApiReply& answer) { lacksCoins = answer.lacksCoins(); }, true);
    phone.advance(0.5);
    EXPECT_EQ(lacksCoins, !*shown);
    const auto texts = phone.texts();
    EXPECT_EQ(texts.empty() ? "" : texts[0], shown);
    // Lets the toast go, so that texts[0] belongs to the next case.
    phone.advance(3);
  }
}

// The room shows each gift: that is the only word of one whose answer was lost.
TEST_F(Gifts, areSoldOnceTheRoomHasShownThem) {
  int sold = 0;
  const auto show = [this](const char* sender, const char* receiver) {
    room.events().post(ShowGiftEffect{Value::map({{"sender", Value::map({{"kanuid", sender}})},
                                                  {"receiver", Value::map({{"kanuid", receiver}})},
                                                  {"gift_info", Value::map({{"productid", 8}})}})});
  };
  const auto wait = [&] { room.gifts().whenShown("8", "100", [&sold] { ++sold; }); };
  send(8);
  show("7", "100");
  wait();
  EXPECT_EQ(sold, 1) << "before its answer was lost";
  send(8);
  wait();
  show("9", "100");
  show("7", "101");
  EXPECT_EQ(sold, 1) << "those are others";
  show("7", "100");
  show("7", "100");
  EXPECT_EQ(sold, 2) << "once";
  send(8);
  wait();
  // This send takes the waiting callback out and its good answer drops it, so the showing finds
  // nobody waiting.
  send(8);
  show("7", "100");
  EXPECT_EQ(sold, 2) << "who has paid again hears it from that answer";
  send(8);
  wait();
  // Refused with 416, the second payment puts the callback of the first one back, and the showing
  // raises sold from 2 to 3.
  phone.http.on(Send, Value::map({{"ec", 416}}));
  send(8);
  show("7", "100");
  EXPECT_EQ(sold, 3) << "unless that was refused";
}

TEST_F(Gifts, areToldToBeRefusedAboveThePageToWhichOneHasGoneOn) {
  phone.http.hold(Send);
  room.gifts().send({.appId = 2000, .receiver = 5, .giftId = 7}, room.life(), nullptr, true);
  // With another page on top the refusal is still told, and phone.toasts is where it is found.
  phone.openEmpty();
  phone.http.answer(Send, parseJson(R"({"ec":12,"em":"礼物已下架"})"));
  phone.turn();
  EXPECT_EQ(phone.toasts, std::vector<std::string>{"礼物已下架"});
}

}  // namespace
}  // namespace kx::room
