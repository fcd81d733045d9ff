#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "foundation/question/Sale.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Value.h"

namespace kx {
class QuestionCard;
}  // namespace kx

// Functions that spend the user's coins.
namespace kx::room {

class RoomContext;

inline constexpr std::string_view NoGiftsToSelf = "本模式下不支持自己给自己送礼";

// ---- Gifts that a mode or an activity sells through buttons of its own
struct PaidGift {
  Value giftId, appId;
  std::string receiver;
  double price = 0;  // of one gift
  int count = 1;
  Value params;              // more for the gift service
  std::string refused = {};  // what to say when the server does not say why; by default that the network is to blame
};
using GiftDone = std::function<void(const ApiReply& reply)>;

// Asks first, unless the user has silenced the question of this key. Too few coins lead to a recharge. `paying` runs
// when the gift has been sent. Gives the question, as `confirmSpend` does.
QuestionCard* sendGiftWithApi(RoomContext& room, const PaidGift& gift, std::string_view saveKey, const LifeSign& owner,
                              GiftDone done = {}, std::function<void()> paying = {});
// Sends the gift without a question.
void reuestSendApi(RoomContext& room, const PaidGift& gift, const LifeSign& owner, GiftDone done = {});
// The terms of a `Sale` of a gift that is sold once. `sent` runs when it has been sold, also when its card has gone.
Sale::Terms termsOf(RoomContext& room, const PaidGift& gift, std::string_view saveKey, std::function<void()> sent = {});
int sweetGiftList(const RoomContext& room);  // the gift list of the small room and of sweet activities; 0: none

// ---- Web pages in the room send gifts through this, and get a result by number. `Announced`: the server itself
// reports that a gift has arrived.
enum class GiftResult : std::uint8_t { Sent = 1, LacksCoins = 2, Failed = 3, Announced = 4 };
void dealRoomWebSendGiftToVela(RoomContext& room, const Value& request);
void sendGiftResultWebGlobal(RoomContext& room, GiftResult result, const std::string& message,
                             const Value& request = {});

// ---- Coins
void recharge(RoomContext& room);       // where they are bought
void offerRecharge(RoomContext& room);  // asks first

}  // namespace kx::room
