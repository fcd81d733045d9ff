#pragma once
#include <memory>
#include <string>

#include "game_room/modes/hosted_games/centre/GameConfig.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx {
struct HostGameCenter;
}
namespace kx::room {
class RoomContext;
}

namespace kx::room::game_centre {

class VelaGameCenter;

// The one entry through which a mode runs a hosted game: the app's own centre, else the one of these scripts. A mode
// makes one, loads a game when it knows which, and destroys it at its end.
class GameCenterWrapper {
 public:
  GameCenterWrapper(RoomContext& room, GameConfig config, IBizCallback callbacks);
  ~GameCenterWrapper();

  void loadGame(const std::string& gameId, int gameType);
  void joinGame();
  void exitGame();
  void destroyGame();                                 // and another can be loaded
  void requestSwitchGame(const std::string& gameId);  // the room hears of its new game by a push
  int getPlayerState() const;
  bool isOfApp() const { return m_native != nullptr; }

 private:
  void listen();
  void heard(const std::string& event, const Value& arguments);
  void captainChanged(const UserId& kanuid, bool isCaptain);

  RoomContext& m_room;
  const GameConfig m_config;
  const IBizCallback m_callbacks;
  std::shared_ptr<HostGameCenter> m_native;  // one of these two
  std::unique_ptr<VelaGameCenter> m_own;
  std::string m_captain;
  Lifetime m_loading;
  Lifetime m_life;
};

}  // namespace kx::room::game_centre
