#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/time/Lifetime.h"

namespace kx {

using Task = std::function<void()>;

// The one queue of a phone: what is due runs in order of time, then of posting, each event to its end. After
// each event come the `afterTurn` steps (layout), and objects that were retired during it are freed.
//
// The loop does not read a clock. Its driver moves the time: the desktop with the real clock, tests by hand. Times are
// kept in whole microseconds, so ten steps of 0.1 s meet a timer of 1 s.
class Loop {
 public:
  Loop();
  ~Loop();
  Loop(const Loop&) = delete;
  Loop& operator=(const Loop&) = delete;

  double now() const noexcept { return m_now; }  // seconds since the phone was switched on

  void post(const LifeSign& owner, Task task) { after(0, owner, std::move(task)); }
  void after(double seconds, const LifeSign& owner, Task task);
  // Runs before timers that are due at the same moment: the ends of animations.
  void afterAnimation(double seconds, const LifeSign& owner, Task task);

  // Keeps an object that closes itself until the running event has ended.
  void retire(std::shared_ptr<void> object);
  template <class T>
  void retire(std::unique_ptr<T> object) {
    retire(std::shared_ptr<void>(std::move(object)));
  }

  // Frees at once what waits for owners that have gone, not only when it is due.
  void dropEnded();

  // Runs once at the end of each turn, in order of registration.
  void afterTurn(const LifeSign& owner, Task step);

  // For the code that drives the loop. `runUntil` runs all that is due up to that time, then leaves the clock there.
  // What the driver did itself since the last call (taps, opening a page) counts as a turn that ends first. Does
  // nothing inside an event.
  //
  // Events that post each other without end at one moment are interrupted and reported after `LongestChain` of them;
  // they go on at the next call.
  void runUntil(double time);
  static constexpr int LongestChain = 1'000'000;
  bool idle() const noexcept;
  double nextDue() const noexcept;  // infinity when idle
  void endTurn();                   // of what the driver did itself; runs nothing that is due

  // Runs one step of a longer task now: an exception in it is reported, and the next step can follow.
  void run(const Task& step);

  // Called for exceptions that leave an event. The event ends there, the loop goes on. By default they go to stderr. It
  // must not throw itself.
  std::function<void(std::string_view what)> onError;

 private:
  struct Event;
  struct State;
  void add(double seconds, std::uint64_t kind, const LifeSign& owner, Task task);
  void runNext();
  void report(std::string_view what);

  std::unique_ptr<State> m_state;
  double m_now = 0;
};

// Repeats until it is stopped, has run `times` ticks or is destroyed. The first tick comes one interval after
// the start, a whole interval passes after `resume`, and late ticks are not made up. A tick may stop, restart
// or destroy its own timer.
class HostTimer {
 public:
  static constexpr int Forever = 0;
  HostTimer(Loop& loop, double interval, int times = Forever) : m_loop(loop), m_interval(interval), m_times(times) {}

  void start(Task tick, Task done = {});  // `done` follows the last of `times` ticks; a stopped timer has no end
  void stop();
  void pause();
  void resume();
  bool running() const noexcept { return m_running; }  // also while it is paused
  void interval(double seconds) { m_interval = seconds; }
  double interval() const noexcept { return m_interval; }

 private:
  bool ticksLeft() const noexcept { return m_times == Forever || m_left > 0; }
  void schedule();
  void run();
  void goOn();

  Loop& m_loop;
  double m_interval;
  int m_times;
  int m_left = 0;
  bool m_running = false;
  bool m_paused = false;
  std::shared_ptr<std::pair<Task, Task>> m_tasks;  // kept by a running tick, so that it may end the timer
  Lifetime m_life;
};

}  // namespace kx
