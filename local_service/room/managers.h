#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// One of the lists of people that the room's settings show. Phones read the times of managers in seconds, and the
// others' in milliseconds.
void changeList(Room& room, std::string_view list, const Value& user, bool isAdded, int unitsPerSecond);

// The user becomes a manager of the room, or is none any more. Phones there show at once what he may do now.
void changeManager(Room& room, const Value& user, bool isAppointed);

}  // namespace kx::service
