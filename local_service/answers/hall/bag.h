#pragma once
#include <cstdint>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// The gifts that the person has won, or taken for points. They are given without coins. `kept` is what the service
// remembers of him.
void putIntoBag(Record kept, const Value& gifts);                          // the gifts: how many of each, by id
bool takeFromBag(Record kept, std::string_view gift, std::int64_t count);  // false: there are fewer
Value bagOf(const Value& kept);  // the gifts as lists show them, with each "num"

// What the dock of a room gives by one tap: a rose, or what is left in the bag of the gift that was put there.
void putOnDock(const Request& request, std::string_view gift);
void countOnDock(const Request& request);

}  // namespace kx::service
