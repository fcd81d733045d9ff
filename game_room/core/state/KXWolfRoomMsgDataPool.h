#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "game_room/core/defs/GameType.h"
#include "game_room/core/state/RoomInfo.h"
#include "platform/values/Ids.h"
#include "platform/values/Value.h"

namespace kx::room {

class BottomDock;
class EnterRecords;
class MediaSettings;
class OwnUser;
class RedDots;
class Relations;
class RoomContext;
class RoomGotos;
class RoomRoles;
class RoomSwitches;
class SeatedUsers;
struct RoomChat;
struct RoomGifts;

enum class KX_WOLF_ROOM_STATUS : std::uint8_t {
  UnInit,
  Init,
  Destroy,
  HandedOver,  // to a newer page of the same room, in which its user still is
};

struct RoomGrades {
  int roomLevel = 0;
  std::string roomReward, hierarchyUrl;
  Value levelInfo;  // "level", "icon", "svga", "upLevelEffect", "desc"
  bool operator==(const RoomGrades&) const = default;
};

// The room as this page knows it. Everything reads it; the room page, the pushes and the replies write it.
//
//   room.store().getRoomId()
//   room.store().roles.checkIsHostByKanuId(id)          // include "game_room/core/state/RoomRoles.h"
//   room.store().getRoomInfo()["marry_infos"]           // what one mode needs is read from the record itself
//
// Readers never fail: what is absent has a default, and a number that came as a text is a number. Data that parts share
// lies in a struct of its topic, such as `chat`.
class KXWolfRoomMsgDataPool {
 private:
  struct Topics;
  RoomContext& m_room;
  RoomInfo m_info;
  std::unique_ptr<Topics> m_topics;  // owns what the references below name

 public:
  explicit KXWolfRoomMsgDataPool(RoomContext& room);
  ~KXWolfRoomMsgDataPool();
  KXWolfRoomMsgDataPool(const KXWolfRoomMsgDataPool&) = delete;
  KXWolfRoomMsgDataPool& operator=(const KXWolfRoomMsgDataPool&) = delete;

  OwnUser& self;        // the signed-in user: id, mask, privileges, balance
  RoomRoles& roles;     // owner, managers, host and guest
  SeatedUsers& seated;  // all users who sit, for gifts and requests
  BottomDock& dock;     // entrances of the bottom dock, and what opens from there
  RedDots& redDots;
  EnterRecords& entered;   // whose entry effects have been shown
  Relations& relations;    // between the own user and others
  RoomGotos& gotos;        // where the room's entrances lead
  MediaSettings& media;    // what the voice and video channel is set up with
  RoomSwitches& switches;  // what the room and its mode allow
  RoomGifts& gifts;
  RoomChat& chat;

  // ---- The room's record
  // The record itself, not a copy.
  Value getRoomInfo() const { return m_info.record(); }
  // Takes over the answer to a join. Fields that it lacks mean no: no host or guest sits there, and the user doesn't
  // follow the room.
  void enterRoom(const Value& joinReply);
  // Replaces key by key: keys that the given record lacks stay, nested records are not merged.
  void setRoomInfo(const Value& record) { m_info.merge(record); }
  // Forgets the game that was played, when another one begins during the stay.
  void clearGameData();

  // Absent until the room page starts to enter. The quit request is sent only in `Init` and while a join is under way.
  std::optional<KX_WOLF_ROOM_STATUS> roomStatus;
  bool isJoining = false;  // the server may have let the user in already

  // ---- The room
  RoomId getRoomId() const { return m_info["roomid"].text(); }
  void setRoomId(const Value& id) { m_info.set("roomid", id); }
  std::string getParentId() const { return m_info["parent_roomid"].text(); }  // of a small room
  void setParentRoomId(const Value& id) { m_info.set("parent_roomid", id); }
  std::string getRoomCover() const { return m_info["room_cover"].text(); }
  std::string getRoomNotice() const { return m_info["room_notice"].text("欢迎来到本房间!"); }
  void setRoomNotice(const Value& text) { m_info.set("room_notice", text); }

