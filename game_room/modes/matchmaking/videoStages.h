#pragma once
#include <memory>

namespace kx {
class HostView;
}

namespace kx::room {

class KXWolfRoomModeSSXLVideoPresenter;
class SeatStage;

// The later stages of the show before cameras: one chooses among the others, and two sit side by side.
std::unique_ptr<SeatStage> makeVideoChoice(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& area);
std::unique_ptr<SeatStage> makeVideoConfession(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& area);

}  // namespace kx::room
