#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "platform/values/Value.h"

namespace kx::service {

class Room;

// The contest of two users that a room shows. Those without phones have theirs by the room's script, which waits while
// the person looks for an opponent or plays.
namespace user_pk {

void show(Room& room, const Value& record);  // a script tells how a contest of others stands
enum class Standing { Leads, IsBehind, HasWon };
std::string playerWho(const Room& room, Standing is);  // in a contest of others; "": nobody, or the person plays now
// A present for one of the two is a point for each coin.
void cheer(Room& room, const Value& giver, std::string_view receiver, int coins);
// Somebody in the room will play against the person. `past` keeps what he has played and won. What happens `later`
// happens in the room as it is then: it may have been left, and made anew.
using Later = std::function<void(double seconds, std::function<void(Room& there)> act)>;
void search(Room& room, const Value& person, Record past, const Later& later);
bool cancel(Room& room);  // false: the contest has begun already
bool plays(const Room& room);
Value recordNow(const Room& room);

}  // namespace user_pk
}  // namespace kx::service
