#pragma once
#include <cstdint>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// `kept` remembers what everybody has "given" and "got" today, in coins: the two boards of people. Whoever is first on
// one of them may give what nobody else can, and some rooms have a gift of their own.
void countPresent(Record kept, std::string_view giver, std::string_view receiver, std::int64_t coins);

Value privilegesOf(const Request& request);     // as a room tells of them
Value privilegedGifts(const Request& request);  // as gift lists show them

}  // namespace kx::service
