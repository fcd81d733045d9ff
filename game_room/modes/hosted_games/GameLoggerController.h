#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Measures how long a hosted game takes until it can be played, and says when one takes too long.
class GameLoggerController {
 public:
  enum LoadType : int { GameEntered = 0, GameAgain, GameStarted, GameReloads, RoomLoads = 100, RoomChanges };
  explicit GameLoggerController(RoomContext& room) : m_room(room) {}

  void gameLoadingStatus(int loadType);

 private:
  void begin(bool& load, std::string_view late);
  void finish();
  void gameLogger(std::string_view news) const;

  RoomContext& m_room;
  bool m_hasJoinGame = false, m_hasReloadGame = false;  // such a load is under way
  double m_startTime = 0;
  Lifetime m_timeout;
};

}  // namespace kx::room
