#pragma once
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

// What the room knows of gifts beside its record.
struct RoomGifts {
  Value specailGiftData;           // the gift that pays for a barrage, by mode
  Record skinInfo = Value::map();  // the chosen skin of each gift, by its id

  // The gift panel's next opening is for somebody's rank; it resets the flag.
  bool helpHimRank = false;
  UserId helpHimKanuId;
};

}  // namespace kx::room
