#pragma once
#include <optional>
#include <vector>

#include "game_room/core/events/GiftEvents.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// Lets effects that cover the whole room play one at a time, the important ones first. An entry waits for the film of a
// gift. An effect is over when it says so; nothing here counts the time.
class KXWolfRoomEffectQueuePresenter {
 public:
  explicit KXWolfRoomEffectQueuePresenter(RoomContext& room);
  ~KXWolfRoomEffectQueuePresenter();  // stops the last one

  void addOneEffect(const AddRoomEffect& effect);
  void setGiftPlayVideoWaiting(bool waiting);
  void clear();  // what waits and belongs to the mode

 private:
  void playNext();

  std::vector<AddRoomEffect> m_waiting;    // the oldest first
  std::optional<AddRoomEffect> m_current;  // or the last
  bool m_isPlaying = false, m_filmPlays = false;
  int m_plays = 0;
  Lifetime m_life;
};

}  // namespace kx::room
