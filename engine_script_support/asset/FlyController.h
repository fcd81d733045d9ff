#pragma once
#include "engine_script_support/host/Host3DEngine.h"

namespace kx::engine {

// The part of the way at which each point of a path is reached. Without a way only the last is at its end.
std::vector<double> percentsOf(const std::vector<XMATRIX4>& path);

// Moves an actor, or only its callback, along key transforms. Once it has a callback, the engine keeps it until its
// release, so that a flight goes on when nobody else holds it.
class FlyController : public Table {
 public:
  using Tick = std::function<void(const XMATRIX4& matrix, double percent, FlyController& controller)>;

  explicit FlyController(Host3DEngine& engine) : m_engine(engine) {}

  void init(const Any& world);  // before anything else
  const std::shared_ptr<HostFlyController>& getCurrentPlayer() const { return m_player; }
  void setFlyTickCallback(Tick tick);

  // Ends the flight before. Without a duration the engine finds one.
  void flyWithPath(const std::vector<XMATRIX4>& path, const Any& object = {}, FlyCurve curve = FlyCurve::FAT_ATAN,
                   std::optional<double> duration = {}, FlyObject type = FlyObject::AT_USER_DATA);
  void seek(double percent);  // of a path that is not at its end yet
  void setTime(double seconds);
  void setLoop(bool loop);
  void stop();
  void pause();
  void resume();
  bool isPlaying() const { return m_player && m_player->isPlaying(); }
  void release();

 private:
  void listen();

  Host3DEngine& m_engine;
  std::shared_ptr<HostFlyController> m_player;
  std::string m_name;  // under which the engine keeps a player of our own; empty for the shared one
  Tick m_tick;
};

// The class as scripts know it; a table `FlyController` among the globals becomes it.
TableRef makeFlyControllerClass(Host3DEngine& engine);

}  // namespace kx::engine
