#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "game_room/core/state/RoomInfo.h"
#include "platform/values/Ids.h"

namespace kx::room {

class RoomContext;

// The roles in the room. Ids are compared as texts; without an id the question is about the own user.
class RoomRoles {
 public:
  RoomRoles(RoomContext& room, RoomInfo& info) : m_room(room), m_info(info) {}

  bool checkIsRoomOwnerById(const Value& id = {}) const;
  bool checkIsRoomManagerByKanuId(const Value& id = {}) const;
  bool checkIsHostByKanuId(const Value& id = {}) const;
  bool checkIsGuestByKanuId(const Value& id = {}) const;
  bool checkSelfIsHost() const { return checkIsHostByKanuId(); }
  bool checkSelfIsGuest() const { return checkIsGuestByKanuId(); }
  bool runsRoom(const Value& id = {}) const;  // as owner or manager
  bool checkIsRoomManager() const;            // the own user may manage: as host, manager or owner

  // Three services need three sets of codes.
  int getUserRoomRole(const Value& id) const;   // gifts: 1 owner, 2 manager, -1 others and no user
  int getUserGameRole(const Value& id) const;   // gifts: 7 host, 3 guest, 4 plays, 5 audience, -1 no user
  int getUserRole(const Value& id = {}) const;  // chat lines: 2 owner, 1 manager, 0 others

  UserId getRoomOwnerId() const;
  Value getRoomOwnerInfo() const;
  Value getRoomManagers() const;  // a list of ids
  void setRoomManager(const Value& ids);

  // ---- The records of host and guest. Without a host or guest they are empty, and writing does nothing.
  Value getHostInfo() const;
  Value getGuestInfo() const;
  UserId getHostInfoKanuId() const { return asUser(getHostInfo()["kanuid"]); }
  UserId getGuestInfoKanuId() const { return asUser(getGuestInfo()["kanuid"]); }
  bool isHasHost() const { return !getHostInfoKanuId().empty(); }
  bool isHasGuest() const { return !getGuestInfoKanuId().empty(); }

  int getHostInfoMicStatus() const { return asInt(getHostInfo()["mic_status"]); }
  int getGuestInfoMicStatus() const { return asInt(getGuestInfo()["mic_status"]); }
  void setHostInfoMicStatus(const Value& status) { set("host_info", "mic_status", status); }
  void setGuestInfoMicStatus(const Value& status) { set("guest_info", "mic_status", status); }
  void setHostInfoVideoStatus(const Value& status) { set("host_info", "video_status", status); }
  void setGuestInfoVideoStatus(const Value& status) { set("guest_info", "video_status", status); }
  void setHeadFrame(const Value& kanuid, const Value& frame);  // of either
  // The user who keeps host or guest company has a new picture; without one he has left.
  void companionChanged(const UserId& kanuid, const std::string* avatar);
  // Gifts that are pinned to the seat of host or guest, each to its place; the other places stay as they are.
  void pinGifts(const Value& kanuid, const Value& gifts);
  void setHostInfoMaskState(const Value& state, const Value& name, const Value& avatar);
  void setGuestInfoMaskState(const Value& state, const Value& name, const Value& avatar);

  // Unix seconds until which the host is recommended to other users; 0: he is not.
  std::int64_t getHostRecommendTime() const { return getHostInfo()["recommend_time"].whole(); }
  void setHostRecommendTime(const Value& time) { set("host_info", "recommend_time", time); }

 private:
  void set(std::string_view role, std::string_view key, const Value& value);
  void mask(std::string_view role, const Value& state, const Value& name, const Value& avatar);
  Value orOwn(const Value& id) const;

  RoomContext& m_room;
  RoomInfo& m_info;
};

}  // namespace kx::room
