/*
 * Remembers which users' videos are wanted and gives the engine the view 0.1 s after show, unless
 * hide has withdrawn that user by then.
 */
#include "game_room/core/media/SeatVideos.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"

namespace kx::room {

void SeatVideos::show(std::int64_t uid, HostView& place, double radius) {
  // Id 0 stands for nobody and is not put on the list.
  if (!uid) return;
  m_wanted.insert(uid);
  m_room.page().after(0.1, m_life, [this, uid, view = Ref<HostView>(place), radius] {
    if (m_wanted.contains(uid)) m_sound.showSurfaceView(*view, uid, radius);
  });
}

void SeatVideos::hide(std::int64_t uid) {
  m_wanted.erase(uid);
  if (uid) m_sound.hideSurfaceView(uid);
}

}  // namespace kx::room
