#pragma once
#include "game_hall/rooms/RowCell.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::hall {

// Shortcuts at the top of a list: welfare, leaderboards, the user's own room.
class WolfKingKongDistrictLayout final : public RowCell {
 public:
  WolfKingKongDistrictLayout(HostView& cell, const ListPlace& place);
  void fillData(const Value& row) override;

 private:
  struct Shortcut;
  void showShortcuts();
  void add(const Shortcut& shortcut, const std::string& name);
  void openWelfare(const std::string& name);
  void openRanks(const std::string& name);
  void openOwnRoom(const std::string& name);
  void record(const std::string& name) const;

  const ListPlace& m_place;
  Value m_entries;
  std::string m_ownRoom;  // the way there, as the shortcut names it; other lists may know of none
  Ref<HostLinearLayout> m_row;
  Lifetime m_life;
};

}  // namespace kx::hall
