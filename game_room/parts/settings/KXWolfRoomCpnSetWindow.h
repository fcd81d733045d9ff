#pragma once
#include <memory>
#include <string_view>

#include "foundation/reactive/Cell.h"
#include "game_room/core/defs/KXWolfRoomDefine.h"
#include "game_room/parts/settings/PanelTouches.h"
#include "game_room/parts/settings/panelItems.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {
class HostLinearLayout;
class PopoverContainerView;
}  // namespace kx

namespace kx::room {

class KXWolfRoomCpnSetView;
class RoomContext;

// The "more" panel: the room's tools and switches, the ways to the game's other pages, for those who manage the room
// its other games, and what the union service offers to play with. Each opening shows everything as it is then.
class KXWolfRoomCpnSetWindow {
 public:
  explicit KXWolfRoomCpnSetWindow(RoomContext& room);
  ~KXWolfRoomCpnSetWindow();

  void initUI(HostView& layer);
  void dismissSetView();

 private:
  void listen();
  void buildSheet(HostView& layer);
  std::unique_ptr<KXWolfRoomCpnSetView> addSection(std::string_view title, BottomCellType kind);
  void ask();
  void refresh();  // all items, by the facts as they are now
  void showInteractionTools(const Value& tools);

  RoomContext& m_room;
  PanelState m_state;
  PanelTouches m_touches;
  Owned<PopoverContainerView> m_sheet;  // while it is open
  Ref<HostLinearLayout> m_column;
  std::unique_ptr<KXWolfRoomCpnSetView> m_tools, m_play, m_games, m_interaction;
  Binder m_binder;
  Lifetime m_life;
};

}  // namespace kx::room
