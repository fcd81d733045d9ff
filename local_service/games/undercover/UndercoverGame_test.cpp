/*
 * Runs undercover games in simulated time and reads from the received packets how they went. The
 * tests check that games keep ending with both sides winning, that a table waits for a leading
 * person only as long as it should, and that no line is heard twice in a game. Phrases come from
 * the room's data file, so the tests compare with whatever is written there.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>
#include <utility>

#include "local_service/Visitor.h"
#include "local_service/core/readData.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

TEST(Undercover, isFoundSoonerOrLaterOrNever) {
  constexpr int GameOver = 1602, Longest = 420;
  const Value verdicts = readData(ServiceSettings().data + "/rooms/1105_undercover.json")["game"]["verdicts"];
  std::map<std::int64_t, int> wins;
  int spokenOf = 0;
  for (int draw = 0; draw < 12; ++draw) {
    Visitor visitor(true, draw);
    visitor.visit("1105");
    // last is the time of the latest ending. It begins at 0, so the first game has to end within
    // the limit too.
    for (double last = 0; visitor.loop.now() < 1200;) {
      visitor.wait(1);
      for (const Value& packet : std::exchange(visitor.received, {})) {
        for (const char* const side : {"1", "2"})
          spokenOf += int(std::ranges::count(verdicts[side].items(), packet["text"]));
        if (packet["eventid"].whole() != GameOver) continue;
        ++wins[packet["winType"].whole()];
        last = visitor.loop.now();
      }
      ASSERT_LT(visitor.loop.now() - last, Longest) << draw;
    }
  }
  // A draw would add a third key, so this also demands that none occurs.
  EXPECT_EQ(wins.size(), 2u);
  EXPECT_GT(spokenOf, 12);
  for (const auto& [side, count] : wins) EXPECT_GT(count, 15) << side;
}

// Whoever leads hears that the others wait. Only in her own room they wait as long as she likes.
TEST(Undercover, waitsForWhoeverLeads) {
  const Value reminders = readData(ServiceSettings().data + "/rooms/1105_undercover.json")["game"]["reminders"];
  for (const char* const id : {"1105", "1129"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    // The table is emptied first, so that the person is the first to sit down.
    for (const std::string& user : room.seats().users()) room.stand(user);
    ASSERT_TRUE(room.sit("10001", {room.seats().gameFlag(), 0}));
    const bool isAtHome = sameId(room.info()["owner"], "10001");
    // Elsewhere 100 seconds outlast the patience of 60, while 300 at home show that no such limit
    // applies.
    visitor.wait(isAtHome ? 300 : 100);
    EXPECT_EQ(bool(room.seats().find("10001")), isAtHome) << id;
    std::map<std::string, int> heard;
    for (const Value& packet : visitor.received) {
      for (const auto& [kind, lines] : reminders.entries())
        heard[std::string(kind)] += int(std::ranges::count(lines.items(), packet["text"]));
    }
    EXPECT_GT(heard["begin"], 0) << id;
    EXPECT_EQ(heard["without"], int(!isAtHome)) << id;
  }
}

// Who listens always hears something new.
TEST(Undercover, hasAClueOfHisOwnForEachTurn) {
  constexpr int GameOver = 1602;
  Visitor visitor(true);
  visitor.visit("1105");
  visitor.wait(2000);
  std::set<std::string> said;
  std::size_t most = 0;
  int games = 0;
  for (const Value& packet : visitor.received) {
    // Lines may come again in a later game, so the set starts anew.
    if (packet["eventid"].num() == GameOver) said.clear(), ++games;
    if (packet["_"].text() != "msg") continue;
    EXPECT_TRUE(said.insert(packet["text"].text()).second) << packet["text"].text();
    most = std::max(most, said.size());
  }
  EXPECT_GT(games, 5);
  EXPECT_GT(most, 8u) << "more than one round of a game";
}

}  // namespace
}  // namespace kx::service
