#pragma once
#include <string>

#include "platform/values/Value.h"

namespace kx::service {

class Rooms;
struct Request;

Value bestDeal(Rooms& rooms, const std::string& day);  // the dearest
Value bestCouple(const Rooms& rooms);                  // of today

// What boards promise to the best hunter and to the best couple of a day: it is worn for a week. Gives the words for
// it, or "" for whoever was neither.
std::string awardBest(const Request& request, const std::string& day);

}  // namespace kx::service
