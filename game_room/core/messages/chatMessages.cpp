#include "game_room/core/messages/chatMessages.h"

#include <initializer_list>
#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/Relations.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"
#include "platform/services/HostEmotes.h"

namespace kx::room {
namespace {

constexpr int WithTail = 3;
enum Privilege : int { Bubble = 1, ColorName = 6, HeadFrame = 15 };

// The same values under the names by which the chat knows them.
Value renamed(const Value& record, std::initializer_list<std::pair<std::string_view, std::string_view>> keys) {
  Record result = Value::map();
  for (const auto& [name, key] : keys) result.set(name, record[key]);
  return result;
}

Value bubbleOf(const Value& privilege) {
  return renamed(privilege, {{"message_bubble_border", "chat_pic"},
                             {"message_bubble_diamond", "small_chat_pic"},
                             {"barrage_bubble_border", "barrage_pic"},
                             {"barrage_bubble_diamond", "small_barrage_pic"}});
}

std::string colorOf(const Value& bubble, std::string otherwise) {
  std::string own = bubble["text_color"].text();
  return own.empty() ? std::move(otherwise) : own;
}

// Of two of one type the later counts.
Value privilegeOf(const Value& packet, Privilege type) {
  Value found;
  for (const Value& privilege : packet["privileges"].items()) {
    if (asInt(privilege["type"]) == type) found = privilege;
  }
  return found;
}

Value tailOf(const Value& packet) {
  const bool has = packet["type"].num() == WithTail && !packet["msgTailText"].text().empty() &&
                   !packet["msgTailIcon"].text().empty();
  return !has ? Value()
              : renamed(packet, {{"message_tail_text", "msgTailText"},
                                 {"message_tail_icon", "msgTailIcon"},
                                 {"message_tail_textColor", "msgTailTextColor"},
                                 {"message_tail_bgColor", "msgTailBgColor"}});
}

Value familyOf(const Value& packet) {
  return renamed(
      packet["family"],
      {{"text", "badgeName"}, {"icon", "badgeIcon"}, {"textColor", "badgeColor"}, {"bgColor", "badgeBgColor"}});
}

}  // namespace

ChatNormalMessage lineOfOther(const RoomContext& room, const Value& packet) {
  const KXWolfRoomMsgDataPool& store = room.store();
  const Value id = packet["kanuid"], bubble = privilegeOf(packet, Bubble);
  return {.id = packet["id"].text(),
          .from = {.kanuid = id.text(),
                   .name = packet["name"].text(),
                   .avatar = packet["avatar"].text(),
                   .gender = packet["sex"].text(),
                   .role = store.roles.getUserRole(id),
                   .fortune = packet["fortuneLevel"],
                   .fortuneIcon = packet["fortuneIcon"],
                   .hiddenFortune = packet["wealthStatus"].num() == 0,
                   .charmLevel = packet["charmLevel"].num(),
                   .nobleLevel = asInt(packet["nobleLevelNew"]),
                   .superKingRank = asInt(packet["nobleSuperKingRank"]),
                   .messageTail = tailOf(packet),
                   .giftMedal = renamed(packet, {{"gift_medal_level", "medalLvl"},
                                                 {"gift_medal_icon", "medalPublicIcon"},
                                                 {"gift_medal_bg_icon", "medalPublicBg"},
                                                 {"gift_medal_text_color", "medalColor"},
                                                 {"gift_medal_type", "medalPublicType"},
                                                 {"gift_medal_svga", "medalPublicSvga"}}),
                   .bubble = bubbleOf(bubble),
                   .mask = Value::map({{"maskState", asInt(packet["maskState"])}}),
                   .colorName = privilegeOf(packet, ColorName),
                   .family = familyOf(packet),
                   .headFrame = privilegeOf(packet, HeadFrame),
                   .flushLevel = packet["flushLevel"].num(),
                   .flushIcon = packet["flushIcon"].text()},
          .text = packet["text"].text(),
          .color = colorOf(bubble, packet["color"].text()),
          .markKanuid = packet["markedKanuid"].text(),
          .textExtra = orMap(packet["extra"]),
          .message = packet};
}

ChatSystemMessage systemLine(const Value& push) {
  ChatSystemMessage line{.text = push["text"].text()};
  line.textColor = push["color"].text(line.textColor);
  line.backgroundColor = push["bgColor"].text(line.backgroundColor);
  return line;
}

ChatSystemUserMessage userLine(const Value& push) {
  return {.id = push["id"].text(),
          .from = {.kanuid = push["kanuid"].text(),
                   .name = push["name"].text(),
                   .avatar = push["avatar"].text(),
                   .gender = push["sex"].text(),
                   .fortune = push["fortuneLevel"],
                   .fortuneIcon = push["fortuneIcon"],
                   .hiddenFortune = push["wealthStatus"].num() == 0,
                   .charmLevel = push["charmLevel"],
                   .nobleLevel = asInt(push["nobleLevelNew"]),
                   .superKingRank = asInt(push["nobleSuperKingRank"]),
                   .giftMedal = renamed(push["medal"], {{"gift_medal_level", "lvl"},
                                                        {"gift_medal_icon", "icon"},
                                                        {"gift_medal_type", "medalPublicType"},
                                                        {"gift_medal_svga", "medalPublicSvga"}}),
                   .mask = Value::map({{"maskState", asInt(push["maskState"])}}),
                   .family = familyOf(push),
                   .flushLevel = push["flushLevel"],
                   .flushIcon = push["flushIcon"]},
          .text = push["text"].text(),
          .type = asInt(push["type"])};
}

ChatGiftMessage giftLine(const Value& push) {
  const Value gift = push["vgift_info"];
  return {push["sender"], push["receiver"], gift["name"].text(), gift["gift_num"].text()};
}

bool EmoteChars::has(const std::string& text) {
  if (const auto& chars = m_room.host().emotes.chars; m_chars.empty() && chars) {
    for (const Value& emote : chars().items()) m_chars.insert(emote.text());
  }
  return m_chars.contains(text);
}

ChatNormalMessage ownLine(const RoomContext& room, const Value& echo) {
  const OwnUser& self = room.store().self;
  const std::string id = self.getKanuId();
  const Value profile = self.getUserInfo(), privileges = profile["privileges"], bubble = privileges["bubble"];
  return {.id = echo["id"].text(),
          .from = {.kanuid = id,
                   .name = self.getUserName(),
                   .avatar = self.getUserAvatar(),
                   .gender = self.getCurrentUserGender(),
                   .role = room.store().roles.getUserRole(id),
                   .fortune = profile["fortune"].num(),
                   .fortuneIcon = profile["fortune_icon"].text(),
                   .hiddenFortune = profile["iswealth"].num() == 1,
                   .charmLevel = profile["charm_level"].num(),
                   .nobleLevel = asInt(profile["nobility_level"]),
                   .superKingRank = asInt(profile["super_level"]),
                   .messageTail = Value::map(),
                   .giftMedal = renamed(profile["gift_wall"], {{"gift_medal_level", "medal_level"},
                                                               {"gift_medal_icon", "medal_public_icon"},
                                                               {"gift_medal_bg_icon", "medal_public_bg"},
                                                               {"gift_medal_text_color", "medal_color"},
                                                               {"gift_medal_type", "medal_public_type"},
                                                               {"gift_medal_svga", "medal_public_svga"}}),
                   .bubble = bubbleOf(bubble),
                   .mask = Value::map({{"maskState", asInt(profile["maskState"])}}),
                   .colorName = orMap(privileges["color_name"]),
                   .family = renamed(
                       profile["badge"],
                       {{"text", "name"}, {"icon", "icon"}, {"textColor", "font_color"}, {"bgColor", "back_color"}}),
                   .headFrame = self.getHeadFrame(),
                   .flushLevel = profile["flush_level"].num(),
                   .flushIcon = profile["flush_icon"].text()},
          .text = echo["text"].text(),
          .color = colorOf(bubble, self.getMsgTextColor().text("#ffffffff")),
          .markKanuid = echo["markedKanuid"].text(),
          .textExtra = Value::map(),
          .message = echo.copy().set("userPkIcon", self.getUserPKInfo()).set("luckyGiftIcon", self.getLuckGiftICon())};
}

}  // namespace kx::room
