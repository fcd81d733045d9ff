#include "game_room/parts/dock/worldWords.h"

#include "foundation/api/keepCoins.h"
#include "foundation/api/sayLate.h"
#include "foundation/question/SpendConfirm.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/RoomRows.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/values/Value.h"

namespace kx::room {
namespace {

constexpr int LacksCoins = 20405;

void networkSendWorldWord(RoomContext& room, const std::string& text) {
  const auto told = [coins = keepCoins(room.host()), late = sayLate(room.host(), room.life())](const ApiReply& reply) {
    coins(reply);
    late(reply);
  };
  const auto answered = [&room](const ApiReply& reply) {
    if (reply.ok || reply.code <= 0) return;
    if (reply.code == LacksCoins) return offerRecharge(room);
    room.api().handleServerError(reply);
  };
  room.api().call(op::requestSwitchWorldSendWord, {{"text", text}}, room.host().life(), told, room.life(), answered);
}

}  // namespace

void sendWorldWord(RoomContext& room, double freeWords, double price, const std::string& text) {
  if (freeWords > 0) return networkSendWorldWord(room, text);
  confirmSpend(room.page(), "kx_wolf_room_world_word_alert",
               "发送世界发言需消耗" + Value(price).text() + "缇缇币,是否发送?", room.life(),
               [&room, text] { networkSendWorldWord(room, text); });
}

}  // namespace kx::room
