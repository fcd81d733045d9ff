#pragma once
#include <cstdint>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// Somebody reaches a level, and everybody in the room sees it: a line about her, and one of "praise" for the chat.
void celebrate(Room& room, const Value& user, const Value& level, const Value& line, const Value& praise);

// The person rises by the coins that she spends on others. `kept` is what the service remembers of her.
void riseByGiving(Room& room, Record person, Record kept, std::int64_t coins);

}  // namespace kx::service
