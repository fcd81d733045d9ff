#pragma once
#include <functional>

#include "platform/values/Ids.h"

namespace kx {
class LifeSign;
class PageHost;
}  // namespace kx

namespace kx::room {

class RoomContext;

// The door of a room: each way out of it into another room passes here. The room's own jumps call these functions, and
// what opens a room in any other way comes to `waitsAtDoor`.

// Whether the own user would lose his seat, or end the hut for both.
bool isHeld(const RoomContext& room);

// Whether a phone call, or another business, has the microphone: no room can begin then. The phone says nothing of it.
bool isCalling(const RoomContext& room);

// Runs `go` at once for whoever is free. Whoever is held says first whether he goes: on the page before him.
void askWhoIsHeld(const RoomContext& room, std::function<void()> go);

// The same on the way into another room. During a call he stays, and the phone tells him why.
void passDoor(const RoomContext& room, std::function<void()> go);

// The same for a link with this "enter_type" and "follow_kanuid". It may follow somebody wherever he is: nobody is led
// out of his room by one who is there, too, or in none any more.
void passDoorAfter(const RoomContext& room, double enterType, const UserId& user, std::function<void()> go);

// For a way that opens by itself. It waits until the user is back on the room's page, has sent what he writes, and
// speaks to nobody on the phone.
void passDoorWhenFree(const RoomContext& room, const LifeSign& owner, std::function<void()> go);

// Call it while the page of another room is being made, whoever opens it. True: the own user is held in this one, and
// is asked first. The new page closes unseen, and opens again when he goes.
bool waitsAtDoor(const RoomContext& room, PageHost& next);

// The question goes with the game or room that asked it.
void closeDoorQuestion(const RoomContext& room);

}  // namespace kx::room
