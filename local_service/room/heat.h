#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// What people give makes a room hot, and the hottest rooms lead the board of the hour. It warms whoever gets it as
// much.
constexpr int HeatOfACoin = 10;

// Everybody who is there, the most generous first; "contribute" counts what they have given here today.
Value peopleByContribution(const Room& room);
void recallGifts(Room& room);       // what its people gave before anybody looked, on the first day
Value topGivers(const Room& room);  // those of them whom the top bar shows

void tellHeat(Room& room, std::string_view praise = "");  // and its place on the board of the hour
void tellPlace(Room& room);                               // which others change, too

void tellTopGivers(Room& room);
void celebrateLead(Room& room);                       // on the board of the hour
void celebrateHunter(Room& room, const Value& deal);  // the best of today
void celebrateCouple(Room& room, const Value& pair);  // likewise
void countGift(Room& room, const std::string& giver, int coins);

}  // namespace kx::service
