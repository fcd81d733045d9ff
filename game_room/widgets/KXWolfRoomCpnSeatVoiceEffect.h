#pragma once
#include "foundation/widgets/KeyFrames.h"

namespace kx::room {

class RoomContext;

// The ripple behind somebody who speaks: two discs that swell and fade. Each report of a voice starts one wave, which
// ends by itself, so that the ripple lives as long as the voice.
class KXWolfRoomCpnSeatVoiceEffect {
 public:
  // Fills the given view, as large as the head; put it behind the avatar.
  KXWolfRoomCpnSeatVoiceEffect(RoomContext& room, HostView& parent, double width);

  void show(bool speaks);
  bool isShown() const { return m_film.isPlaying(); }

 private:
  Owned<HostView> m_view;
  KeyFramePlayer m_film;
};

}  // namespace kx::room
