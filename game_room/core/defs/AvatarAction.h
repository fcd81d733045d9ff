#pragma once
#include <optional>

#include "foundation/people/Person.h"

namespace kx::room {

// A tap on a user's picture.
struct AvatarAction {
  Person user;
  bool showGift = false;
  int giftListId = 0;  // a GiftListAppID; 0: that of the running game
  bool showCard = true;
  int source = 1;                         // of the card: the room
  std::optional<int> leaveSeatFlag = {};  // of the user's own seat, which he may leave from the card
};

}  // namespace kx::room
