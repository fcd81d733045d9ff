#pragma once
#include <functional>
#include <optional>
#include <string>

#include "foundation/notices/Film.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// A clan takes the seat: an animation or a film over the whole room, with the clan's picture in it.
class KXWolfFamilyOccupiedEffectView {
 public:
  explicit KXWolfFamilyOccupiedEffectView(RoomContext& room);

  // `ended` comes once, never from within, also when there was nothing to see.
  void play(const std::string& effect, const std::string& cover, std::function<void()> ended);

 private:
  void showCover();

  RoomContext& m_room;
  Owned<HostView> m_view;
  Ref<HostView> m_cover;
  std::optional<Film> m_film;
  Lifetime m_life;
};

}  // namespace kx::room
