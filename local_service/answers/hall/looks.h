#pragma once
#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// What the person puts on lies over what he wore before: a bubble around his words, an entrance, a car or a frame, each
// a privilege of its "type"; the picture of his card; or another look of a gift.
void putOn(Record kept, Record person, const Value& look);
void wearFor(const Request& request, const Value& look, double seconds);  // the room where he is sees it at once
// Takes off what was worn for long enough, and gives the looks that others have seen.
Value takeOffOld(Record kept, Record person, double now);

// The person gets a car for so many seconds, if he has none of his own. More time comes on top.
void lendCar(const Request& request, double seconds);

}  // namespace kx::service
