#pragma once
#include "foundation/notices/BroadcastQueue.h"
#include "foundation/notices/TaskToasts.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// News for many rooms, and words about tasks that are done.
class KXWolfComponentBroadcastPresenter {
 public:
  KXWolfComponentBroadcastPresenter(RoomContext& room, HostView& layer, BroadcastQueue::Tapped tapped);
  void addBroadcast(const Value& banner) { m_banners.addBroadcast(banner); }
  void greet(const Value& texts);  // what the room says to whoever comes in

 private:
  const RoomContext& m_room;
  BroadcastQueue m_banners;
  TaskToasts m_toasts;
  Lifetime m_life;
};

}  // namespace kx::room
