#pragma once
#include "foundation/widgets/SeatAnimation.h"

namespace kx::room {

class RoomContext;

// The ripple behind somebody who speaks: two discs that swell and fade. Each report of a voice starts one wave, which
// ends by itself, so that the ripple lives as long as the voice.
class KXWolfRoomCpnSeatVoiceEffect : public SeatAnimation {
 public:
  // As large as the head, in the middle of the given view; put it behind the avatar.
  KXWolfRoomCpnSeatVoiceEffect(RoomContext& room, HostView& parent, double width);
};

}  // namespace kx::room
