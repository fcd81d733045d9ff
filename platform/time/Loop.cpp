#include "platform/time/Loop.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <deque>
#include <exception>
#include <iterator>
#include <limits>

namespace kx {

namespace {

// Takes out what belongs to dead owners. What that holds ends with the result, when the container is whole again: its
// end may post something new.
template <class Container>
Container takeEnded(Container& all, auto lives) {
  const auto ended = std::stable_partition(all.begin(), all.end(), lives);
  Container result(std::make_move_iterator(ended), std::make_move_iterator(all.end()));
  all.erase(ended, all.end());
  return result;
}

}  // namespace

struct Loop::Event {
  // Timers come after the ends of animations at the same moment, then the order of posting counts.
  static constexpr std::uint64_t Timer = std::uint64_t{1} << 63;

  double due;
  std::uint64_t order;
  LifeSign owner;
  Task task;

  std::uint64_t number() const noexcept { return order & ~Timer; }
  bool operator<(const Event& other) const noexcept {
    return due < other.due || (due == other.due && order < other.order);
  }
};

struct Loop::State {
  struct Step {
    LifeSign owner;
    Task task;
  };
  using Later = std::vector<std::unique_ptr<Event>>;

  std::deque<Event> posted;  // due at the moment of posting, hence already in order
  Later later;               // a heap with the next event in front
  std::uint64_t lastNumber = 0;
  std::deque<Step> steps;  // a step may add others while it runs
  std::vector<std::shared_ptr<void>> retired;

  // Events of dead owners are skipped when their time comes. Long before that they are searched for and freed: once a
  // second, and whenever the events have doubled.
  double nextSweep = 0;
  std::size_t sweepSize = 0;

  bool running = false;
  bool closed = false;

  static bool comesAfter(const std::unique_ptr<Event>& a, const std::unique_ptr<Event>& b) { return *b < *a; }

  const Event* next() const noexcept {
    if (later.empty()) return posted.empty() ? nullptr : &posted.front();
    return !posted.empty() && posted.front() < *later.front() ? &posted.front() : later.front().get();
  }

  Event take() {
    if (next() == (posted.empty() ? nullptr : &posted.front())) {
      Event event = std::move(posted.front());
      posted.pop_front();
      return event;
    }
    std::pop_heap(later.begin(), later.end(), comesAfter);
    Event event = std::move(*later.back());
    later.pop_back();
    return event;
  }

  void sweep(double now) {
    if (now >= nextSweep || later.size() > sweepSize) dropEnded(now);
  }
  void dropEnded(double now) {
    const Later ended = takeEnded(later, [](const auto& event) { return event->owner.on(); });
    std::make_heap(later.begin(), later.end(), comesAfter);
    nextSweep = now + 1;
    sweepSize = later.size() * 2 + 64;
  }
};

namespace {

double wholeMicroseconds(double time) { return time < 1e9 ? std::floor(time * 1e6 + 0.5) / 1e6 : time; }

// For a flag that is on while a block runs.
class Raised {
 public:
  explicit Raised(bool& flag) : m_flag(flag) { m_flag = true; }
  ~Raised() { m_flag = false; }
  Raised(const Raised&) = delete;
  Raised& operator=(const Raised&) = delete;

