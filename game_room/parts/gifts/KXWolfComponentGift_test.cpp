/*
 * Opens and closes the gift panel through room events and checks what the simulated phone was
 * asked to make, show and send. The first group covers who receives, which list is used, what the
 * panel learns of the room and how quick or repeated openings are handled. The second group builds
 * on the same helpers for the privilege gifts offered over an open panel, with simulated server
 * answers. The clock is moved by hand throughout, since opening, closing and the daily limit
 * depend on time.
 */
#include "game_room/parts/gifts/KXWolfComponentGift.h"

#include <gmock/gmock.h>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/parts/gifts/GiftFixture.h"
#include "platform/services/HostGiftPanel.h"

namespace kx::room {
namespace {

using testing::ElementsAre;

// The helpers read the phone's record of calls. opened counts over the whole test, so a single
// step is judged by the difference before and after it.
class GiftPanels : public GiftFixture {
 protected:
  std::string receiver() const { return phone.lastCall("gifts.show")["id"].text(); }
  int opened() const { return phone.count("gifts.show"); }
  void openFor(const char* user, int listId = 2033) {
    room.events().post(ShowGiftPanel{.receiver = {.kanuid = user}, .roomId = "100", .giftListId = listId});
  }
  // The second that passes lets the dismissal finish, so the next opening starts from a closed
  // panel.
  void close() {
    room.events().post(DismissGiftPanel{});
    phone.advance(1);
  }

