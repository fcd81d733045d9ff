#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Plays what a dear gift shows over the whole room: a film, an animation with names and pictures in it, or both. Make
// it after the room's messages, which tell of such gifts.
class KXWolfGiftPlayer {
 public:
  explicit KXWolfGiftPlayer(RoomContext& room);
  ~KXWolfGiftPlayer();

 private:
  struct Effect;
  void dealMessage(const Value& gift);
  void play(Effect& effect, const std::string& film, const std::string& svga);
  void ended(Effect& effect);

  RoomContext& m_room;
  std::vector<std::unique_ptr<Effect>> m_effects;  // that play
  Lifetime m_life;
};

}  // namespace kx::room
