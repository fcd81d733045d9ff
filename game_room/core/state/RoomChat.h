#pragma once
#include "foundation/text/UnsentLines.h"

namespace kx::room {

// State of the chat that other parts need.
struct RoomChat {
  double chatViewTop = 0;  // the list's distance from the top of the page
  UnsentLines unsent;
  bool barrageOpen = false;
};

}  // namespace kx::room
