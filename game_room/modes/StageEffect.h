#pragma once
#include <functional>
#include <string_view>

#include "game_room/core/widgets/KXWolfRoomCpnVideoEffectCompatView.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// A large animation over a layer of the room, with whatever its mode lays upon it: heads, names, numbers. It lets
// touches through, and leaves when the animation ends, also when that can't be had.
class StageEffect {
 public:
  struct Look {
    std::string_view movie;
    Rect place;  // in the layer
    Color dim = clear();
    std::string_view sound = {};  // played once with it, among the room's resources
  };
  // `over` may end this object.
  StageEffect(RoomContext& room, HostView& layer, const Look& look, std::function<void()> over);

  HostView& view() const { return *m_view; }
  HostView& ground() const { return *m_ground; }  // below all that, over the whole page

  // Where an effect lies that is drawn for 9 by 16: it covers the window, and what is too much is cut off on both
  // sides.
  static Rect covering(const RoomContext& room);

 private:
  Owned<HostView> m_view;
  Ref<HostView> m_ground;
  KXWolfRoomCpnVideoEffectCompatView m_movie;
};

}  // namespace kx::room
