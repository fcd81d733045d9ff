/*
 * Puts a panel on a dimmed ground and moves it in and out. `m_stands` is true only between the two
 * movements.
 */
#include "game_room/modes/hosted_games/billiards/GameDialog.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "foundation/widgets/coverPage.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {

GameDialog::GameDialog(RoomContext& room, HostView& layer, double dim, std::function<void()> closed)
    : m_room(room), m_closed(std::move(closed)), m_moves(room.page()) {
  m_ground = layer.add<HostView>().fill().background(black(dim)).onLeave([this] { dismiss(); });
  coverPage(*m_ground);
  m_content = m_ground->add<HostView>().width(room.screen().column).center();
  m_moves.centerEnterAnimation(*m_content, true, [this](bool) { m_stands = true; });
}

// Clearing the flag first makes a second tap during the way out return false, so `m_closed` runs
// once. The same holds while the panel still pops up.
bool GameDialog::dismiss() {
  if (!std::exchange(m_stands, false)) return false;
  m_moves.centerEnterAnimation(*m_content, false, [this](bool) { m_closed(); });
  return true;
}

HostView& addTurningLight(RoomContext& room, HostView& to, double side) {
  constexpr double Turn = 20;
  HostView& light = to.add<HostImageView>().image("billiards_light").size(side, side).touchable(false);
  // Linear, and ending at the angle where it began, so the endless repeat shows no jolt.
  room.page().animate(light).rotate(0, 360).seconds(Turn).curve(Curve::Linear).times(HostAnimation::Forever).start();
  return light;
}

}  // namespace kx::room
