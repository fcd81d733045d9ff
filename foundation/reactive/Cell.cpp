#include "foundation/reactive/Cell.h"

#include <algorithm>
#include <cstdio>
#include <map>

namespace kx {

// The woken watchers of this thread, by age. A write starts a flush and returns when it has ended; writes that
// callbacks make meanwhile add to the same flush.
struct Flush {
  static constexpr int MostRuns = 101;  // of one watcher within one flush

  std::map<std::uint64_t, Watcher*> waiting;
  std::map<std::uint64_t, int> runs;
  int held = 0;  // by writes that belong together
  bool running = false;

  void runIfFree() {
    if (!running && held == 0) run();
  }
  void run() {
    struct End {
      Flush& flush;
      ~End() {
        flush.running = false;
        flush.waiting.clear();
        flush.runs.clear();
      }
    } end{*this};
    running = true;
    while (!waiting.empty()) {
      const auto [id, watcher] = *waiting.begin();
      waiting.erase(waiting.begin());
      if (++runs[id] > MostRuns) {
        std::fputs("A watcher keeps changing what it watches; the rest of this update is dropped.\n", stderr);
        return;
      }
      const auto kept = watcher->shared_from_this();  // its callback may end it
      watcher->run();
    }
  }
};

namespace {
thread_local Flush t_flush;
thread_local std::uint64_t t_lastId = 0;
}  // namespace

thread_local Watcher* Readers::s_reading = nullptr;

Readers::~Readers() {
  for (Watcher* watcher : m_watchers) std::erase(watcher->m_sources, this);
}

void Readers::record() const {
  auto& sources = s_reading->m_sources;
  if (std::find(sources.begin(), sources.end(), this) != sources.end()) return;
  sources.push_back(this);
  m_watchers.push_back(s_reading);
}

void Readers::wakeAll() const {
  for (Watcher* watcher : m_watchers) t_flush.waiting.emplace(watcher->m_id, watcher);
  t_flush.runIfFree();
}

void writeTogether(const std::function<void()>& writes) {
  {
    struct Hold {
      Hold() { ++t_flush.held; }
      ~Hold() { --t_flush.held; }
    } hold;
    writes();
  }
  t_flush.runIfFree();
}

Watcher::Watcher() : m_id(++t_lastId) {}

Watcher::~Watcher() { end(); }

void Watcher::end() {
  forget();
  t_flush.waiting.erase(m_id);
}

void Watcher::forget() {
  for (const Readers* source : m_sources) std::erase(source->m_watchers, this);
  m_sources.clear();
}

void Watcher::evaluate(const std::function<void()>& getter) {
  struct Reading {
    Watcher* const outer = Readers::s_reading;
    ~Reading() { Readers::s_reading = outer; }
  } reading;
  forget();
  Readers::s_reading = this;
  getter();
}

void Binder::clear() {
  for (const auto& watcher : std::exchange(m_watchers, {})) watcher->end();
}

}  // namespace kx
