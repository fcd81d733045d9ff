#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::room {

// Why the service refuses: he has left a game and has to wait, or his app is too old for it.
inline constexpr int HasEscaped = 2002, TooOld = 501;

// How the room's mini-game comes to this phone, and who is asked about it. The mode shows what its road finds out.
class GameRoad {
 public:
  virtual ~GameRoad() = default;                     // the game goes
  virtual void load() = 0;                           // the game that the room plays now
  virtual void join() = 0;                           // the own user, from outside the game
  virtual void leave() {}                            // the mode ends
  virtual void choose(const std::string& game) = 0;  // by somebody who runs the room
  virtual void roomPlays(const Value& push) = 0;     // another game from now on
  virtual std::string current() const = 0;           // the game that runs here; empty: none
};

}  // namespace kx::room
