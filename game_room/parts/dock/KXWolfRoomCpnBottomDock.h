#pragma once
#include <functional>
#include <vector>

#include "game_room/parts/dock/KXWolfRoomCpnBottomBtnDockView.h"
#include "game_room/parts/dock/dockItems.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

class RoomContext;

// The row along the page's lower edge: a wide bar that asks for words, then round buttons.
class KXWolfRoomCpnBottomDock {
 public:
  KXWolfRoomCpnBottomDock(RoomContext& room, std::function<void(menuBottomItem)> pressed);

  Ref<HostView> view() const;
  // Changes only the buttons that differ.
  void show(const std::vector<DockItem>& items);
  HostView* button(menuBottomItem type) const;  // nothing: it is not shown

  // ---- Upper left corners, in the window
  Point getBottomSetBtnPos() const { return cornerOf(menuBottomItem::Item_More); }
  Point getBottomRoseBtnPos() const;
  Point getAudioButtonPos() const { return cornerOf(menuBottomItem::Item_AudioVideo); }

 private:
  Point cornerOf(menuBottomItem type) const;

  RoomContext& m_room;
  const std::function<void(menuBottomItem)> m_pressed;
  Owned<HostLinearLayout> m_row;
  std::vector<Ref<KXWolfRoomCpnBottomBtnDockView>> m_buttons;
};

}  // namespace kx::room
