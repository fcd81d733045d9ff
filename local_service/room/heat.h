#pragma once
#include <cstdint>
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// What people give makes a room hot, and the hottest rooms lead the board of the hour. It warms whoever gets it as
// much.
constexpr int HeatOfACoin = 10;

// Everybody who is there, the most generous first; "contribute" counts what they have given here, and before.
Value peopleByContribution(const Room& room);
Value topGivers(const Room& room);  // those of them whom the top bar shows

void tellTopGivers(Room& room);
void celebrateLead(Room& room);  // on the board of the hour
void countGift(Room& room, const std::string& giver, int coins);

}  // namespace kx::service
