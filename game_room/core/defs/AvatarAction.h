#pragma once
#include <string>

#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

// A tap on somebody's picture.
struct AvatarAction {
  UserId kanuid;
  bool showGift = false;
  Value giftData;
  bool showCard = true;
  int source = 1;  // of the card: the room
  Value extraData;
};

}  // namespace kx::room
