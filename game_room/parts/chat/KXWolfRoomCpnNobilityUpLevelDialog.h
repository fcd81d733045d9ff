#pragma once
#include <string>

#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Congratulates on a new level of nobility and leads to its privileges. One at a time: a newer level takes its place.
class KXWolfRoomCpnNobilityUpLevelDialog {
 public:
  explicit KXWolfRoomCpnNobilityUpLevelDialog(RoomContext& room) : m_room(room) {}
  void updateUI(const std::string& levelName, const std::string& gotoText, const std::string& icon);

 private:
  RoomContext& m_room;
  Owned<HostView> m_view;
};

}  // namespace kx::room
