#pragma once
#include <vector>

#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"

namespace kx {
class HostView;
class PopoverContainerView;
}  // namespace kx

namespace kx::room {

class RoomContext;

// How the next game is played: alone or in teams, who is in which, and whether props are allowed.
PopoverContainerView& showStartSetSubModePage(RoomContext& room, HostView& layer,
                                              const std::vector<KXWolfRoomModeSSXLGuestMode>& guests, bool hasProps);

}  // namespace kx::room
