#include "desktop/PhoneClock.h"

#include <time.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace kx {

namespace {

double secondsOf(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

}  // namespace

PhoneClock::PhoneClock()
    : secondsAsleep([] { return secondsOf(CLOCK_BOOTTIME) - secondsOf(CLOCK_MONOTONIC); }), m_slept(secondsAsleep()) {
  m_clock.start();
  m_alarm.setSingleShot(true);
  m_alarm.setTimerType(Qt::PreciseTimer);
  m_alarm.callOnTimeout([this] { run(); });
}

PhoneClock::~PhoneClock() {
  m_workers.clear();
  m_workers.waitForDone();
}

void PhoneClock::drive(Loop& loop) {
  m_loop = &loop;
  run();
}

void PhoneClock::stop() {
  m_loop = nullptr;
  m_alarm.stop();
}

void PhoneClock::act(Task task) {
  m_news.push_back({m_life, std::move(task)});
  run();
}

void PhoneClock::post(const LifeSign& owner, Task task) {
  m_news.push_back({owner, std::move(task)});
  m_alarm.start(0);
}

void PhoneClock::beside(const LifeSign& owner, Task work, Task done) {
  ++m_working;
  m_workers.start([this, owner, work = std::move(work), done = std::move(done)] {
    work();
    // The alarm is where this object's own thread takes news from others.
    QMetaObject::invokeMethod(
        &m_alarm,
        [this, owner, done] {
          --m_working;
          post(owner, done);
        },
        Qt::QueuedConnection);
  });
}

// The loop's own time may lie far back: it is brought up to date before the news come in, so that whatever they start
// counts from now.
void PhoneClock::run() {
  if (!m_loop) return;
  wake();
  const double time = now();  // the next run finds out when the program has stood still in this one
  m_loop->runUntil(time);
  for (News& news : std::exchange(m_news, {})) m_loop->post(news.owner, std::move(news.task));
  m_loop->runUntil(time);
  sleep();
  if (onRun) onRun();
}

// A program that stood still has slept, too: in the one turn that follows, no answer could come in time. One second of
// a sleep is lived through, so that all who count seconds notice it before any news come in.
void PhoneClock::wake() {
  constexpr double Lived = 1;
  const double asleep = secondsAsleep(), stoodStill = std::max(now() - m_loop->nextDue(), 0.);
  const double slept = asleep - m_slept + stoodStill;
  if (slept < Lived) return;
  m_slept = asleep;
  m_lived += Lived - stoodStill;
  if (onWake) onWake(slept - Lived);
}

void PhoneClock::sleep() {
  constexpr double Longest = 3600;
  const double wait = m_news.empty() ? m_loop->nextDue() - now() : 0;
  if (std::isinf(wait)) return m_alarm.stop();
  m_alarm.start(int(std::ceil(std::clamp(wait, 0., Longest) * 1000)));
}

}  // namespace kx
