#pragma once
#include <QElapsedTimer>
#include <QTimer>
#include <functional>
#include <vector>

#include "platform/time/Loop.h"

namespace kx {

// Moves the loop of one phone with the real clock: it sleeps until the next event is due, and wakes for taps and for
// news from Qt's side.
class PhoneClock {
 public:
  PhoneClock();

  void drive(Loop& loop);  // from now on
  void stop();             // before the loop ends

  // What a person does: an event of the phone, carried out within this call.
  void act(Task task);
  // News from outside, such as an answer of a server: an event of the phone, always after the running one.
  void post(const LifeSign& owner, Task task);
  void run();  // all that is due now

  double now() const { return double(m_clock.nsecsElapsed()) * 1e-9; }  // on the loop's scale

  std::function<void()> onRun;  // after events may have changed something

 private:
  struct News {
    LifeSign owner;
    Task task;
  };
  void sleep();

  Loop* m_loop = nullptr;
  std::vector<News> m_news;
  QElapsedTimer m_clock;
  QTimer m_alarm;
  Lifetime m_life;
};

}  // namespace kx
