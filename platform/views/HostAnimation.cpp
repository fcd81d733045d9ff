/*
 * Describes an animation step by step and hands the description to an Animator. The setters write
 * into a shared Plan and return the animation, so calls can be chained; start passes that plan and
 * the view on. While it runs, Plan::wayAt turns elapsed time into a position between the two ends,
 * with eased giving its shape.
 */
#include "platform/views/HostAnimation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/views/Animator.h"
#include "platform/views/HostAnimationPlan.h"

namespace kx {
namespace {

// One arc of the bounce, on a scale where the whole way is 2.75 long: where it ends, where its
// lowest point lies, and the value there.
struct Hop {
  double until, middle, height;
};
double bounced(double p) {
  constexpr double width = 2.75;
  constexpr Hop hops[] = {{1, 0, 0}, {2, 1.5, 0.75}, {2.5, 2.25, 0.9375}, {width, 2.625, 0.984375}};
  // The search leaves out the last hop, so it is the answer when none matches. That happens at p =
  // 1, where 2.75 < 2.75 is false.
  const Hop& hop = *std::find_if(hops, std::end(hops) - 1, [&](const Hop& each) { return p * width < each.until; });
  p -= hop.middle / width;
  // Halfway, 0.5 * 2.75 = 1.375 falls in the second hop: (1.375 - 1.5)² + 0.75 is about 0.766.
  return width * width * p * p + hop.height;
}

// A cubic through 0 and 1 that goes beyond its goal and returns: at 0.5 it is already 1.125.
double overshot(double p) {
  constexpr double tension = 2;
  p -= 1;
  return p * p * ((tension + 1) * p + tension) + 1;
}

// NaN fails the comparison as well and becomes 0.
double atLeastZero(double seconds) { return seconds > 0 ? seconds : 0; }

}  // namespace

double eased(Curve curve, double progress) {
  const double p = std::clamp(progress, 0., 1.);
  switch (curve) {
    case Curve::Linear: return p;
    case Curve::Accel: return p * p;
    case Curve::Decel: return 1 - (1 - p) * (1 - p);
    case Curve::Overshoot: return overshot(p);
    case Curve::Bounce: return bounced(p);
    case Curve::AccelDecel: break;
  }
  return (1 - std::cos(p * std::numbers::pi)) / 2;
}

void HostAnimation::Plan::move(Property property, From from, double to) {
  // A property has one track at most, so a later call for the same one replaces the earlier.
  std::erase_if(tracks, [&](const Track& track) { return track.property == property; });
  tracks.push_back({property, from, to});
  properties |= bit(property);
}

double HostAnimation::Plan::wayAt(double elapsed) const {
  // A finished run rests at its goal, or at its beginning if it goes back. Without a duration this
  // holds from the first moment, even for an endless one, and the division below never meets 0.
  if (seconds <= 0 || (!endless() && elapsed >= total())) return back ? 0 : 1;
  // There and back is a period of two durations. With 2 seconds each way, 3 seconds give 1.5,
  // which is folded to 0.5 on the way back.
  const double at = std::fmod(std::max(elapsed, 0.), seconds * (back ? 2 : 1)) / seconds;
  return eased(curve, at > 1 ? 2 - at : at);
}

HostAnimation::HostAnimation(Animator& animator, HostView& view)
    : m_plan(std::make_shared<Plan>()), m_view(view), m_animator(&animator) {}

HostAnimation::Plan& HostAnimation::plan() {
  // Copies the plan when someone else holds it too, so that changing this animation after start
  // can't alter a plan still in use. Every setter has to go through here.
  if (m_plan.use_count() > 1) m_plan = std::make_shared<Plan>(*m_plan);
  return *m_plan;
}

HostAnimation& HostAnimation::x(From from, double to) {
  plan().move(Plan::X, from, to);
  return *this;
}
HostAnimation& HostAnimation::y(From from, double to) {
  plan().move(Plan::Y, from, to);
  return *this;
}
HostAnimation& HostAnimation::scaleX(From from, double to) {
  plan().move(Plan::ScaleX, from, to);
  return *this;
}
HostAnimation& HostAnimation::scaleY(From from, double to) {
  plan().move(Plan::ScaleY, from, to);
  return *this;
}
HostAnimation& HostAnimation::alpha(From from, double to) {
  plan().move(Plan::Alpha, from, to);
  return *this;
}
HostAnimation& HostAnimation::rotate(From from, double to) {
  plan().move(Plan::Degrees, from, to);
  return *this;
}
HostAnimation& HostAnimation::flip(From from, double to) {
  plan().move(Plan::Flip, from, to);
  return *this;
}

HostAnimation& HostAnimation::frame(Frame from, Frame to) {
  Plan& changed = plan();
  // Sides that the goal leaves out get no track and aren't animated.
  if (to.x) changed.move(Plan::FrameX, from.x, *to.x);
  if (to.y) changed.move(Plan::FrameY, from.y, *to.y);
  if (to.width) changed.move(Plan::FrameWidth, from.width, *to.width);
  if (to.height) changed.move(Plan::FrameHeight, from.height, *to.height);
  return *this;
}

// There is one place for a step handler, so this and the form with an owner replace each other.
// Here no owner limits how long it is called.
HostAnimation& HostAnimation::onProgress(std::function<void(double)> step) {
  plan().step = {std::nullopt, std::move(step)};
  return *this;
}
HostAnimation& HostAnimation::onProgress(const LifeSign& owner, std::function<void(double)> step) {
  plan().step = {owner, std::move(step)};
  return *this;
}
HostAnimation& HostAnimation::onStart(const LifeSign& owner, std::function<void()> handler) {
  plan().started = {owner, std::move(handler)};
  return *this;
}
HostAnimation& HostAnimation::onEnd(const LifeSign& owner, std::function<void(bool)> handler) {
  plan().ended = {owner, std::move(handler)};
  return *this;
}

HostAnimation& HostAnimation::seconds(double duration) {
  plan().seconds = atLeastZero(duration);
  return *this;
}
HostAnimation& HostAnimation::after(double delay) {
  plan().delay = atLeastZero(delay);
  return *this;
}
HostAnimation& HostAnimation::curve(Curve curve) {
  plan().curve = curve;
  return *this;
}
HostAnimation& HostAnimation::times(int runs) {
  // Anything below Forever counts as Forever.
  plan().times = std::max(runs, Forever);
  return *this;
}
HostAnimation& HostAnimation::andBack(bool reverse) {
  plan().back = reverse;
  return *this;
}
HostAnimation& HostAnimation::restoreAtEnd(bool restore) {
  plan().restore = restore;
  return *this;
}

HostAnimation::Running HostAnimation::start() { return m_animator->start(m_plan, *m_view); }

void clearAnimations(HostView& view) { Animator::drop(view); }

}  // namespace kx
