#pragma once
#include "foundation/people/Person.h"
#include "platform/values/Value.h"

namespace kx::room {

// A tap on somebody's picture.
struct AvatarAction {
  Person user;
  bool showGift = false;
  int giftListId = 0;  // a GiftListAppID; 0: that of the running game
  bool showCard = true;
  int source = 1;  // of the card: the room
  Value extraData;
};

}  // namespace kx::room
