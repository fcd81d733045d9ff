#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "foundation/widgets/SeatAnimation.h"
#include "game_room/modes/StageEffect.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLDataPool.h"

// What plays over the seats and over the room of a matchmaking show. Each effect goes with its object.
namespace kx::room {

// Hearts rise from there without end.
std::unique_ptr<SeatAnimation> showAixin(PageHost& page, HostView& seat, Point at, double scale);

// A heart pops up, breaks, and stays broken: where it was, or as a small mark at a place of its own.
class KXWolfRoomModeSSXLAnimationXinsui {
 public:
  KXWolfRoomModeSSXLAnimationXinsui(PageHost& page, HostView& seat, Point at, double scale, std::optional<Rect> mark);

 private:
  const Owned<HostView> m_view;
  KeyFramePlayer m_film;
};

// From 5 down to 1, a second each.
inline constexpr int DaojishiSeconds = 5;
std::unique_ptr<SeatAnimation> showDaojishi(PageHost& page, HostView& layer);

// `over` hears of the end of these two, and may drop the effect.
std::unique_ptr<StageEffect> showStageTitle(RoomContext& room, HostView& layer, int stage, std::function<void()> over);
std::unique_ptr<StageEffect> showMerryFinish(RoomContext& room, HostView& layer, const KXWolfRoomModeSSXLGuestMode& one,
                                             const KXWolfRoomModeSSXLGuestMode& other, std::function<void()> over);

}  // namespace kx::room
