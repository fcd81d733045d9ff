#pragma once
#include <cstdint>
#include <string>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

// Something in a chat line was tapped, or held.
struct ChatCell {
  enum Code : std::uint8_t {
    None,
    Sender,  // his picture
    Mention,
    Link,
    Nobility,
    Bubble,
    SystemAction,  // in a line of the system about somebody
    CustomButton,
    Master,
    JoinSubgame,
    NewGame
  };
  Code code = None;
  UserId kanuid;     // of whom the line is
  std::string name;  // whom it shall mention
  int action = 0;    // which link, button or game
  std::string gotoUrl;
  Value line = {};  // with a button of an activity: the whole record
};

}  // namespace kx::room
