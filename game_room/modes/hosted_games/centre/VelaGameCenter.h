#pragma once
#include <memory>
#include <string>

#include "game_room/modes/hosted_games/centre/BaseGameProvider.h"
#include "game_room/modes/hosted_games/centre/GameCenterApiManager.h"

namespace kx::room::game_centre {

// The centre for phones whose app has none. It chooses a provider by the game's type; the one before ends first.
class VelaGameCenter {
 public:
  // Both outlive it.
  VelaGameCenter(RoomContext& room, const GameConfig& config, const IBizCallback& callbacks);

  void loadGame(const std::string& gameId, int gameType);
  void joinGame();  // nothing before a game is loaded
  void exitGame();
  void destroyGame();
  void requestSwitchGame(const std::string& gameId);
  int getPlayerState() const { return m_provider ? m_provider->getPlayerState() : PlayerState::NONE; }

 private:
  const GameCenterApiManager m_api;
  const GameSetup m_setup;
  int m_gameType = 0;
  std::unique_ptr<BaseGameProvider> m_provider;
};

}  // namespace kx::room::game_centre
