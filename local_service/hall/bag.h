#pragma once
#include <cstdint>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

// The gifts that the person has won, or taken for points. They are given without coins. `kept` is what the service
// remembers of him.
void putIntoBag(Record kept, const Value& gifts);                          // how many of each, by id
bool takeFromBag(Record kept, std::string_view gift, std::int64_t count);  // false: there are fewer
Value bagOf(const Value& kept);                                            // as gift lists show it, with each "num"

}  // namespace kx::service
