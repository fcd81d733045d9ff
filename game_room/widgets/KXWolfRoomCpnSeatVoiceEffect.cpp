/*
 * Runs two white discs through key frames as one wave, with the film itself as the only record of
 * whether a wave is on. The view is hidden whenever no wave plays.
 */
#include "game_room/widgets/KXWolfRoomCpnSeatVoiceEffect.h"

#include "game_room/RoomContext.h"

namespace kx::room {
namespace {

// The first numbers are lengths, not moments: First lasts 100 + 750 + 300 = 1150, Second 1170,
// peaking at 420 instead of 100.
constexpr KeyFrame First[] = {{0, 0.95, 0}, {100, 0.95, 0.7}, {750, 1.3, 0}, {300, 1.3, 0}};
constexpr KeyFrame Second[] = {{0, 0.95, 0}, {120, 0.95, 0}, {300, 0.95, 0.7}, {750, 1.3, 0}};

}  // namespace

KXWolfRoomCpnSeatVoiceEffect::KXWolfRoomCpnSeatVoiceEffect(RoomContext& room, HostView& parent, double width)
    : m_view(parent.add<HostView>().size(width, width).center().touchable(false).hidden()), m_film(room.page()) {
  for (const std::span<const KeyFrame> frames : {std::span(First), std::span(Second)}) {
    m_film.add(Ref<HostView>(m_view->add<HostView>().fill().background(white()).corner(width / 2).alpha(0)), frames);
  }
}

void KXWolfRoomCpnSeatVoiceEffect::show(bool speaks) {
  // A repeated true lets the running wave finish instead of restarting it.
  if (speaks == isShown()) return;
  m_view->hidden(!speaks);
  if (!speaks) return m_film.stop();
  m_film.play([this] { m_view->hidden(); });
}

}  // namespace kx::room
