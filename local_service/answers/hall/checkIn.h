#pragma once
#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// Seven presents for seven days, not necessarily one after the other. The one to take now has "status" 1 until
// midnight.
void checkIn(const Request& request);  // the person takes the present of the day
void beginNextCheckIn(Record kept);    // called on the next day

}  // namespace kx::service
