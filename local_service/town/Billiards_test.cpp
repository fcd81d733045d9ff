/*
 * Checks that a player hears once how his last season ended, and that what he hears fits the games
 * in his own book. One test sends a visitor through rooms and reads the packets he receives. The
 * other builds the book itself with a fixed clock and plays a single game before asking for the
 * seasons.
 */
#include "local_service/town/Billiards.h"

#include <gtest/gtest.h>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"

namespace kx::service {
namespace {

// Joins the titles of all season packets received, so that a message sent twice makes the text
// longer and none leaves it empty.
std::string seasonsTold(Visitor& visitor) {
  constexpr int SeasonEnded = 4002;
  visitor.wait(5);
  std::string told;
  for (const Value& packet : visitor.received) {
    if (packet["eventid"].whole() != SeasonEnded) continue;
    for (const char* const season : {"first", "second"}) told += packet["data"][season]["title"].text() + " ";
  }
  return told;
}

TEST(BilliardsSeason, isToldOnceBeforeAnybodyPlays) {
  Visitor visitor(true);
  visitor.visit("1116");
  EXPECT_EQ(seasonsTold(visitor), "上赛季：白银球手 新赛季：青铜球手 ");
  visitor.visit("1001");
  visitor.visit("1116");
  EXPECT_EQ(seasonsTold(visitor), "");
}

// Also when he has played elsewhere before he hears of it.
TEST(BilliardsSeason, agreesWithThePlayersOwnGames) {
  const Value me = Value::map({{"kanuid", "10001"}, {"name", "A"}}),
              other = Value::map({{"kanuid", "2"}, {"name", "B"}});
  Billiards book(readData(ServiceSettings().data + "/billiards.json"), Value::map({{"10001", me}, {"2", other}}),
                 "10001", [] { return 1'750'000'000.; });
  // Counted before the game below: the last season keeps its old number of victories, while the
  // new one already starts at the level just won.
  int wins = 0;
  for (const Value& game : book.records(0, 100)["list"].items()) wins += game["status"].whole() == 1;
  const std::string rises = book.played(me, other, false)["leftUser"]["rankChangeSvga"]["desc"].text();
  EXPECT_EQ(rises, "晋升为白银球手");
  const Value seasons = book.seasons();
  EXPECT_EQ(seasons["first"]["desc"].text(), "胜 " + std::to_string(wins) + " 场，积分 128");
  EXPECT_EQ(seasons["second"]["title"].text(), "新赛季：白银球手");
}

}  // namespace
}  // namespace kx::service
