#pragma once
#include <string>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {
class HostImageView;
class HostSvgaPlayer;
class HostVideoPlayer;
}  // namespace kx

namespace kx::room {

class RoomContext;

// What lies behind the whole room: a picture, a film or an animation without end, by the ending of its address. A mode
// may play an animation once over it.
class KXWolfRoomBackgroundPresenter {
 public:
  KXWolfRoomBackgroundPresenter(RoomContext& room, HostView& layer);
  ~KXWolfRoomBackgroundPresenter();

  void setBackGroundImage(const std::string& address);  // empty: the room's own for its mode
  void setBackGroundImageWithSvgaAnim(const std::string& svga);

 private:
  void showFilm(const std::string& address);

  RoomContext& m_room;
  const Owned<HostView> m_view;
  Ref<HostImageView> m_picture;  // from here on each lies over the one before
  Ref<HostVideoPlayer> m_film;   // made for the first film
  Ref<HostSvgaPlayer> m_once, m_animation;
  std::string m_filmAddress;
  bool m_showsFilm = false;
  Lifetime m_start, m_life;
};

}  // namespace kx::room
