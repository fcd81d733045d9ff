/*
 * Keeps who sits on the seven seats of the dating show, and the support that users have received.
 * Records from the server reach the guests through the virtual calls of SeatPool. Target,
 * confessing guest and chosen guest are stored nowhere by themselves: each is worked out from the
 * seats when asked for. Support lies beside the seats in a map by user, so it outlasts no
 * departure but may come before an arrival.
 */
#include "game_room/modes/dating/KXWolfRoomModeFLWRDataPool.h"

#include <algorithm>

#include "game_room/core/state/RoomInfo.h"

namespace kx::room {

void KXModeFLWRGameGuestMode::update(const Value& record) {
  KXWolfRoomUserModel::update(record);
  light_status = asInt(record["light_status"]);
  court = asInt(record["court"]) == 1;
  loved = asInt(record["love_status"]) == 1;
  heartKanuid = record["heart_beat"]["kanuid"].text();
  heartStage = asInt(record["heart_beat"]["stage"]);
}

void KXModeFLWRGameGuestMode::forget() {
  light_status = LightOff;
  court = loved = false;
}

const KXModeFLWRGameGuestMode* KXWolfRoomModeFLWRDataPool::target() const {
  const KXModeFLWRGameGuestMode* target = seat(Center);
  return target->isHaveSeatUser() ? target : nullptr;
}

const KXModeFLWRGameGuestMode* KXWolfRoomModeFLWRDataPool::confessing() const {
  for (const auto& guest : seats) {
    if (guest->position != Center && guest->isHaveSeatUser() && guest->court) return guest.get();
  }
  return nullptr;
}

const KXModeFLWRGameGuestMode* KXWolfRoomModeFLWRDataPool::chosen() const {
  return target() ? getItemByKanuId(target()->heartKanuid) : nullptr;
}

int KXWolfRoomModeFLWRDataPool::heartStage() const { return target() ? target()->heartStage : int(HeartInit); }

bool KXWolfRoomModeFLWRDataPool::checkSeatIsFull(int role) const {
  // A seat of another role counts as taken, so only those of the asked role decide: for Target
  // seat 1 alone, for Guest the other six.
  return std::ranges::all_of(
      seats, [&](const auto& seat) { return seat->isHaveSeatUser() || roleOf(seat->position) != role; });
}

void KXWolfRoomModeFLWRDataPool::updateEterGame(const Value& list) {
  const std::string before = firstSupported;
  m_support.clear();
  SeatPool::updateEterGame(list);
  firstSupported = before;  // whoever stands first in the list has not just sat down
  for (const Value& record : list.items()) {
    if (record["support"]) m_support[record["kanuid"].text()] = record["support"].whole();
    if (asInt(record["support_mark"]) == 1) firstSupported = record["kanuid"].text();
  }
}

void KXWolfRoomModeFLWRDataPool::upSeatUpdate(const Value& record) {
  // Must be looked at before the base call seats the newcomer, or the room would never seem empty.
  const bool isFirst = std::ranges::none_of(seats, [](const auto& seat) { return seat->isHaveSeatUser(); });
  if (isFirst) firstSupported = record["kanuid"].text();
  SeatPool::upSeatUpdate(record);
}

void KXWolfRoomModeFLWRDataPool::underSeatByKanuId(const UserId& kanuid) {
  // Has to be known before the base call frees the seat: afterwards target() would no longer name
  // him.
  const bool isTarget = target() && target()->kanuid == kanuid;
  SeatPool::underSeatByKanuId(kanuid);
  m_support.erase(kanuid);
  if (firstSupported == kanuid) firstSupported.clear();  // he may sit down again, and begins anew
  if (!isTarget) return;
  for (const auto& guest : seats) guest->forget();
}

void KXWolfRoomModeFLWRDataPool::peiDuiSuccess(const UserId& kanuid) {
  underSeatByKanuId(kanuid);
  seat(Center)->recycleData();
  for (const auto& guest : seats) guest->forget();
}

void KXWolfRoomModeFLWRDataPool::updateSupport(const Value& push) {
  firstSupported = push["crownPlayer"].text();
  // Entries are merged in: a user whom the push leaves out keeps his amount.
  for (const Value& entry : push["guestSupport"].items()) {
    m_support[entry["kanuid"].text()] = entry["support"].whole();
  }
}

std::int64_t KXWolfRoomModeFLWRDataPool::supportOf(const UserId& kanuid) const {
  const auto found = m_support.find(kanuid);
  return found == m_support.end() ? 0 : found->second;
}

}  // namespace kx::room
