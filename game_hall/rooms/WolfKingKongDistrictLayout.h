#pragma once
#include "game_hall/rooms/RowCell.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

// Shortcuts at the top of a list: welfare, leaderboards, the user's own room.
class WolfKingKongDistrictLayout final : public RowCell {
 public:
  WolfKingKongDistrictLayout(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  struct Shortcut;
  void add(const Shortcut& shortcut, const std::string& name);
  void openWelfare(const std::string& name);
  void openRanks(const std::string& name);
  void openOwnRoom(const std::string& name);
  void record(const std::string& name) const;

  const ListPlace& m_place;
  std::string m_ownRoom;  // the way there, as the row was filled; other lists may know of none
  Ref<HostLinearLayout> m_row;
};

}  // namespace kx::hall