  std::string getRoomName() const { return m_info["room_name"].text(); }
  void setRoomName(const Value& name) { m_info.set("room_name", name); }
  std::string getRoomShowRoomId() const { return m_info["show_roomid"].text(); }
  void setRoomShowRoomId(const Value& id) { m_info.set("show_roomid", id.text()); }
  bool getIsGoodNum() const { return m_info["is_good"].flag(); }  // the shown number is a pretty one
  void setIsGoodNum(const Value& flag) { m_info.set("is_good", flag ? flag : Value(0)); }
  int getRoomFavorite() const { return asInt(m_info["favorite"]); }  // 1: the user follows the room
  void setRoomFavorite(const Value& flag) { m_info.setNumber("favorite", flag); }
  bool offersFollowing() const { return m_info["favorite"].num(1) == 0; }  // false also while it is unknown
  std::int64_t getRoomHotNum() const { return m_info["hot_num"].whole(); }
  void setRoomHotNum(const Value& value) { m_info.set("hot_num", value); }
  int getOnlineNum() const { return asInt(m_info["online_num"]); }
  void setOnlineNum(const Value& count) { m_info.set("online_num", count); }
  Value getRankList() const { return m_info["rank_list"]; }  // the users who give most
  void setRankList(const Value& people) { m_info.set("rank_list", people); }
  Value getRankData() const { return m_info["rank_data"]; }  // how the room stands in this hour
  void setRankData(const Value& rank) { m_info.set("rank_data", rank); }
  RoomGrades getRoomGrades() const;
  void setRoomGrades(const Value& grades);
  Value getLevelInfo() const { return m_info["levelInfo"]; }  // only set when the room has just reached a new level
  void setLevelInfo(const Value& level) { m_info.set("levelInfo", orMap(level)); }
  Value getHeadlineEntrance() const { return m_info["headlineEntrance"]; }
  void setHeadlineEntrance(const Value& entrance) { m_info.set("headlineEntrance", orMap(entrance)); }
  Value getWolfFamilyInfo() const { return m_info["wolfFamilyInfo"]; }  // the clan that occupies the room
  void setWolfFamilyInfo(const Value& family) { m_info.set("wolfFamilyInfo", family); }

  GameType getGameMode() const { return gameType(m_info["model_type"]); }
  void setGameMode(GameType type) { m_info.set("model_type", idOf(type)); }
  std::string gameId;  // of the outside mini-game, while one is chosen
  int getGameStage() const { return asInt(m_info["stage"]); }
  void setGameStage(const Value& stage) { m_info.set("stage", asInt(stage)); }
  // Whether a game of billiards runs. 0: no; below 0: not known yet.
  int getTaiQiuStatus() const { return asInt(m_info["taiQiuStatus"]); }
  void setTaiQiuStatus(int status) { m_info.set("taiQiuStatus", status); }
  Value getRomanticRoom() const { return m_info["RomanticRoom"]; }  // users on the huts' tag, or {"hidden": true}
  void setRomanticRoom(const Value& room) { m_info.set("RomanticRoom", orMap(room)); }
  int getAllLightStatus() const { return asInt(m_info["all_light_status"]); }
  void setAllLightStatus(const Value& status) { m_info.set("all_light_status", asInt(status)); }

  // ---- Host and guest, who sit beside the game
  void setHostInfo(const Value& record) { m_info.set("host_info", record); }
  void clearHostInfo() { setHostInfo(Value::map()); }
  void setGuestInfo(const Value& record) { m_info.set("guest_info", record); }
  Value getOralRedStatus() const { return m_info["bag_command_status"]; }  // 1: red packets may have a password
  void setOralRedStatus(const Value& state) { m_info.set("bag_command_status", state); }

  // ---- Ids that every request, packet and trace carries
  std::string getRoomTraceId() const;  // also read by the hall, which asks the app for it
  void setRoomTraceId(std::string_view id);
  const std::string& getUUID() const { return m_uuid; }  // of this visit
  void setUUID(const Value& roomId);

  // ---- What the page was opened with
  Value gotoExtraInfo;  // the page's own parameters, without those that lie deeper
  Value getGotoInfo() const { return orMap(gotoExtraInfo); }
  std::string getGotoSource() const { return gotoExtraInfo["source"].text(); }
  std::string getGotoExt() const { return gotoExtraInfo["ext"].text(); }
  Value getGotoRoomId() const { return gotoExtraInfo["roomid"]; }

 private:
  void share(std::string_view key, const Value& value) const;

  std::string m_traceId, m_uuid;
  Binder m_shared;
};

}  // namespace kx::room
