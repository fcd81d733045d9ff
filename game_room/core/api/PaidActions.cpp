/*
 * Carries a gift from the user's tap to the server and back to whoever waits for the result.
 * Buttons go through sendGiftWithApi, which asks before it calls reuestSendApi; a Sale gets its
 * question and payment from termsOf and ends in the same reuestSendApi. Web pages come in through
 * dealRoomWebSendGiftToVela, which sends directly and answers with an event, so lacking coins
 * reach them as a number and not as a recharge question. All paths share room.gifts(), which also
 * holds the open recharge question.
 */
#include "game_room/core/api/PaidActions.h"

#include <utility>

#include "foundation/page/Gotos.h"
#include "foundation/page/leadOn.h"
#include "foundation/question/QuestionCard.h"
#include "foundation/question/SpendConfirm.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/messages/KXWolfComponentIM.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/smallRoom.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostNavigator.h"

namespace kx::room {
namespace {

// Gives three of the four results; Announced has to come from another caller of
// sendGiftResultWebGlobal.
GiftResult resultOf(const ApiReply& reply) {
  return reply.ok ? GiftResult::Sent : reply.lacksCoins() ? GiftResult::LacksCoins : GiftResult::Failed;
}

// Shows the total, not the price of one gift: 52 a piece and a count of 10 read as 520.
std::string questionOf(const PaidGift& gift) {
  return "本次消费你需要支付" + Value(gift.price * gift.count).text() + "缇缇币,确认支付吗?";
}

}  // namespace

// ---- Coins

void recharge(RoomContext& room) { room.host().navigator.open(gotos::coinShop()); }

void offerRecharge(RoomContext& room) {
  // A reference into room.gifts(), so that the assignment below is seen by the next call and a
  // second question is not put up.
  Ref<HostView>& question = room.gifts().rechargeQuestion;
  // A held card counts as open only while it has a parent; a closed one doesn't block a new
  // question.
  if ((question && question->parent()) || !room.gifts().mayOfferRecharge()) return;
  if (!isOnTop(room.page())) return room.toast("缇缇币不足");  // whoever has gone on is asked nothing
  question = askYesOrNo(room.page(), "缇缇币不足，是否充值？", room.life(), [&room] { recharge(room); });
}

// ---- Gifts

int sweetGiftList(const RoomContext& room) {
  const GameMode& mode = gameMode(room.store().getGameMode());
  return mode.is(GameMode::Undercover) ? 0 : mode.giftAppId;
}

QuestionCard* sendGiftWithApi(RoomContext& room, const PaidGift& gift, std::string_view saveKey, const LifeSign& owner,
                              GiftDone done, std::function<void()> paying) {
  // The closure may run after this call has returned, so it keeps its own copies of gift and
  // owner. `paying` follows the sending at once and doesn't wait for the reply; the outcome goes
  // to `done`.
  return confirmSpend(room.page(), saveKey, questionOf(gift), owner,
                      [&room, gift, owner, done = std::move(done), paying = std::move(paying)] {
                        reuestSendApi(room, gift, owner, done);
                        if (paying) paying();
                      });
}

void reuestSendApi(RoomContext& room, const PaidGift& gift, const LifeSign& owner, GiftDone done) {
  // A small room sends an empty map in place of the caller's params. The total price is widened to
  // 64 bits before it is multiplied.
  room.gifts().send(
      {.appId = gift.appId,
       .receiver = gift.receiver,
       .giftId = gift.giftId,
       .num = gift.count,
       .params = isSmallRoom(room) ? Value::map() : orMap(gift.params),
       .refused = gift.refused,
       .price = std::int64_t(gift.price) * gift.count},
      owner,
      [&room, done = std::move(done)](const ApiReply& reply) {
        // Taken before `done` runs, because `done` may end the room; after that only this sign may
        // be asked, not the room.
        const LifeSign alive = room.life();
        if (done) done(reply);
        if (alive.on() && reply.lacksCoins()) offerRecharge(room);
      },
      true);
}

Sale::Terms termsOf(RoomContext& room, const PaidGift& gift, std::string_view saveKey, std::function<void()> sent) {
  const auto pay = [&room, gift, sent = std::move(sent)](const Sale::Ended& ended) {
    // Holds copies, since it may run long after the reply has been handled.
    const auto sold = [ended, sent] {
      ended(Sale::End::Sold);
      if (sent) sent();
    };
    // Bound to the life of the room, not of the card, so that `sent` still runs when the card has
    // gone.
    reuestSendApi(room, gift, room.life(), [&room, gift, ended, sold](const ApiReply& reply) {
      if (reply.ok) return sold();
      ended(reply);
      // A lost reply leaves open whether the gift was sold. The sale ends with that reply first;
      // if the gift shows up later, `sold` ends it again as Sold.
      if (reply.isLost()) room.gifts().whenShown(gift.giftId, gift.receiver, sold);
    });
  };
  return {.pay = pay, .question = questionOf(gift), .silence = std::string(saveKey)};
}

// ---- Web pages

void dealRoomWebSendGiftToVela(RoomContext& room, const Value& request) {
  // A missing count means 1, while a count of 0 or -4 is refused below without a request.
  const int count = asInt(request["count"], 1);
  if (count < 1 || request["gift_id"].text().empty() || request["to_kanuid"].text().empty()) {
    return sendGiftResultWebGlobal(room, GiftResult::Failed, "参数异常", request);
  }
  room.gifts().send(
      {.appId = request["app_id"],
       .receiver = request["to_kanuid"],
       .giftId = request["gift_id"],
       .num = count,
       .isCombo = request["isComboGift"].flag(true),
       .isEachMeant = true,
       .params = orMap(request["ext"])},
      room.life(),
      [&room, request](const ApiReply& reply) {
        const GiftResult result = resultOf(reply);
        // Used for Failed alone; the other results go out with an empty message.
        const std::string why = reply.message.empty() ? "网络异常，请稍后重试" : reply.message;
        sendGiftResultWebGlobal(room, result, result == GiftResult::Failed ? why : "", request);
      },
      true);
}

void sendGiftResultWebGlobal(RoomContext& room, GiftResult result, const std::string& message, const Value& request) {
  const bool isSent = result == GiftResult::Sent || result == GiftResult::Announced;
  // The code travels as text, such as "3", and the page gets its own request back as giftInfo.
  const Value payload =
      Value::map({{"code", std::to_string(int(result))}, {"msg", message}, {"giftInfo", orMap(request)}});
  room.host().events.post(isSent ? "bm:davo_rure_send_gift_success" : "bm:davo_rure_send_gift_fail",
                          eventMessage(payload, request["formType"].text() == "vela" ? ScriptSide : WebSide));
}

}  // namespace kx::room
