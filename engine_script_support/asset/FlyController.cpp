/*
 * Turns a path of key transforms into points for a player of the engine and passes the player's
 * steps on to a callback. init() picks the player, either one of its own under a fresh name or the
 * shared one, and the other methods do nothing to a flight until then. The player's listener holds
 * the controller, and release() cuts that tie for a player of its own.
 */
#include "engine_script_support/asset/FlyController.h"

namespace kx::engine {

std::vector<double> percentsOf(const std::vector<XMATRIX4>& path) {
  constexpr double NoWay = 1e-4;
  std::vector<double> percents;
  double distance = 0;
  for (std::size_t i = 0; i < path.size(); ++i) {
    if (i > 0) distance += (path[i].GetTransPart() - path[i - 1].GetTransPart()).Magnitude();
    percents.push_back(distance);
  }
  // For points at x = 0, 1 and 4 the distances 0, 1, 4 become 0, 0.25, 1. Without a way the
  // comparison of addresses gives 0 for each point but the last, which gets 1; this also avoids a
  // division by zero.
  for (double& percent : percents) percent = distance > NoWay ? percent / distance : &percent == &percents.back();
  return percents;
}

void FlyController::init(const Any& world) {
  set("world", world);
  if (m_engine.hasFlyControllerManager) {
    m_name = "User.Vela.animControler." + m_engine.nextId();
    m_player = m_engine.addFlyController(m_name);
    m_engine.print("fly controller(" + m_name + ") setuped....");
  } else {
    m_name.clear();
    m_player = m_engine.sharedFlyController;
  }
  // Whichever of init and setFlyTickCallback comes second attaches the listener.
  if (m_tick) listen();
}

void FlyController::setFlyTickCallback(Tick tick) {
  m_tick = std::move(tick);
  if (m_player) listen();
}

void FlyController::listen() {
  const auto self = std::static_pointer_cast<FlyController>(shared_from_this());
  m_player->onChange([self](HostFlyController&, const XMATRIX4& matrix, double, double percent) {
    const Tick tick = self->m_tick;  // it may set another
    if (tick) tick(matrix, percent, *self);
  });
}

void FlyController::flyWithPath(const std::vector<XMATRIX4>& path, const Any& object, FlyCurve curve,
                                std::optional<double> duration, FlyObject type) {
  // Stops before the check, so an empty path still ends the current flight.
  stop();
  if (path.empty() || !m_player) return;  // without points the player would fly the path before once more
  const std::vector<double> percents = percentsOf(path);
  for (std::size_t i = 0; i < path.size(); ++i) m_player->addFlyPoint(path[i], percents[i]);
  m_player->start(get("world"), type, object, curve);
  if (duration) m_player->setDuration(*duration);
}

void FlyController::seek(double percent) {
  const auto matrix = m_player ? m_player->seek(percent) : std::nullopt;
  // The copy keeps the function alive while it runs, even if it replaces m_tick or releases the
  // controller.
  const Tick tick = m_tick;
  if (matrix && tick) tick(*matrix, percent, *this);
}

void FlyController::setTime(double seconds) {
  if (m_player) m_player->setTime(seconds * 1'000'000);
}
void FlyController::setLoop(bool loop) {
  if (m_player) m_player->setLoop(loop);
}
void FlyController::stop() {
  if (m_player) m_player->stop();
}
void FlyController::pause() {
  if (m_player) m_player->pause();
}
void FlyController::resume() {
  if (m_player) m_player->resume();
}

void FlyController::release() {
  if (m_name.empty()) return;  // the shared player stays, and others may fly with it
  stop();
  m_engine.removeFlyController(m_name);
  m_name.clear();
  m_tick = {};  // it may hold the flight itself
  // Must stay last: dropping the listener may free this controller, so no member may be touched
  // afterwards.
  std::exchange(m_player, nullptr)->onChange({});
}

}  // namespace kx::engine
