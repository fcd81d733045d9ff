#pragma once
#include <memory>

namespace kx {
class HostView;
}

namespace kx::room {

class KXWolfRoomModeSSXLVideoPresenter;
class RoomContext;
class SeatStage;

// The later stages of the show before cameras: one chooses among the others, and two sit side by side.
std::unique_ptr<SeatStage> makeVideoChoice(RoomContext& room, KXWolfRoomModeSSXLVideoPresenter& mode, HostView& area);
std::unique_ptr<SeatStage> makeVideoConfession(RoomContext& room, KXWolfRoomModeSSXLVideoPresenter& mode,
                                               HostView& area);

}  // namespace kx::room
