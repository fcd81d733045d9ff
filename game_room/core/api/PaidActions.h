#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

// What spends the user's coins, and what speaks in his name.
namespace kx::room {

class RoomContext;
struct Draft;

// ---- Gifts that a mode or an activity sells through buttons of its own
struct PaidGift {
  Value giftId, appId;
  std::string receiver;
  double price = 0;  // of one
  int count = 1;
  Value params;  // more for the gift service
};
// What web pages are told by number. `Announced`: the server says by itself that a gift has arrived.
enum class GiftResult : std::uint8_t { Sent = 1, LacksCoins = 2, Failed = 3, Announced = 4 };
using GiftDone = std::function<void(GiftResult result)>;

// Asks first, unless the user has silenced the question of this key. Too few coins lead to a recharge.
void sendGiftWithApi(RoomContext& room, const PaidGift& gift, std::string_view saveKey, const LifeSign& owner,
                     GiftDone done = {});
// The same without the question.
void reuestSendApi(RoomContext& room, const PaidGift& gift, const LifeSign& owner, GiftDone done = {});
int getCurrentGameGiftAppid(const RoomContext& room);  // the list of gifts that belongs to the running mode; 0: none

// ---- Web pages in the room send gifts through it and hear what came of them
void dealRoomWebSendGiftToVela(RoomContext& room, const Value& request);
void sendGiftResultWebGlobal(RoomContext& room, GiftResult result, const std::string& message,
                             const Value& request = {});

// ---- Chat
void sendNormalMsg(RoomContext& room, const Draft& draft);    // as the mode lets the user speak
void sendEmote(RoomContext& room, const std::string& emote);  // "dice" throws the dice
void openFaces(RoomContext& room);                            // each choice is sent
void showKeyBoard(RoomContext& room, const std::string& kanuid = "", const std::string& name = "");  // with a mention
void destroyKeyboard(RoomContext& room);

// ---- Coins
void recharge(RoomContext& room);       // where they are bought
void offerRecharge(RoomContext& room);  // asks first

}  // namespace kx::room
