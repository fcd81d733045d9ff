#include "platform/views/Animator.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>
#include <utility>

#include "platform/views/HostAnimationPlan.h"

namespace kx {

using Plan = HostAnimation::Plan;

// One start of a description. The loop keeps it until its end is due, also when its view is gone: whoever waits for
// the end then still hears of it in time.
struct Animator::Run {
  std::shared_ptr<const Plan> plan;
  Animator* animator;
  LifeSign animatorLives;
  HostView* view;  // none once the view is gone

  struct Value {
    double from, before;
  };
  std::vector<Value> values;  // one for each track, taken when the delay is over
  double begin = 0;
  double way = -1;  // last written
  int ticks = 0;
  bool begun = false;
  bool ended = false;
};

// What a view knows of its movements: those that wait or run, in the order of their start.
struct Animator::Moves {
  std::vector<RunPtr> runs;
  ~Moves();
};

namespace {

constexpr double TicksPerSecond = 60;

double& valueOf(Plan::Property property, ViewCore::Motion& motion, Rect& frame) {
  switch (property) {
    case Plan::X: return motion.shift.x;
    case Plan::Y: return motion.shift.y;
    case Plan::ScaleX: return motion.scale.x;
    case Plan::ScaleY: return motion.scale.y;
    case Plan::Alpha: return motion.alpha;
    case Plan::Degrees: return motion.degrees;
    case Plan::Flip: return motion.flipDegrees;
    case Plan::FrameX: return frame.x;
    case Plan::FrameY: return frame.y;
    case Plan::FrameWidth: return frame.width;
    case Plan::FrameHeight: break;
  }
  return frame.height;
}

// How many points of a view's rim move when a value changes by one. A tenth of its light is as much as a few points.
double reachOf(Plan::Property property, Size size) {
  switch (property) {
    case Plan::Alpha: return 25;
    case Plan::ScaleX: return size.width / 2;
    case Plan::ScaleY: return size.height / 2;
    case Plan::Degrees:
    case Plan::Flip: return std::max(size.width, size.height) / 2 * std::numbers::pi / 180;
    default: return 1;
  }
}

// Curves that swing past their goal must not make a view more than opaque or less than empty.
double allowed(Plan::Property property, double value) {
  if (property == Plan::Alpha) return std::clamp(value, 0., 1.);
  if (property == Plan::FrameWidth || property == Plan::FrameHeight) return std::max(value, 0.);
  return value;
}

}  // namespace

// A view that waits for the end of its own movement holds itself until then.
Animator::~Animator() {
  m_life.restart();
  for (const RunPtr& run : std::exchange(m_moving, {})) run->plan = nullptr;
}

Animator::Moves& Animator::movesOf(HostView& view) {
  if (!view.m_moves) view.m_moves = std::make_shared<Moves>();
  return *static_cast<Moves*>(view.m_moves.get());
}

HostAnimation::Running Animator::start(std::shared_ptr<const Plan> plan, HostView& view) {
  const auto run = std::make_shared<Run>(Run{std::move(plan), this, m_life, &view, {}});
  movesOf(view).runs.push_back(run);
  const Plan& what = *run->plan;
  if (what.delay > 0) {
    m_loop.afterAnimation(what.delay, m_life, [this, run] {
      begin(run);
      announce(run);
    });
  } else {
    begin(run);
    if (what.started.call || what.step.call) m_loop.afterAnimation(0, m_life, [this, run] { announce(run); });
  }
  if (!what.endless()) m_loop.afterAnimation(what.delay + what.total(), m_life, [this, run] { runOut(run); });
  HostAnimation::Running running;
  running.m_run = run;
  return running;
}

void Animator::begin(const RunPtr& run) {
  if (run->ended) return;
  run->begun = true;
  run->begin = m_loop.now();
  if (!run->view) return;
  replaceEarlier(*run);
  takeValues(*run);
  m_moving.push_back(run);
  write(*run, run->plan->wayAt(0));
}

// A handler may end its own movement, so each caller keeps the plan that holds the handler.
void Animator::announce(const RunPtr& run) {
  if (run->ended) return;
  const auto plan = run->plan;
  if (plan->started.on()) plan->started.call();
  if (plan->step.call) tick(run);
}

// Steps come through the loop and not with the frames, so that they are the same on every host.
void Animator::tick(const RunPtr& run) {
  if (run->ended) return;
  const auto plan = run->plan;
  step(*run, plan->wayAt(m_loop.now() - run->begin));
  const double next = ++run->ticks / TicksPerSecond;
  if (run->ended || (!plan->endless() && next >= plan->total())) return;
  m_loop.afterAnimation(run->begin + next - m_loop.now(), m_life, [this, run] { tick(run); });
}

void Animator::step(const Run& run, double way) {
  const auto& step = run.plan->step;
  if (step.on() && (step.owner || run.view)) step.call(way);
}

void Animator::runOut(const RunPtr& run) {
  if (run->ended) return;
  const auto plan = run->plan;
  const double last = plan->wayAt(plan->total());
  if (plan->restore) {
    restore(*run);
  } else {
    write(*run, last);
  }
  run->ended = true;
  forget(run);
  step(*run, last);
  if (plan->ended.on()) plan->ended.call(true);
}

void Animator::breakOff(const RunPtr& run) {
  if (std::exchange(run->ended, true)) return;
  if (run->begun) write(*run, run->plan->wayAt(m_loop.now() - run->begin));
  forget(run);
  // The loop still holds the run until it would have been due; what its handlers hold goes now.
  const auto plan = std::exchange(run->plan, nullptr);
  if (plan->ended.on()) m_loop.afterAnimation(0, *plan->ended.owner, [plan] { plan->ended.call(false); });
}

void Animator::replaceEarlier(const Run& run) {
  std::vector<RunPtr> replaced;
  for (const RunPtr& earlier : movesOf(*run.view).runs) {
    if (earlier.get() == &run) break;
    if (earlier->plan->properties & run.plan->properties) replaced.push_back(earlier);
  }
  for (const RunPtr& earlier : replaced) breakOff(earlier);
}

void Animator::forget(const RunPtr& run) {
  std::erase(m_moving, run);
  if (run->view) std::erase(movesOf(*run->view).runs, run);
}

// ---- Values

void Animator::takeValues(Run& run) {
  Rect frame = run.view->frame();
  ViewCore::Motion motion = run.view->motion();
  for (const Plan::Track& track : run.plan->tracks) {
    const double before = valueOf(track.property, motion, frame);
    run.values.push_back({track.from.value_or(before), before});
  }
}

// Only what it moves: the rest of the frame belongs to others, who may have changed it since the last time.
template <class ValueOf>
void Animator::put(const Run& run, ValueOf value) {
  const Plan& plan = *run.plan;
  if (!run.view || run.values.size() != plan.tracks.size() || plan.tracks.empty()) return;
  Rect frame = run.view->frame();
  ViewCore::Motion unmoved;
  // Asking for the motion marks the view for painting.
  ViewCore::Motion& motion = (plan.properties & ~Plan::AnyFrame) ? run.view->moving() : unmoved;
  for (std::size_t i = 0; i < plan.tracks.size(); ++i) {
    const Plan::Track& track = plan.tracks[i];
    valueOf(track.property, motion, frame) = allowed(track.property, value(track, run.values[i]));
  }
  if (plan.properties & Plan::AnyFrame) run.view->placeAt(frame);
}

void Animator::write(Run& run, double way) {
  if (std::exchange(run.way, way) == way) return;
  put(run, [way](const Plan::Track& track, Run::Value value) { return value.from + (track.to - value.from) * way; });
}

void Animator::restore(const Run& run) {
  put(run, [](const Plan::Track&, Run::Value value) { return value.before; });
}

// ---- Frames

void Animator::frame(double now) {
  for (const RunPtr& run : m_moving) write(*run, run->plan->wayAt(now - run->begin));
  std::erase_if(m_watchers, [](const Watcher& watcher) { return !watcher.step; });
  for (const Watcher& watcher : m_watchers) watcher.step(now);
}

bool Animator::busy() const noexcept {
  return !m_moving.empty() ||
         std::any_of(m_watchers.begin(), m_watchers.end(), [](const Watcher& watcher) { return bool(watcher.step); });
}

// How long nobody can tell that it stands still: until something has moved by a few points.
double Animator::restOf(const Run& run) {
  constexpr double FewPoints = 2.5, Longest = 1. / 20;
  const Plan& plan = *run.plan;
  const double haste = plan.curve == Curve::Linear ? 1 : 2;  // of its fastest part
  double speed = 0;                                          // in points a second
  for (std::size_t i = 0; i < plan.tracks.size(); ++i) {
    const double change = std::abs(plan.tracks[i].to - run.values[i].from);
    speed = std::max(speed, haste * change * reachOf(plan.tracks[i].property, run.view->frame().size()) / plan.seconds);
  }
  const double rest = std::min(Longest, FewPoints / speed);
  return plan.endless() ? std::max(rest, Ornament) : rest;
}

double Animator::rest() const {
  double rest = std::numeric_limits<double>::infinity();
  for (const RunPtr& run : m_moving) rest = std::min(rest, restOf(*run));
  for (const Watcher& watcher : m_watchers) {
    if (watcher.step) rest = std::min(rest, *watcher.next - m_loop.now());
  }
  return std::max(rest, 0.);
}

void Animator::eachFrame(const LifeSign& owner, std::function<double(double)> step) {
  const auto next = std::make_shared<double>(0);
  m_watchers.push_back({{owner, [next, step = std::move(step)](double now) { *next = now + step(now); }}, next});
}

// ---- The ends of views

void Animator::drop(HostView& view) {
  if (!view.m_moves) return;
  for (const RunPtr& run : std::vector<RunPtr>(movesOf(view).runs)) {
    if (run->animatorLives.on()) run->animator->breakOff(run);
  }
}

Animator::Moves::~Moves() {
  for (const RunPtr& run : std::exchange(runs, {})) {
    run->view = nullptr;
    if (!run->animatorLives.on()) continue;
    // An endless movement has nothing left to wait for; any other still ends when it is due.
    if (run->plan->endless()) {
      run->animator->breakOff(run);
    } else {
      run->animator->forget(run);
    }
  }
}

// ---- The handle

void HostAnimation::Running::stop() {
  const auto run = std::static_pointer_cast<Animator::Run>(m_run.lock());
  if (run && run->animatorLives.on()) run->animator->breakOff(run);
}

bool HostAnimation::Running::on() const {
  const auto run = std::static_pointer_cast<Animator::Run>(m_run.lock());
  return run && !run->ended && run->animatorLives.on();
}

}  // namespace kx
