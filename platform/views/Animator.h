#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "platform/time/Callback.h"
#include "platform/time/Loop.h"
#include "platform/views/HostAnimation.h"

namespace kx {

// Moves the views of one phone. Movements end through the loop, at their exact time; the values in between are
// written whenever a frame is about to be painted.
class Animator {
 public:
  explicit Animator(Loop& loop) : m_loop(loop) {}
  Animator(const Animator&) = delete;
  ~Animator();

  // ---- For whoever drives the phone: a frame before each painting, as long as something moves.
  void frame(double now);
  bool busy() const noexcept;
  double rest() const;                         // how long nothing will look different, in seconds
  static constexpr double Ornament = 1. / 30;  // what moves for its own sake needs no more frames

  // ---- For views
  // Ends all that moves this view, but nothing below it. `silence` calls it for every view that it silences.
  static void drop(HostView& view);
  // For views that draw something else from frame to frame. The step must only ask for painting, and answers how long
  // that will do, in seconds.
  void eachFrame(const LifeSign& owner, std::function<double(double now)> step);

  Loop& loop() const noexcept { return m_loop; }

 private:
  friend class HostAnimation;
  friend class HostAnimation::Running;
  struct Run;
  struct Moves;
  using RunPtr = std::shared_ptr<Run>;

  HostAnimation::Running start(std::shared_ptr<const HostAnimation::Plan> plan, HostView& view);
  void begin(const RunPtr& run);
  void announce(const RunPtr& run);
  void tick(const RunPtr& run);
  void runOut(const RunPtr& run);
  void breakOff(const RunPtr& run);
  void replaceEarlier(const Run& run);
  void forget(const RunPtr& run);

  static Moves& movesOf(HostView& view);
  static void step(const Run& run, double way);
  static double restOf(const Run& run);
  static void takeValues(Run& run);
  static void write(Run& run, double way);
  static void restore(const Run& run);
  template <class ValueOf>
  static void put(const Run& run, ValueOf value);

  Loop& m_loop;
  std::vector<RunPtr> m_moving;
  struct Watcher {
    Callback<double> step;
    std::shared_ptr<double> next;  // when it wants a frame
  };
  std::vector<Watcher> m_watchers;
  Lifetime m_life;
};

}  // namespace kx
