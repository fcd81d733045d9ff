#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "local_service/Visitor.h"
#include "local_service/room/Bonds.h"
#include "local_service/room/Room.h"

// What somebody finds who stays for long, or comes back.
namespace kx::service {
namespace {

class Evenings : public testing::Test {
 protected:
  Room& comeBack(const std::string& room, double after) {
    visitor.ask("v2/wolf/room/quit");
    visitor.wait(after);
    return visitor.visit(room);
  }
  double untilNext(double period) const {
    const double now = visitor.service.settings().unixTime() + visitor.service.settings().secondsEastOfUtc;
    return period - std::fmod(now, period);
  }
  static constexpr double Forgotten = 910;  // seconds after which a room begins anew
  Visitor visitor{true};
};

TEST_F(Evenings, leaveNoWerewolfWithoutAWord) {
  for (const char* room : {"1101", "1104"}) {
    visitor.visit(room);
    for (int minute = 0; minute < 40; ++minute) {
      visitor.wait(60);
      for (const Value& packet : visitor.received) {
        const bool isWordless = packet["_"].text() == "msg" && packet["text"].text().empty();
        ASSERT_FALSE(isWordless) << room << " after " << minute << " min";
      }
      visitor.received.clear();
    }
  }
}

// The people of other rooms come to his games, but he isn't there himself.
TEST_F(Evenings, findNobodyInARoomThatHeHasLeft) {
  Lifetime life;
  int news = 0;
  visitor.service.onHallNews(life, [&news](const Value&) { ++news; });
  visitor.visit("1002");
  visitor.ask("v2/wolf/setting/updateModel", Value::map({{"model", 105}}));
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(Forgotten);
  visitor.ask("v2/wolf/room/hasPwd");
  EXPECT_FALSE(visitor.service.room("1002")->find("10001"));
  visitor.ask("v2/wolf/center/login");
  visitor.wait(600);
  EXPECT_GT(news, 0) << "he is in the hall";
  EXPECT_FALSE(visitor.visit("1002").seats().placeOf("10001"));
}

TEST_F(Evenings, bringNoPasswordBack) {
  const auto lock = [this](const char* word) {
    visitor.ask("v2/wolf/setting/updatePwd", Value::map({{"password", word}}));
  };
  visitor.visit("1002");
  lock("1234");
  visitor.ask("v2/wolf/room/quit");
  visitor.ask("v2/wolf/room/join", Value::map({{"password", "1234"}}));
  lock("");
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(Forgotten);
  EXPECT_EQ(visitor.ask("v2/wolf/room/hasPwd")["data"]["has_password"].whole(), 0);
}

// Whoever walks from room to room meets nobody who is still in the last one, and finds as many people in each.
TEST_F(Evenings, haveNobodyInTwoRooms) {
  std::vector<const Room*> rooms;
  for (const char* id : {"1105", "1106", "1017", "1001"}) {
    const int expected = Visitor(true).visit(id).people().size();
    rooms.push_back(&visitor.visit(id));
    EXPECT_EQ(rooms.back()->people().size(), expected) << id;
    for (int second = 0; second < 150; ++second) {
      visitor.wait(1);
      for (const Value& user : rooms.back()->people().items()) {
        const std::string who = user["kanuid"].text();
        const auto isThere = [&](const Room* room) { return bool(room->find(who)); };
        ASSERT_EQ(std::ranges::count_if(rooms, isThere), 1) << user["name"].text() << " in " << id << " at " << second;
      }
    }
    visitor.ask("v2/wolf/room/quit");
  }
}

// However many he visits, the next one has people of its own.
TEST_F(Evenings, haveNewPeopleInEachRoom) {
  std::vector<std::set<std::string>> met;
  for (const char* id : {"1105", "1106", "1017", "1001", "1012", "1014", "1018"}) {
    const Room& room = visitor.visit(id);
    visitor.wait(60);
    std::set<std::string> here;
    for (const Value& user : room.people().items()) {
      const std::string who = user["kanuid"].text();
      here.insert(who);
      if (!met.empty() && who != "10001") {
        EXPECT_FALSE(met.back().contains(who)) << user["name"].text() << " is in " << id << " as well";
      }
    }
    met.push_back(here);
    visitor.ask("v2/wolf/room/quit");
  }
}

// A show that has gone on without him brings those up whom he hasn't seen meanwhile.
TEST_F(Evenings, callNobodyUpWhomHeHasJustMetElsewhere) {
  const auto collect = [this](const Room& room, int seconds) {
    std::map<std::string, std::string> names;
    for (int second = 0; second < seconds; second += 5) {
      for (const Value& user : room.people().items()) names.emplace(user["kanuid"].text(), user["name"].text());
      visitor.wait(5);
    }
    names.erase("10001");
    return names;
  };
  const auto before = collect(visitor.visit("1012"), 60), elsewhere = collect(visitor.visit("1023"), 600);
  for (const auto& [id, name] : collect(visitor.visit("1012"), 600))
    EXPECT_FALSE(elsewhere.contains(id) && !before.contains(id)) << name;
}

// Who is masked for the person, and unmasked when he is back.
TEST_F(Evenings, maskNobodyElseInsteadOfThePerson) {
  const std::string name = visitor.visit("1020").find("61")["name"].text();
  visitor.wait(95);
  const Room& room = comeBack("1020", 12);
  visitor.wait(20);
  EXPECT_EQ(room.find("61")["name"].text(), name);
}

TEST_F(Evenings, sellNobodyWithTheHeartsOfHisBids) {
  const Room& room = visitor.visit("1017");
  for (int second = 0; second < 900; ++second) {
    visitor.wait(1);
    const Value seller = room.info()["seller_info"];
    if (!seller["kanuid"] || room.info()["stage"].whole() > 0) continue;
    ASSERT_EQ(seller["like_value"].whole(), 0) << seller["name"].text() << " at " << second;
    ASSERT_NE(seller["user_status"].whole(), SeatKept) << seller["name"].text() << " at " << second;
  }
}

TEST_F(Evenings, letNobodyPlayOnWhoWasThrownOut) {
  Room& room = visitor.visit("1107");
  room.info().part("manager_lists", Value::list()).add("10001");
  while (!room.roundRuns() && visitor.loop.now() < 100) visitor.wait(1);
  visitor.wait(5);
  const std::string player = room.info()["game_info"][1]["kanuid"].text();
  visitor.ask("v2/wolf/room/kick", Value::map({{"remoteid", player}}));
  visitor.wait(120);
  EXPECT_FALSE(room.seats().placeOf(player));
}

TEST_F(Evenings, endForBoardsAtTheFullHour) {
  constexpr int HeatChanged = 544;
  enum Type : int { Day = 1, Hour };
  const auto heat = [this](int type, int flag) {
    const Value board = visitor.ask("v2/wolf/rank/roomV2", Value::map({{"type", type}, {"flag", flag}}))["data"];
    EXPECT_GT(board["lists"].size(), 5);
    return board["self"]["value"].whole();
  };
  const Room& room = visitor.visit("1017");
  for (int hour = 0; hour < 3; ++hour) {
    visitor.wait(untilNext(3600) - 5);
    const std::int64_t last = heat(Hour, 1), today = heat(Day, 1);
    visitor.received.clear();
    visitor.wait(5);
    const std::int64_t now = heat(Hour, 1);
    EXPECT_LT(now, last * 2 / 3);
    EXPECT_GE(now, last / 2) << "a card of a moment ago isn't far off";
    EXPECT_GE(heat(Hour, 2), last);
    EXPECT_GE(heat(Day, hour == 0 ? 2 : 1), today) << "the first of them ends the day too";
    const auto isTold = [](const Value& push) { return push["eventid"].whole() == HeatChanged; };
    EXPECT_TRUE(std::ranges::any_of(visitor.received, isTold));
    EXPECT_EQ(room.info()["hot_num"].whole(), now);
  }
}

// The hall and the boards of all rooms live from it.
TEST_F(Evenings, leaveRoomsWarm) {
  std::map<std::string, std::int64_t> heat;
  for (int id = 1001; id < 1130; ++id) {
    if (const Room* room = visitor.service.room(std::to_string(id))) heat[room->id()] = room->info()["hot_num"].whole();
  }
  EXPECT_GT(heat.size(), 20);
  visitor.wait(2 * 3600);
  for (const auto& [id, before] : heat)
    EXPECT_EQ(visitor.service.room(id)->info()["hot_num"].whole() > 0, before > 0) << id;
}

TEST_F(Evenings, beginADayWithNewBoards) {
  const auto board = [this](int type, int flag) {
    return visitor.ask("v2/wolf/rank/personV2", Value::map({{"type", type}, {"flag", flag}}))["data"];
  };
  const auto sum = [](const Value& asked) {
    std::int64_t all = 0;
    for (const Value& row : asked["lists"].items()) all += row["value"].whole();
    return all;
  };
  visitor.visit("1001");
  visitor.ask("v2/wolf/room/quit");
  std::set<std::string> first;
  for (int day = 0; day < 7; ++day) {
    visitor.wait(untilNext(86'400) + 5);
    for (const int type : {3, 4}) {
      const Value today = board(type, 1), yesterday = board(type, 2);
      EXPECT_EQ(today["self"]["value"].whole() + today["self"]["rank"].whole(), 0) << "nothing yet";
      EXPECT_GT(today["lists"].size(), 1);
      EXPECT_GT(yesterday["lists"].size(), 6);
      EXPECT_LT(sum(today) * 5, sum(yesterday));
      first.insert(yesterday["lists"][0]["name"].text());
    }
  }
  EXPECT_GT(first.size(), 4u) << "others are the best on other days";
  const Value stars = visitor.ask("v2/wolf/rank/weekStars", Value::map({{"rank_type", 1}}))["data"];
  for (const Value& winner : stars["last"].items()) EXPECT_NE(winner["name"].text(), "");
}

TEST(CheckIn, hasAPresentForEachDay) {
  Visitor visitor;
  const auto days = [&visitor] {
    std::string all;
    const Value task = visitor.ask("v2/wolf/room/extraInfo")["data"]["entrance_task"];
    for (const Value& day : task["clockInEntranceTaskItems"].items()) all += day["status"].text();
    return all;
  };
  visitor.visit("1007");
  EXPECT_EQ(days(), "1000000");
  visitor.wait(86'400);
  EXPECT_EQ(days(), "1000000") << "it waits";
  for (const char* now : {"1000000", "2100000", "2210000", "2221000", "2222100", "2222210", "2222221", "1000000"}) {
    EXPECT_EQ(days(), now);
    visitor.ask("v2/wolf/room/clockIn");
    EXPECT_EQ(days(), now) << "until midnight";
    visitor.wait(86'400);
  }
}

// The banner and the board beside it speak of the same.
TEST_F(Evenings, celebrateWhoIsTheBestOfToday) {
  constexpr int TakesTheLead = 598;
  for (const auto& [room, path] :
       {std::pair{"1017", "v3/wolf/room/auctionRank"}, {"1014", "v3/wolf/room/sweetHeartRank"}}) {
    visitor.visit(room);
    int celebrated = 0;
    for (int second = 0; second < 900; ++second) {
      visitor.wait(1);
      for (const Value& push : std::exchange(visitor.received, {})) {
        if (push["eventid"].whole() != TakesTheLead) continue;
        const Value best = visitor.ask(path)["data"]["list"][0];
        EXPECT_EQ(best["left"]["name"], push["leftInfo"]["name"]) << second;
        ++celebrated;
      }
    }
    EXPECT_GT(celebrated, 0) << room;
  }
}

TEST_F(Evenings, celebrateOnlyTheBestCouple) {
  constexpr int TakesTheLead = 598;
  Room& room = visitor.visit("1014");
  const Value best = room.bonds().couples()[0]["left"];
  room.unite(best.copy().set("like_value", 1), Value::map({{"kanuid", "7"}, {"like_value", 1}}));
  visitor.wait(0.5);
  for (const Value& push : visitor.received) EXPECT_NE(push["eventid"].whole(), TakesTheLead);
}

class Clocks : public testing::Test {
 protected:
  std::int64_t best(int type, int flag) {
    const Value fields = Visitor().common().merge(Value::map({{"type", type}, {"flag", flag}}));
    return service.answer("v2/wolf/rank/roomV2", fields)["data"]["lists"][0]["value"].whole();
  }
  enum Type : int { Day = 1, Week = 5 };
  static constexpr double Hour = 3600, Sunday = 1'749'952'800;  // ten o'clock
  double ahead = 0;
  Loop loop;
  GameService service{loop, {.unixTime = [this] { return Sunday + ahead + loop.now(); }}};
};

// A computer's lid is closed from Sunday to Wednesday.
TEST_F(Clocks, countWhileTheComputerSleeps) {
  loop.runUntil(3 * Hour);
  ahead = 72 * Hour;
  loop.runUntil(4 * Hour);
  EXPECT_GT(best(Week, 1), best(Day, 2)) << "yesterday belongs to this week";
}

TEST_F(Clocks, goOnWhenTheyAreSetBack) {
  ahead = 1000 * Hour;
  loop.runUntil(Hour);
  ahead = 0;
  loop.runUntil(2 * Hour);
  const std::int64_t before = best(Day, 1);
  loop.runUntil(4 * Hour);
  EXPECT_GT(best(Day, 1), before);
}

}  // namespace
}  // namespace kx::service
