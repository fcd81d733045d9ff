#pragma once
#include <memory>

namespace kx {
class HostView;
}

namespace kx::room {

class KXWolfRoomModeSSXLPresenter;
class SeatStage;

// The seats of the show by voice, as its present stage wants them.
std::unique_ptr<SeatStage> makeVoiceStage(KXWolfRoomModeSSXLPresenter& mode, HostView& area);

}  // namespace kx::room
