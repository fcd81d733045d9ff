/*
 * Supplies what the shared ServiceClient needs to send an Operation row: the common parameters,
 * the values for names in the row, the address, the words for a failure and the trace of it. The
 * values are read from the room's store, page and settings at the time of the call, so a request
 * carries the state the room is in right then. log2Kibana() and DDStatistic() are ordinary calls
 * that go the same way.
 */
#include "game_room/core/api/KXWolfRoomApiManager.h"

#include <cassert>

#include "foundation/logs/TraceLogger.h"
#include "foundation/page/PageParams.h"
#include "foundation/text/Tables.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/KXWolfBuild.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/api/GiftSender.h"
#include "game_room/core/api/SettingRows.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/values/Text.h"

namespace kx::room {
namespace {

constexpr std::string_view GameFailed = "网络异常，请稍后重试";
constexpr std::string_view LogSwitchKey = "app_debug_log_es_switch";

}  // namespace

KXWolfRoomApiManager::KXWolfRoomApiManager(RoomContext& room)
    : ServiceClient(room.page(), room.bridge().kxVelaHttp(room.settings().game)), m_room(room) {}

// ---- What is sent

Record KXWolfRoomApiManager::baseParams() const {
  const PageParams& page = m_room.params();
  Record params = Value::map({{"parentTraceId", m_room.bridge().uuid()},
                              {"roomTraceId", m_room.store().getRoomTraceId()},
                              {"source", page.text("source")},
                              {"ext", page.text("ext")},
                              {"osType", m_room.host().system.isIos() ? "iOS" : "android"},
                              {"innerVersion", m_room.host().system.appVersion},
                              {"bv", KXWolfInnerVersion},
                              {"enter_room_session_time", m_room.enterRoomSessionTime},
                              {"bm", KXWolfInnerModel}});
  // Ordinary pages leave the key out rather than sending 0.
  if (page.isTestEnvironment()) params.set("is_test_env", 1);
  return params;
}

Value KXWolfRoomApiManager::known(std::string_view name) const {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const RoomId roomId = store.getRoomId();
  if (name == "room") return roomId;
  // For rows that must send a room even before one is known: an empty id becomes "0".
  if (name == "room0") return roomId.empty() ? "0" : roomId;
  if (name == "self") return store.self.getKanuId();
  if (name == "mode") return store.getGameMode() == GameType::None ? "" : std::to_string(idOf(store.getGameMode()));
  if (name == "uid") return store.media.getMediaUid();
  if (name == "parent") return store.getParentId();
  if (name == "show") return store.getRoomShowRoomId();
  // Stops a debug build; with asserts off the name yields an empty Value.
  assert(!"a row names something unknown");
  return {};
}

std::string KXWolfRoomApiManager::addressOf(const Operation& operation) const {
  const RoomSettings& settings = m_room.settings();
  // The client was made for settings.game, so a game row gives just its path; the other services
  // need the full address.
  if (operation.service == Service::Game) return std::string(operation.path);
  std::string address = operation.service == Service::Gift ? settings.gift : settings.unions;
  // Of two slashes that meet, one is dropped: "host/" and "/v1" give "host/v1".
  if (address.ends_with('/') && operation.path.starts_with('/')) address.pop_back();
  return address.append(operation.path);
}

// ---- Failures

// The end of a shake game belongs to its words: it is announced wherever they are said.
std::string KXWolfRoomApiManager::roomWords(const Host& host, const Operation& operation, const ApiReply& reply) {
  // An empty text means that nothing is shown. Except602 is silent for 602 and without a code;
  // Only407 speaks at 407 or when the answer was lost, so 408 gives nothing even with a message.
  // Shake and Only407 go on below the switch, where a missing message becomes GameFailed.
  switch (operation.toast) {
    case Toast::Except602: return codeOf(reply) && reply.code != 602 ? standardWords(reply) : "";
    case Toast::Shake:
      // Posting is a side effect of asking for the words, so asking twice about one reply would
      // post twice.
      if (reply.code == 300) host.events.post("NTF_KX_ROOM_YYL_ALL_Close", eventMessage());
      break;
    case Toast::Only407:
      if (reply.code != 407 && !reply.isLost()) return "";
      break;
    default: return wordsOf(host, operation, reply);
  }
  return reply.message.empty() ? std::string(GameFailed) : reply.message;
}

void KXWolfRoomApiManager::trace(const Operation& operation, const Value& params, const ApiReply& reply) const {
  const std::string code = codeOf(reply).text("0");
  // The password is removed from a copy, so the request's own params keep it.
  m_room.trace().logTrace({.biz1 = operation.rules & LampTraced ? TRACE::BIZ1::LAMP_API : TRACE::BIZ1::API,
                           .biz2 = TRACE::BIZ2::API_ERROR,
                           .biz3 = code,
                           .content = params.copy().remove("password"),
                           .url = operation.path,
                           .errorCode = code,
                           .errorMsg = messageOf(reply)});
}

// It may have cost some coins.
void KXWolfRoomApiManager::wishWasLost(const Value&) const { m_room.gifts().countCoins(); }

// ---- Records

void KXWolfRoomApiManager::log2Kibana(std::string_view url, std::string_view message, std::string_view tag,
                                      bool isForceUpload, const Value& unixTime) {
  if (!isForceUpload) {
    // Read at the first unforced line and kept as long as this object lives, so a later change of
    // the switch takes effect in the next room. Forced lines skip the reading too.
    if (!m_logSwitch) m_logSwitch = m_room.host().preferences.get(LogSwitchKey, "");
    if (m_logSwitch.text() == "0") return;
  }
  call(op::clientLog, {{"msg", std::string(tag) + ':' + std::string(message)}, {"url", url}, {"time", unixTime}});
}

void KXWolfRoomApiManager::DDStatistic(std::string_view button, const Value& source, const Value& ext,
                                       std::string_view extra) const {
  // Empty arguments become absent values, so that no empty field is sent; without a source the
  // page's own from baseParams() stays.
  call(op::appLog, {{"buttonid", button.empty() ? Value() : Value(button)},
                    {"source", source ? Value(source.text()) : Value()},
                    {"ext", ext ? Value(tableText(ext)) : Value()},
                    {"extra", extra.empty() ? Value() : Value(extra)}});
}

}  // namespace kx::room
