#pragma once
#include <string_view>

namespace kx::service {

class Room;

// The couple-making show: six guests get to know each other (stage 1), choose (2) and are shown as couples (3). Stage 0
// lies between two games. All of it stands in the room's info, and each change is told to everybody.
namespace couple_show {

void goOn(Room& room);  // to the next stage; without couples the game ends instead of showing them
void choose(Room& room, std::string_view guest, std::string_view liked);
void warm(Room& room, std::string_view guest, int hearts);  // a present

}  // namespace couple_show
}  // namespace kx::service
