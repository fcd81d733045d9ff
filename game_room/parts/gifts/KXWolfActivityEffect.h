#pragma once
#include <functional>
#include <optional>

#include "foundation/notices/Film.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// One effect of an activity over the whole room: a film ("mp4Url"), an animation that may hold two faces ("svgaUrl",
// "isShowAvatar", "avatar", "friendAvatar"), or both. It plays once, tells its end once, and goes with this object.
class KXWolfActivityEffect {
 public:
  enum EndsWith : bool { TheFirst, All };  // of the two
  KXWolfActivityEffect(RoomContext& room, HostView& layer, const Value& resource, EndsWith endsWith,
                       std::function<void()> ended);
  ~KXWolfActivityEffect();

 private:
  void playFilm(const Value& resource);
  void playAnimation(const Value& resource);
  void endIfNothingPlays();
  void mediumEnded();
  void end();

  RoomContext& m_room;
  const EndsWith m_endsWith;
  std::function<void()> m_ended;
  const Owned<HostView> m_view;
  std::optional<Film> m_film;
  int m_playing = 0;
  bool m_isLoading = false;  // the film
  Lifetime m_life;
};

}  // namespace kx::room
