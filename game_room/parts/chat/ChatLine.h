#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/core/events/ChatEvents.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"
#include "platform/views/StyledText.h"

namespace kx::room {

enum KX_WOLF_ROOM_CELL_TYPE : int {
  NORMAL_MSG = 1,
  GIFT_MSG,
  SYSTEM_MSG,
  NOTICE_MSG,
  Enter_MSG,
  SYSTEM_ACTION_MSG,
  SYSTEM_CUSTOMIZE_MSG,
  SYSTEM_SPECAIL_MSG,
  SYSTEM_ICON_MSG,
  SYSTEM_CUSTOMIZE_ACTION_MSG,
  ROOM_NOTICE_MSG,
  KILL_JUDGE_MSG = 100,
  KILL_JUDGE_MSG2,
  KILL_VOTE_MSG,
  KILL_LOG_MSG,
};

// Golden letters for those who wear a mask.
inline const std::vector<Color> MaskedNameColors{{237, 178, 42}, {255, 226, 159}, {239, 185, 53}};

// One line of the chat, from the moment it is queued until it is trimmed.
struct ChatLine {
  KX_WOLF_ROOM_CELL_TYPE kind = SYSTEM_MSG;
  std::string id;   // of lines that can be removed, found or changed later
  ChatSender from;  // of lines that somebody wrote, or that are about somebody
  std::string text;
  StyledText styled;           // in place of the text, where a game has coloured it
  std::string color, back;     // as the server writes them; empty: the kind's own
  UserId markKanuid;           // whom the line mentions
  bool asksForAnswer = false;  // a tap on the words begins one
  Record data = Value::map();  // what else the kind knows, by its own keys

  // Notices are never trimmed, and move into the chat that follows.
  bool isNotice() const { return kind == NOTICE_MSG || kind == ROOM_NOTICE_MSG; }
};
using ChatLinePtr = std::shared_ptr<ChatLine>;
using ChatLines = std::vector<ChatLinePtr>;

class RoomContext;

// ---- Lines as the events of the page bring them
ChatLinePtr chatLine(const ChatNormalMessage& message);
ChatLinePtr chatLine(const ChatSystemMessage& message);
ChatLinePtr chatLine(const ChatEnterRoomMessage& message);
ChatLinePtr chatLine(const ChatGiftMessage& message);
ChatLinePtr chatLine(const ChatSystemActionMessage& message);
ChatLinePtr chatLine(const ChatSystemCustomizeMessage& message);
ChatLinePtr chatLine(const ChatSystemUserMessage& message);
ChatLinePtr chatLine(const ChatSystemIconMessage& message);
// Activities may answer with colours and a button of their own.
ChatLinePtr chatLine(RoomContext& room, const ChatSystemCustomizeActionMessage& message);

// ---- Notices
ChatLinePtr noticeLine(std::string_view text, std::string_view color = "");
ChatLinePtr announcementLine(const Value& announcement);

// ---- What a werewolf game says
ChatLinePtr judgeLine(StyledText sentence, std::string_view color = "", std::string_view back = "");
ChatLinePtr scoreLine(StyledText scores);
ChatLinePtr voteLine(const Value& votes);
ChatLinePtr logLine(std::string_view log);

}  // namespace kx::room
