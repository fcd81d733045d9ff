#pragma once
#include <functional>
#include <string_view>

#include "game_room/core/widgets/KXWolfRoomCpnSVGAView.h"
#include "game_room/core/widgets/KXWolfRoomCpnSeatVoiceEffect.h"
#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// What the room's components are made of: messages above the page, and the small views that move.
class WidgetShow {
 public:
  explicit WidgetShow(RoomContext& room) : m_room(room) {}
  void build(HostView& column);

 private:
  void buildMessages(HostView& column);
  void buildNews(HostView& column);
  void buildPeople(HostView& column);
  void buildMovies(HostView& column);
  void addButton(HostView& row, std::string_view text, std::function<void()> action);
  void openPanel();
  void speak();

  RoomContext& m_room;
  std::unique_ptr<KXWolfRoomCpnSeatVoiceEffect> m_ripple;
  std::unique_ptr<KXWolfRoomCpnSVGAView> m_dice;
  Lifetime m_life;
};

}  // namespace kx::room
