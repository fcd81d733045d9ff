#pragma once
#include <QElapsedTimer>
#include <QThreadPool>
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
  ~PhoneClock();

  void drive(Loop& loop);  // from now on
  void stop();             // before the loop ends

  // What a person does: an event of the phone, carried out within this call.
  void act(Task task);
  // News from outside, such as an answer of a server: an event of the phone, always after the running one.
  void post(const LifeSign& owner, Task task);
  void run();  // all that is due now
  // Runs `work` on another thread and then `done` as news from outside. `work` must touch nothing of the phone.
  void beside(const LifeSign& owner, Task work, Task done);
  int working() const { return m_working; }

  QObject& owner() { return m_alarm; }  // of Qt's own objects that must end with the phone

  double now() const { return double(m_clock.nsecsElapsed()) * 1e-9 + m_lived; }  // on the loop's scale

  std::function<void()> onRun;  // after events may have changed something
  // While the computer sleeps or the program stands still, so do the phone's events. The day goes on meanwhile.
  std::function<void(double seconds)> onWake;
  std::function<double()> secondsAsleep;  // since the computer has been started

 private:
  struct News {
    LifeSign owner;
    Task task;
  };
  void wake();
  void sleep();

  Loop* m_loop = nullptr;
  std::vector<News> m_news;
  QElapsedTimer m_clock;
  double m_slept, m_lived = 0;
  QTimer m_alarm;
  int m_working = 0;
  Lifetime m_life;
  QThreadPool m_workers;  // ends first
};

}  // namespace kx
