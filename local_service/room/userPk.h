#pragma once
#include "platform/values/Value.h"

namespace kx::service {

class Room;
class Rooms;

// The contest of two users that a room shows. Those without phones have theirs by the room's script, which waits while
// the person looks for an opponent or plays.
namespace user_pk {

void show(Room& room, const Value& record, double now);  // by the script
// Somebody in the room will play against him. `past` keeps what he has played and won.
void search(Rooms& rooms, Room& room, const Value& person, Record past);
bool cancel(Room& room);  // unless it has begun
bool plays(const Room& room);
Value recordNow(const Room& room, double now);

}  // namespace user_pk
}  // namespace kx::service
