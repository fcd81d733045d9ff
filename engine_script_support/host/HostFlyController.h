#pragma once
#include <optional>

#include "engine_script_support/host/World.h"

namespace kx::engine {

enum class FlyObject { AT_ACTOR, AT_COMPONENT, AT_CAMERA_BASE, AT_USER_DATA };  // the last moves nothing by itself
enum class FlyCurve { FAT_LINEAR, FAT_ATAN };                                   // the second starts and ends slowly

// The engine's own flight along key transforms, each with the part of the way at which it is reached.
class HostFlyController : public EngineObject {
 public:
  using Change = std::function<void(HostFlyController&, const XMATRIX4& matrix, double duration, double percent)>;
  using EngineObject::EngineObject;

  void addFlyPoint(const XMATRIX4& matrix, double percent);  // the first after a stop begins a new path
  // The object goes to another place at each step; without a duration its way decides.
  void start(const Any& world, FlyObject type, const Any& object, FlyCurve curve);
  void setDuration(double seconds) { m_duration = seconds; }
  void setTime(double microseconds) { m_time = microseconds / 1e6; }
  void setLoop(bool loop) { m_loop = loop; }
  void stop();
  void pause() { m_paused = true; }
  void resume() { m_paused = false; }
  bool isPlaying() const { return m_flying && !m_paused; }
  void onChange(Change change) { m_change = std::move(change); }

  // Where the flight is after a part of its way, and moves the object there. A path can be looked at until it has been
  // flown to its end; then there is none.
  std::optional<XMATRIX4> seek(double percent);
  void advance(double seconds);

 private:
  struct Point {
    XMATRIX4 matrix;
    double percent;
  };

  XMATRIX4 placeAt(double percent) const;
  void show(double percent);

  std::vector<Point> m_path;
  std::shared_ptr<Placed> m_object;
  FlyCurve m_curve = FlyCurve::FAT_ATAN;
  double m_duration = 0, m_time = 0;
  bool m_flying = false, m_paused = false, m_loop = false, m_stopped = false;
  Change m_change;
};

}  // namespace kx::engine
