#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game_room/core/events/ChatSender.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

// Events for the chat and the flying barrage.
namespace kx::room {

struct ChatNormalMessage {
  static constexpr std::string_view name = "ChatNormalMessage";
  std::string id;
  ChatSender from;
  std::string text;
  int textType = 0;  // 0 text, 2 tool, 4 dice...
  std::string color;
  UserId markKanuid;  // the user whom the line mentions
  std::string markName;
  Value textExtra;
  Value message;               // as it came
  bool asksForAnswer = false;  // a tap on its words answers it
};

// A line of the system. Colours end with their alpha: "#FFFFFF99".
struct ChatSystemMessage {
  static constexpr std::string_view name = "ChatSystemMessage";
  std::string text;
  std::string textColor = "#FFFFFF99";
  std::string backgroundColor;  // empty: the chat's own
  Value extra;
  double fontSize = 0;  // 0: the chat's own
};

// A line of the system with a button; the action holds "msg_action_text", "msg_action_type", "msg_action_gotourl"...
struct ChatSystemActionMessage {
  static constexpr std::string_view name = "ChatSystemActionMessage";
  std::string text;
  std::string textColor = "#FFFFFF99";
  std::string backgroundColor = "#00000029";
  Value action;
};
struct ChatSystemCustomizeActionMessage {
  static constexpr std::string_view name = "ChatSystemCustomizeActionMessage";
  std::string id, text;
  int type = 0;
  Value textColor, backgroundColor;  // often absent: the activity's configuration gives them
  Value action, extra;
};
struct ChatSystemCustomizeMessage {
  static constexpr std::string_view name = "ChatSystemCustomizeMessage";
  int type = 0;
  Value texts;
};

// A line of the system about a user.
struct ChatSystemUserMessage {
  static constexpr std::string_view name = "ChatSystemUserMessage";
  std::string id;
  ChatSender from;
  std::string text;
  int type = 0;
};
// Invitations, broadcasts, welfare.
struct ChatSystemIconMessage {
  static constexpr std::string_view name = "ChatSystemIconMessage";
  std::string text, textColor, backgroundColor;
  Value link;  // "icon", "gotoUrl", "imSource", "jumpType"
};

struct ChatEnterRoomMessage {
  static constexpr std::string_view name = "ChatEnterRoomMessage";
  std::string textColor, backgroundColor;
  ChatSender guest;
  std::string friendName;  // the friend with whom the guest comes; empty: alone
  int friendType = 0;
};

struct ChatGiftMessage {
  static constexpr std::string_view name = "ChatGiftMessage";
  Person sender, receiver;
  std::string giftName, count = "1";  // as they were sent
};

// Changes a line that the chat shows already.
struct ChatSyncMessageDataMessage {
  static constexpr std::string_view name = "ChatSyncMessageDataMessage";
  Value line;
};

// Removes lines of users from the chat: single ones, or all of one user.
struct RemoveMessageListById {
  static constexpr std::string_view name = "RemoveMessageListById";
  std::set<std::string> ids;
};
struct RemoveMessagesOfUser {
  static constexpr std::string_view name = "RemoveMessagesOfUser";
  UserId kanuid;
};

struct RoomNoticeMsg {
  static constexpr std::string_view name = "RoomNoticeMsg";
  Value announcements;
};

struct BarrageNormalMessage {
  static constexpr std::string_view name = "BarrageNormalMessage";
  std::string text, color;
  ChatSender from;  // without a name: a line of no user
};
struct BarrageFamilyMessage {
  static constexpr std::string_view name = "BarrageFamilyMessage";
  ChatSender guest;
};

// How high the row in which the user writes reaches above the lower edge of the page; 0 when it has gone.
struct WritingRowMoved {
  static constexpr std::string_view name = "WritingRowMoved";
  double height = 0;
};

// Empties the public chat.
struct ClearChatData {
  static constexpr std::string_view name = "ClearChatData";
  using Answer = bool;
};

}  // namespace kx::room
