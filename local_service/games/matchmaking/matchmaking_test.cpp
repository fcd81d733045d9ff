/*
 * Plays matchmaking shows in a room with a simulated visitor and checks props, pairs and who comes
 * back. The tests move time with visitor.wait and read what the room has told the phones from
 * visitor.received, emptying it so that no push counts twice. Some drive the stages themselves
 * through step and start; others let the room run and look at it once a second. Where two rooms
 * are compared by their love events, each has its own event number for the same moment.
 */
#include "local_service/games/matchmaking/matchmaking.h"

#include <gtest/gtest.h>

#include <set>
#include <string>
#include <utility>

#include "local_service/Visitor.h"
#include "local_service/room/Room.h"

namespace kx::service {
namespace {

TEST(Matchmaking, doesWhatItsPropsSay) {
  constexpr int BoxOpened = 767;
  Visitor visitor;
  Room& room = visitor.visit("1011");
  const Value potion = Value::map({{"propsId", 3}, {"targetKanuId", "3"}});
  EXPECT_EQ(visitor.code("v2/wolf/vmarry/usedProps", potion), 409) << "nobody plays";
  ASSERT_TRUE(matchmaking::step(room, 1));
  const auto hearts = [&room] { return room.seats().find("3")["like_value"].whole(); };
  const auto props = [&visitor] {
    Record owned = Value::map();
    for (const Value& prop : visitor.ask("v2/wolf/vmarry/propsList")["data"]["propsList"].items())
      owned.set(prop["icon"].text(), prop["num"]);
    return owned;
  };
  const auto give = [&visitor](const char* gift) {
    visitor.ask("v1/vgift/service/sendGift", Value::map({{"gift_id", gift}, {"num", 1}, {"remote_id", "3"}}));
  };
  const Value before = props();
  visitor.received.clear();
  give("304");
  const auto opened =
      std::ranges::find(visitor.received, BoxOpened, [](const Value& push) { return push["eventid"].whole(); });
  ASSERT_NE(opened, visitor.received.end());
  const std::string prop = (*opened)["propsIcon"].text();
  EXPECT_EQ(props()[prop].whole(), before[prop].whole() + 1) << "for whoever has opened the box";

  EXPECT_EQ(visitor.code("v2/wolf/vmarry/usedProps", potion), 0) << "and it is still there";
  // Read after the prop is used, so hearts that the prop itself brings are left out. Gift 303 then
  // adds 200 * 1.5 = 300, and once the thirty seconds are over plain 200, so 500 in all.
  const std::int64_t then = hearts();
  give("303");
  EXPECT_EQ(hearts(), then + 300) << "half as much again";
  visitor.wait(30);
  give("303");
  EXPECT_EQ(hearts(), then + 500) << "for thirty seconds";
}

TEST(Matchmaking, bringsNobodyTogetherTwice) {
  for (const auto& [id, loveBegins] : {std::pair{"1023", 711}, {"1011", 761}}) {
    Visitor visitor(true);
    visitor.visit(id);
    std::set<std::string> inLove;
    for (int second = 0; second < 1800; ++second) {
      visitor.wait(1);
      for (const Value& push : std::exchange(visitor.received, {})) {
        if (push["eventid"].whole() != loveBegins) continue;
        // insert says false for a name that is already in the set, so a second love fails here.
        for (const Value& guest : push["marry_infos"].items())
          EXPECT_TRUE(inLove.insert(guest["name"].text()).second) << guest["name"].text() << " at " << second;
      }
    }
    // Fourteen names are seven pairs; without this a room that never came to love would pass.
    EXPECT_GE(inLove.size(), 14u) << id;
  }
}

// Wherever the person sits, but on the second seat, whose guest gets most presents and so chooses.
TEST(Matchmaking, bringsMenAndWomenTogether) {
  for (const auto& [id, loveBegins] : {std::pair{"1023", 711}, {"1011", 761}}) {
    for (const int seat : {1, 3, 4}) {
      Visitor visitor(true);
      Room& room = visitor.visit(id);
      int pairs = 0, withPerson = 0;
      for (int second = 0; second < 900; ++second) {
        const SeatPlace own{room.seats().gameFlag(), seat};
        // Whoever holds the place is stood up first, but only while the person has no seat, or the
        // person would be unseated here.
        if (!room.seats().placeOf("10001")) room.stand(room.seats().at(own)["kanuid"].text());
        room.sit("10001", own);
        visitor.wait(1);
        for (const Value& push : std::exchange(visitor.received, {})) {
          if (push["eventid"].whole() != loveBegins) continue;
          const Value pair = push["marry_infos"];
          ++pairs;
          withPerson += int(sameId(pair[0]["kanuid"], "10001") || sameId(pair[1]["kanuid"], "10001"));
          EXPECT_NE(pair[0]["sex"], pair[1]["sex"]) << id << ", seat " << seat << " at " << second;
        }
      }
      EXPECT_GT(pairs, 0) << id << ", seat " << seat;
      // For seats 3 and 4 the first half is true at once; only on seat 1 must the person be in a
      // pair.
      EXPECT_TRUE(seat != 1 || withPerson) << "whoever sits there is courted";
    }
  }
}

// Nor do those come back who have found each other.
TEST(Matchmaking, bringsNewGuestsToWhoeverLeadsIt) {
  // Numbered as step expects them: 4, 5, 6 and 7.
  enum Notice { ToChoice = 4, ToLove, FailChoice, HappyEnd };
  for (const char* id : {"1123", "1111"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    room.sit("10001", {SeatPlace::Host, 1});
    std::set<std::string> choosers;
    for (int show = 0; show < 8; ++show) {
      visitor.wait(30);
      // A sit that failed could leave the queue as it is and the loop without end; ASSERT leaves
      // the test instead.
      while (const Value next = room.queue().first())
        ASSERT_TRUE(room.sit(next["kanuid"].text(), {room.seats().gameFlag(), 0}));
      matchmaking::start(room, 0, {}, {});
      visitor.wait(60);
      ASSERT_TRUE(matchmaking::step(room, ToChoice)) << "somebody has got presents";
      EXPECT_TRUE(choosers.insert(matchmaking::whoChooses(room)).second) << id << ", show " << show;
      visitor.wait(20);
      // Love is tried first. If that is refused, nobody was accepted, and the show must end with
      // FailChoice and not with HappyEnd.
      matchmaking::step(room, matchmaking::step(room, ToLove) ? HappyEnd : FailChoice);
    }
  }
}

// Also when the person has chosen him in the second show of a round.
TEST(Matchmaking, findsNobodyASecondPartner) {
  for (const char* id : {"1023", "1011"}) {
    Visitor visitor(true);
    Room& room = visitor.visit(id);
    std::set<std::string> partners;
    for (int second = 0; second < 900; ++second) {
      room.sit("10001", {room.seats().gameFlag(), 4});  // in each show
      if (matchmaking::whoChooses(room) == "10001")
        matchmaking::accept(room, "10001", room.info()["marry_infos"][1]["kanuid"].text());
      // Stage and pair are read before the second passes, for a pair counts when stage 3 turns
      // into 0 within it, and by then the room need not hold the pair any more.
      const bool wasLove = room.info()["stage"].whole() == 3;
      const Value pair = room.info()["marry_infos"];
      visitor.wait(1);
      if (!wasLove || room.info()["stage"].whole() != 0) continue;
      for (const Value& each : pair.items()) {
        const std::string partner = each["kanuid"].text();
        EXPECT_TRUE(partner == "10001" || partners.insert(partner).second) << each["name"].text() << " at " << second;
      }
    }
    EXPECT_GE(partners.size(), 5u) << id;
  }
}

// Whoever has found the person stays with her, also when they find each other again.
TEST(Matchmaking, keepsThePersonsPartnerInTheRoom) {
  Visitor visitor(true);
  Room& room = visitor.visit("1123");
  const std::string partner = room.info()["marry_infos"][0]["kanuid"].text();
  for (int show = 1; show <= 2; ++show) {
    room.enterStage(1);
    visitor.wait(2);
    // The pair is written in by hand, so no full show is needed. By the end of the wait it must be
    // used up, and the partner must not have left in that time.
    room.rules().set("couple", Value::list({"10001", partner}));
    room.enterStage(0);
    visitor.wait(12);
    EXPECT_FALSE(room.rules().has("couple"));
    EXPECT_TRUE(room.find(partner)) << "after show " << show;
  }
}

}  // namespace
}  // namespace kx::service
