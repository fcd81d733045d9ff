#pragma once
#include <functional>

#include "game_room/parts/dock/dockItems.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx {
class LastTap;
class PageHost;
}  // namespace kx

namespace kx::room {

// One button of the dock: the input bar, or a round one with its picture and marks. After a press it rests for a
// moment.
class KXWolfRoomCpnBottomBtnDockView : public Chained<KXWolfRoomCpnBottomBtnDockView, HostView> {
 public:
  static constexpr double Side = 36;
  KXWolfRoomCpnBottomBtnDockView(PageHost& page, const DockItem& item, std::function<void()> pressed);

  menuBottomItem menuType() const { return m_item.menuType; }
  void updateView(const DockItem& item);

 private:
  void addMarks();
  void show();

  LastTap& m_lastTap;
  DockItem m_item;
  Ref<HostLabel> m_text;
  Ref<HostImageView> m_icon;
  Ref<HostView> m_redPoint;
  Ref<HostLabel> m_num;
};

}  // namespace kx::room
