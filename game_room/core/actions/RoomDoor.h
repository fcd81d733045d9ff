#pragma once
#include <functional>
#include <memory>

#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx {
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

// The "enter_type" of a link that leads to its "follow_kanuid", wherever he is by now.
inline constexpr int FollowsSomebody = 2;
UserId followedBy(double enterType, const UserId& user);  // "" for a link that leads into a room
// The same after this user, if there is one: nobody loses a seat for somebody who is in this room, too, nor leaves it
// for one who is in none any more.
void passDoorAfter(const RoomContext& room, const UserId& user, std::function<void()> go);

// For a way that opens by itself. It waits until the user is back on the room's page, has sent what he writes, and
// speaks to nobody on the phone.
void passDoorWhenFree(const RoomContext& room, const LifeSign& owner, std::function<void()> go);

// Call it while the page of another room is being made, whoever opens it. True: the own user is held in this one, and
// is asked first, or it isn't known yet where the link leads. The new page closes unseen, and opens again when he goes.
bool waitsAtDoor(const RoomContext& room, PageHost& next);

// The question goes with the game or room that asked it.
void closeDoorQuestion(const RoomContext& room);

// ---- A room that goes on in the phone's small window has no page that could ask

void rememberSeatInWindow(const RoomContext& room);  // call it while the room goes there

class WindowDoor {
 public:
  bool holdsBack(PageHost& next);  // as `waitsAtDoor`; the question stands on the page from which he goes

 private:
  std::shared_ptr<void> m_question;
  bool m_goes = false;  // the page that is being made opens again
  Lifetime m_life;
};

}  // namespace kx::room
