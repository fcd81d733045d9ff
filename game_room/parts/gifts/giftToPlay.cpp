/*
 * Turns a gift message from the server into the record that the gift animations play from.
 * giftToPlay() gathers names, pictures, levels and effects into one map; forEachReceiver() splits
 * a message for several people into one for each. The rest are small questions about a message or
 * a price.
 */
#include "game_room/parts/gifts/giftToPlay.h"

#include <algorithm>
#include <string>

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/RoomInfo.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"

namespace kx::room {
namespace {

constexpr double RichGift = 39;
constexpr int LetteredGift = 4, DrawnForHer = 6;  // levels
constexpr std::size_t NameLength = 4;

// Which of the two an animation shows at each side.
struct Heads {
  const char *sender, *receiver;
};
Heads headsOf(const Value& headLevel) {
  // Without a head level each side shows its own person. Levels 1 and 2 show the same person on
  // both sides: the sender or the receiver.
  if (!headLevel) return {"sender", "receiver"};
  switch (asInt(headLevel)) {
    case 1: return {"sender", "sender"};
    case 2: return {"receiver", "receiver"};
    case 3: return {"sender", "receiver"};
    default: return {"", ""};
  }
}

bool knowsAlternativeEffects(const RoomContext& room) {
  // The two platforms count their app versions separately, so each has its own lowest one.
  return room.bridge().getAppVersion() >= (room.host().system.isIos() ? 5863 : 10822);
}

Value orList(const Value& list) { return list ? list : Value::list(); }

}  // namespace

bool goesToSeveral(const Value& message) { return message["multi_type"].num() == 1; }

std::vector<Value> receiversOf(const Value& message) {
  const auto items = message["vgift_info"]["repeatIds"].items();
  return {items.begin(), items.end()};
}

Value giftToPlay(const RoomContext& room, const Value& message) {
  const Value sent = message["vgift_info"], gift = message["gift_info"], from = message["sender"],
              to = message["receiver"];
  const Heads heads = headsOf(gift["headLevel"]);
  // Shortens the receiver's name only for the "desc" line; the other entries keep what the message
  // says.
  const std::string name = room.bridge().substringToIndex(NameLength, to["name"].text());
  Record play = Value::map({{"extraInfo", message},
                            {"send_avatar", room.bridge().pictureUrl(from["avatar"].text())},
                            {"avatarUrlType", "3"},
                            {"gift_text1", from["name"]},
                            {"desc", "送" + name + sent["name"].text()},
                            {"pic", gift["image"]},
                            {"level", gift["level"].whole()},
                            {"to", to["kanuid"]},
                            {"productid", gift["productid"]},
                            {"repeatTimes", sent["repeatTimes"].whole(1)},
                            {"repeatId", sent["repeatId"].text()},
                            {"effect_level", sent["effect_level"].whole()},
                            {"isGroupGift", 0},
                            {"sender", message[heads.sender]},
                            {"receiver", message[heads.receiver]},
                            {"headLevel", gift["headLevel"]},
                            {"gift_effect", orMap(sent["gift_effect"])},
                            {"repeat_effect", orMap(sent["repeat_effect"])},
                            {"texts", orList(sent["texts"])},
                            {"avatars", orList(sent["avatars"])}});
  const Value alternative = sent["ai_gift_effect"];
  // Only a gift of level 4, in an app that is new enough, takes the alternative. Level and effect
  // change together, so that the effect is played as level 6; otherwise both stay as they were.
  if (alternative && gift["level"].num() == LetteredGift && knowsAlternativeEffects(room)) {
    play.set("level", DrawnForHer).set("gift_effect", alternative);
  }
  return play;
}

std::vector<Value> forEachReceiver(const Value& message) {
  const std::vector<Value> receivers = receiversOf(message);
  std::vector<Value> messages;
  const int head = asInt(message["gift_info"]["headLevel"]);
  // "repeatTimes" is taken as the count after the last receiver, so counting starts below it: 10
  // times with three receivers gives 8, 9 and 10. If it is smaller than the number of receivers,
  // counting starts at 1.
  std::int64_t count =
      std::max<std::int64_t>(message["vgift_info"]["repeatTimes"].whole() - std::int64_t(receivers.size()), 0);
  for (const Value& named : receivers) {
    const Value receiver = message["receiversInfo"][named["kanuid"].text()];
    // A clone, so that changes for one receiver touch neither the other messages nor the one
    // passed in.
    Record each = message.clone();
    each.part("vgift_info").set("repeatTimes", ++count);
    // At head level 2 both sides show the receiver, so he also takes the sender's place; at 3 only
    // the receiver changes. At other levels the message keeps its own people.
    if (head == 2) each.set("sender", receiver);
    if (head == 2 || head == 3) each.set("receiver", receiver);
    messages.push_back(std::move(each));
  }
  return messages;
}

// The limit itself counts as rich: 13 times 3 is 39 and gives 2, while 13 times 2 is 26 and gives
// 1.
int coinLevel(const Value& price, double count) { return price.num() * count >= RichGift ? 2 : 1; }

}  // namespace kx::room
