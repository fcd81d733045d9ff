/*
 * Turns pushes about the chat into events: lines to add, a face gift to play, or ids of lines to
 * remove. Each function checks its own push and posts through PushedRoom at once, without keeping
 * state between calls. A push that lacks what its line needs is dropped silently.
 */
#include <set>
#include <string>

#include "game_room/core/events/ChatEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/messages/chatMessages.h"
#include "game_room/core/messages/pushActions.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

namespace kx::room {

void systemText(PushedRoom& in, const Value& push) {
  if (push["text"]) in.post(systemLine(push));
  // Independent of the text above: one push may bring a line, a face gift, both or neither.
  if (const Value extra = push["extra"]; extra["type"].num() == 1) {
    in.post(AddFaceGiftEffectQueue{extra, extra["fromKanuid"].text(), extra["toKanuid"].text()});
  }
}

void colouredLine(PushedRoom& in, const Value& push) {
  constexpr int Texts = 1;
  if (push["type"].num() == Texts) in.post(ChatSystemCustomizeMessage{Texts, push["texts"]});
}

// The own user knows what he has done.
void lineAboutUser(PushedRoom& in, const Value& push) {
  const Value room = push["cid"];
  // A push without a cid counts as meant for this room; only a cid that differs from the own
  // room's id drops the line.
  const bool isElsewhere = room && room.text() != in.store().getRoomId();
  if (!isElsewhere && push["kanuid"].text() != in.self()) in.post(userLine(push));
}

void lineWithIcon(PushedRoom& in, const Value& push) {
  if (!push["text"]) return;
  Record link = Value::map();
  for (const std::string_view key : {"icon", "gotoUrl", "imSource", "jumpType"}) link.set(key, push[key]);
  in.post(ChatSystemIconMessage{push["text"].text(), push["color"].text(), push["bgColor"].text(), link});
}

void linesRemoved(PushedRoom& in, const Value& push) {
  std::set<std::string> ids;
  for (const Value& id : push["msgIds"].items()) ids.insert(id.text());
  // An entry without text leaves an empty id in the set. Lines can be made without an id, as the
  // greeting of an entering guest is, so an empty one must not go out as an order to remove.
  ids.erase("");
  in.post(RemoveMessageListById{ids});
}

}  // namespace kx::room
