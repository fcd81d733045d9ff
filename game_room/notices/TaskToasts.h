#pragma once
#include "foundation/lists/ShowQueue.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx::room {

class RoomContext;

// Words about a task that is done, one after another. A tap leads to the task's page.
class TaskToasts {
 public:
  TaskToasts(RoomContext& room, HostView& layer);

 private:
  void show(const Value& toast);
  void tapped(const Value& toast) const;

  RoomContext& m_room;
  const Ref<HostView> m_layer;
  ShowQueue<Value> m_queue{[this](const Value& toast) { show(toast); }};
  Owned<HostView> m_toast;
  Lifetime m_life;
};

}  // namespace kx::room
