#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

class Room;
class Rooms;

// The boards of a day's best, as phones number them.
enum class Best : int { Hunter = 1, Lovers, Partners };
Best bestIn(const Value& game);  // the board on which people from a room with this game can stand

Value bestDeal(Rooms& rooms, const std::string& day);  // the dearest deal of that day
Value bestCouple(const Rooms& rooms);                  // the couple with the most hearts today

// The room sees who is the best of today from now on.
void celebrateHunter(Room& room, const Value& deal);
void celebrateCouple(Room& room, const Value& pair);

}  // namespace kx::service
