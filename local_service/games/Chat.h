#pragma once
#include <string_view>

#include "local_service/games/Game.h"

namespace kx::service {

// People just talk. They know whose room it is, who is heard, and whether one finds a seat: "room_talk" in
// "data/games.json".
class Chat : public Game {
 public:
  explicit Chat(const GamePlace& place);
  Record facts(std::string_view user) const override;

 private:
  const Voices& m_voices;
};

}  // namespace kx::service
