#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

class RoomContext;

// One gift on its way from a seat to another: an animation that repeats while it flies, and one that plays where it
// lands. The gift's "extra" names both. It flies from its making on, and says once that it has been seen.
class KXWolfFaceGiftViewV2 {
 public:
  using Ended = std::function<void(const KXWolfFaceGiftViewV2& flight)>;
  KXWolfFaceGiftViewV2(RoomContext& room, HostView& layer, const Value& gift, Point from, Point to, Ended ended);

 private:
  void land(const Value& gift, Point at);

  const Ended m_ended;
  const Owned<HostSvgaPlayer> m_view;
  bool m_hasLanded = false;
  Lifetime m_life;
};

// How far an animation that was drawn towards the upper left must be turned to look the way it flies, from 0 to 360.
double flightDegrees(Point from, Point to);

}  // namespace kx::room
