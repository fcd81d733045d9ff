#pragma once
#include "foundation/widgets/SeatAnimation.h"

namespace kx::room {

class RoomContext;

// The ripple behind a user who speaks: two discs that swell and fade. Each report of his voice starts one wave, which
// ends by itself, so that the ripple lasts as long as the voice.
class KXWolfRoomCpnSeatVoiceEffect : public SeatAnimation {
 public:
  // As large as the head, in the middle of the given view; put it behind the avatar.
  KXWolfRoomCpnSeatVoiceEffect(RoomContext& room, HostView& parent, double width);
};

}  // namespace kx::room
