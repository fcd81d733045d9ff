#pragma once
#include <deque>
#include <functional>
#include <random>
#include <vector>

#include "game_room/core/events/ChatEvents.h"
#include "platform/time/Lifetime.h"
#include "platform/time/Loop.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Comments that fly across the lower half of the room, one more each second, every one on a lane of its own.
class KXWolfRoomCpnBarragePresenter {
 public:
  KXWolfRoomCpnBarragePresenter(RoomContext& room, HostView& layer);

 private:
  using Item = std::function<Ref<HostView>()>;
  void addMsg(const BarrageNormalMessage& message);
  bool countLanes();
  void tick();
  void fly(const Ref<HostView>& item, std::size_t lane);
  Ref<HostView> commentOf(const BarrageNormalMessage& message) const;
  Ref<HostView> arrivalOf(const BarrageFamilyMessage& arrival) const;

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  double m_height = 0;
  std::vector<bool> m_busy;  // lanes
  std::deque<Item> m_waiting;
  std::minstd_rand m_random{std::random_device()()};
  HostTimer m_timer;
  Lifetime m_life;
};

}  // namespace kx::room
