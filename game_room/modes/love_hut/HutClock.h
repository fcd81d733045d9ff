#pragma once
#include <cstdint>
#include <optional>

#include "foundation/widgets/SecondTimer.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// How long the hut has been open. It counts by itself, and the server's word replaces its own.
class HutClock {
 public:
  HutClock(RoomContext& room, HostView& board);
  void show(std::optional<std::int64_t> stay);                         // at once
  void resetTime(std::optional<std::int64_t> stay) { m_time = stay; }  // seen with the next second

 private:
  std::optional<std::int64_t> m_time;
  Ref<HostLabel> m_text;
  SecondTimer m_timer;
};

}  // namespace kx::room
