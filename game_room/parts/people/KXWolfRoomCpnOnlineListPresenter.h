#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// The people in the room: who is here, and who has given most.
class KXWolfRoomCpnOnlineListPresenter {
 public:
  explicit KXWolfRoomCpnOnlineListPresenter(RoomContext& room);
  ~KXWolfRoomCpnOnlineListPresenter();

  void showOnlineList(HostView& parent, std::function<void(const UserId& kanuid, int source)> chosen);
  void hideOnlineList();

 private:
  class Sheet;
  RoomContext& m_room;
  std::unique_ptr<Sheet> m_sheet;  // the latest
  Lifetime m_life;
};

}  // namespace kx::room
