#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

// Where the "more" panel leads outside the room's own pages.
namespace kx::room {

class RoomContext;

std::string serviceGoto(const RoomContext& room);  // people who help with problems
std::string reportGoto(const RoomContext& room);
std::string giftWishGoto(const RoomContext& room);

// A page of the script package that the games share.
std::string commonPageGoto(const RoomContext& room, std::string_view entry);

// What an entrance of the server's opens; empty: nothing.
std::string entranceGoto(const RoomContext& room, const Value& entrance, const std::string& address);

}  // namespace kx::room
