#pragma once
#include <string_view>

#include "local_service/room/Game.h"
#include "platform/values/Value.h"

namespace kx::service {

// The huts of a blind-date show: rooms for two beside it. Gifts warm the pair's heart; when one of the two leaves, the
// hut closes after a while.
namespace love_hut {

std::shared_ptr<Game> begin(const GamePlace& place);
void moveIn(Room& hut, const Value& guest, const Value& target);
Value listed(const Room& hut);  // the hut as the show's list names it; absent while nobody lives there

}  // namespace love_hut
}  // namespace kx::service
