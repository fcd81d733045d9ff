#pragma once
#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "foundation/widgets/KeyFrames.h"
#include "game_room/core/state/seatList.h"
#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"

namespace kx::room {

// Somebody has sat down who belongs to another: both seats glow, and hearts fly from one to the other. Any mode's seats
// will do.
class KXWolfRoomSpecialRelationUpSeatAnim {
 public:
  KXWolfRoomSpecialRelationUpSeatAnim(RoomContext& room, HostView& layer) : m_room(room), m_layer(layer) {}
  void showSeatAnim(const SeatPlace& from, const SeatPlace& to, std::function<void()> finish);

 private:
  using Track = std::vector<KeyFrame>;
  void end();
  void glow(const SeatPlace& seat);
  void fly(const SeatPlace& from, const SeatPlace& to);

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  Owned<HostView> m_view;
  std::vector<std::unique_ptr<KXWolfRoomCpnSVGAView>> m_seats;
  std::array<Track, 3> m_tracks;
  std::unique_ptr<KeyFramePlayer> m_hearts;
  Lifetime m_life;
};

}  // namespace kx::room
