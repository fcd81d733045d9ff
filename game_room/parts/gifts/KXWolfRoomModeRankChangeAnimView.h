#pragma once
#include <functional>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Tells who has just become the best of the day: a banner that comes in from the right, stays three seconds and goes.
class KXWolfRoomModeRankChangeAnimView {
 public:
  explicit KXWolfRoomModeRankChangeAnimView(RoomContext& room) : m_room(room) {}

  // The record is the push's own: "type", "leftInfo" and, for pairs, "rightInfo". `ended` hears when the next may come.
  void showWithAnimation(HostView& parent, const Value& record, std::function<void()> ended);

 private:
  HostView& addBanner(HostView& parent, const Value& record);

  RoomContext& m_room;
  Owned<HostView> m_banner;
  Lifetime m_life;
};

}  // namespace kx::room
