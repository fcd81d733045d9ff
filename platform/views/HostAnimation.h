#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {

class Animator;

// One movement of one view, described and then started:
//   page.animate(panel).y(height, 0).seconds(0.25).curve(Curve::Decel).onEnd(m_life, [this](bool) { shown();
//   }).start();
// Shifts are in points, angles in degrees. A missing `from` is the value at the start. The last value stays.
//
// A later movement of the same property of the same view ends the earlier one, from the moment its own delay is
// over. Every started movement reports one end: true when it ran out, false when it was stopped or replaced.
//
// A movement runs and ends on time while its view is hidden or out of the window. All handlers run as events of
// their own, never inside `start` or `stop`, and may do anything: destroy the view, start the next, close the page.
class HostAnimation {
 public:
  static constexpr int Forever = 0;
  using From = std::optional<double>;

  HostAnimation(Animator& animator, HostView& view);

  HostAnimation& x(From from, double to);
  HostAnimation& y(From from, double to);
  HostAnimation& scaleX(From from, double to);
  HostAnimation& scaleY(From from, double to);
  HostAnimation& scale(From from, double to) { return scaleX(from, to).scaleY(from, to); }
  HostAnimation& alpha(From from, double to);
  HostAnimation& rotate(From from, double to);
  HostAnimation& flip(From from, double to);
  // Moves the frame itself; what is left out stays as it is.
  struct Frame {
    std::optional<double> x, y, width, height;
  };
  HostAnimation& frame(Frame to) { return frame({}, to); }
  HostAnimation& frame(Frame from, Frame to);
  // Called 60 times a second with the way done so far, the curve included, and with the last value before the end.
  // Without an owner the steps end with the view.
  HostAnimation& onProgress(std::function<void(double zeroToOne)> step);
  HostAnimation& onProgress(const LifeSign& owner, std::function<void(double zeroToOne)> step);

  HostAnimation& seconds(double duration);  // 0.25 by default
  HostAnimation& after(double delay);       // start values are written when it is over
  HostAnimation& curve(Curve curve);
  HostAnimation& times(int runs);               // Forever: until stopped
  HostAnimation& andBack(bool reverse = true);  // each run goes there and back and takes twice as long
  HostAnimation& restoreAtEnd(bool restore = true);
  HostAnimation& onStart(const LifeSign& owner, std::function<void()> handler);  // when the delay is over
  HostAnimation& onEnd(const LifeSign& owner, std::function<void(bool finished)> handler);

  // A running movement can be stopped; dropping this handle stops nothing.
  class Running {
   public:
    void stop();  // the view keeps the values of this moment
    bool on() const;

   private:
    friend class Animator;
    std::weak_ptr<void> m_run;
  };
  // Starts the movement. One description can be started several times.
  Running start();

  struct Plan;  // for the Animator

 private:
  Plan& plan();  // for writing; running movements keep the plan with which they were started

  std::shared_ptr<Plan> m_plan;
  Ref<HostView> m_view;
  Animator* m_animator;
};

// Stops all that moves this view.
void clearAnimations(HostView& view);

}  // namespace kx
