/*
 * Times the load of a hosted game, from the moment it begins until the game is entered, and logs
 * how it went. gameLoadingStatus() has begin() set a flag and a timer. Either finish() or that
 * timer clears both flags, so an entry that comes after the timeout isn't counted.
 */
#include "game_room/modes/hosted_games/GameLoggerController.h"

#include <cmath>
#include <cstdint>
#include <string>

#include "foundation/logs/TraceLogger.h"
#include "game_room/core/RoomContext.h"

namespace kx::room {
namespace {

constexpr double Timeout = 10;
constexpr std::int64_t LongestLoad = 20'000;  // what took longer was no load

}  // namespace

void GameLoggerController::gameLoadingStatus(int loadType) {
  if (loadType == GameReloads) begin(m_hasReloadGame, "wolf_game_load_reload_timeout");
  if (loadType == RoomLoads) begin(m_hasJoinGame, "wolf_game_load_join_timeout");
  if (loadType == GameEntered && (m_hasJoinGame || m_hasReloadGame)) finish();
}

void GameLoggerController::begin(bool& load, std::string_view late) {
  load = true;
  m_startTime = m_room.page().now();
  m_timeout.restart();
  m_room.page().after(Timeout, m_timeout, [this, late] {
    m_hasJoinGame = m_hasReloadGame = false;
    gameLogger(late);
  });
}

// A game that reloads before it has come is still the one that was joined.
void GameLoggerController::finish() {
  // Read before the flags fall. When a reload overtook a join both are set: it counts as a join,
  // yet its time runs from the reload.
  const bool joined = m_hasJoinGame;
  m_hasJoinGame = m_hasReloadGame = false;
  m_timeout.restart();
  gameLogger(joined ? "load game Success" : "reload game Success");
  const auto cost = std::int64_t(std::floor((m_room.page().now() - m_startTime) * 1000));
  // 1.2345 s becomes 1234 ms. More than 20000 needs a timer that ran late, as after 10 s it clears
  // the flags.
  if (cost > LongestLoad) return;
  m_room.trace().logTrace({.biz1 = "wolf_game_load_cost",
                           .biz2 = joined ? "wolf_game_load_join" : "wolf_game_load_reload",
                           .biz3 = std::to_string(cost)});
}

void GameLoggerController::gameLogger(std::string_view news) const {
  m_room.trace().logTrace({.biz1 = "wolf_game_web_logger", .msg = news});
}

}  // namespace kx::room
