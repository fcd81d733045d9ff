#pragma once
#include <optional>

#include "foundation/notices/Film.h"
#include "platform/views/HostSvgaPlayer.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

struct ShowNobleLevelUp;

// Celebrates whoever rises to another level of nobility: the page dims, and a film and an animation with his picture
// play. Who rises meanwhile is not celebrated.
class KXWolfRoomNobleLevelUpEffect {
 public:
  explicit KXWolfRoomNobleLevelUpEffect(RoomContext& room);

 private:
  void play(const ShowNobleLevelUp& rise);
  void playMovie(const ShowNobleLevelUp& rise);

  RoomContext& m_room;
  bool m_isBusy = false, m_hasFilm = false;
  Owned<HostView> m_dim;
  Ref<HostView> m_canvas;
  std::optional<Film> m_film;
  Ref<HostSvgaPlayer> m_movie;
  Lifetime m_run, m_life;
};

}  // namespace kx::room
