/*
 * Answers questions about a queue without changing it: which list a user is in, what the corner
 * button shows, who is new, and which rows the sheet has. Users are matched by `kanuid` through
 * findIn(), whose empty Value means that nobody was found. The functions at the end turn an entry
 * or the room's gift into what views show, with help from the room's bridge and its known skins.
 */
#include "game_room/parts/queue/MicQueue.h"

#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomGifts.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

Value findIn(const Value& list, const Value& kanuid) {
  for (const Value& entry : list.items()) {
    if (sameId(entry["kanuid"], kanuid)) return entry;
  }
  return {};
}

void addUsers(std::vector<QueueRow>& rows, const Value& list, int role, QueueRow::Kind kind) {
  for (const Value& entry : list.items()) {
    // An entry that names no seat is for the object's.
    const int waitsFor = asInt(entry["flagRole"], INTERACT_OBJECT) == INTERACT_OBJECT ? INTERACT_OBJECT : INTERACT_GUST;
    if (role == 0 || role == waitsFor) rows.push_back({kind, entry});
  }
}

std::string firstText(const Value& preferred, const Value& otherwise) {
  const std::string text = preferred.text();
  return text.empty() ? otherwise.text() : text;
}

}  // namespace

// No seat at all gives the defaults: off, 3 a day, none used. In a seat, `fans_switch` 0 means on,
// and a missing one counts as 1, which is off.
MicQueue::Fans MicQueue::Fans::from(const Value& seat) {
  if (seat.empty()) return {};
  return {seat["fans_switch"].num(1) == 0, asInt(seat["limit"]), asInt(seat["already"])};
}

MicQueue::List MicQueue::listOf(const Value& kanuid) const {
  return findIn(priority, kanuid) ? Priority : findIn(common, kanuid) ? Common : Nowhere;
}

// For somebody who is nowhere this searches the common list once more and so returns an empty
// Value.
Value MicQueue::entryOf(const Value& kanuid) const {
  return findIn(listOf(kanuid) == Priority ? priority : common, kanuid);
}

ApplyState buttonState(const MicQueue& queue, const Value& own, bool manages) {
  // A single user in the priority channel decides the button for everybody, managers and those who
  // wait included.
  if (!queue.priority.empty()) return ApplyState::Priority;
  if (queue.common.empty()) return manages ? ApplyState::FreeForManagers : ApplyState::Free;
  if (manages) return ApplyState::OthersForManagers;
  return queue.listOf(own) == MicQueue::Nowhere ? ApplyState::Others : ApplyState::Waiting;
}

std::vector<Value> newcomers(const MicQueue& before, const MicQueue& after) {
  std::vector<Value> found;
  for (const Value& entry : after.priority.items()) {
    if (!findIn(before.priority, entry["kanuid"])) found.push_back(entry);
  }
  return found;
}

std::vector<QueueRow> sheetRows(const MicQueue& queue, int role) {
  std::vector<QueueRow> rows;
  if (queue.hasGift()) {
    rows.push_back({QueueRow::PriorityTitle});
    addUsers(rows, queue.priority, role, QueueRow::PriorityUser);
    // Only the title is there, so nobody in the channel waits for this kind of seat and the title
    // goes too. The common title follows in either case.
    if (rows.size() == 1) rows.clear();
    rows.push_back({QueueRow::CommonTitle});
  }
  addUsers(rows, queue.common, role, QueueRow::User);
  return rows;
}

std::string pictureOf(const RoomContext& room, const Value& user) {
  return room.bridge().pictureUrl(replaced(user["avatar"].text(), "\\", ""));
}

QueueGift shownGift(const RoomContext& room, const MicQueue& queue) {
  // Name and picture fall back one by one: a skin with a name but no picture shows its own name
  // beside the gift's picture.
  const Value skin = room.store().gifts.skinInfo[queue.gift["candidateGiftId"].text()];
  return {.name = firstText(skin["skinName"], queue.gift["candidateGiftName"]),
          .icon = firstText(skin["skinIcon"], queue.gift["candidateGiftIcon"]),
          .price = queue.gift["candidateGiftPrice"].text("0") + "缇缇币"};
}

}  // namespace kx::room
