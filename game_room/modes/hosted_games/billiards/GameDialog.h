#pragma once
#include <functional>

#include "game_room/core/widgets/PanelMoves.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Something that the game tells its players, in the middle of a dim layer. It pops up, and stays until it is closed:
// by a tap beside what it shows, by the back key or by `dismiss`. Its end takes it away at once, and tells nobody.
class GameDialog {
 public:
  GameDialog(RoomContext& room, HostView& layer, double dim, std::function<void()> closed);

  HostView& content() const { return *m_content; }
  HostView& ground() const { return *m_ground; }
  bool dismiss();  // false: it moves, and nothing happens

 private:
  RoomContext& m_room;
  const std::function<void()> m_closed;
  Owned<HostView> m_ground;
  Ref<HostView> m_content;
  PanelMoves m_moves;
  bool m_stands = false;  // has popped up, and doesn't go yet
};

// Light that turns slowly behind whoever has won.
HostView& addTurningLight(RoomContext& room, HostView& to, double side);

}  // namespace kx::room
