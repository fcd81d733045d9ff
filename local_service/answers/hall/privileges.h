#pragma once
#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// The first on a board of today may give what nobody else can, and some rooms have a gift of their own.
Value privilegesOf(const Request& request);     // what a room tells of the person's privileges
Value privilegedGifts(const Request& request);  // the gifts that they allow, as lists show them

}  // namespace kx::service
