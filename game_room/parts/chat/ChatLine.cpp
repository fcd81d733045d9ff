/*
 * Makes a ChatLine from each kind of chat event, notice and werewolf message. Each function starts
 * from lineOf, which sets the kind, text and colours, and then adds the sender, the styled text or
 * extra keys in `data`. The kind decides which builder in ChatBox.cpp reads the line, so the keys
 * written here must match those read there. Nothing is drawn here, and only the line with an
 * activity's button asks others for more, through the room's events.
 */
#include "game_room/parts/chat/ChatLine.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/senderOf.h"

namespace kx::room {
namespace {

ChatLinePtr lineOf(KX_WOLF_ROOM_CELL_TYPE kind, std::string_view text = "", std::string_view color = "",
                   std::string_view back = "") {
  auto line = std::make_shared<ChatLine>();
  line->kind = kind;
  line->text = text;
  line->color = color;
  line->back = back;
  return line;
}

// Takes over the keys that the record has.
void copy(const Value& from, Record& to, std::initializer_list<std::string_view> keys) {
  for (const auto key : keys) {
    // A key whose value tests false is left out, so the reader's own default applies to it.
    if (const Value value = from[key]) to.set(key, value);
  }
}

}  // namespace

// ---- Events

ChatLinePtr chatLine(const ChatNormalMessage& message) {
  // With the markName "Ann" and the text "hi" the line reads "@Ann hi"; without a name nothing is
  // put in front.
  const std::string mention = message.markName.empty() ? "" : "@" + message.markName + " ";
  ChatLinePtr line = lineOf(NORMAL_MSG, mention + message.text, message.color);
  line->id = message.id;
  line->from = message.from;
  line->markKanuid = message.markKanuid;
  line->asksForAnswer = message.asksForAnswer;
  line->data.set("text_type", message.textType).set("text_extra", message.textExtra).set("msgData", message.message);
  return line;
}

ChatLinePtr chatLine(const ChatSystemMessage& message) {
  ChatLinePtr line = lineOf(SYSTEM_MSG, message.text, message.textColor, message.backgroundColor);
  // A size of 0 or less is not stored, and systemLine then uses its 14.
  if (message.fontSize > 0) line->data.set("fontsize", message.fontSize);
  copy(message.extra, line->data, {"icon", "msg_action_type"});
  return line;
}

ChatLinePtr chatLine(const ChatEnterRoomMessage& message) {
  ChatLinePtr line = lineOf(Enter_MSG, "", message.textColor, message.backgroundColor);
  line->from = message.guest;
  line->data.set("friend_name", message.friendName).set("friend_type", message.friendType);
  return line;
}

ChatLinePtr chatLine(const ChatGiftMessage& message) {
  // Starts with a space because giftLine puts the sender's name right in front of it.
  ChatLinePtr line = lineOf(GIFT_MSG, " 送了" + message.receiver.name + message.count + "个" + message.giftName);
  line->from = {message.sender};
  return line;
}

ChatLinePtr chatLine(const ChatSystemActionMessage& message) {
  ChatLinePtr line = lineOf(SYSTEM_ACTION_MSG, message.text, message.textColor, message.backgroundColor);
  copy(message.action, line->data, {"msg_action_text", "msg_action_type", "msg_action_gotourl"});
  return line;
}

ChatLinePtr chatLine(const ChatSystemCustomizeMessage& message) {
  ChatLinePtr line = lineOf(SYSTEM_CUSTOMIZE_MSG);
  line->data.set("text_type", message.type).set("texts", message.texts);
  return line;
}

ChatLinePtr chatLine(const ChatSystemUserMessage& message) {
  ChatLinePtr line = lineOf(SYSTEM_SPECAIL_MSG, message.text);
  line->id = message.id;
  line->from = message.from;
  line->data.set("text_type", message.type);
  return line;
}

ChatLinePtr chatLine(const ChatSystemIconMessage& message) {
  ChatLinePtr line = lineOf(SYSTEM_ICON_MSG, message.text, message.textColor, message.backgroundColor);
  // Takes over the whole record, since iconBox and tapIconLine read several of its keys, such as
  // "imSource", "jumpType" and "gotoUrl".
  line->data.merge(message.link);
  return line;
}

ChatLinePtr chatLine(RoomContext& room, const ChatSystemCustomizeActionMessage& message) {
  ChatLinePtr line = lineOf(SYSTEM_CUSTOMIZE_ACTION_MSG);
  line->id = message.id;
  // Turned into a whole number once, so that the event and the record carry the same value; this
  // is why the key is missing from the copied ones below.
  const int action = int(message.action["msg_action_type"].num());
  Record& record = line->data;
  record.set("message_id", message.id).set("text", message.text).set("msg_sub_type", message.type);
  record.set("color", message.textColor).set("bgColor", message.backgroundColor);
  copy(message.action, record, {"msg_action_text", "msg_action_gotourl"});
  record.set("msg_action_type", action).set("text_extra", message.extra);

  std::vector<Value> answers;
  // The listeners' answers are read right after this call, so only those given before post returns
  // reach the line. They are merged after the message's own fields have been set.
  room.events().post(GetActivityConfig{message.type, action, answers});
  for (const Value& answer : answers) record.merge(answer);
  return line;
}

// ---- Notices

ChatLinePtr noticeLine(std::string_view text, std::string_view color) { return lineOf(NOTICE_MSG, text, color); }

ChatLinePtr announcementLine(const Value& announcement) {
  // A missing text colour becomes "#40ffffff" here, while a missing ground stays empty and gets
  // its colour from iconBox.
  ChatLinePtr line = lineOf(ROOM_NOTICE_MSG, announcement["notice"].text(), announcement["textColor"].text("#40ffffff"),
                            announcement["bgColor"].text());
  // Only the address is taken over. With no "icon" or "imSource" in the data, iconBox gives the
  // announcement up to four lines and no button, and shows the arrow only if there is an address.
  copy(announcement, line->data, {"gotoUrl"});
  return line;
}

// ---- Werewolf

ChatLinePtr judgeLine(StyledText sentence, std::string_view color, std::string_view back) {
  ChatLinePtr line = lineOf(KILL_JUDGE_MSG, "", color, back);
  // The sentence goes into `styled` and the plain text stays empty, because judgeBox reads the
  // runs with their colours.
  line->styled = std::move(sentence);
  return line;
}

ChatLinePtr scoreLine(StyledText scores) {
  // No colours are given, so scoreBox uses its own ground, and the scores keep the colours of
  // their runs.
  ChatLinePtr line = lineOf(KILL_JUDGE_MSG2);
  line->styled = std::move(scores);
  return line;
}

ChatLinePtr voteLine(const Value& votes) {
  ChatLinePtr line = lineOf(KILL_VOTE_MSG);
  // The votes travel whole under one key; chatBox has no case for this kind.
  line->data.set("votes", votes);
  return line;
}

ChatLinePtr logLine(std::string_view log) { return lineOf(KILL_LOG_MSG, log); }

}  // namespace kx::room
