/*
 * Sends a line to all rooms, either at once or after the user has agreed to its price. A line
 * moves in and out of the unsent ones on its way: it is kept while the question is open, dropped
 * on agreement, and kept again if the server refuses it.
 */
#include "game_room/parts/dock/worldWords.h"

#include <string>
#include <utility>

#include "foundation/api/keepCoins.h"
#include "foundation/api/sayLate.h"
#include "foundation/question/SpendConfirm.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomChat.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/values/Value.h"

namespace kx::room {
namespace {

constexpr int LacksCoins = 20405;

void networkSendWorldWord(RoomContext& room, const Draft& word) {
  // Bound to the host's life, not the room's, so coins in a reply still count after the room has
  // closed. `answered` uses the room by reference and must end with it.
  const auto told = [coins = keepCoins(room.host()), late = sayLate(room.host(), room.life())](const ApiReply& reply) {
    coins(reply);
    late(reply);
  };
  const auto answered = [&room, word](const ApiReply& reply) {
    // Any failure keeps the word. Only a positive code goes on to the recharge offer or the error
    // handler.
    if (!reply.ok) room.store().chat.unsent.keep(word);
    if (reply.ok || reply.code <= 0) return;
    if (reply.code == LacksCoins) return offerRecharge(room);
    room.api().handleServerError(reply);
  };
  room.api().call(op::requestSwitchWorldSendWord, {{"text", word.text}}, room.host().life(), told, room.life(),
                  answered);
}

}  // namespace

void sendWorldWord(RoomContext& room, double freeWords, double price, const Draft& word) {
  if (freeWords > 0) return networkSendWorldWord(room, word);
  confirmLine(room, "kx_wolf_room_world_word_alert", "世界发言", price, word,
              [&room, word] { networkSendWorldWord(room, word); });
}

void confirmLine(RoomContext& room, std::string_view key, std::string_view kind, double price, const Draft& line,
                 std::function<void()> send) {
  UnsentLines& unsent = room.store().chat.unsent;
  unsent.keep(line);
  // The answer comes after this function has returned, so the line is copied, while the reference
  // to the unsent lines is covered by the room's life. Dropping comes before sending, so that a
  // failure can put the line back.
  confirmSpend(room.page(), key, "发送" + std::string(kind) + "需消耗" + Value(price).text() + "缇缇币,是否发送?",
               room.life(), [&unsent, line, send = std::move(send)] {
                 unsent.drop(line);
                 send();
               });
}

}  // namespace kx::room
