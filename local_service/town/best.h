#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

class Rooms;

// The boards of a day's best, as phones number them.
enum class Best : int { Hunter = 1, Lovers, Partners };
Best bestIn(const Value& game);  // whom a room with this game can bring forth

Value bestDeal(Rooms& rooms, const std::string& day);  // the dearest
Value bestCouple(const Rooms& rooms);                  // of today

}  // namespace kx::service
