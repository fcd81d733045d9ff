#pragma once
#include <string>

#include "game_room/page/slots.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// Congratulates on a new level of nobility and leads to its privileges. One at a time: a newer level refills the card.
class KXWolfRoomCpnNobilityUpLevelDialog final : public NobilityDialog {
 public:
  explicit KXWolfRoomCpnNobilityUpLevelDialog(RoomContext& room) : m_room(room) {}
  void updateUI(const std::string& levelName, const std::string& gotoText, const std::string& icon) override;

 private:
  void build();
  void openPrivileges();

  RoomContext& m_room;
  std::string m_goto;
  Owned<HostView> m_view;
  Ref<HostImageView> m_picture;
  Ref<HostLabel> m_line;
};

}  // namespace kx::room
