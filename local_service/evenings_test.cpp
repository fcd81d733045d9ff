/*
 * Lets a visitor stay in rooms for simulated minutes or days, or leave and return, and checks what
 * he finds. Visitor asks the service, moves its time and collects the pushed packets in
 * `received`. Many tests look again after each second or minute, so that a fault that lasts only
 * briefly is seen too.
 */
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
  // Use the room that this returns: after a long absence it may have begun anew.
  Room& comeBack(const std::string& room, double after) {
    visitor.ask("v2/wolf/room/quit");
    visitor.wait(after);
    return visitor.visit(room);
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
      // Each packet is checked once, and 40 minutes of them don't pile up.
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
  // Asks about the room without joining it, so he can't be in there by his own doing.
  visitor.ask("v2/wolf/room/hasPwd");
  EXPECT_FALSE(visitor.service.room("1002")->find("10001"));
  visitor.ask("v2/wolf/center/login");
  visitor.wait(600);
  // Shows that the rooms did play meanwhile; without news, the check after it would prove little.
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
  // The room is still locked when he comes right back, so he needs the password. Only then is the
  // lock taken off, and the old word must not return when the room begins anew.
  visitor.ask("v2/wolf/room/join", Value::map({{"password", "1234"}}));
  lock("");
  visitor.ask("v2/wolf/room/quit");
  visitor.wait(Forgotten);
  EXPECT_EQ(visitor.ask("v2/wolf/room/hasPwd")["data"]["has_password"].whole(), 0);
}

// Who is masked for the person, and unmasked when he is back.
TEST_F(Evenings, maskNobodyElseInsteadOfThePerson) {
  const std::string name = visitor.visit("1020").find("61")["name"].text();
  visitor.wait(95);
  // Away for 12 seconds only, far less than Forgotten, so the same room goes on.
  const Room& room = comeBack("1020", 12);
  visitor.wait(20);
  EXPECT_EQ(room.find("61")["name"].text(), name);
}

TEST_F(Evenings, sellNobodyWithTheHeartsOfHisBids) {
  const Room& room = visitor.visit("1017");
  for (int second = 0; second < 900; ++second) {
    visitor.wait(1);
    const Value seller = room.info()["seller_info"];
    // Looks only at a seller in stage 0, before hearts for him can count. Whatever he had as a
    // bidder must be gone by then.
    if (!seller["kanuid"] || room.info()["stage"].whole() > 0) continue;
    ASSERT_EQ(seller["like_value"].whole(), 0) << seller["name"].text() << " at " << second;
    ASSERT_NE(seller["user_status"].whole(), SeatKept) << seller["name"].text() << " at " << second;
  }
}

TEST_F(Evenings, letNobodyPlayOnWhoWasThrownOut) {
  Room& room = visitor.visit("1107");
  // Makes the person a manager of the room before he throws somebody out.
  room.info().part("manager_lists", Value::list()).add("10001");
  while (!room.roundRuns() && visitor.loop.now() < 100) visitor.wait(1);
  visitor.wait(5);
  const std::string player = room.info()["game_info"][1]["kanuid"].text();
  visitor.ask("v2/wolf/room/kick", Value::map({{"remoteid", player}}));
  // Leaves the round two minutes to go on, in which it must not put the player back on a seat.
  visitor.wait(120);
  EXPECT_FALSE(room.seats().placeOf(player));
}

TEST(CheckIn, hasAPresentForEachDay) {
  Visitor visitor;
  // Joins the status of the days into one text, a digit for each: 2 is taken, 1 is the present
  // that can be taken now, 0 is still to come.
  const auto days = [&visitor] {
    std::string all;
    const Value task = visitor.ask("v2/wolf/room/extraInfo")["data"]["entrance_task"];
    for (const Value& day : task["clockInEntranceTaskItems"].items()) all += day["status"].text();
    return all;
  };
  visitor.visit("1007");
  EXPECT_EQ(days(), "1000000");
  // A day without checking in moves nothing on.
  visitor.wait(86'400);
  EXPECT_EQ(days(), "1000000") << "it waits";
  // Each step checks in and waits a day. After the seventh present the row begins again with the
  // first.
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
      // Takes the packets out before going through them, because asking inside the loop may bring
      // new ones.
      for (const Value& push : std::exchange(visitor.received, {})) {
        if (push["eventid"].whole() != TakesTheLead) continue;
        // Asked at once after the push, before time moves on and the board can change.
        const Value best = visitor.ask(path)["data"]["list"][0];
        EXPECT_EQ(best["left"]["name"], push["leftInfo"]["name"]) << second;
        ++celebrated;
      }
    }
    // Without this the test would pass if nobody ever took the lead.
    EXPECT_GT(celebrated, 0) << room;
  }
}

TEST_F(Evenings, celebrateOnlyTheBestCouple) {
  constexpr int TakesTheLead = 598;
  Room& room = visitor.visit("1014");
  const Value best = room.bonds().couples()[0]["left"];
  // The leader gets a second partner with a single heart. That couple is far from the best, though
  // he is in it, so nothing may be celebrated. The copy keeps his hearts in the leading couple as
  // they are.
  room.unite(best.copy().set("like_value", 1), Value::map({{"kanuid", "7"}, {"like_value", 1}}));
  visitor.wait(0.5);
  for (const Value& push : visitor.received) EXPECT_NE(push["eventid"].whole(), TakesTheLead);
}

}  // namespace
}  // namespace kx::service
