#include "engine_script_support/host/HostFlyController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine_script_support/host/rotations.h"

namespace kx::engine {
namespace {

constexpr double Speed = 1;  // units in a second, when nobody says how long the flight takes

constexpr double Steepness = 3;

// The part of the way that is done after a part of the time, and the other way round.
double wayAfter(FlyCurve curve, double time) {
  if (curve == FlyCurve::FAT_LINEAR) return time;
  return 0.5 + std::atan(Steepness * (2 * time - 1)) / (2 * std::atan(Steepness));
}
double timeFor(FlyCurve curve, double way) {
  if (curve == FlyCurve::FAT_LINEAR) return way;
  return 0.5 + std::tan((2 * way - 1) * std::atan(Steepness)) / (2 * Steepness);
}

}  // namespace

void HostFlyController::addFlyPoint(const XMATRIX4& matrix, double percent) {
  if (std::exchange(m_stopped, false)) m_path.clear();
  m_path.push_back({matrix, percent});
}

void HostFlyController::start(const Any& world, FlyObject type, const Any& object, FlyCurve curve) {
  if (m_path.empty()) return;
  m_object = type == FlyObject::AT_USER_DATA ? nullptr : object.share<Placed>();
  m_curve = curve;
  m_time = m_duration = 0;
  for (std::size_t i = 1; i < m_path.size(); ++i)
    m_duration += (m_path[i].matrix.GetTransPart() - m_path[i - 1].matrix.GetTransPart()).Magnitude() / Speed;
  m_flying = true;
  m_paused = false;
}

void HostFlyController::stop() {
  m_flying = m_paused = false;
  m_stopped = true;
}

XMATRIX4 HostFlyController::placeAt(double percent) const {
  if (!(percent < m_path.back().percent)) return m_path.back().matrix;  // others before it may lie at the same place
  const auto next = std::ranges::find_if(m_path, [&](const Point& point) { return point.percent >= percent; });
  if (next == m_path.begin()) return next->matrix;
  const Point& last = *std::prev(next);
  return between(last.matrix, next->matrix, (percent - last.percent) / (next->percent - last.percent));
}

std::optional<XMATRIX4> HostFlyController::seek(double percent) {
  if (m_path.empty() || std::isnan(percent)) return {};
  percent = std::clamp(percent, 0., 1.);  // the curve means nothing beyond its ends
  const XMATRIX4 place = placeAt(percent);
  if (m_object) m_object->place = place;
  m_time = m_duration * timeFor(m_curve, percent);
  return place;
}

void HostFlyController::advance(double seconds) {
  if (!isPlaying()) return;
  m_time += seconds;
  const bool counts = std::isfinite(m_time) && !std::isnan(m_duration);  // unless a script has divided by zero
  const bool ends = !counts || (m_time >= m_duration && !m_loop);
  if (m_loop && m_duration > 0) m_time = std::fmod(m_time, m_duration);
  m_flying = !ends;
  show(ends || m_duration <= 0 ? 1 : wayAfter(m_curve, m_time / m_duration));
}

void HostFlyController::show(double percent) {
  const XMATRIX4 place = placeAt(percent);
  if (m_object) m_object->place = place;
  if (!m_flying) {  // at its end; whoever hears of that may set up the next path
    m_path.clear();
    m_object.reset();
  }
  const Change change = m_change;  // it may set another
  if (change) change(*this, place, m_duration, percent);
}

}  // namespace kx::engine
