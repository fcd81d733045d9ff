#pragma once
#include <cstdint>
#include <memory>

#include "foundation/widgets/SeatAnimation.h"
#include "platform/views/HostImageView.h"
#include "platform/views/HostLabel.h"

namespace kx::room {

class RoomContext;

// The couple's heart, which fills from below and beats once it is full, and under it how far it has come.
class HutHeart {
 public:
  HutHeart(RoomContext& room, HostView& board);
  void show(std::int64_t value, std::int64_t threshold);

 private:
  void showLevel(int level);

  SeatAnimation m_glow, m_pulse;
  Ref<HostView> m_heart, m_filled;
  Ref<HostLabel> m_count, m_badge;
};

}  // namespace kx::room
