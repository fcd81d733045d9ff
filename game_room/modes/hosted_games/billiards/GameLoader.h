#pragma once

namespace kx::room {

inline constexpr int BilliardsGameId = 1'000'001;  // at the games' service

// How the game of billiards comes to this phone. It loads as soon as it is made.
class GameLoader {
 public:
  virtual ~GameLoader() = default;
  virtual void end() = 0;                       // the game goes, and nothing more is heard of it
  virtual void joinGame() = 0;                  // the own user, from outside the game
  virtual void gameToJoinChannelSuccess() = 0;  // he is in the voice channel: the game hears of it
};

}  // namespace kx::room
