/*
 * Tells who owns, manages, hosts or is guest in the room, and edits the records of host and guest.
 * Roles are read from RoomInfo at each question and not kept here, so answers follow the record at
 * once. Writes to the two seats go through RoomInfo::change, which wakes the watchers of that
 * seat's key and does nothing while the record is missing.
 */
#include "game_room/core/state/RoomRoles.h"

#include <algorithm>
#include <string_view>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/SeatedUsers.h"

namespace kx::room {
namespace {

constexpr std::string_view besideGame[] = {"host_info", "guest_info"};

// What is pinned to a seat, after its keeper of company has got a new picture, or has left. Absent: he keeps none
// there.
Value withCompanion(const Value& gifts, const UserId& kanuid, const std::string* avatar) {
  Record kept = Value::list();
  // The list alone can't tell: it is empty when his gift was the only one, and also when nothing
  // was pinned.
  bool changes = false;
  for (const Value& gift : gifts.items()) {
    const Value company = gift["companyInfo"];
    const bool isHis = sameId(company["kanuid"], kanuid);
    changes = changes || isHis;
    if (!isHis) kept.add(gift);
    // Copies of both levels get the new picture, so the gift in the room's record is not altered
    // behind its watchers' backs. Without a picture the gift is left out.
    if (isHis && avatar) kept.add(gift.copy().set("companyInfo", company.copy().set("avatar", *avatar)));
  }
  // Absent when he kept no company here, so that companionChanged skips the write, which would
  // wake watchers for nothing.
  return changes ? kept : Value();
}

// The new gifts, and those of the places that they leave alone.
Value pinned(const Value& gifts, const Value& before) {
  Record all = gifts.isList() ? gifts.copy() : Value::list();
  for (const Value& old : before.items()) {
    const auto isSamePlace = [&old](const Value& gift) { return sameId(gift["stick"], old["stick"]); };
    // With old gifts at sticks 1 and 2 and new ones at 2 and 3, the result is the new 2 and 3,
    // then the old 1.
    if (std::ranges::none_of(gifts.items(), isSamePlace)) all.add(old);
  }
  return all;
}

}  // namespace

// Only an absent id becomes the own user's. An empty text stays empty and so asks about nobody.
Value RoomRoles::orOwn(const Value& id) const { return id.isNone() ? Value(m_room.store().self.getKanuId()) : id; }

bool RoomRoles::checkIsRoomOwnerById(const Value& id) const { return sameId(m_info["owner"], orOwn(id)); }
bool RoomRoles::checkIsHostByKanuId(const Value& id) const { return sameId(getHostInfo()["kanuid"], orOwn(id)); }
bool RoomRoles::checkIsGuestByKanuId(const Value& id) const { return sameId(getGuestInfo()["kanuid"], orOwn(id)); }

bool RoomRoles::checkIsRoomManagerByKanuId(const Value& id) const {
  // find compares whole values, type included: the id 2 becomes "2" and matches a listed "2", but
  // a manager listed as the number 3 is not found.
  const Value text = orOwn(id).text();
  const Value managers = getRoomManagers();
  const auto ids = managers.items();
  return std::find(ids.begin(), ids.end(), text) != ids.end();
}

bool RoomRoles::runsRoom(const Value& id) const { return checkIsRoomOwnerById(id) || checkIsRoomManagerByKanuId(id); }
bool RoomRoles::checkIsRoomManager() const { return checkSelfIsHost() || runsRoom(); }

int RoomRoles::getUserRoomRole(const Value& id) const {
  // Checked before orOwn gets the id, so an absent one means no user here, not the own user.
  if (id.text().empty()) return -1;
  // The owner goes first: if he is listed as a manager too, he still gets 1.
  return checkIsRoomOwnerById(id) ? 1 : checkIsRoomManagerByKanuId(id) ? 2 : -1;
}

int RoomRoles::getUserGameRole(const Value& id) const {
  if (id.text().empty()) return -1;
  // The seats beside the game go before the players, so a host who also plays is 7, not 4.
  if (checkIsHostByKanuId(id)) return 7;
  if (checkIsGuestByKanuId(id)) return 3;
  return m_room.store().seated.sitsInGame(id.text()) ? 4 : 5;
}

int RoomRoles::getUserRole(const Value& id) const {
  // Has no check for an empty id, so an absent one asks about the own user.
  return checkIsRoomOwnerById(id) ? 2 : checkIsRoomManagerByKanuId(id) ? 1 : 0;
}

UserId RoomRoles::getRoomOwnerId() const { return m_info["owner"].text(); }
Value RoomRoles::getRoomOwnerInfo() const { return orMap(m_info["owner_info"]); }
Value RoomRoles::getRoomManagers() const {
  const Value managers = m_info["manager_lists"];
  return managers ? managers : Value::list();
}
// An absent value is stored as an empty list, since RoomInfo would take it as a request to remove
// the key.
void RoomRoles::setRoomManager(const Value& ids) { m_info.set("manager_lists", ids ? ids : Value::list()); }

Value RoomRoles::getHostInfo() const { return orMap(m_info["host_info"]); }
Value RoomRoles::getGuestInfo() const { return orMap(m_info["guest_info"]); }

void RoomRoles::set(std::string_view role, std::string_view key, const Value& value) {
  m_info.change(role, [&](Record user) { user.set(key, value); });
}

void RoomRoles::setHeadFrame(const Value& kanuid, const Value& frame) {
  for (const auto role : besideGame) {
    if (sameId(m_info[role]["kanuid"], kanuid)) set(role, "headFrame", frame);
  }
}

void RoomRoles::companionChanged(const UserId& kanuid, const std::string* avatar) {
  for (const auto role : besideGame) {
    if (const Value gifts = withCompanion(m_info[role]["stick_gift"], kanuid, avatar)) set(role, "stick_gift", gifts);
  }
}

void RoomRoles::pinGifts(const Value& kanuid, const Value& gifts) {
  for (const auto role : besideGame) {
    const Value user = m_info[role];
    // set replaces the whole list, so the gifts at untouched places have to be merged in
    // beforehand.
    if (sameId(user["kanuid"], kanuid)) set(role, "stick_gift", pinned(gifts, user["stick_gift"]));
  }
}

void RoomRoles::mask(std::string_view role, const Value& state, const Value& name, const Value& avatar) {
  // All three fields go into one change, so no watcher is woken between the new state and the old
  // name.
  m_info.change(role, [&](Record user) { user.set("maskState", state).set("name", name).set("avatar", avatar); });
}
void RoomRoles::setHostInfoMaskState(const Value& state, const Value& name, const Value& avatar) {
  mask("host_info", state, name, avatar);
}
void RoomRoles::setGuestInfoMaskState(const Value& state, const Value& name, const Value& avatar) {
  mask("guest_info", state, name, avatar);
}

}  // namespace kx::room
