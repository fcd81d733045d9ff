#pragma once
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The huts of a blind-date show: rooms for two beside it. Gifts warm the pair's heart; when one of the two leaves, the
// hut closes after a while. Times are the loop's.
namespace love_hut {

bool isHut(const Room& room);
void open(Room& hut, double now);  // it has stood as long as its file says
void moveIn(Room& hut, const Value& guest, const Value& target, double now);

Value listed(const Room& hut, double now);  // as the show's list names it; absent while nobody lives there
Value welcome(const Room& hut, Record entered, double now);  // what a phone gets that comes in
Value pong(const Room& hut, double now);                     // what it hears with each ping

void warm(Room& hut, int hearts);
void leave(Room& hut, std::string_view user, double now);

}  // namespace love_hut
}  // namespace kx::service
