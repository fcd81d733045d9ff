#pragma once
#include <string>

namespace kx::room {

class RoomContext;

// Says something in all rooms: for nothing while free words are left, else after a question about its price.
void sendWorldWord(RoomContext& room, double freeWords, double price, const std::string& text);

}  // namespace kx::room
