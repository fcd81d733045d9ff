#pragma once
#include <string>

#include "game_room/modes/hosted_games/centre/GameConfig.h"
#include "game_room/modes/hosted_games/centre/PlayerState.h"
#include "platform/time/Lifetime.h"

namespace kx {
struct Operation;
}
namespace kx::room {
class GameCenterApiManager;
class RoomContext;
}  // namespace kx::room

namespace kx::room::game_centre {

// What a provider is made from; all of it outlives him.
struct GameSetup {
  RoomContext& room;
  const GameConfig& config;
  const IBizCallback& callbacks;
  const GameCenterApiManager& api;
  std::string cid() const;
};

// Runs hosted games of one kind, one at a time, and knows how far the own user is in it. The state moves only when the
// game says so, never by an answer of the service. The game ends with its provider.
class BaseGameProvider {
 public:
  explicit BaseGameProvider(const GameSetup& setup) : m_setup(setup) {}
  virtual ~BaseGameProvider() = default;

  void loadGame(const std::string& gameId);  // nothing for the one that runs
  int getPlayerState() const { return m_player.getState(); }

  // ---- Asked for the own user. Refusals go to the mode, else they are shown.
  void joinGame(int seat = AnySeat);
  void exitGame();
  void gameReady();
  void gameReadyCancel();
  void gameStart();

 protected:
  static constexpr int AnySeat = -1;
  virtual void start() = 0;  // `m_gameId` is new
  void loadSuccess() const;  // for those who measure how long it took

  const GameSetup m_setup;
  std::string m_gameId;
  PlayerState m_player;

 private:
  void ask(const Operation& operation, PlayerChangeFailureScene scene, Record more = Value::map());
  double m_startLoadTime = 0;
  Lifetime m_life;
};

}  // namespace kx::room::game_centre
