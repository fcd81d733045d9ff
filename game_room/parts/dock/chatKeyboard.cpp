/*
 * Carries what the user writes from the keyboard to the right channel, and keeps what could not be
 * sent. showKeyBoard() puts a KeyboardHolder on the window layer, whose drafts go to
 * sendNormalMsg(); that asks the mode's permission and picks chat, paid barrage, audience or
 * nothing. Failed lines return to the store's unsent lines, which rememberWords() writes to a note
 * when the room is left and restoreWords() reads back.
 */
#include "game_room/parts/dock/chatKeyboard.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/ModeRows.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/messages/KXWolfComponentIM.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/smallRoom.h"
#include "game_room/parts/dock/EmojiPanel.h"
#include "game_room/parts/dock/KXWolfRoomCpnKeyboard.h"
#include "game_room/parts/dock/worldWords.h"
#include "platform/PageHost.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

constexpr std::string_view BarrageQuestion = "kx_wolf_room_barrage_alert",
                           SmallRoomQuestion = "kx_wolf_small_room_barrage_alert";

// A barrage is a gift to the room's owner that carries a line.
void networkSendDanmuGift(RoomContext& room, const RoomSwitches::BarrageGift& gift, const Draft& line) {
  // Without a category there is no gift to send, so the line is kept and no request is made.
  if (gift.category.empty()) return room.store().chat.unsent.keep(line), room.toast("参数异常", 1);
  room.gifts().send(
      {.appId = gift.category,
       .receiver = room.store().roles.getRoomOwnerId(),
       .giftId = gift.id,
       .isCombo = false,
       .isEachMeant = true,
       .params = Value::map({{"gift_source", 2}, {"barrage", line.text}})},
      room.life(),
      [&room, line](const ApiReply& reply) {
        if (reply.ok) return room.toast("发送成功", 2);
        room.store().chat.unsent.keep(line);
        if (reply.lacksCoins()) offerRecharge(room);
      },
      true);
}

// Each of the two message channels gets the line if it exists; without either, nothing is sent.
void sendLine(const RoomContext& room, const Draft& draft) {
  if (room.running.im) room.running.im->sendNormalMessage(draft.text, draft.kanuid, draft.name);
  if (room.running.smallRoomIm) room.running.smallRoomIm->sendNormalMessage(draft.text, draft.kanuid, draft.name);
}

// What the dead and the audience of a werewolf game write flies by, for each other.
void sendAsAudience(RoomContext& room, const Draft& line) {
  room.api().call(op::killSendBarrage, {{"text", line.text}}, room.life(), [&room, line](const ApiReply& reply) {
    if (reply.ok) return;
    room.store().chat.unsent.keep(line);
    room.toast(reply.message.empty() ? "网络异常，请稍后重试" : reply.message, 2);
  });
}

enum class ChatRoute : std::uint8_t { Nowhere, Chat, PaidBarrage, Audience };

// The barrage switch counts only under rule 0, and the right only under other rules. With the
// switch on, (0, 3) gives PaidBarrage and (1, 1) still gives Chat; (1, 2) gives Audience and (1,
// 3) gives Nowhere.
ChatRoute chatRoute(std::pair<int, int> permission, bool barrageOn) {
  const auto [rule, right] = permission;
  if (rule == 0) return barrageOn ? ChatRoute::PaidBarrage : ChatRoute::Chat;
  return right == 1 ? ChatRoute::Chat : right == 2 ? ChatRoute::Audience : ChatRoute::Nowhere;
}

// Without a mode the rule is 0, so the 3 beside it is never looked at and the user may speak.
std::pair<int, int> permission(const RoomContext& room) {
  return room.running.mode ? room.running.mode->getSendTextPermission() : std::pair(0, 3);
}

}  // namespace

void sendNormalMsg(RoomContext& room, const Draft& draft) {
  if (draft.text.empty()) return room.toast("文本为空", 2);
  switch (chatRoute(permission(room), draft.barrage)) {
    // The draft is dropped here without a word to the user.
    case ChatRoute::Nowhere: return;
    case ChatRoute::Chat: return sendLine(room, draft);
    case ChatRoute::Audience: return sendAsAudience(room, draft);
    case ChatRoute::PaidBarrage: {
      // Another game may begin while the question stands, with a gift of its own.
      const RoomSwitches::BarrageGift gift = room.store().switches.getCurrentBarrageGiftInfo();
      confirmLine(room, isSmallRoom(room) ? SmallRoomQuestion : BarrageQuestion, "弹幕", gift.price, draft,
                  [&room, gift, draft] { networkSendDanmuGift(room, gift, draft); });
      return;
    }
  }
}

