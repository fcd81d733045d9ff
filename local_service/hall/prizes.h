#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

class Rooms;
struct Request;

// The boards of a day's best, as phones number them.
enum class Best : int { Hunter = 1, Lovers, Partners };
Best bestIn(const Value& game);  // whom a room with this game can bring forth

Value bestDeal(Rooms& rooms, const std::string& day);  // the dearest
Value bestCouple(const Rooms& rooms);                  // of today

// What boards promise to the best hunter and to the best couple of a day: it is worn for a week. Gives the words for
// it, or "" for whoever was neither.
std::string awardBest(const Request& request, const std::string& day);

}  // namespace kx::service
