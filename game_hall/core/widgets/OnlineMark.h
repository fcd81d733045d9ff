#pragma once
#include "platform/views/HostSvgaPlayer.h"

namespace kx::hall {

// Moves beside somebody who is online.
class OnlineMark : public Chained<OnlineMark, HostSvgaPlayer> {
 public:
  explicit OnlineMark(PageHost& page) : Chained(page) { size(24, 12).centerX(); }
  void show(bool online) { online ? play("friend_online") : stop(); }
};

}  // namespace kx::hall
