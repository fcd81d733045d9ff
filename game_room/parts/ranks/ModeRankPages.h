#pragma once
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/defs/GameType.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {

class RoomContext;

// The best of the day in the running mode; in modes without such a rank the room's stars of charm.
class ModeRankPages {
 public:
  explicit ModeRankPages(RoomContext& room) : m_room(room) {}
  void show(int rankType);
  void dismiss();  // the best of a mode goes with it

 private:
  RoomContext& m_room;
  Ref<PopoverContainerView> m_ofMode;
};

PopoverContainerView& showCharmView(RoomContext& room);
PopoverContainerView& showModeRankPage(RoomContext& room, KXModeRankType type);

}  // namespace kx::room
