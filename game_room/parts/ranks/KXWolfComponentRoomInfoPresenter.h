#pragma once
#include <string>

#include "platform/views/HostListAdapter.h"

namespace kx::room {

class RoomContext;

// The card of the room: who runs it, what it says of itself, and a button to follow it.
class KXWolfComponentRoomInfoPresenter {
 public:
  explicit KXWolfComponentRoomInfoPresenter(RoomContext& room) : m_room(room) {}
  void showUI();
  void updateChangeGoodNumber(const std::string& showId, bool good);

 private:
  RoomContext& m_room;
  Ref<HostCell> m_body;  // of the latest card
};

}  // namespace kx::room
