#pragma once
#include <functional>

#include "game_room/core/widgets/UserRow.h"
#include "game_room/parts/queue/MicQueue.h"

namespace kx::room {

// Somebody who waits. For managers the row holds a button that lets him up, and one beyond the right edge that removes
// him; the whole content moves to the left to show it.
class KXWolfRoomCpnMicSequenceUserCell {
 public:
  static constexpr double Height = 88, DeleteWidth = 70;
  KXWolfRoomCpnMicSequenceUserCell(HostView& cell, RoomContext& room);

  void fillData(const QueueRow& row, bool manages);
  // Names the user who stood there when the finger came down: others may move up before it lifts.
  void onTap(HostView& button, std::function<void(const UserId& kanuid)> tapped);

  const Ref<HostView> content;
  const Ref<HostImageView> detail;
  const Ref<HostLabel> remove;
  HostLabel& approve() const { return m_user.button(); }

 private:
  UserRow m_user;
  UserId m_shown, m_pressed;
};

}  // namespace kx::room
