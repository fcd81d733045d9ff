#pragma once
#include "platform/values/Value.h"

namespace kx::service {

struct Request;

// The "type" of what is worn, as privileges have it.
namespace Worn {
enum : int { Car = 4, Frame = 15 };
}

// What the person puts on lies over what he wore before: a bubble around his words, an entrance, a car or a frame, each
// a privilege of its "type"; the picture of his card; or another look of a gift.
void putOn(Record kept, Record person, const Value& look);
void wearFor(const Request& request, const Value& look, double seconds);  // the room where he is sees it at once
// What was worn for long enough. Gives what others have seen of it.
Value takeOffOld(Record kept, Record person, double now);

// A car for so many seconds, for whoever has none of his own. More time comes on top.
void lendCar(const Request& request, double seconds);

}  // namespace kx::service
