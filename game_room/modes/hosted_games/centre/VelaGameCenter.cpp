/*
 * Keeps one provider for the kind of game the room plays and passes loading, joining and leaving
 * on to it. Loading another game of the same kind reuses the provider; another kind replaces it.
 * Asking for a switch goes to the service alone and leaves the loaded game as it is.
 */
#include "game_room/modes/hosted_games/centre/VelaGameCenter.h"

#include <utility>

#include "foundation/logs/TraceLogger.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/centre/GameCenterRows.h"
#include "game_room/modes/hosted_games/centre/QPGameProvider.h"
#include "game_room/modes/hosted_games/centre/SudGameProvider.h"

namespace kx::room::game_centre {
namespace {

std::unique_ptr<BaseGameProvider> makeProvider(int gameType, const GameSetup& setup) {
  if (gameType == TYPE_QP) return std::make_unique<QPGameProvider>(setup);
  if (gameType == TYPE_SUD) return std::make_unique<SudGameProvider>(setup);
  return nullptr;
}

}  // namespace

VelaGameCenter::VelaGameCenter(RoomContext& room, const GameConfig& config, const IBizCallback& callbacks)
    : m_api(room, config.env == ENV_INNER), m_setup{room, config, callbacks, m_api} {}

void VelaGameCenter::loadGame(const std::string& gameId, int gameType) {
  if (std::exchange(m_gameType, gameType) != gameType) {
    // Reset comes first because plain assignment would build the new provider while the old one
    // still lived.
    m_provider.reset();
    m_provider = makeProvider(gameType, m_setup);
  }
  if (m_provider) m_provider->loadGame(gameId);
}

void VelaGameCenter::joinGame() {
  if (m_provider) return m_provider->joinGame();
  m_setup.room.trace().logInfo("VelaGameCenter", "joinGame failed");
}

void VelaGameCenter::exitGame() {
  if (m_provider) m_provider->exitGame();
}

void VelaGameCenter::destroyGame() {
  m_provider.reset();
  // Without this, loading the same type again would find it unchanged and make no provider.
  m_gameType = 0;
}

void VelaGameCenter::requestSwitchGame(const std::string& gameId) {
  m_api.call(op::gameChange, {{"bizType", m_setup.config.bizTypeStr}, {"cid", m_setup.cid()}, {"gameId", gameId}});
}

}  // namespace kx::room::game_centre
