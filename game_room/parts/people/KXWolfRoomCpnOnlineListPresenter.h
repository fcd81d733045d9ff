#pragma once
#include <memory>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// The people in the room: who is here, and who has given most.
class KXWolfRoomCpnOnlineListPresenter final : public OnlineList {
 public:
  explicit KXWolfRoomCpnOnlineListPresenter(RoomContext& room);
  ~KXWolfRoomCpnOnlineListPresenter() override;

  void showOnlineList(HostView& parent, std::function<void(const UserId& kanuid, int source)> chosen) override;
  void hideOnlineList() override;

 private:
  class Sheet;
  RoomContext& m_room;
  std::unique_ptr<Sheet> m_sheet;  // the latest
  Lifetime m_life;
};

}  // namespace kx::room
