#pragma once
#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// Whoever is first on a board of today may give what nobody else can, and some rooms have a gift of their own.
Value privilegesOf(const Request& request);     // as a room tells of them
Value privilegedGifts(const Request& request);  // as gift lists show them

}  // namespace kx::service