 private:
  bool& m_flag;
};

}  // namespace

Loop::Loop() : m_state(std::make_unique<State>()) {}

Loop::~Loop() {
  // What ends here may still post or retire something, which is then dropped at once.
  m_state->closed = true;
  m_state->posted.clear();
  m_state->later.clear();
  m_state->steps.clear();
  m_state->retired.clear();
}

void Loop::after(double seconds, const LifeSign& owner, Task task) {
  add(seconds, Event::Timer, owner, std::move(task));
}

void Loop::afterAnimation(double seconds, const LifeSign& owner, Task task) { add(seconds, 0, owner, std::move(task)); }

void Loop::add(double seconds, std::uint64_t kind, const LifeSign& owner, Task task) {
  State& state = *m_state;
  if (state.closed || !task || !owner.on()) return;
  const std::uint64_t order = ++state.lastNumber | kind;
  if (!(seconds > 0) && kind == Event::Timer) {
    state.posted.push_back({m_now, order, owner, std::move(task)});
    return;
  }
  const double due = seconds > 0 ? wholeMicroseconds(m_now + seconds) : m_now;
  state.later.push_back(std::make_unique<Event>(Event{due, order, owner, std::move(task)}));
  std::push_heap(state.later.begin(), state.later.end(), State::comesAfter);
}

void Loop::retire(std::shared_ptr<void> object) {
  if (object && !m_state->closed) m_state->retired.push_back(std::move(object));
}

void Loop::dropEnded() {
  const auto ended = takeEnded(m_state->posted, [](const Event& event) { return event.owner.on(); });
  m_state->dropEnded(m_now);
}

void Loop::afterTurn(const LifeSign& owner, Task step) {
  if (step && !m_state->closed) m_state->steps.push_back({owner, std::move(step)});
}

void Loop::runUntil(double time) {
  State& state = *m_state;
  if (state.running) return;
  const Raised running(state.running);
  endTurn();
  const double end = std::isfinite(time) ? std::max(wholeMicroseconds(time), m_now) : m_now;
  std::uint64_t lastBefore = state.lastNumber;  // what is posted from here on belongs to a chain
  int chain = 0;
  for (const Event* next; (next = state.next()) && next->due <= end;) {
    if (next->due > m_now) {
      m_now = next->due;
      lastBefore = state.lastNumber;
      chain = 0;
    }
    if (next->number() > lastBefore && ++chain > LongestChain) {
      report("events post each other without end");
      break;
    }
    runNext();
  }
  m_now = end;
  state.sweep(m_now);
}

void Loop::runNext() {
  {
    const Event event = m_state->take();
    if (!event.owner.on()) return;
    run(event.task);
  }
  endTurn();
}

void Loop::endTurn() {
  State& state = *m_state;
  bool someEnded = false;
  for (std::size_t i = 0, count = state.steps.size(); i < count; ++i) {
    State::Step& step = state.steps[i];
    if (step.owner.on())
      run(step.task);
    else
      someEnded = true;
  }
  if (someEnded) takeEnded(state.steps, [](const State::Step& step) { return step.owner.on(); });
  while (!state.retired.empty()) std::exchange(state.retired, {}).clear();
  state.sweep(m_now);
}

void Loop::run(const Task& task) {
  try {
    task();
  } catch (const std::exception& error) {
    report(error.what());
  } catch (...) {
    report("an exception without a text");
  }
}

void Loop::report(std::string_view what) {
  if (onError) {
    onError(what);
  } else {
    std::fprintf(stderr, "event failed: %.*s\n", static_cast<int>(what.size()), what.data());
  }
}

bool Loop::idle() const noexcept { return nextDue() == std::numeric_limits<double>::infinity(); }

double Loop::nextDue() const noexcept {
  double due = std::numeric_limits<double>::infinity();
  const auto posted = std::ranges::find_if(m_state->posted, [](const Event& event) { return event.owner.on(); });
  if (posted != m_state->posted.end()) due = posted->due;
  for (const auto& event : m_state->later) {
    if (event->due < due && event->owner.on()) due = event->due;
    if (event == m_state->later.front() && event->owner.on()) break;
  }
  return due;
}

// ---- HostTimer

void HostTimer::start(Task tick, Task done) {
  stop();
  m_tasks = std::make_shared<std::pair<Task, Task>>(std::move(tick), std::move(done));
  m_left = m_times;
  m_running = true;
  schedule();
}

void HostTimer::stop() {
  m_life.restart();
  m_running = m_paused = false;
  m_tasks.reset();
}

void HostTimer::pause() {
  if (!m_running) return;
  m_life.restart();
  m_paused = true;
}

void HostTimer::resume() {
  if (!std::exchange(m_paused, false)) return;
  schedule();
}

void HostTimer::schedule() {
  m_loop.after(m_interval, m_life, [this] { run(); });
}

void HostTimer::run() {
  const auto tasks = m_tasks;
  const LifeSign undisturbed = m_life;  // a tick may stop, restart or destroy this timer
  if (ticksLeft()) {
    if (m_times != Forever) --m_left;
    try {
      if (tasks->first) tasks->first();
    } catch (...) {
      if (undisturbed.on()) goOn();
      throw;
    }
  }
  if (undisturbed.on()) goOn();
}

void HostTimer::goOn() {
  if (ticksLeft()) return schedule();
  const auto tasks = m_tasks;
  stop();
  if (tasks->second) tasks->second();
}

}  // namespace kx
