#pragma once
#include <set>
#include <string>

#include "game_room/core/events/ChatEvents.h"

namespace kx {
struct Draft;
}

namespace kx::room {

class OwnUser;
class RoomContext;

// A chat line of another user, as its packet tells it.
ChatNormalMessage lineOfOther(const Value& packet);
// The own line, which the server has accepted: the packet holds the text alone, the rest comes from the own profile.
ChatNormalMessage ownLine(const OwnUser& self, const Value& echo);
ChatSystemMessage systemLine(const Value& push);  // with its own colours, or the usual ones
ChatSystemUserMessage userLine(const Value& push);
ChatGiftMessage giftLine(const Value& push);

// The phone's emotes, read when the first line is checked.
class EmoteChars {
 public:
  explicit EmoteChars(const RoomContext& room) : m_room(room) {}
  bool has(const std::string& text);

 private:
  const RoomContext& m_room;
  std::set<std::string> m_chars;
};

// What the server hasn't taken waits for the keyboard, except a face: that was never written there.
void keepUnsaid(RoomContext& room, const Draft& line);
bool keepIfUnsaid(RoomContext& room, const Value& echo);  // the echo of an own text; false: others have heard it

}  // namespace kx::room
