#pragma once
#include <string>
#include <string_view>

#include "platform/values/Ids.h"

namespace kx::room::game_centre {

// The channel in which a room plays: digits that name the business, its servers and the room. A room id that is no
// number counts as 0.
std::string channelId(int business, const RoomId& roomId, int environment);

// Outside makers know people by other numbers. The same mask leads there and back; what is no number gives nothing.
std::string maskedUser(std::string_view id, int mask);

}  // namespace kx::room::game_centre