  KXWolfComponentGift gifts{room, layer(LAYER::GIFT_KEYBOARD)};
};

TEST_F(GiftPanels, findSomebodyWhenNobodyIsNamed) {
  // Closes first, or the new opening could be taken for a second tap on a panel that is still up.
  // Without an argument the receiver is empty, which makes the component look for one.
  const auto open = [this](const char* user = "") {
    close();
    room.events().post(ShowGiftPanel2Default{{.receiver = {.kanuid = user}, .roomId = "100", .showsMore = true}});
    phone.advance(0.5);
  };
  open();
  EXPECT_EQ(receiver(), "9") << "the owner, while there is no host";
  EXPECT_EQ(phone.lastCall("gifts.make")["listId"], 2033) << "the list of the running game";
  store.setHostInfo(parseJson(R"({"kanuid": "7", "name": "S"})"));
  open();
  EXPECT_EQ(receiver(), "7");

  // The host, 7, is the user himself. With the value 2 he is passed over, and the gift goes to 3,
  // who sits on a seat.
  room.bridge().setBusinessDataToNative("kxwolf_can_send_self", "2");
  open();
  EXPECT_EQ(receiver(), "3") << "somebody else, where nobody gives to himself";
  // With the seats empty there is nobody else to choose, so a notice appears in place of the
  // panel.
  mode.seats.clear();
  open();
  EXPECT_TRUE(phone.shows("本模式下不支持自己给自己送礼"));
  // With neither owner nor host the search finds nobody at all, which has a notice of its own.
  store.setRoomInfo(parseJson(R"({"owner": "", "owner_info": {}, "host_info": {}})"));
  open();
  EXPECT_TRUE(phone.shows("操作异常"));
  // Five openings were tried; the last two ended in a notice.
  EXPECT_EQ(opened(), 3);
}

TEST_F(GiftPanels, openForATappedUserOrShowHisCard) {
  std::vector<std::string> cards;
  room.events().on<ShowProfilePanel>(room.life(), [&](const ShowProfilePanel& card) { cards.push_back(card.kanuid); });
  // Tells whether the tap opened a panel, by comparing the count of shows before and after.
  const auto tap = [this](ShowGiftAndProfilePanel tapped) {
    const int before = opened();
    close();
    room.events().post(tapped);
    phone.turn();
    return opened() > before;
  };
  EXPECT_TRUE(tap({.user = {.kanuid = "3"}, .giftListId = 2045, .onDimGround = true}));
  EXPECT_EQ(phone.lastCall("gifts.make")["listId"], 2045);
  EXPECT_FALSE(phone.lastCall("gifts.show")["mic"].flag()) << "gifts of that list go to one person";
  EXPECT_FALSE(tap({.user = {.kanuid = "7"}}));
  EXPECT_TRUE(tap({.user = {.kanuid = "7"}, .ignoresOwnGifts = true}));
  EXPECT_TRUE(phone.lastCall("gifts.show")["mic"].flag());
  EXPECT_FALSE(tap({.user = {.kanuid = "4"}, .showsGifts = false}));
  EXPECT_FALSE(tap({.user = {.kanuid = "7"}, .showsCard = false}));
  // The first tap on 7 gives his card because he is the user himself, and the tap on 4 because
  // showsGifts is false. The last tap on 7 forbids the card too, so it shows nothing.
  EXPECT_THAT(cards, ElementsAre("7", "4"));
  store.setGameMode(GameType::Spy);
  // This tap names no list, which leaves the choice to the game mode.
  EXPECT_TRUE(tap({.user = {.kanuid = "3"}}));
  EXPECT_EQ(phone.lastCall("gifts.make")["listId"], 2058) << "the game's own list";
}

TEST_F(GiftPanels, tellWhatTheRoomIsLike) {
  store.setRoomTraceId("trace");
  room.events().post(ShowGiftAndProfilePanel{.user = {.kanuid = "9"}});
  HostGiftPanel& panel = phone.giftPanel();
  // Read before the first sendParams, when biz_params holds the trace id alone. After a send the
  // combo repeats the parameters of that send, as the last check shows.
  const Value before = panel.comboParams();
  EXPECT_EQ(toJson(before), R"({"roomId":"100","source":"","biz_params":"{\"roomTraceId\":\"trace\"}"})");
  // biz_params is JSON inside a string, so it is parsed once more. The result is compared as text,
  // so the order of the keys counts too.
  const Value sent = parseJson(panel.sendParams()["biz_params"].text());
  EXPECT_EQ(toJson(sent),
            R"({"online_num":12,"on_mic_kanuids":"3,4,5","host_id":"","send_role_manage":-1,"receive_role_manage":1,)"
            R"("send_role_play":5,"receive_role_play":5,"class1":15,"roomTraceId":"trace"})");
  EXPECT_EQ(panel.comboParams()["biz_params"], panel.sendParams()["biz_params"]) << "the run ends as it was sent";
}

TEST_F(GiftPanels, openOnceForTwoTaps) {
  openFor("3");
  phone.advance(0.5);
  // Neither this tap, half a second later, nor the one after two more seconds gets through while
  // the panel for 3 is up. Only after close does 4 become the receiver.
  openFor("4");
  phone.advance(2);
  openFor("4");
  EXPECT_EQ(opened(), 1) << "it is still open";
  close();
  openFor("4");
  phone.advance(0.2);
  EXPECT_EQ(receiver(), "4");

  phone.host.system.os = Os::iOS;
  // On iOS an opening goes through although the panel for 4 is still up. The panel is reused for
  // 5, and only another list, 2001, makes a third one.
  openFor("5");
  EXPECT_EQ(receiver(), "5");
  EXPECT_EQ(phone.count("gifts.make"), 2) << "the same list keeps its panel there";
  openFor("5", 2001);
  EXPECT_EQ(phone.count("gifts.make"), 3);
  room.events().post(DismissGiftPanel{});
  openFor("3", 2001);
  phone.advance(1);
  EXPECT_TRUE(phone.giftPanel().shown()) << "a panel that is opened again at once does not go with the last one";
}

TEST_F(GiftPanels, dropWhoHasLeftHisSeat) {
  openFor("3");
  EXPECT_EQ(phone.giftPanel().receivers().size(), 3);
  // One leaves and one arrives: from 3, 4 and 5 the panel keeps 3 and 5, as the update only takes
  // people away.
  mode.seats.erase("4");
  mode.seats["6"] = {};
  room.events().post(UpdateCurrentOnMicUsers{});
  std::string ids;
  for (const Value& user : phone.lastCall("gifts.updateSeats").items()) ids += user["kanuid"].text();
  EXPECT_EQ(ids, "35") << "who has come since then does not join";
}

// ---- Gifts of the first on a board

class Privileges : public GiftPanels {
 protected:
  // Sets up one gift for each of the two boards. The answer derives the product from the base id,
  // so base id 1 becomes p1, the gift_id that a later test expects in the send.
  Privileges() {
    store.setRoomInfo(parseJson(R"({"rank_gift": {"rich": {"base_id": "1", "name": "Castle", "price": 1314},
                                                  "charm": {"base_id": "2", "name": "Rose", "price": 52}}})"));
    phone.http.on("v2/wolf/gift/queryGiftId", [](const SimulatedHttp::Request& request) {
      return parseJson(R"({"ec": 0, "data": {"product_id": "p)" + request.params["base_id"].text() + R"("}})");
    });
    // A fixed time keeps the daily limit independent of the day on which the test runs.
    phone.host.setUnixTime(1'700'000'000);
  }
  void open() {
    close();
    openFor("3");
    phone.advance(0.1);
  }
  static constexpr std::string_view Send = "v1/vgift/service/sendGift";
};

TEST_F(Privileges, areOfferedOnceADay) {
  open();
  EXPECT_TRUE(phone.shows("你已解锁富豪榜第一的特权礼物"));
  // Closing the first offer brings up the second, so the two are never expected together.
  phone.tapPicture("close_gray");
  phone.advance(0.1);
  EXPECT_TRUE(phone.shows("你已解锁魅力榜第一的特权礼物"));
  phone.tap({10, 100});
  EXPECT_FALSE(phone.shows("特权礼物"));
  open();
  EXPECT_FALSE(phone.shows("特权礼物"));
  // 86,400 seconds are one full day, so the date has changed and the offers come back.
  phone.advance(86'400);
  open();
  EXPECT_TRUE(phone.shows("Castle"));
  close();
  EXPECT_FALSE(phone.shows("Castle")) << "it goes with the panel";
}

TEST_F(Privileges, areSentWhenTheUserAgrees) {
  open();
  phone.tap("送一个看看");
  phone.advance(0.4);
  EXPECT_TRUE(phone.shows("本次消费你需要支付1314缇缇币,确认支付吗?"));
  // The first send is refused for want of coins. The offer must survive that, so that the same
  // button can try again.
  phone.http.on(Send, parseJson(R"({"ec": 508})"));
  phone.tap("确认，以后均不再提示");
  phone.advance(0.4);
  EXPECT_EQ(phone.http.last(Send).params["gift_id"], "p1");
  EXPECT_TRUE(phone.shows("缇缇币不足，是否充值？"));
  phone.tap("取消");
  EXPECT_TRUE(phone.shows("Castle")) << "to be tried again";
  phone.http.on(Send, parseJson(R"({"ec": 0, "data": {"balance": 5}})"));
  phone.tap("送一个看看");
  phone.advance(0.1);
  // The consent given before the refused send still holds: the second tap goes straight to the
  // server without the question about the price.
  EXPECT_EQ(phone.http.count(Send), 2) << "it asks no more";
  EXPECT_FALSE(phone.shows("Castle"));
  EXPECT_EQ(phone.lastCall("gifts.setBalance")["coins"], 5);
}

TEST_F(Privileges, whoseAnswerIsLostLeaveTheRightBalance) {
  // With this date stored, a tap on the offer sends at once and skips the question about the
  // price.
  phone.host.preferences.set("kx_wolf_privilege_gift_tip_time", "9999-99-99");
  phone.host.user.balance = 1320;
  phone.http.fail(Send);
  // Holding this answer back makes the balance in between visible to the test.
  phone.http.hold("v2/wolf/user/getBalance");
  open();
  phone.tap("送一个看看");
  phone.advance(0.5);
  // 1320 less the price of 1314 leaves 6. This estimate stands until the server's own figure, 5,
  // replaces it.
  EXPECT_EQ(phone.lastCall("gifts.setBalance")["coins"], 6) << "it may have been paid";
  phone.http.answer("v2/wolf/user/getBalance", parseJson(R"({"ec": 0, "data": {"balance": 5}})"));
  phone.turn();
  EXPECT_EQ(phone.lastCall("gifts.setBalance")["coins"], 5);
}

// The answer closes the offer that it belongs to.
TEST_F(Privileges, stayWhenTheGiftBeforeArrivesLate) {
  phone.host.preferences.set("kx_wolf_privilege_gift_tip_time", "9999-99-99");
  phone.http.on(Send, parseJson(R"({"ec": 0, "data": {"balance": 5}})"));
  open();
  // The delay applies to this one send and is set back at once. Its answer arrives after two
  // seconds, when the first offer is closed and Rose is up; it must update the balance and leave
  // Rose open.
  phone.http.delay = 2;
  phone.tap("送一个看看");
  phone.http.delay = 0;
  phone.tapPicture("close_gray");
  phone.advance(1);
  ASSERT_TRUE(phone.shows("Rose"));
  phone.advance(2);
  EXPECT_TRUE(phone.shows("Rose"));
  EXPECT_EQ(phone.lastCall("gifts.setBalance")["coins"], 5);
}

}  // namespace
}  // namespace kx::room
