/*
 * Drives the mall, the newcomer's packages, the tasks and the gift shelf with the requests a phone
 * sends, and checks the answers, the pushes and the looks that follow. The first two tests ask a
 * bare GameService on its own Loop; the others go through a Visitor, which gathers pushes in
 * received and moves the clock with wait. Each test builds its own service. Within a test the
 * order matters, as each step counts on the points spent, gifts given and time passed before it.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "local_service/Visitor.h"
#include "local_service/answers/hall/looks.h"
#include "local_service/room/Room.h"
#include "local_service/room/gifts.h"

namespace kx::service {
namespace {

class MallOfTheService : public testing::Test {
 protected:
  // Returns the whole answer, errcode beside data. The common fields are set to empty texts, over
  // whatever the caller had under those names.
  Value ask(std::string_view what, Record fields = Value::map()) {
    for (const char* common : {"parentTraceId", "roomTraceId", "source", "ext", "osType", "innerVersion", "bv", "bm"})
      fields.set(common, "");
    return service.answer("v2/wolf/mall/" + std::string(what), fields);
  }
  Value exchange(std::string_view goods, int count = 1) {
    return ask("doExchangeV2", Value::map({{"goods_id", goods}, {"num", std::to_string(count)}}));
  }
  // Asks the mall anew each time, so a test sees what the service has kept and not what an
  // exchange claims.
  std::int64_t points() { return ask("indexV3")["data"]["points"].whole(); }

  // Must stand before the service, which is built with it: members are made in this order and
  // destroyed in reverse.
  Loop loop;
  GameService service{loop, {.crowd = false}};
};

// Two of goods 1 cost 600, goods 4 cost 200, and task 1 brings 20: first - 600 - 200 + 20 = first
// - 780.
TEST_F(MallOfTheService, takesPoints) {
  const std::int64_t first = points();
  const Value taken = exchange("1", 2)["data"];
  EXPECT_EQ(taken["msg"].text(), "");
  EXPECT_EQ(taken["my_points"].whole(), first - 600);
  EXPECT_EQ(taken["num"].whole(), 1);
  EXPECT_EQ(points(), first - 600);
  // A request for two is refused as a whole, not cut down to the one that is left, so the points
  // below stay the same.
  EXPECT_NE(exchange("1", 2)["data"]["msg"].text(), "") << "one is left";
  EXPECT_NE(exchange("5")["errcode"].whole(), 0) << "too dear";
  EXPECT_EQ(points(), first - 600);

  exchange("4");
  const Value mall = ask("indexV3")["data"];
  EXPECT_EQ(mall["points"].whole(), first - 800);
  EXPECT_EQ(mall["goods"][3]["status"].whole(), 1) << "it is the person's now";

  for (int time = 0; time < 2; ++time) ask("taskDraw", Value::map({{"task_id", "1"}}));
  EXPECT_EQ(points(), first - 780) << "a task is paid once";
}

// The type that giftExchange answers tells the refusals apart: 1 while there is no stock, 2 when
// the person has not given the gift. With the gift given it is 3, as whoGivesMayTake shows.
TEST_F(MallOfTheService, getsNewStockInTime) {
  const auto bear = [this] { return ask("indexV3")["data"]["goods"][1]; };
  const std::int64_t wait = bear()["count_down"].whole();
  ASSERT_GT(wait, 0);
  EXPECT_EQ(ask("giftExchange", Value::map({{"id", "2"}}))["data"]["type"].whole(), 1) << "sold out";
  // runUntil takes a time on the loop's clock, not a length, which works here as the clock begins
  // at 0. With a wait of 600, say, it goes to 590 and 10 seconds must be left.
  loop.runUntil(double(wait) - 10);
  EXPECT_EQ(bear()["count_down"].whole(), 10);
  loop.runUntil(double(wait) + 1);
  EXPECT_GT(bear()["num"].whole(), 0);
  EXPECT_EQ(bear()["count_down"].whole(), 0);
  EXPECT_EQ(ask("giftExchange", Value::map({{"id", "2"}}))["data"]["type"].whole(), 2) << "who has given nothing";
}

// The news must come by itself, with no request at that moment. Only the first counts, as toldAt
// is set once. If none came within the hour, toldAt would stay 0 and fall short of due.
TEST(MallAndGifts, comeAnewWhenTheClockSaysSo) {
  constexpr int StockChanged = 406;
  Visitor visitor(true);
  Lifetime life;
  double toldAt = 0;
  visitor.service.onHallNews(life, [&](const Value& news) {
    if (news["eventid"].whole() == StockChanged && toldAt == 0) toldAt = visitor.loop.now();
  });
  visitor.ask("v2/wolf/center/login");
  const double due = visitor.loop.now() + visitor.ask("v2/wolf/mall/indexV3")["data"]["goods"][1]["count_down"].num();
  visitor.wait(3600);
  EXPECT_GE(toldAt, due - 1);
}

// Each task is told once, in the room where it ends.
TEST(MallAndGifts, tellsWhoHasDoneATask) {
  constexpr int TaskDone = 563;
  Visitor visitor;
  visitor.visit("1016");
  std::string told;
  // The third gift completes the task. Each push adds the number of its round, so one more in the
  // fourth round would give "34", and none at all an empty text.
  for (int gift = 1; gift <= 4; ++gift) {
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", "1"}, {"num", 1}, {"remote_id", "37"}}));
    for (const auto& [event, about] : visitor.pushes()) {
      if (event == TaskDone) told += std::to_string(gift);
    }
  }
  EXPECT_EQ(told, "3");
}

TEST(MallAndGifts, tellsWhoHasANewCar) {
  enum : int { RedDot = 533, NewCar = 5 };
  Visitor visitor;
  visitor.visit("1001");
  const auto buy = [&visitor](std::string_view goods) {
    // Pushes of the visit or of the purchase before would be counted too without this.
    visitor.received.clear();
    visitor.ask("v2/wolf/mall/doExchangeV2", Value::map({{"goods_id", goods}}));
    return std::ranges::count_if(visitor.received, [](const Value& packet) {
      return packet["eventid"].whole() == RedDot && packet["type"].whole() == NewCar;
    });
  };
  EXPECT_EQ(buy("3"), 1);
  EXPECT_EQ(buy("3"), 0) << "the points are spent";
}

TEST(MallAndGifts, whoGivesMayTake) {
  Visitor visitor;
  visitor.enter();
  const auto mall = [&](std::string_view what, const Value& fields = Value::map()) {
    return visitor.ask("v2/wolf/mall/" + std::string(what), fields)["data"];
  };
  const auto check = [&] { return mall("giftExchange", Value::map({{"id", "1"}}))["type"].whole(); };
  // Joins the count, the finished mark and the drawn mark of task 2: "310" is three given,
  // finished, not yet drawn.
  const auto task = [&] {
    const Value give = mall("taskListV2")["tasks"][1];
    return give["nums"].text() + give["finish_status"].text() + give["draw_status"].text();
  };
  const auto give = [&](std::string_view count) {
    visitor.ask("v1/vgift/shelf/send", Value::map({{"gift_id", "302"}, {"remote_id", "2"}, {"num", count}}));
  };
  // Tries to draw the reward and returns the points afterwards, whether or not anything was paid.
  const auto claim = [&] {
    mall("taskDraw", Value::map({{"task_id", "2"}}));
    return mall("indexV3")["points"].whole();
  };
  const std::int64_t points = claim();
  EXPECT_EQ(check(), 2);
  EXPECT_EQ(task(), "000");
  give("1");
  EXPECT_EQ(check(), 3);
  EXPECT_EQ(task(), "100");
  EXPECT_EQ(claim(), points) << "not yet";
  // One and five make six, but the count stops at the three that the task needs.
  give("5");
  EXPECT_EQ(task(), "310");
  for (int time = 0; time < 2; ++time) EXPECT_EQ(claim(), points + 50);
  EXPECT_EQ(task(), "311");
}

TEST(MallAndLooks, whatOneBuysIsWorn) {
  constexpr int Bubble = 1;
  Visitor visitor;
  visitor.enter();
  // Draws the reward of task 1 before each purchase, though it pays the first time only. Clearing
  // after that leaves just the pushes of the purchase. Returns the error code, 0 when the goods
  // were bought.
  const auto buy = [&visitor](const char* goods) {
    visitor.ask("v2/wolf/mall/taskDraw", Value::map({{"task_id", "1"}}));
    visitor.received.clear();
    return visitor.code("v2/wolf/mall/doExchangeV2", Value::map({{"goods_id", goods}}));
  };
  const auto rose = [&visitor] {
    for (const Value& gift : visitor.ask("v1/vgift/shelf/list")["data"]["gift_list"][0]["list"].items()) {
      if (gift["id"].text() == "1") return gift["name"].text();
    }
    return std::string();
  };
  EXPECT_EQ(rose(), "玫瑰");
  ASSERT_EQ(buy("7"), 0);
  EXPECT_EQ(rose(), "玫瑰·落樱");
  visitor.ask("v1/vgift/shelf/send", Value::map({{"gift_id", "1"}, {"remote_id", "2"}, {"num", 1}}));
  const auto shown = std::ranges::find_if(visitor.received, [](const Value& push) { return push.has("vgift_info"); });
  ASSERT_NE(shown, visitor.received.end());
  EXPECT_EQ((*shown)["vgift_info"]["name"].text(), "玫瑰·落樱");

  ASSERT_EQ(buy("4"), 0);
  ASSERT_FALSE(visitor.received.empty());
  EXPECT_EQ(visitor.received.front()["privilege_type"].num(), Bubble) << "the phone hears of it at once";
  // Coming in again shows that the bubble is kept with the person and not merely pushed once.
  visitor.ask("v2/wolf/room/quit");
  const Value me = visitor.enter()["user_info"];
  EXPECT_EQ(me["privileges"]["bubble"]["chat_pic"].text(), "bubble_sky");
  EXPECT_FALSE(me["privileges"].has("head_frame"));
}

// As its label says. Then it can be bought again.
TEST(ScoreMall, sellsLooksForAWeek) {
  constexpr double Day = 86'400;
  Visitor visitor;
  const auto buy = [&visitor] { return visitor.code("v2/wolf/mall/doExchangeV2", Value::map({{"goods_id", "4"}})); };
  const auto wears = [&visitor] { return visitor.enter()["user_info"]["privileges"].has("bubble"); };
  const auto owns = [&visitor] { return visitor.ask("v2/wolf/mall/indexV3")["data"]["goods"][3]["status"].flag(); };
  // A round lasts eight days: after six the look is still worn and owned, after eight it is
  // neither. The second round shows that the purchase works again.
  for (int twice = 0; twice < 2; ++twice) {
    ASSERT_EQ(buy(), 0);
    EXPECT_NE(buy(), 0) << "a second tap pays nothing";
    visitor.wait(6 * Day);
    EXPECT_TRUE(wears() && owns());
    visitor.wait(2 * Day);
    EXPECT_FALSE(wears() || owns());
  }
}

TEST(NewcomersBag, holdsAFrameThatIsSeenAtOnce) {
  constexpr int FrameChanged = 594;
  Visitor visitor;
  Room& room = visitor.visit("1001");
  room.sit("10001", {room.seats().gameFlag(), 4});
  visitor.wait(0.1);
  // Drops the pushes that came of sitting down, so that the one counted below belongs to the
  // purchase.
  visitor.received.clear();
  ASSERT_EQ(visitor.code("v2/wolf/novice/buy"), 0);
  EXPECT_EQ(std::ranges::count(visitor.received, FrameChanged, [](const Value& push) { return push["eventid"].num(); }),
            1);
  EXPECT_EQ(room.seats().find("10001")["headFrame"]["show_pic"].text(), "head_frame");
  Room& next = visitor.visit("1014");
  next.sit("10001", {next.seats().gameFlag(), 6});
  EXPECT_EQ(next.seats().find("10001")["headFrame"]["show_pic"].text(), "head_frame") << "in the next room too";

  const auto wears = [&visitor](int type) {
    visitor.ask("v2/wolf/center/login");
    const auto looks = visitor.service.settings().person["privileges"].items();
    return std::ranges::any_of(looks, [type](const Value& look) { return look["type"].whole() == type; });
  };
  constexpr double Day = 86'400;
  // Four days are past the frame's three but within the car's seven; four more end the car too.
  visitor.wait(4 * Day);
  EXPECT_TRUE(!wears(Worn::Frame) && wears(Worn::Car)) << "three days and seven, as the bag says";
  EXPECT_TRUE(next.seats().find("10001")["headFrame"].empty()) << "nor do the others see it any more";
  visitor.wait(4 * Day);
  EXPECT_FALSE(wears(Worn::Car));
}

TEST(NewcomersBag, liesOnTheDockUntilItIsGiven) {
  constexpr int GiftOnDock = 554;
  Visitor visitor;
  visitor.visit("1001");
  // Empties received and joins the icons put on the dock, so each call reports only what came
  // since the last.
  const auto docked = [&visitor] {
    std::string icons;
    for (const Value& push : std::exchange(visitor.received, {})) {
      if (push["eventid"].num() == GiftOnDock) icons += push["gift"]["icon"].text();
    }
    return icons;
  };
  visitor.ask("v2/wolf/novice/packingBuy");
  EXPECT_EQ(docked(), "gift_cake");
  const Value cake = visitor.ask("v2/wolf/room/join")["data"]["new_bottom_gift"];
  visitor.enter();
  // The gift leaves the bag by the id and is_package that the dock named. It was the only one, so
  // the rose comes back.
  EXPECT_EQ(visitor.code("v1/vgift/service/sendGift",
                         Value::map({{"gift_id", cake["id"]}, {"is_package", cake["is_package"]}, {"remote_id", "3"}})),
            0);
  EXPECT_EQ(docked(), "rose");
  EXPECT_EQ(visitor.ask("v2/wolf/room/join")["data"]["new_bottom_gift"]["icon"].text(), "rose");
}

TEST(Capsules, holdWhatTheyShow) {
  Visitor visitor;
  visitor.visit("1001");
  const auto twist = [&visitor] { return visitor.ask("v2/wolf/novice/twist")["data"]; };
  // The machine has two capsules in turn, so the third twist must show the first again.
  const Value first = twist(), second = twist();
  EXPECT_NE(first["gift"][0]["name"].text(), second["gift"][0]["name"].text());
  EXPECT_EQ(twist()["gift"][0]["name"].text(), first["gift"][0]["name"].text());
  const Value coins = second["balance"];
  ASSERT_EQ(visitor.code("v2/wolf/novice/packingBuy", Value::map({{"package_type", second["package_type"]}})), 0);
  // The second capsule costs 3 coins. A twist is free, so the balances differ by that price alone.
  EXPECT_EQ(coins.num() - twist()["balance"].num(), 3);
  EXPECT_EQ(visitor.ask("v2/wolf/room/join")["data"]["new_bottom_gift"]["icon"], second["gift"][0]["image"]);
}

// A lent car, or one that lasts for less, takes no bought one away.
TEST(Looks, lastAsLongAsTheyWereBoughtFor) {
  constexpr double Day = 86'400;
  Visitor visitor;
  visitor.visit("1001");
  const auto hasCar = [&visitor] {
    visitor.ask("v2/wolf/room/extra");
    const Value worn = visitor.service.settings().person["privileges"];
    return std::ranges::any_of(worn.items(), [](const Value& look) { return look["type"].whole() == Worn::Car; });
  };
  // The bought car lasts from day 0 to 7, the capsule's from day 1 to 4. On day 5 a car must still
  // be there, on day 8 none.
  visitor.ask("v2/wolf/mall/doExchangeV2", Value::map({{"goods_id", 3}}));
  visitor.wait(Day);
  visitor.ask("v2/wolf/novice/packingBuy");  // three days
  visitor.wait(4 * Day);
  EXPECT_TRUE(hasCar());
  visitor.wait(3 * Day);
  EXPECT_FALSE(hasCar());
}

TEST(Looks, endInTheRoom) {
  constexpr int LookChanged = 539, Bubble = 1;
  Visitor visitor;
  visitor.visit("1001");
  visitor.ask("v2/wolf/mall/doExchangeV2", Value::map({{"goods_id", 4}}));
  visitor.wait(7 * 86'400 + 1);
  // What was pushed during the wait is dropped, so the end of the look, state 0, must be told upon
  // the next request.
  visitor.received.clear();
  visitor.ask("v2/wolf/room/extra");
  const auto ends = [](const Value& push) {
    return push["eventid"].whole() == LookChanged && push["privilege_type"].whole() == Bubble &&
           push["state"].num() == 0;
  };
  EXPECT_TRUE(std::ranges::any_of(visitor.received, ends));
}

TEST(MallTasks, knowWhatThePersonHasDone) {
  Visitor visitor;
  // Writes each task as its count, with a mark when it is finished: "1! 0 4 1! " means the first
  // and last are done and the third stands at four minutes.
  const auto tasks = [&visitor] {
    std::string all;
    for (const Value& task : visitor.ask("v2/wolf/mall/taskListV2")["data"]["tasks"].items())
      all += task["nums"].text() + (task["finish_status"].num() == 1 ? "! " : " ");
    return all;
  };
  const auto points = [&visitor] { return visitor.ask("v2/wolf/mall/indexV3")["data"]["points"].whole(); };
  EXPECT_EQ(tasks(), "1! 0 0 0 ");
  const std::int64_t before = points();
  EXPECT_EQ(before, 1280);
  visitor.wait(600);
  EXPECT_EQ(tasks(), "1! 0 0 0 ") << "in no room";
  visitor.visit("1001");
  // 250 seconds make four full minutes, and the 600 in no room add nothing. With the 400 that
  // follow there are 650, ten full minutes, so stays in several rooms add up.
  visitor.wait(250);
  visitor.visit("1018");
  visitor.ask("v2/wolf/user/follow", Value::map({{"remoteid", "21"}}));
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(600);
  EXPECT_EQ(tasks(), "1! 0 4 1! ");
  visitor.enter();
  visitor.wait(400);
  EXPECT_EQ(tasks(), "1! 0 10! 1! ");
  visitor.ask("v2/wolf/room/quit");
  // A new day starts the counts again and pays the finished tasks whose reward was not drawn. The
  // gift task was not finished and brings nothing, so 1280 becomes 1340.
  visitor.wait(86'400);
  EXPECT_EQ(tasks(), "1! 0 0 0 ") << "on another day";
  EXPECT_EQ(points(), before + 20 + 30 + 10) << "which nobody had fetched";
}

TEST(Bag, holdsWhatWasWonUntilItIsGiven) {
  Visitor visitor;
  visitor.enter();
  const auto list = [&visitor] { return visitor.ask("v1/vgift/shelf/list")["data"]; };
  const auto bag = [&list] {
    std::string all;
    for (const Value& gift : list()["gift_list"][1]["list"].items())
      all += gift["name"].text() + gift["num"].text() + " ";
    return all;
  };
  const auto give = [&visitor](const char* gift, int count, const char* whom = "2") {
    return visitor.code("v1/vgift/shelf/send",
                        Value::map({{"gift_id", gift}, {"remote_id", whom}, {"num", count}, {"is_package", 1}}));
  };
  EXPECT_EQ(bag(), "");
  for (int time = 0; time < 2; ++time) visitor.ask("v2/wolf/mall/draw", Value::map({{"task_id", 1}}));
  EXPECT_EQ(bag(), "玫瑰5 星星灯1 ") << "a second request wins nothing";
  // Goods 1 are the same lamp as gift 301, so these two join the one already won.
  visitor.ask("v2/wolf/mall/doExchangeV2", Value::map({{"goods_id", "1"}, {"num", 2}}));
  EXPECT_EQ(bag(), "玫瑰5 星星灯3 ");

  const Value coins = list()["balance"];
  // One rose for each of three people takes three of the five. The same again would need three of
  // two, and is refused without giving any.
  EXPECT_EQ(give("1", 1, "2,3,4"), 0);
  EXPECT_NE(give("1", 1, "2,3,4"), 0) << "two are left";
  EXPECT_NE(give("307", 1), 0) << "never won";
  EXPECT_EQ(give("301", 3), 0);
  EXPECT_EQ(bag(), "玫瑰2 ");
  EXPECT_EQ(list()["balance"], coins);

  visitor.ask("v2/wolf/room/quit");
  // The first day brings three lollipops and the next five roses; the second request of each day
  // adds nothing.
  for (const char* after : {"玫瑰2 棒棒糖3 ", "玫瑰7 棒棒糖3 "}) {
    for (int time = 0; time < 2; ++time) visitor.ask("v2/wolf/room/clockIn");
    EXPECT_EQ(bag(), after) << "one comes in once a day";
    visitor.wait(86'400);
  }
}

}  // namespace
}  // namespace kx::service
