#include "game_room/core/state/RoomRoles.h"

#include <algorithm>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/SeatedUsers.h"

namespace kx::room {
namespace {

void mask(Record record, const Value& state, const Value& name, const Value& avatar) {
  record.set("maskState", state).set("name", name).set("avatar", avatar);
}

}  // namespace

Value RoomRoles::orOwn(const Value& id) const { return id.isNone() ? Value(m_room.store().self.getKanuId()) : id; }

bool RoomRoles::checkIsRoomOwnerById(const Value& id) const { return sameId(m_info["owner"], orOwn(id)); }
bool RoomRoles::checkIsHostByKanuId(const Value& id) const { return sameId(getHostInfo()["kanuid"], orOwn(id)); }
bool RoomRoles::checkIsGuestByKanuId(const Value& id) const { return sameId(getGuestInfo()["kanuid"], orOwn(id)); }

bool RoomRoles::checkIsRoomManagerByKanuId(const Value& id) const {
  const Value text = orOwn(id).text();
  const Value managers = getRoomManagers();
  const auto ids = managers.items();
  return std::find(ids.begin(), ids.end(), text) != ids.end();
}

bool RoomRoles::checkIsRoomManager() const {
  return checkSelfIsHost() || checkIsRoomManagerByKanuId() || checkIsRoomOwnerById();
}

int RoomRoles::getUserRoomRole(const Value& id) const {
  if (id.text().empty()) return -1;
  return checkIsRoomOwnerById(id) ? 1 : checkIsRoomManagerByKanuId(id) ? 2 : -1;
}

int RoomRoles::getUserGameRole(const Value& id) const {
  if (id.text().empty()) return -1;
  if (checkIsHostByKanuId(id)) return 7;
  if (checkIsGuestByKanuId(id)) return 3;
  return m_room.store().seated.sitsInGame(id.text()) ? 4 : 5;
}

int RoomRoles::getUserRole(const Value& id) const {
  return checkIsRoomOwnerById(id) ? 2 : checkIsRoomManagerByKanuId(id) ? 1 : 0;
}

UserId RoomRoles::getRoomOwnerId() const { return m_info["owner"].text(); }
Value RoomRoles::getRoomOwnerInfo() const { return orMap(m_info["owner_info"]); }
Value RoomRoles::getRoomManagers() const {
  const Value managers = m_info["manager_lists"];
  return managers ? managers : Value::list();
}
void RoomRoles::setRoomManager(const Value& ids) { m_info.set("manager_lists", ids ? ids : Value::list()); }

Value RoomRoles::getHostInfo() const { return orMap(m_info["host_info"]); }
Value RoomRoles::getGuestInfo() const { return orMap(m_info["guest_info"]); }

void RoomRoles::setHeadFrame(const Value& kanuid, const Value& frame) {
  for (Record record : {host(), guest()}) {
    if (sameId(record["kanuid"], kanuid)) record.set("headFrame", frame);
  }
}

void RoomRoles::companionChanged(const UserId& kanuid, const std::string* avatar) {
  const auto change = [&](Record record) {
    Record kept = Value::list();
    bool changes = false;
    for (const Value& gift : record["stick_gift"].items()) {
      const Value company = gift["companyInfo"];
      const bool isHis = sameId(company["kanuid"], kanuid);
      changes = changes || isHis;
      if (!isHis) kept.add(gift);
      if (isHis && avatar) kept.add(gift.copy().set("companyInfo", company.copy().set("avatar", *avatar)));
    }
    if (changes) record.set("stick_gift", kept);
    return changes;
  };
  if (change(host())) m_room.store().setHostInfo(host());  // the app reads it too
  change(guest());
}

void RoomRoles::pinGifts(const Value& kanuid, const Value& gifts) {
  for (Record record : {host(), guest()}) {
    if (!sameId(record["kanuid"], kanuid)) continue;
    Record all = gifts.isList() ? gifts.copy() : Value::list();
    for (const Value& old : record["stick_gift"].items()) {
      const auto isSamePlace = [&old](const Value& gift) { return sameId(gift["stick"], old["stick"]); };
      if (std::ranges::none_of(gifts.items(), isSamePlace)) all.add(old);
    }
    record.set("stick_gift", all);
  }
}

void RoomRoles::setHostInfoMaskState(const Value& state, const Value& name, const Value& avatar) {
  mask(host(), state, name, avatar);
}
void RoomRoles::setGuestInfoMaskState(const Value& state, const Value& name, const Value& avatar) {
  mask(guest(), state, name, avatar);
}

}  // namespace kx::room
