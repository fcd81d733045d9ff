#pragma once
#include <string>

namespace kx::room {

// State of the chat that other parts need.
struct RoomChat {
  double chatViewTop = 0;  // the list's distance from the top of the page

  // The text that the user has begun to write, with the user whom it mentions.
  struct InPutMessage {
    std::string name, kanuid, text;
  };
  InPutMessage inPutMessage;
  bool barrageOpen = false;
};

}  // namespace kx::room
