/*
 * Keeps a row of buttons in step with a list of items and tells where single buttons are. m_row
 * and m_buttons hold the same buttons in the same order, so one index serves both. An update first
 * removes the types that are gone, then walks the list and updates or inserts at each place.
 */
#include "game_room/parts/dock/KXWolfRoomCpnBottomDock.h"

#include <algorithm>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/parts/dock/dockItems.h"

namespace kx::room {

KXWolfRoomCpnBottomDock::KXWolfRoomCpnBottomDock(RoomContext& room, std::function<void(menuBottomItem)> pressed)
    : m_room(room), m_pressed(std::move(pressed)), m_row(makeRef<HostLinearLayout>()) {
  m_row->across()
      .gap(DockGap)
      .width(Dim::match())
      .height(DockHeight)
      .padding({DockMargin, 0, DockMargin, 0})
      .contentGravity({Align::Start, Align::Center});
}

Ref<HostView> KXWolfRoomCpnBottomDock::view() const { return *m_row; }

void KXWolfRoomCpnBottomDock::show(const std::vector<DockItem>& items) {
  std::erase_if(m_buttons, [&items](const auto& button) {
    if (std::ranges::find(items, button->menuType(), &DockItem::menuType) != items.end()) return false;
    silence(*button);
    return true;
  });
  // From [A, C] to [A, B, C]: A is updated, B is inserted at 1, and C, now at 2, is updated. This
  // needs each type once in `items`, and the types that stay in their former order.
  for (std::size_t i = 0; i < items.size(); ++i) {
    const menuBottomItem type = items[i].menuType;
    if (i < m_buttons.size() && m_buttons[i]->menuType() == type) {
      m_buttons[i]->updateView(items[i]);
      continue;
    }
    const auto button =
        makeRef<KXWolfRoomCpnBottomBtnDockView>(m_room.page(), items[i], [this, type] { m_pressed(type); });
    m_row->insert(button, int(i));
    m_buttons.insert(m_buttons.begin() + std::ptrdiff_t(i), button);
    if (type != menuBottomItem::Item_InPut) continue;
    // The toggle is asked for only when the input bar is created, and if nobody answers the bar
    // goes without.
    if (const auto toggle = m_room.events().ask(GetChatToggle{})) button->insert(*toggle);
  }
  // The first button takes the spare width. There must be one, so `items` may not be empty.
  m_buttons.front()->weight(1);
}

HostView* KXWolfRoomCpnBottomDock::button(menuBottomItem type) const {
  const auto found = std::ranges::find(m_buttons, type, [](const auto& button) { return button->menuType(); });
  return found == m_buttons.end() ? nullptr : found->get();
}

Point KXWolfRoomCpnBottomDock::getBottomRoseBtnPos() const {
  // Without a rose button its tips point at the Item_More button instead.
  return button(menuBottomItem::Item_Rose) ? cornerOf(menuBottomItem::Item_Rose) : getBottomSetBtnPos();
}

// Tips ask in the very turn in which buttons have come or gone.
Point KXWolfRoomCpnBottomDock::cornerOf(menuBottomItem type) const {
  const HostView* found = button(type);
  // A button that is not shown gives the point 0,0.
  if (!found) return {};
  // The position is only right after a layout, which a button inserted just now has not had yet.
  m_row->layoutNow();
  return found->toWindow();
}

}  // namespace kx::room
