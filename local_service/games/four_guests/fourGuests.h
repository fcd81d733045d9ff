#pragma once
#include <string_view>

#include "local_service/room/Game.h"
#include "platform/values/Value.h"

namespace kx::service {

// The four-guest rooms, by voice and before cameras. Beside the talk the crown may be played for: whoever shines
// brightest wears it.
namespace four_guests {

std::shared_ptr<Game> begin(const GamePlace& place);
std::span<const Operation> operations();

enum Kind : int { Audio = 18, Video = 19 };
inline bool isFour(int game) { return game == Audio || game == Video; }

void enlarge(Room& room, int seat);  // 1 the host's, 2 the guest's, then those of the game; 0: all are equal
void play(Room& room, int game);     // 0: no longer
void shine(Room& room, const Value& giver, std::string_view guest, int stars);  // a present

}  // namespace four_guests
}  // namespace kx::service
