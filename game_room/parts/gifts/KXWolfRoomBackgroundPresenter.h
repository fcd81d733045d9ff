#pragma once
#include <string>

#include "game_room/parts/slots.h"
#include "platform/time/Lifetime.h"

namespace kx {
class HostImageView;
class HostSvgaPlayer;
class HostVideoPlayer;
}  // namespace kx

namespace kx::room {

class RoomContext;

// What lies behind the whole room: a picture, a film or an animation without end, by the ending of its address. A mode
// may play an animation once over it.
class KXWolfRoomBackgroundPresenter final : public RoomBackground {
 public:
  KXWolfRoomBackgroundPresenter(RoomContext& room, HostView& layer);
  ~KXWolfRoomBackgroundPresenter() override;

  void setBackGroundImage(const std::string& address) override;  // empty: the room's own for its mode
  void setBackGroundImageWithSvgaAnim(const std::string& svga) override;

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
