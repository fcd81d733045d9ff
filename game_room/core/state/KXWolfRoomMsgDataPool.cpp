/*
 * Holds what the page knows of its room in one record, and builds the topic objects that read and
 * write parts of it. Joins, pushes and setters all end in that record, whose watchers then pass
 * three of its keys on to the app as text. The trace id goes another way: it lies both in the app
 * and in this object, and the app's copy is read first.
 */
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"

#include <utility>

#include "foundation/text/Tables.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/BottomDock.h"
#include "game_room/core/state/EnterRecords.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/Relations.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/state/SeatedUsers.h"
#include "platform/Host.h"
#include "platform/values/Json.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr std::string_view TraceIdKey = "kx_wolf_room_trace_id";

// What the app's own pages read, too. They have it as soon as the record does.
constexpr std::pair<std::string_view, std::string_view> shared[] = {
    {"owner_info", "kxwolf_owner_info"},
    {"host_info", "kxwolf_host_info"},
    {"bag_command_status", "kxwolf_bag_command_status"},
};

// What the game of one mode leaves in the room's record.
constexpr std::string_view emptiedWithGame[] = {"friend_info", "marry_infos", "love_info",
                                                "cabin_top1",  "dating_info", "chatting_info"};
constexpr std::string_view removedWithGame[] = {
    "seller_info", "bidder_info", "vip_info",     "game_info",     "bride_info", "isBigShow",    "bridegroom_list",
    "pluginGame",  "bigSeatId",   "redTeamScore", "blueTeamScore", "allowProp",  "teamModeType", "mvp"};

}  // namespace

// Several topics keep a reference to the record, so it must be declared before the pointer to
// them, and thus outlive them.
struct KXWolfRoomMsgDataPool::Topics {
  Topics(RoomContext& room, RoomInfo& info)
      : self(room, info),
        roles(room, info),
        seated(room),
        dock(room, info),
        redDots(room, info),
        relations(room),
        gotos(room, info),
        media(room.settings(), info),
        switches(room, info) {}

  OwnUser self;
  RoomRoles roles;
  SeatedUsers seated;
  BottomDock dock;
  RedDots redDots;
  EnterRecords entered;
  Relations relations;
  RoomGotos gotos;
  MediaSettings media;
  RoomSwitches switches;
  RoomGifts gifts;
  RoomChat chat;
};

KXWolfRoomMsgDataPool::KXWolfRoomMsgDataPool(RoomContext& room)
    : m_room(room),
      m_topics(std::make_unique<Topics>(room, m_info)),
      self(m_topics->self),
      roles(m_topics->roles),
      seated(m_topics->seated),
      dock(m_topics->dock),
      redDots(m_topics->redDots),
      entered(m_topics->entered),
      relations(m_topics->relations),
      gotos(m_topics->gotos),
      media(m_topics->media),
      switches(m_topics->switches),
      gifts(m_topics->gifts),
      chat(m_topics->chat),
      gotoExtraInfo(room.page().window().params()) {
  // A watcher is not called when it is bound, so what the app holds from an earlier room stays
  // until the key changes here.
  for (const auto& [key, name] : shared) {
    m_shared.watch([this, key = key] { return m_info[key]; },
                   [this, name = name](const Value& value) { share(name, value); });
  }
}
// Defined here because the pointer can delete Topics only where that type is complete.
KXWolfRoomMsgDataPool::~KXWolfRoomMsgDataPool() = default;

// The reply is laid over the defaults, so its own fields win. Without the defaults a missing host
// would leave the earlier one in the record, and in the app's copy too.
void KXWolfRoomMsgDataPool::enterRoom(const Value& joinReply) {
  setRoomInfo(
      Value::map({{"favorite", 0}, {"host_info", Value::map()}, {"guest_info", Value::map()}}).merge(joinReply));
}

void KXWolfRoomMsgDataPool::clearGameData() {
  writeTogether([this] {
    m_info.set("stage", 0);
    m_info.set("all_light_status", 1);
    // These keys stay as empty maps, while those of the next loop are set to none and so drop out
    // of the record.
    for (const auto key : emptiedWithGame) m_info.set(key, Value::map());
    for (const auto key : removedWithGame) m_info.set(key, {});
  });
}

RoomGrades KXWolfRoomMsgDataPool::getRoomGrades() const {
  const Value grades = m_info["roomGrades"];
  return {asInt(grades["roomLevel"]), grades["roomReward"].text(), grades["hierarchyUrl"].text(), grades["levelInfo"]};
}
// Copies four known keys and drops others. The level goes in twice, since getLevelInfo reads it at
// the top of the record; grades without one empty it there.
void KXWolfRoomMsgDataPool::setRoomGrades(const Value& grades) {
  Record kept = Value::map();
  for (const std::string_view key : {"roomLevel", "roomReward", "hierarchyUrl", "levelInfo"})
    kept.set(key, grades[key]);
  m_info.merge(Value::map({{"roomGrades", kept}, {"levelInfo", orMap(grades["levelInfo"])}}));
}

// Maps and lists travel as JSON, anything else as plain text: a status of 1 becomes "1".
void KXWolfRoomMsgDataPool::share(std::string_view key, const Value& value) const {
  const bool record = value.isMap() || value.isList();
  m_room.bridge().setBusinessDataToNative(key, record ? toJson(toMap(value)) : value.text());
}

std::string KXWolfRoomMsgDataPool::getRoomTraceId() const {
  const auto shared = m_room.bridge().getBusinessDataFromNative(TraceIdKey);
  return shared && !shared->empty() ? *shared : m_traceId;
}
// An end leaves the id alone that the next room has set meanwhile.
void KXWolfRoomMsgDataPool::setRoomTraceId(std::string_view id) {
  // Must be compared before m_traceId changes. If this page set "a" and the next wrote "b", an
  // empty id leaves "b" in place and clears only the page's own copy.
  const bool isOwn = m_room.bridge().getBusinessDataFromNative(TraceIdKey).value_or("") == m_traceId;
  if (!id.empty() || isOwn) m_room.bridge().setBusinessDataToNative(TraceIdKey, id);
  m_traceId = id;
}
void KXWolfRoomMsgDataPool::setUUID(const Value& roomId) {
  // The time to the second tells two visits to the same room apart, as in "123-0203090507".
  m_uuid = roomId.isNone() ? "unknown" : roomId.text() + "-" + m_room.host().localDate("%m%d%H%M%S");
}

}  // namespace kx::room
