/*
 * Checks what the bus promises when its listeners change during a post: each test writes what was
 * heard into one log, whose order and gaps show who was called.
 */
#include "foundation/events/EventBus.h"

#include <gtest/gtest.h>

#include <string>

namespace kx {
namespace {

struct Said {
  static constexpr std::string_view name = "Said";
  // Makes Said reachable by its name; Left has no such function, and postNamed therefore passes it
  // by.
  static Said from(const Value& fields) { return {fields["text"].text()}; }
  std::string text;
};
struct Left {
  static constexpr std::string_view name = "Left";
};
struct WhereIs {
  using Answer = int;
  std::string who;
};

struct Bus : testing::Test {
  EventBus bus;
  std::string log;
  void hear(const Lifetime& life, std::string mark) {
    bus.on<Said>(life, [this, mark](const Said& said) { log += mark + said.text + " "; });
  }
};

TEST_F(Bus, callsListenersInOrderAndSkipsThoseWhoLeave) {
  Lifetime a;
  auto b = std::make_unique<Lifetime>();
  Lifetime c;
  hear(a, "a");
  // Ends b's life after the post has begun but before b's turn, so b is skipped even in the first
  // post.
  bus.on<Said>(a, [&](const Said&) { b.reset(); });
  hear(*b, "b");
  hear(c, "c");
  bus.post(Said{"1"});
  bus.post(Said{"2"});
  EXPECT_EQ(log, "a1 c1 a2 c2 ");
}

TEST_F(Bus, whoJoinsDuringAPostHearsTheNext) {
  Lifetime life;
  bool joined = false;
  bus.on<Said>(life, [&](const Said&) {
    // The exchange lets it join once; otherwise each post would add another listener.
    if (!std::exchange(joined, true)) hear(life, "late");
  });
  bus.post(Said{"1"});
  bus.post(Said{"2"});
  EXPECT_EQ(log, "late2 ");
}

TEST_F(Bus, aPostInsideAPostEndsFirst) {
  Lifetime life;
  bus.on<Said>(life, [&](const Said& said) {
    if (said.text == "out") bus.post(Said{"in"});
  });
  hear(life, "");
  bus.post(Said{"out"});
  // The first listener posts again before the second has heard "out", so "in" is logged first.
  EXPECT_EQ(log, "in out ");
}

TEST_F(Bus, clearingDuringAPostStillServesThoseItStartedWith) {
  Lifetime life;
  bus.on<Said>(life, [&](const Said&) { bus.clear(); });
  hear(life, "");
  bus.post(Said{"1"});
  bus.post(Said{"2"});
  EXPECT_EQ(log, "1 ");
}

TEST_F(Bus, namesKeptInDataReachOnlyEventsThatCanBeRead) {
  Lifetime life;
  hear(life, "");
  bus.on<Left>(life, [&](const Left&) { log += "left "; });
  bus.postNamed("Said", Value::map({{"text", "hi"}}));
  bus.postNamed("Left", {});
  bus.postNamed("Unknown", {});
  EXPECT_EQ(log, "hi ");
}

TEST_F(Bus, theLatestAnswererAnswersWhileItLives) {
  Lifetime first;
  EXPECT_EQ(bus.ask(WhereIs{"7"}), std::nullopt);
  bus.answer<WhereIs>(first, [](const WhereIs&) { return 1; });
  {
    Lifetime second;
    bus.answer<WhereIs>(second, [](const WhereIs& question) { return int(question.who.size()) + 1; });
    EXPECT_EQ(bus.ask(WhereIs{"7"}), 2);
  }
  // The second answerer replaced the first, which doesn't come back when the second's life ends.
  EXPECT_EQ(bus.ask(WhereIs{"7"}), std::nullopt);
}

}  // namespace
}  // namespace kx
