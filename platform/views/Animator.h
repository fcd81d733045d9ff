#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "platform/time/Callback.h"
#include "platform/time/Loop.h"
#include "platform/views/HostAnimation.h"

namespace kx {

// Moves the views of one phone. Movements end through the loop, at their exact time; the values in between are written
// just before a frame is painted.
class Animator {
 public:
  explicit Animator(Loop& loop) : m_loop(loop) {}
  Animator(const Animator&) = delete;
  ~Animator();

  // ---- For the code that drives the phone: a frame before each painting, as long as something moves.
  void frame(double now);
  bool busy() const noexcept;
  double rest() const;                         // seconds until something looks different
  static constexpr double Ornament = 1. / 30;  // seconds a frame for mere decoration

  // ---- For views
  // Ends all movements of this view, but not of the views below it. `silence` calls it for every view that it silences.
  static void drop(HostView& view);
  // For views that draw another picture at each frame. The step may only ask for painting; it returns after how many
  // seconds it wants the next frame.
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
