#pragma once
#include <functional>
#include <string_view>

namespace kx {
struct Draft;
}

namespace kx::room {

class RoomContext;

// Says something in all rooms: for nothing while free words are left, else after a question about its price.
void sendWorldWord(RoomContext& room, double freeWords, double price, const Draft& word);

// Asks about the price of a line, unless the user has silenced the question of this key. Until he agrees the line
// counts as unsent.
void confirmLine(RoomContext& room, std::string_view key, std::string_view kind, double price, const Draft& line,
                 std::function<void()> send);

}  // namespace kx::room
