#pragma once
#include <string_view>

#include "local_service/room/Game.h"
#include "platform/values/Value.h"

namespace kx::service {

// The couple-making show: six guests get to know each other (stage 1), choose (2) and are shown as couples (3). Stage 0
// lies between two games. All of it stands in the room's info, and each change is told to everybody.
namespace couple_show {

std::shared_ptr<Game> begin(const GamePlace& place);
std::span<const Operation> operations();

void goOn(Room& room);  // to the next stage; without couples the game ends instead of showing them
void choose(Room& room, std::string_view guest, std::string_view liked);
// A present counts while a round runs. Whoever gives most is shown to everybody.
void warm(Room& room, const Value& giver, std::string_view guest, int hearts);

}  // namespace couple_show
}  // namespace kx::service
