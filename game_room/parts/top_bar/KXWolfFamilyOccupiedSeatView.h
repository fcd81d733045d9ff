#pragma once
#include <functional>

#include "platform/values/Value.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// The clan that holds the room, or a free place for one.
class KXWolfFamilyOccupiedSeatView : public Chained<KXWolfFamilyOccupiedSeatView, HostView> {
 public:
  KXWolfFamilyOccupiedSeatView(RoomContext& room, std::function<void()> tapped);
  void refreshFamilySeatInfo(const Value& family);

 private:
  RoomContext& m_room;
  Ref<HostImageView> m_cover, m_seat;
  Ref<HostLabel> m_tag;
};

}  // namespace kx::room
