#pragma once
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"

// What stands beside a guest's head: small rows that both matchmaking shows put together.
namespace kx::room {

class SexNameItem {
 public:
  SexNameItem(HostView& parent, double fontSize, double maxWidth, Weight weight = Weight::Medium);
  void show(const KXWolfRoomModeSSXLGuestMode& guest);  // a mask hides the sex
  HostLinearLayout& view() const { return *m_row; }

 private:
  Ref<HostLinearLayout> m_row;
  Ref<HostLabel> m_name;
  Ref<HostImageView> m_sex;
};

class FireValueItem {
 public:
  explicit FireValueItem(HostView& parent);
  void show(const KXWolfRoomModeSSXLGuestMode& guest);
  HostLinearLayout& view() const { return *m_row; }

 private:
  Ref<HostLinearLayout> m_row;
  Ref<HostLabel> m_value;
};

// The first two of a guest's tags.
class TagPills {
 public:
  TagPills(HostView& parent, Color first, Color second, double height = 14);
  void show(const KXWolfRoomModeSSXLGuestMode& guest);

 private:
  Ref<HostLabel> m_pills[2];
};

}  // namespace kx::room
