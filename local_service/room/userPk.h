#pragma once
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;
class Rooms;

// The contest of two users that a room shows. Those without phones have theirs by the room's script, which waits while
// the person looks for an opponent or plays.
namespace user_pk {

void show(Room& room, const Value& record);  // by the script
enum class Standing { Leads, IsBehind, HasWon };
std::string playerWho(const Room& room, Standing is);  // in the script's; "": nobody, or the person plays now
// A present for one of the two is a point for each coin.
void cheer(Room& room, const Value& giver, std::string_view receiver, int coins);
// Somebody in the room will play against him. `past` keeps what he has played and won.
void search(Rooms& rooms, Room& room, const Value& person, Record past);
bool cancel(Room& room);  // unless it has begun
bool plays(const Room& room);
Value recordNow(const Room& room);

}  // namespace user_pk
}  // namespace kx::service
