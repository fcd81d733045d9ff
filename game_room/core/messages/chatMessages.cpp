/*
 * Builds the chat events from parsed packets: each builder reads one packet and returns a finished
 * record, which its caller posts. A line of another user takes text and look from the packet,
 * while the own line joins the echoed text to the look held in OwnUser. The last functions deal
 * with an own text the server refused, which goes into the room's store as a draft unless it is
 * one of the host's emotes.
 */
#include "game_room/core/messages/chatMessages.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/messages/senderOf.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomChat.h"
#include "platform/Host.h"
#include "platform/services/HostEmotes.h"

namespace kx::room {
namespace {

constexpr int WithTail = 3;

// Gives an empty tail unless the packet has type 3 and both a text and an icon; the two colours
// may be missing.
ChatTail tailOf(const Value& packet) {
  const std::string text = packet["msgTailText"].text(), icon = packet["msgTailIcon"].text();
  if (packet["type"].num() != WithTail || text.empty() || icon.empty()) return {};
  return {text, icon, packet["msgTailTextColor"].text(), packet["msgTailBgColor"].text()};
}

}  // namespace

ChatNormalMessage lineOfOther(const Value& packet) {
  ChatNormalMessage line{.id = packet["id"].text(),
                         .from = senderOf(packet, packetKeys),
                         .text = packet["text"].text(),
                         .color = packet["color"].text(),
                         .markKanuid = packet["markedKanuid"].text(),
                         .markName = packet["markedNick"].text(),
                         .textExtra = orMap(packet["extra"]),
                         .message = packet};
  line.from.tail = tailOf(packet);
  // A text colour that belongs to the sender's bubble wins over the packet's colour; an empty one
  // leaves the line as it is.
  if (const std::string& own = line.from.bubble.textColor; !own.empty()) line.color = own;
  return line;
}

ChatNormalMessage ownLine(const OwnUser& self, const Value& echo) {
  ChatNormalMessage line{
      .id = echo["id"].text(),
      .from = senderOf(self.getUserInfo(), ownProfileKeys),
      .text = echo["text"].text(),
      .color = self.getMsgTextColor().text("#ffffffff"),
      .markKanuid = echo["markedKanuid"].text(),
      .markName = echo["markedNick"].text(),
      .textExtra = Value::map(),
      .message = echo.copy().set("userPkIcon", self.getUserPKInfo()).set("luckyGiftIcon", self.getLuckGiftICon())};
  // Replaces only the Person part of the sender, so what ChatSender adds to it stays as senderOf
  // read it from the profile.
  static_cast<Person&>(line.from) = self.asOthersSeeHim();
  if (const std::string& own = line.from.bubble.textColor; !own.empty()) line.color = own;
  return line;
}

ChatGiftMessage giftLine(const Value& push) {
  const Value gift = push["vgift_info"];
  return {Person::from(push["sender"]), Person::from(push["receiver"]), gift["name"].text(), gift["gift_num"].text()};
}

ChatSystemMessage systemLine(const Value& push) {
  ChatSystemMessage line{.text = push["text"].text()};
  line.textColor = push["color"].text(line.textColor);
  line.backgroundColor = push["bgColor"].text(line.backgroundColor);
  return line;
}

ChatSystemUserMessage userLine(const Value& push) {
  return {.id = push["id"].text(),
          .from = senderOf(push, systemLineKeys),
          .text = push["text"].text(),
          .type = asInt(push["type"])};
}

bool EmoteChars::has(const std::string& text) {
  // The set fills once and is then reused. While it is empty each call asks the host again, and a
  // host without a list makes every text count as ordinary.
  if (const auto& chars = m_room.host().emotes.chars; m_chars.empty() && chars) {
    for (const Value& emote : chars().items()) m_chars.insert(emote.text());
  }
  return m_chars.contains(text);
}

void keepUnsaid(RoomContext& room, const Draft& line) {
  if (!EmoteChars(room).has(line.text)) room.store().chat.unsent.keep(line);
}

bool keepIfUnsaid(RoomContext& room, const Value& echo) {
  constexpr int Unsaid = 406;
  // With ec 406 the answer is true even if the text was an emote and nothing was kept; any other
  // ec gives false and leaves the drafts alone.
  if (echo["ec"].num() != Unsaid) return false;
  keepUnsaid(room, {echo["text"].text(), echo["markedKanuid"].text(), echo["markedNick"].text()});
  return true;
}

}  // namespace kx::room
