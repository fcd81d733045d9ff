#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// What people give makes a room hot, and the hottest rooms lead the board of the hour. A present warms its
// receiver as much.
constexpr int HeatOfACoin = 10;

// Everybody who is there, the most generous first; "contribute" counts what they have given here today.
Value peopleByContribution(const Room& room);
void recallGifts(Room& room);       // invents what people gave before the first visit
Value topGivers(const Room& room);  // the most generous, whom the top bar shows

// Tells the room its heat, and its place on the board of the hour. Presents in other rooms change that place, too.
void tellHeat(Room& room, std::string_view praise = "");
void tellPlace(Room& room);

void tellTopGivers(Room& room);
void celebrateLead(Room& room);  // the room has the first place on the board of the hour
void countGift(Room& room, const std::string& giver, int coins);

}  // namespace kx::service
