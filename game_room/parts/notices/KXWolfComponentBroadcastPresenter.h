#pragma once
#include "foundation/notices/BroadcastQueue.h"
#include "foundation/notices/TaskToasts.h"
#include "game_room/parts/slots.h"

namespace kx::room {

class RoomContext;

// News for many rooms, and words about tasks that are done.
class KXWolfComponentBroadcastPresenter final : public Broadcasts {
 public:
  KXWolfComponentBroadcastPresenter(RoomContext& room, HostView& layer, BroadcastQueue::Tapped tapped);
  void addBroadcast(const Value& banner) override { m_banners.addBroadcast(banner); }

 private:
  BroadcastQueue m_banners;
  TaskToasts m_toasts;
  Lifetime m_life;
};

}  // namespace kx::room
