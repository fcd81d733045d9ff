/*
 * Sets up the client for the hosted games' service: which address it talks to, which fields
 * describe the page and device, and what is logged when a configuration can't be had. Sending and
 * parsing are left to `ServiceClient`, which calls the overrides.
 */
#include "game_room/modes/hosted_games/centre/GameCenterApiManager.h"

#include "foundation/logs/TraceLogger.h"
#include "foundation/logs/reportCheckError.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "platform/Host.h"
#include "platform/services/HostHttpClient.h"
#include "platform/services/HostSystem.h"

namespace kx::room {

// The address is settled here for the client's whole life; another environment needs another
// client.
GameCenterApiManager::GameCenterApiManager(RoomContext& room, bool isTest)
    : ServiceClient(room.page(), room.bridge().kxVelaHttp(isTest ? room.settings().games.testAddress
                                                                 : room.settings().games.address)),
      m_room(room) {}

Record GameCenterApiManager::baseParams() const {
  const PageParams& page = m_room.params();
  Record params = Value::map({{"parentTraceId", m_room.bridge().uuid()},
                              {"source", page.text("source")},
                              {"ext", page.text("ext")},
                              {"ext_source", "vela"},
                              {"osType", m_room.host().system.isIos() ? "iOS" : "android"},
                              {"vela_bid", packageId(m_room.page())}});
  // Follows the page's own environment, not the `isTest` of the constructor, and the field is left
  // out entirely otherwise.
  if (page.isTestEnvironment()) params.set("is_test_env", 1);
  return params;
}

// Of the row that names a game's page.
void GameCenterApiManager::trace(const Operation&, const Value&, const ApiReply& reply) const {
  // Writes an error without looking at `reply.ok`, so it is meant to be called for failures only.
  m_room.trace().logError("game_config_info_tips", standardWords(reply));
  m_room.trace().logTrace({.biz1 = TRACE::BIZ1::GAME, .biz2 = "load_config_fail", .content = reply.error});
}

}  // namespace kx::room
