#pragma once
#include <memory>
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
struct HostGiftPlayer;
}

namespace kx::room {

class RoomContext;

// Shows each gift that is given in the room, and tells the others of it: the chat, the running game, the seats, and the
// effects that fly or wait for its end.
class KXWolfComponentGiftPlayer {
 public:
  KXWolfComponentGiftPlayer(RoomContext& room, HostView& layer);
  ~KXWolfComponentGiftPlayer();

  void addPlayTaskWithData(const Value& message);
  void cleanTasks();

 private:
  void showGiftEffect(const Value& message);
  void showToSeveral(const Value& message);
  void showToOne(const Value& message);
  void addChatLine(const Value& message) const;
  void tellGame(const Value& message, const UserId& receiver) const;

  void preparePlayer();
  void dropPlayer();
  bool showsEffects() const;
  void started(const Value& message);
  void ended(const Value& message);
  void noteFilm(const Value& message, bool plays);
  void playCoins(const Value& message) const;
  void playCoins(const Value& receiver, int level) const;

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  std::shared_ptr<HostGiftPlayer> m_player;
  std::string m_film;  // the gift to several whose film plays
  Lifetime m_life;
};

}  // namespace kx::room
