#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;
struct Present;

// As boards count it.
struct CountedPresent {
  std::string_view giver, receiver;  // "": he stands on no board
  std::string_view gift;
  int pieces = 1;
  int coins = 0;
  bool isPaid = true;     // it doesn't come from the bag
  bool isMasked = false;  // its giver
};

// A present warms whoever gets it, in the way of the game that the room plays.
void warm(Room& room, const Value& giver, std::string_view guest, int hearts);
void take(Room& room, const Present& present);  // what it says there, and how it warms

// Everybody in the room who has done something for this guest, from the most generous; under `key` stands how much.
Value supportersOf(const Room& room, std::string_view guest, std::string_view key);

void rank(Record people, std::string_view key);  // the most first

// The guest with the most hearts wears the crown; nobody while all are cold.
std::string crownWarmest(Record guests);

}  // namespace kx::service
