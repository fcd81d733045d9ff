#pragma once
#include <memory>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"

namespace kx::room {

class RoomContext;

// The host's list of those who might sit down. It closes when its user is host no longer.
class KXWolfRoomCpnInviteListPresenter final : public InviteList {
 public:
  explicit KXWolfRoomCpnInviteListPresenter(RoomContext& room);
  ~KXWolfRoomCpnInviteListPresenter() override;

  // A flag, 0 included, names the seat; without one the host chooses it.
  void showInviteList(HostView& parent, std::optional<int> flag, int flagRole, bool showsBack) override;
  void hideInviteList() override;

 private:
  class Sheet;
  RoomContext& m_room;
  std::unique_ptr<Sheet> m_sheet;
  Lifetime m_life;
};

}  // namespace kx::room
