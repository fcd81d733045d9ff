#pragma once
#include <array>
#include <functional>
#include <string>

#include "game_room/parts/queue/MicQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

// The pill in the room's corner: who waits at a glance. Those in the priority channel take turns on it.
class KXWolfRoomCpnApplyMic {
 public:
  KXWolfRoomCpnApplyMic(RoomContext& room, std::function<void()> pressed);

  Ref<HostView> view() const { return *m_view; }
  void setupViewFun(ApplyState state, const MicQueue& queue);

 private:
  void startVipAnimation();
  void stopVipAnimation();
  void takeTurns();
  void turned();
  Value after(const Value& user) const;  // in the channel as it is now

  RoomContext& m_room;
  Owned<HostView> m_view;
  Ref<HostImageView> m_face, m_mic;
  Ref<HostLabel> m_title, m_line, m_count, m_vip;

  enum Place : std::uint8_t { Previous, Current, Next };
  std::array<Owned<HostImageView>, 3> m_faces;
  Value m_channel, m_current;
  HostTimer m_turns;
  Lifetime m_moves;
};

}  // namespace kx::room
