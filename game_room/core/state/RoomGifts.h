#pragma once
#include "platform/values/Value.h"

namespace kx::room {

// What the room knows of gifts beside its record.
struct RoomGifts {
  Value specailGiftData;           // the gift that pays for a barrage, by mode
  Record skinInfo = Value::map();  // the chosen skin of each gift, by its id
};

}  // namespace kx::room
