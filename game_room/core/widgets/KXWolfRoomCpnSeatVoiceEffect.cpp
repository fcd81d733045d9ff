/*
 * Builds two white discs over the content view and gives each its own key frames; the base class
 * plays them once per start.
 */
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"

#include "game_room/core/RoomContext.h"

namespace kx::room {
namespace {

constexpr KeyFrame First[] = {{0, 0.95, 0}, {100, 0.95, 0.7}, {750, 1.3, 0}, {300, 1.3, 0}};
// The first number of a frame is the length of a step, not a point in time. This disc reaches its
// full 0.7 after 120 + 300 = 420, the first one after 100, so the waves follow each other.
constexpr KeyFrame Second[] = {{0, 0.95, 0}, {120, 0.95, 0}, {300, 0.95, 0.7}, {750, 1.3, 0}};

}  // namespace

KXWolfRoomCpnSeatVoiceEffect::KXWolfRoomCpnSeatVoiceEffect(RoomContext& room, HostView& parent, double width)
    : SeatAnimation(room.page(), parent, {width, width}, Once) {
  contentView().center();
  for (const std::span<const KeyFrame> frames : {std::span(First), std::span(Second)}) {
    add(contentView().add<HostView>().fill().background(white()).corner(width / 2).alpha(0), frames);
  }
}

}  // namespace kx::room
