/*
 * Drives a Loop by hand and checks it through a text log: tasks append words as they run, so one
 * comparison shows both what ran and in which order. Time moves only in `runUntil`; until then,
 * posted tasks stay silent. The fixture serves the tests of the loop, while the timer table builds
 * a fresh loop for each case and compares the times of its ticks.
 */
#include "platform/time/Loop.h"

#include <gtest/gtest.h>

#include <limits>
#include <optional>
#include <stdexcept>
#include <string>

using namespace kx;

namespace {

// `life` is the last member and ends first, so whatever still waits in the loop has lost its owner
// before the log goes.
struct LoopTest : testing::Test {
  Loop loop;
  std::string log;
  Lifetime life;

  Task say(std::string word) {
    return [this, word] { log += word + " "; };
  }
  // Empties the log as it reads it, so each check sees only the words since the one before.
  std::string heard() { return std::exchange(log, ""); }
};

TEST_F(LoopTest, runsInOrderOfTimeThenOfPosting) {
  loop.after(0.2, life, say("timer"));
  loop.afterAnimation(0.2, life, say("animation"));
  loop.after(0.1, life, [this] {
    log += "first ";
    loop.post(life, say("posted"));
    loop.after(0.1, life, say("last"));
    // A negative delay counts as none: it is due at 0.1 like the posted task, and runs after it
    // because it was added later.
    loop.after(-5, life, say("late"));
  });
  loop.after(0.1, life, say("second"));
  loop.post(life, say("now"));
  EXPECT_EQ(loop.nextDue(), 0);

  loop.runUntil(0);
  EXPECT_EQ(heard(), "now ");
  EXPECT_EQ(loop.nextDue(), 0.1);
  loop.runUntil(0.1);
  EXPECT_EQ(heard(), "first second posted late ");
  loop.runUntil(5);
  // All three are due at 0.2. The animation goes first although it was added after the timer;
  // "last" was added during the event at 0.1, so it comes behind both.
  EXPECT_EQ(heard(), "animation timer last ");
  EXPECT_EQ(loop.now(), 5);
  EXPECT_TRUE(loop.idle());
  EXPECT_EQ(loop.nextDue(), std::numeric_limits<double>::infinity());
}

TEST_F(LoopTest, manySmallStepsMeetALongTimer) {
  loop.after(1, life, say("second"));
  for (int i = 0; i < 10; ++i) {
    EXPECT_EQ(log, "");
    // In plain doubles ten steps of 0.1 add up to slightly less than 1. Rounding to microseconds
    // at each step makes the tenth land on 1 exactly.
    loop.runUntil(loop.now() + 0.1);
  }
  EXPECT_EQ(log, "second ");
}

TEST_F(LoopTest, deadOwnersAreSkippedAndFreed) {
  auto held = std::make_shared<int>(0);
  for (int page = 0; page < 1000; ++page) {
    {
      Lifetime owner;
      loop.after(3600, owner, [held] {});
      loop.post(owner, [this, held] { log += "called "; });
    }
    loop.runUntil(loop.now());
  }
  // The clock stands at 0, so after the first sweep only the number of events can start another.
  // The limit is then 64, and the 65th waiting timer frees them all; without that, 1000 timers
  // would still hold the pointer.
  EXPECT_LT(held.use_count(), 100);
  // Dead timers still wait in the queue here, but only events with a living owner count.
  EXPECT_TRUE(loop.idle());
  // Past the second at which the next timed sweep is due, so the remaining timers go, long before
  // their hour.
  loop.runUntil(2);
  EXPECT_EQ(held.use_count(), 1);

  life.restart();
  loop.post(life, say("lives"));
  loop.runUntil(3);
  EXPECT_EQ(log, "lives ");
}

TEST_F(LoopTest, eachTurnEndsWithItsStepsThenFreesWhatRetired) {
  struct Page {
    LoopTest& test;
    Lifetime life;
    // Logs the moment of freeing among the words of the tasks.
    ~Page() { test.log += "freed "; }
  };
  auto page = std::make_unique<Page>(*this);
  loop.afterTurn(page->life, say("page"));
  loop.afterTurn(life, say("layout"));
  loop.post(life, [&] {
    loop.retire(std::move(page));
    log += "closed ";
  });
  loop.post(life, say("next"));
  // The driver's own turn ends first, hence "page layout" before any event. The retired page is
  // freed only after the steps of its turn, so its step runs once more after "closed" and is gone
  // after "next".
  loop.runUntil(0);
  EXPECT_EQ(heard(), "page layout closed page layout freed next layout ");
  loop.retire(std::make_unique<Page>(*this));  // by the driver itself
  EXPECT_EQ(heard(), "");
  loop.runUntil(0);
  EXPECT_EQ(heard(), "layout freed ");
}

TEST_F(LoopTest, anExceptionEndsOnlyItsEvent) {
  loop.onError = [this](std::string_view what) { log.append(what).append("! "); };
  loop.post(life, [] { throw std::runtime_error("broken"); });
  loop.post(life, [] { throw 1; });
  loop.post(life, [this] { loop.runUntil(9); });  // nothing runs inside an event
  loop.post(life, say("goes on"));
  loop.runUntil(0);
  EXPECT_EQ(log, "broken! an exception without a text! goes on ");
  // Would be 9 if the nested call had moved the clock.
  EXPECT_EQ(loop.now(), 0);
}

TEST_F(LoopTest, anEndlessChainIsReportedAndLetsTimePass) {
  int turns = 0;
  Task chain = [&] {
    ++turns;
    loop.post(life, chain);
  };
  loop.onError = [this](std::string_view) { log += "endless "; };
  loop.after(1, life, say("timer"));
  chain();
  loop.runUntil(0);
  EXPECT_EQ(heard(), "endless ");
  EXPECT_GT(turns, Loop::LongestChain);
  // The first call spends its limit on events due at 0, reports, and still sets the clock to 1. In
  // the second, the leftover event posts its successor at 1, behind the older timer, so the timer
  // runs before the chain reaches its limit again.
  loop.runUntil(1);
  loop.runUntil(1);
  EXPECT_EQ(heard(), "endless timer endless ");
}

TEST_F(LoopTest, whatEndsWithTheLoopMayStillPost) {
  struct Farewell {
    Loop& loop;
    Lifetime life;
    ~Farewell() {
      // `life` is still on in this destructor body, so it is the closed loop that turns the post
      // away.
      loop.post(life, [] {});
      loop.retire(std::make_shared<int>(1));
    }
  };
  auto last = std::make_optional<Loop>();
  last->after(1, life, [held = std::make_shared<Farewell>(*last)] {});
  last->retire(std::make_shared<Farewell>(*last));
  // Ends one Farewell through its waiting timer and one through the retired objects. Nothing is
  // compared: the test passes if both can call the loop while it ends.
  last.reset();
}

struct TimerCase {
  std::string name;
  int times;
  std::function<void(HostTimer&, int tick)> atTick;  // ticks come once a second
  std::function<void(HostTimer&, int second)> atHalfPast;
  std::string expected;  // the seconds of the ticks, and the end
};

std::string ticksOf(const TimerCase& c) {
  Loop loop;
  loop.onError = [](std::string_view) {};
  HostTimer timer(loop, 1, c.times);
  std::string log;
  // Cuts "1.000000" to "1.0", which is enough for times below ten with one decimal.
  const auto note = [&](std::string word) { log += word + std::to_string(loop.now()).substr(0, 3) + " "; };
  int ticks = 0;
  timer.start(
      [&] {
        note("");
        if (c.atTick) c.atTick(timer, ++ticks);
      },
      [&] { note(timer.running() ? "still running " : "done "); });
  // Stops at 0.5, 1.5 and so on up to 5.5, so `atHalfPast` acts between ticks and the tick at 5.0
  // is still heard.
  for (int second = 0; second < 6; ++second) {
    loop.runUntil(second + 0.5);
    if (c.atHalfPast) c.atHalfPast(timer, second);
  }
  return log;
}

TEST(HostTimer, ticks) {
  const auto pauseFromOneToTwo = [](HostTimer& timer, int second) {
    // The pause at 1.5 drops the tick due at 2.0. After the resume at 2.5 a whole interval passes,
    // so the next one comes at 3.5.
    if (second == 1) timer.pause();
    if (second >= 2) timer.resume();  // only the first counts
  };
  // A tick is counted before it runs, so one that throws is used up too. A new interval set in a
  // tick already applies to the next: 1.0, then 3.0. A last tick that pauses holds back the end,
  // which follows one interval after the resume, at 3.5.
  for (const TimerCase& c : std::vector<TimerCase>{
           {"forever", HostTimer::Forever, {}, {}, "1.0 2.0 3.0 4.0 5.0 "},
           {"thrice", 3, {}, {}, "1.0 2.0 3.0 done 3.0 "},
           {"stopped by a tick",
            3,
            [](auto&timer, int tick) {
              if (tick == 2) timer.stop();
            },
            {},
            "1.0 2.0 "},
           {"stopped by the last tick", 1, [](auto&timer, int) { timer.stop(); }, {}, "1.0 "},
           {"slowed by a tick", 3, [](auto&timer, int) { timer.interval(2); }, {}, "1.0 3.0 5.0 done 5.0 "},
           {"throwing", 2, [](auto&, int) { throw std::runtime_error("tick"); }, {}, "1.0 2.0 done 2.0 "},
           {"paused for a second", 3, {}, pauseFromOneToTwo, "1.0 3.5 4.5 done 4.5 "},
           {"paused by the last tick", 1, [](auto&timer, int) { timer.pause(); }, pauseFromOneToTwo, "1.0 done 3.5 "},
       }) {
    EXPECT_EQ(ticksOf(c), c.expected) << c.name;
  }
}

TEST_F(LoopTest, aTickMayRestartOrDestroyItsTimer) {
  auto timer = std::make_unique<HostTimer>(loop, 1, 2);
  timer->start([&] {
    log += "old ";
    // Started from within the old tick, the count begins again at two. The old run finds its sign
    // off and schedules nothing more.
    timer->start(
        [&] {
          log += "new ";
          if (log == "old new new ") timer.reset();
          log += "after ";
        },
        say("done"));
  });
  loop.runUntil(9);
  EXPECT_EQ(log, "old new after new after done ");

  timer = std::make_unique<HostTimer>(loop, 1);
  timer->start([this, &timer, word = std::string("a word that lies on the heap ")] {
    // The timer is gone after this, but its running tick holds the tasks, so `word` can still be
    // read below.
    timer.reset();
    log = word;
  });
  loop.runUntil(19);
  EXPECT_EQ(log, "a word that lies on the heap ");
}

}  // namespace
