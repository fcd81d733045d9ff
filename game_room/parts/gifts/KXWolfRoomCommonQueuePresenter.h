#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "game_room/core/state/seatList.h"
#include "game_room/parts/gifts/KXWolfRoomModeRankChangeAnimView.h"
#include "game_room/parts/gifts/NamedQueues.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx::room {

class RoomContext;

// Effects that the server pushes to the room: claws for the host, a new best of the mode, and people who belong
// together. Those of one kind play one after another.
class KXWolfRoomCommonQueuePresenter {
 public:
  using Finish = NamedQueues::Finish;
  // Somebody has sat down who belongs to another: from his seat to the other's. Without a player it is over at once.
  using PlayUpSeat = std::function<void(const SeatPlace& from, const SeatPlace& to, Finish finish)>;
  explicit KXWolfRoomCommonQueuePresenter(RoomContext& room, PlayUpSeat playUpSeat = {});
  void clearQueue(std::string_view name) { m_queues.clearQueue(name); }

 private:
  void bestChanged(const Value& best);
  void showClaw(const Finish& finish) const;
  void showUpSeat(const Value& pair, const Finish& finish) const;
  std::optional<SeatPlace> startOf(const Value& pair) const;

  RoomContext& m_room;
  const PlayUpSeat m_playUpSeat;
  KXWolfRoomModeRankChangeAnimView m_rankChange;
  NamedQueues m_queues;
  Lifetime m_life;
};

}  // namespace kx::room
