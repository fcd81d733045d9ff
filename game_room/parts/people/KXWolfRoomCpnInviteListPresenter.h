#pragma once
#include <memory>
#include <optional>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The host's list of those who might sit down. It closes when its user is host no longer.
class KXWolfRoomCpnInviteListPresenter {
 public:
  explicit KXWolfRoomCpnInviteListPresenter(RoomContext& room);
  ~KXWolfRoomCpnInviteListPresenter();

  // A flag, 0 included, names the seat; without one the host chooses it.
  void showInviteList(HostView& parent, std::optional<int> flag, int flagRole, bool showsBack);
  void hideInviteList();

 private:
  class Sheet;
  RoomContext& m_room;
  std::unique_ptr<Sheet> m_sheet;
  Lifetime m_life;
};

}  // namespace kx::room
