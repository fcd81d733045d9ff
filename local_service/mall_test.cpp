/*
 * Plays a phone that asks the mall for goods, tasks and new stock, and checks the answers of a
 * whole GameService. Each test has a fixture of its own, so points and stock start afresh, and
 * time is moved on through the loop.
 */
#include <gtest/gtest.h>

#include "local_service/GameService.h"
#include "platform/time/Loop.h"

namespace kx::service {
namespace {

class MallOfTheService : public testing::Test {
 protected:
  // The common fields go along empty, so that a test names only those it is about.
  Value ask(std::string_view what, Record fields = Value::map()) {
    for (const char* common : {"parentTraceId", "roomTraceId", "source", "ext", "osType", "innerVersion", "bv", "bm"})
      fields.set(common, "");
    return service.answer("v2/wolf/mall/" + std::string(what), fields);
  }
  Value exchange(std::string_view goods, int count = 1) {
    return ask("doExchangeV2", Value::map({{"goods_id", goods}, {"num", std::to_string(count)}}));
  }
  std::int64_t points() { return ask("indexV3")["data"]["points"].whole(); }

  // Declared before the service, which is built with it and must be destroyed first.
  Loop loop;
  GameService service{loop, {.crowd = false}};
};

TEST_F(MallOfTheService, takesPoints) {
  const std::int64_t first = points();
  const Value taken = exchange("1", 2)["data"];
  EXPECT_EQ(taken["msg"].text(), "");
  // Two pieces for 600 points; "num" is what is left, so asking for two again must fail and cost
  // nothing.
  EXPECT_EQ(taken["my_points"].whole(), first - 600);
  EXPECT_EQ(taken["num"].whole(), 1);
  EXPECT_EQ(points(), first - 600);
  EXPECT_NE(exchange("1", 2)["data"]["msg"].text(), "") << "one is left";
  EXPECT_NE(exchange("5")["errcode"].whole(), 0) << "too dear";
  EXPECT_EQ(points(), first - 600);

  exchange("4");
  const Value mall = ask("indexV3")["data"];
  // Goods 4 take another 200: 600 and 200 make 800.
  EXPECT_EQ(mall["points"].whole(), first - 800);
  EXPECT_EQ(mall["goods"][3]["status"].whole(), 1) << "it is the person's now";

  for (int time = 0; time < 2; ++time) ask("taskDraw", Value::map({{"task_id", "1"}}));
  // Two draws bring 20 points in all, from 800 below the start to 780 below it.
  EXPECT_EQ(points(), first - 780) << "a task is paid once";
}

TEST_F(MallOfTheService, getsNewStockInTime) {
  const auto bear = [this] { return ask("indexV3")["data"]["goods"][1]; };
  // The wait is read from the answer, so the test holds for whatever time the mall sets.
  const std::int64_t wait = bear()["count_down"].whole();
  ASSERT_GT(wait, 0);
  EXPECT_EQ(ask("giftExchange", Value::map({{"id", "2"}}))["data"]["type"].whole(), 1) << "sold out";
  loop.runUntil(double(wait) - 10);
  EXPECT_EQ(bear()["count_down"].whole(), 10);
  loop.runUntil(double(wait) + 1);
  EXPECT_GT(bear()["num"].whole(), 0);
  EXPECT_EQ(bear()["count_down"].whole(), 0);
  // The same request gave type 1 while the goods were sold out.
  EXPECT_EQ(ask("giftExchange", Value::map({{"id", "2"}}))["data"]["type"].whole(), 3);
}

}  // namespace
}  // namespace kx::service
