#pragma once
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/views/HostView.h"

namespace kx {
struct ScreenMetrics;
}

namespace kx::room {

class RoomContext;

// Words in a box above a seat and an arrow below it, for five seconds: here sits whom the own user has followed. They
// lie on the layer over all seats.
class FollowTips {
 public:
  static constexpr double Seconds = 5;

  explicit FollowTips(RoomContext& room) : m_room(room) {}
  void show(const HostView& seat, std::string_view words, bool hideArrow = false);  // nothing while one shows
  void clear();

 private:
  RoomContext& m_room;
  Owned<HostView> m_box, m_arrow;
  Lifetime m_time;
};

// Where something lies beside a seat, both from the layer's corner: above it, or below it unless the screen ends there.
// What does not fit at its right ends with the seat, and on the screen.
Point besideSeat(const Rect& seat, Size content, bool above, const ScreenMetrics& screen);

// The same parts for heads that place them themselves. The box is as large as `FollowBox`, and its pointer's left edge
// lies where the caller says.
inline constexpr Size FollowBox{208, 41.5};
HostView& addFollowBox(HostView& parent, std::string_view words, double pointerLeft);
HostView& addFollowArrow(RoomContext& room, HostView& parent, Size size);

}  // namespace kx::room
