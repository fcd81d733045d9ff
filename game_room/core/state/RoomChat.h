#pragma once
#include <string>

namespace kx::room {

// The chat as those beside it need it.
struct RoomChat {
  double chatViewTop = 0;  // the list's distance from the top of the page

  // The input as it was left, with the user who is mentioned in it.
  struct InPutMessage {
    std::string name, kanuid, text;
  };
  InPutMessage inPutMessage;
  bool barrageOpen = false;
};

}  // namespace kx::room