// Emotes other than the dice go out as text, so the mode's permission holds for them as well. The
// dice has a request of its own and doesn't pass through chatRoute().
void sendEmote(RoomContext& room, const std::string& emote) {
  if (emote != "dice") return sendNormalMsg(room, {.text = emote});
  room.api().call(op::roomSendDice, {{"room_type", isSmallRoom(room) ? "1" : "2"}});
}

void openFaces(RoomContext& room) {
  room.page().after(0.1, room.life(), [&room] {
    openEmojiPanel(room, room.layers().getLayerView(LAYER::WINDOW),
                   [&room](const std::string& emote) { sendEmote(room, emote); });
  });
}

// ---- The keyboard

namespace {

// Keeps the keyboard's bar on its layer; the two go together.
struct KeyboardHolder : HostView {
  KeyboardHolder(RoomContext& room, KeyboardPlace place)
      : keyboard(
            room, *this, std::move(place), [&room](const Draft& draft) { sendNormalMsg(room, draft); },
            [&room] { openFaces(room); }) {
    fill();
  }
  KXWolfRoomCpnKeyboard keyboard;
};

}  // namespace

void showKeyBoard(RoomContext& room, const UserId& kanuid, const std::string& name) {
  const RunningMode* mode = room.running.mode;
  if (mode) {
    // Stands before destroyKeyboard(), so a refusal leaves a keyboard that is already open as it
    // is.
    if (const auto [allowed, refusal] = mode->getShowKeyBroadPermission(); !allowed) return room.toast(refusal, 2);
  }
  // Removes the former keyboard first, so that two never stand on the layer.
  destroyKeyboard(room);
  const bool toSelf = kanuid == room.store().self.getKanuId();
  // A mention of oneself is emptied. The emoji button is hidden for (1, 2), the pair that
  // chatRoute() sends to the audience.
  room.layers()
      .getLayerView(LAYER::WINDOW)
      .add<KeyboardHolder>(room, KeyboardPlace{.kanuid = toSelf ? "" : kanuid,
                                               .name = toSelf ? "" : name,
                                               .hidesBarrage = mode && mode->hideSendBarrageButton(),
                                               .hidesEmoji = permission(room) == std::pair(1, 2),
                                               .smallRoom = isSmallRoom(room)});
}

void closeKeyboard(const RoomContext& room) {
  for (const Ref<HostView>& view : room.layers().getLayerView(LAYER::WINDOW).children()) {
    if (auto* holder = dynamic_cast<KeyboardHolder*>(view.get())) holder->keyboard.close();
  }
}

void destroyKeyboard(RoomContext& room) {
  // Works on a copy of the list, because the layer may lose views or gain them while the loop
  // runs. The copied references also keep the views alive meanwhile.
  const auto views = room.layers().getLayerView(LAYER::WINDOW).children();
  for (const Ref<HostView>& view : views) {
    if (!dynamic_cast<KeyboardHolder*>(view.get())) continue;
    silence(*view);
    room.events().post(WritingRowMoved{});
    room.page().loop().retire(std::make_shared<Ref<HostView>>(view));  // what it has just sent may have closed the room
  }
}

// ---- Words that wait for the next visit

namespace {

// The room's id goes into the key, so that words left in one room don't turn up in another.
std::string leftWords(const RoomContext& room) {
  return room.bridge().ownNoteKey("kxwolf_left_words", room.store().getRoomId());
}

}  // namespace

void rememberWords(RoomContext& room, int quitType) {
  if (quitType == Confirmed) return;
  // Must come before the lines are taken, so that what stands in the keyboard is among them.
  closeKeyboard(room);
  Record lines = Value::list();
  UnsentLines& unsent = room.store().chat.unsent;
  // An empty text means that nothing is left. The text and the mention are stored, but not whether
  // the line was a barrage.
  for (Draft line = unsent.take(); !line.text.empty(); line = unsent.take()) {
    lines.add(Value::map({{"text", line.text}, {"kanuid", line.kanuid}, {"name", line.name}}));
  }
  if (lines.empty()) return;  // those of his last visit still wait when he is not let in at once
  room.bridge().setBusinessDataToNative(leftWords(room), toJson(lines));
}

void restoreWords(RoomContext& room) {
  const Value lines = parseJson(room.bridge().takeNote(leftWords(room)));
  // With the note [new, old] the loop keeps old and then new, so the next take() gives new again.
  for (int i = lines.size(); i-- > 0;) {  // the latest comes first, and is kept last
    room.store().chat.unsent.keep({lines[i]["text"].text(), lines[i]["kanuid"].text(), lines[i]["name"].text()});
  }
}

}  // namespace kx::room
