/*
 * Checks that somebody with too few coins can buy what he wanted after the shop has filled his
 * purse. Each entry of Ways describes one place to spend: how to get there, which button pays,
 * where the request goes and what it costs. The one test runs for each of them, through a Spender
 * that holds the phone and the service.
 */
#include "app/home/addCoinShop.h"

#include <gmock/gmock.h>

#include "app/Spender.h"

namespace kx {
namespace {

constexpr const char *Room = "KXWolfMain.vela", *InARoom = R"({"roomid": "1001"})";
constexpr std::string_view Gift = "v1/vgift/service/sendGift", Question = "缇缇币不足，是否充值？";
constexpr int Left = 4, Sold = 8888;

// The service and the phone each keep a balance, and both must say 4, or the page and the service
// would disagree about what he can pay.
void spendNearlyAll(Spender& person) {
  Record(person.service->settings().person).set("balance", Left);
  person.phone.host.user.balance = Left;
}

void beOfferedTheBag(Spender& person) {
  person.ask("v2/wolf/mall/draw");
  spendNearlyAll(person);
  person.open("DavoRureHall.vela", "{}");
}

// Each price must be above Left, or the question about recharging would not come up. Where told is
// given, it is the new balance that the page itself must show: 4 + 8888 = 8892.
const WayToSpend Ways[] = {
    {.name = "gift_panel",
     .script = Room,
     .params = InARoom,
     .begin = spendNearlyAll,
     .road = {"@gift"},
     .button = "赠送",
     .paysAt = "v1/vgift/shelf/send",
     .price = 5,
     .told = "8892"},
    {.name = "quick_gift",
     .script = Room,
     .params = InARoom,
     .begin = spendNearlyAll,
     .button = "@rose",
     .paysAt = Gift,
     .price = 10},
    {.name = "words_that_fly_by",
     .script = Room,
     .params = InARoom,
     .begin = spendNearlyAll,
     .road = {"说点什么", "@barrage_gray", "+你好"},
     .button = "发送",
     .paysAt = Gift,
     .price = 9},
    {.name = "front_of_the_queue",
     .script = Room,
     .params = InARoom,
     .begin = spendNearlyAll,
     .road = {"连麦"},
     .button = "10缇缇币",
     .paysAt = Gift,
     .price = 10},
    {.name = "bag_for_new_players",
     .script = "DavoRureHall.vela",
     .params = "{}",
     .begin = beOfferedTheBag,
     .road = {"@hall_gift_bag"},
     .button = "立即购买",
     .yes = "确定",
     .paysAt = "v2/wolf/novice/buy",
     .price = 12},
};

class CoinShop : public testing::TestWithParam<WayToSpend> {};

// Wherever he is asked, he buys what he wanted a moment later.
TEST_P(CoinShop, fillsTheEmptyPurse) {
  const WayToSpend& way = GetParam();
  Spender person(way, 0);
  TestHost& phone = person.phone;
  std::vector<std::string> notes;
  addCoinShop(phone.host, "http://gifts/", [&notes](const std::string& note) { notes.push_back(note); });
  person.tap();
  phone.advance(1);
  ASSERT_TRUE(phone.shows(Question));
  // The button that agrees is not labelled alike everywhere, so the test takes whichever is shown.
  phone.tap(phone.shows("确认") ? "确认" : "确定");
  phone.advance(1);
  // Exactly one note also means that the coins were sold only once.
  EXPECT_THAT(notes, testing::ElementsAre("已充值，现有8892缇缇币"));
  EXPECT_TRUE(phone.shows(way.told));
  ASSERT_TRUE(person.walk());
  person.buy();
  person.waitForTheEnd();
  EXPECT_FALSE(phone.shows(Question));
  // One sale and one payment: for the gift panel 4 + 8888 - 5 = 8887.
  EXPECT_EQ(person.service->settings().person["balance"].num(), Left + Sold - way.price);
}

// The entries' names become the tests' names, so they must differ and hold only letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(, CoinShop, testing::ValuesIn(Ways), [](const auto& test) { return test.param.name; });

}  // namespace
}  // namespace kx
