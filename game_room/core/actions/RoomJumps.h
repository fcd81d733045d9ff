#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// What the page of a room is opened with, besides the room.
inline constexpr int FollowsSomebody = 2;                          // "enter_type": to where "follow_kanuid" is
inline constexpr std::string_view LedToOwnHut = "led_to_own_hut";  // 1: he is one of a new couple

// The phone knows by this name in which large room its user is.
inline constexpr std::string_view SharedRoomId = "kxwolf_roomid";
// And by this one which room goes on in the small window. Other pages don't ask for it: whoever puts his room there by
// its own button is in none for them.
inline constexpr std::string_view RoomInWindow = "kxwolf_window_roomid";

enum class JumpKind : std::uint8_t {
  Over = 0,       // other pages open above the room; only another room takes its place
  OverLater = 1,  // as `Over`, after a page above the room has had time to close itself
  Instead = 2,    // the room is left in any case
};

struct Jump {
  std::string gotoText;
  RoomId roomId;  // where it leads, when the goto doesn't say so itself; leads it here, nothing happens
  JumpKind kind = JumpKind::Over;
  std::optional<int> favorite, leaveReason;  // for the quit request
  bool isFarewell = false;  // the user has said that he leaves, and isn't asked again, wherever he is by then
};

// Where a jump leads, seen from a room.
enum class JumpRoad : std::uint8_t {
  Nowhere,
  Blank,      // says that the user is in this room already
  SameRoom,   // also says that the user is in this room already
  BigRoom,    // leaves for another room
  SmallRoom,  // leaves for a room beside this one
  Above,      // opens above the room
  Away,       // leaves for something else
};
JumpRoad classifyJump(const Jump& jump, const RoomId& currentRoomId);

// Whether a phone call, or another business, has the microphone: no room can begin then. The phone says nothing of it.
bool isCalling(const RoomContext& room);

// Whether a jump along this way can succeed.
bool isWayOpen(const RoomContext& room, std::string_view way);

// Leads from a room to the page that a goto names. Of two jumps within a second only the first opens its page.
void jumptoOtherRoom(RoomContext& room, const Jump& jump);

// The room has closed, and leads nobody anywhere. Its page may stay for some seconds, but hears of no ways.
bool hasClosed(const RoomContext& room);

// Whether the phone has its user in the room of this page.
bool isKnownHere(const RoomContext& room);

// For the page of a room that has just opened: whether its user is in that room already, or has been led to his hut.
// Told at once that no answer came, he would be in no room.
bool belongsHere(const RoomContext& room);

// The user is in no large room any more: other pages ask the phone for that. A room that begins has ended all others,
// also the one in the small window.
void forgetLargeRoom(const RoomContext& room);

}  // namespace kx::room
