/*
 * Builds the ChatSender of a chat line from records that name the same things differently. A
 * PersonKeys table says under which field each value lies in one kind of record, and holds a
 * function that finds the bubble, name colours and head frame. senderOf reads any record through
 * such a table, so a new kind of record needs a new table and no new reading code. privilegeOf
 * serves the records that list their looks by type.
 */
#include "game_room/core/messages/senderOf.h"

#include <string_view>
#include <utility>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {
namespace {

// The same looks lie in a list with types, under names, or among the other fields.
struct Looks {
  Value bubble, nameColors, headFrame;
};
Looks listedLooks(const Value& packet) {
  using enum Privilege;
  return {privilegeOf(packet, Bubble), privilegeOf(packet, ColorName)["text_color"], privilegeOf(packet, HeadFrame)};
}
Looks ownLooks(const Value& profile) {
  const Value own = profile["privileges"];
  return {own["bubble"], own["color_name"]["text_color"], own["head_frame"]};
}
Looks plain(const Value&) { return {}; }
// The bubble's fields lie among those of the profile itself, so the whole record stands in for the
// bubble.
Looks profileLooks(const Value& profile) { return {profile, profile["text_name_color"], profile["headFrame"]}; }

}  // namespace

// The defaults are the names used in packets. Another table states only what differs, and whatever
// it leaves out keeps the packet's name: systemLineKeys, for one, still reads medalPublicType
// inside its medal record.
struct PersonKeys {
  std::string_view fortune = "fortuneLevel", fortuneIcon = "fortuneIcon";
  std::string_view wealth = "wealthStatus";
  int hiddenWealth = 0;  // what it says then; a record that says nothing hides nothing
  std::string_view charm = "charmLevel", noble = "nobleLevelNew", superKing = "nobleSuperKingRank";
  std::string_view flush = "flushLevel", flushIcon = "flushIcon";
  struct {
    std::string_view in;  // a record of its own; empty: among the other fields
    std::string_view level = "medalLvl", type = "medalPublicType", icon = "medalPublicIcon", svga = "medalPublicSvga";
  } medal;
  struct {
    std::string_view in = "family";
    std::string_view name = "badgeName", icon = "badgeIcon", color = "badgeColor", back = "badgeBgColor";
  } clan;
  Looks (*looks)(const Value& record) = listedLooks;
};

constexpr PersonKeys packetKeys{};

constexpr PersonKeys systemLineKeys{.medal = {.in = "medal", .level = "lvl", .icon = "icon"}, .looks = plain};

// Here the number for hidden wealth is 1, while in a packet it is 0.
constexpr PersonKeys ownProfileKeys{
    .fortune = "fortune",
    .fortuneIcon = "fortune_icon",
    .wealth = "iswealth",
    .hiddenWealth = 1,
    .charm = "charm_level",
    .noble = "nobility_level",
    .superKing = "super_level",
    .flush = "flush_level",
    .flushIcon = "flush_icon",
    .medal = {"gift_wall", "medal_level", "medal_public_type", "medal_public_icon", "medal_public_svga"},
    .clan = {"badge", "name", "icon", "font_color", "back_color"},
    .looks = ownLooks};

constexpr PersonKeys hostKeys{
    .fortune = "fortune_level",
    .fortuneIcon = "fortune_icon",
    .wealth = "",
    .charm = "charm_level",
    .noble = "nobility_level",
    .superKing = "super_level",
    .medal = {"medal", "medal_level", "medal_public_type", "medal_public_icon", "medal_public_svga"},
    .clan = {"badge", "name", "icon", "font_color", "back_color"},
    .looks = profileLooks};

// Names no medal, so the medal is looked for among the record's other fields, under the packet's
// names.
constexpr PersonKeys followedUserKeys{.fortune = "fortune_level",
                                      .fortuneIcon = "fortune_icon",
                                      .wealth = "",
                                      .charm = "charm_level",
                                      .clan = {"badge", "name", "icon", "font_color", "back_color"},
                                      .looks = profileLooks};

Value privilegeOf(const Value& packet, Privilege type) {
  Value found;
  // The list ends at the first empty entry, and of several entries with the same type the last one
  // wins.
  for (const Value& privilege : packet["privileges"].items()) {
    if (!privilege) break;
    if (asInt(privilege["type"]) == int(type)) found = privilege;
  }
  return found;
}

ChatSender senderOf(const Value& record, const PersonKeys& keys) {
  const Looks looks = keys.looks(record);
  // Without a name for the medal's own record, its fields are read from the person's record
  // itself.
  const Value medal = keys.medal.in.empty() ? record : record[keys.medal.in], clan = record[keys.clan.in];
  ChatSender who{Person::from(record)};
  who.fortune = asInt(record[keys.fortune]);
  // The icon is taken only if the fortune level reads as a number; without a level it stays empty.
  if (asNumber(record[keys.fortune])) who.fortuneIcon = record[keys.fortuneIcon].text();
  // A record without the field hides nothing, though a missing number would read as 0, the very
  // value that means hidden in a packet. For the same reason an unreadable value becomes -1, which
  // matches neither 0 nor 1.
  who.hiddenFortune = record.has(keys.wealth) && asInt(record[keys.wealth], -1) == keys.hiddenWealth;
  who.charmLevel = asInt(record[keys.charm]);
  who.nobleLevel = asInt(record[keys.noble]);
  who.superKingRank = asInt(record[keys.superKing]);
  who.flushLevel = asInt(record[keys.flush]);
  who.flushIcon = record[keys.flushIcon].text();
  who.medal = {asInt(medal[keys.medal.level]), asInt(medal[keys.medal.type]), medal[keys.medal.icon].text(),
               medal[keys.medal.svga].text()};
  who.bubble = {looks.bubble["chat_pic"].text(), looks.bubble["small_chat_pic"].text(),
                looks.bubble["barrage_pic"].text(), looks.bubble["small_barrage_pic"].text(),
                looks.bubble["text_color"].text()};
  who.nameColors = looks.nameColors.text();
  who.family = Value::map({{"text", clan[keys.clan.name]},
                           {"icon", clan[keys.clan.icon]},
                           {"textColor", clan[keys.clan.color]},
                           {"bgColor", clan[keys.clan.back]}});
  who.headFrame = looks.headFrame;
  return who;
}

}  // namespace kx::room
