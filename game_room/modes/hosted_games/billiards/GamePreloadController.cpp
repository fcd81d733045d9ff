/*
 * Loads the billiards page into the room's own view and measures how long that takes. The
 * constructor builds a GamePage, gives it a set of functions and starts it; the page asks for its
 * configuration through askConfiguration and reports back through configured, arrived and loaded.
 * The first two reports store times in members, and loaded turns them into durations for one
 * trace. m_game describes the game to the service and is shared by the configuration and the join
 * request, so a change made for one shows in the other. The round's status lives in the room's
 * store, where others may change it while a request is under way.
 */
#include "game_room/modes/hosted_games/billiards/GamePreloadController.h"

#include <cmath>
#include <cstdint>
#include <string>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/logs/TraceLogger.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/hosted_games/centre/GameCenterRows.h"
#include "game_room/modes/hosted_games/centre/playerIds.h"

namespace kx::room {

using game_centre::GameEnv;

namespace {

constexpr std::string_view Business = "WOLF";

// Takes seconds and rounds down to whole milliseconds: from 10.0 to 10.2567 gives 256. A negative
// span moves away from zero, so -0.4 ms becomes -1.
std::int64_t milliseconds(double from, double to) { return std::int64_t(std::floor((to - from) * 1000)); }

// Both the service client and the channel id ask here, so that they can't end up in different
// environments.
GameEnv servers(RoomContext& room) {
  return room.store().switches.getSocketEnv() ? game_centre::ENV_ONLINE : game_centre::ENV_INNER;
}

std::string channelOf(RoomContext& room) {
  return game_centre::channelId(game_centre::WOLF, room.store().getRoomId(), servers(room));
}

}  // namespace

// Members are initialised in the order of their declaration, and m_page relies on it: owner()
// reads the cid out of m_game, and the page is given m_callbacks. Both must stay declared before
// m_page.
GamePreloadController::GamePreloadController(RoomContext& room, HostView& place, double paddingTopRatio,
                                             game_centre::IBizCallback callbacks)
    : m_room(room),
      m_api(room, servers(room) == game_centre::ENV_INNER),
      m_callbacks(std::move(callbacks)),
      m_game(Value::map({{"bizType", Business}, {"cid", channelOf(room)}, {"gameId", BilliardsGameId}})),
      m_requestStart(room.page().now()),
      m_page(std::make_unique<GamePage>(
          room, place,
          GamePage::Kind{.versionKey = "wolf_room_game_qp_version", .versionByPage = false, .keepsView = true},
          owner(paddingTopRatio), m_callbacks)) {
  m_callbacks.onGameLoadFailed = [&room](int code, const std::string&) {
    if (code == game_centre::GAME_ERROR) room.trace().logTrace({.biz1 = TRACE::BIZ1::GAME, .biz2 = "load_failed"});
  };
  // Loading waits for the constructor's body because the reply handler in askConfiguration uses
  // m_page, which is empty until make_unique has returned.
  m_page->load();
}

GamePage::Owner GamePreloadController::owner(double paddingTopRatio) {
  return {.askConfiguration = [this](const LifeSign& owner, auto done) { askConfiguration(owner, std::move(done)); },
          .addressParams = Value::map({{"biz", Business},
                                       {"kanuid", m_room.store().self.getKanuId()},
                                       {"cid", m_game["cid"]},
                                       {"roomid", m_room.store().getRoomId()},
                                       {"paddingTopRatio", paddingTopRatio}}),
          .configured = [this](const Value& configuration) { this->configured(configuration); },
          .arrived = [this](bool ok, const std::string& error) { arrived(ok, error); },
          .loaded = [this] { loaded(); }};
}

void GamePreloadController::askConfiguration(const LifeSign& owner, std::function<void(const ApiReply& reply)> done) {
  // Kept so that configured() can tell whether the status moved while the request was under way.
  m_statusThen = m_room.store().getTaiQiuStatus();
  // The LifeSign comes from the page instead of m_life, because the handler reads m_page, which
  // end() frees while this controller may live on.
  m_api.call(op::billiardsConfigInfo, m_game, owner, [this, done = std::move(done)](const ApiReply& reply) {
    const Value data = reply.reply["data"];
    // A call that succeeds without data gets a trace of its own; a call that fails gets none here,
    // but the page is told of both.
    if (reply.ok && !data) m_room.trace().logTrace({.biz1 = TRACE::BIZ1::GAME, .biz2 = "load_config_fail"});
    // The page deals with the reply first, so the address logged below is the one it has after
    // that.
    done(reply);
    const Value game = Value::map({{"biz", Business},
                                   {"bizType", game_centre::WOLF},
                                   {"kanuId", m_room.store().self.getKanuId()},
                                   {"gameId", BilliardsGameId},
                                   {"cid", m_game["cid"]}});
    m_room.trace().logInfo(
        "game_config_info",
        Value::map({{"data", data ? data : "data is null"}, {"gameInfo", game}, {"gameUrl", m_page->address()}}));
  });
}

// The service keeps the seat that was asked for: later questions about the game name it too.
void GamePreloadController::joinGame() {
  m_game = m_game.copy().set("index", "-1");
  m_api.call(op::billiardsJoin, m_game, m_life, [](const ApiReply&) {});
}

// ---- How long it takes

void GamePreloadController::configured(const Value& configuration) {
  m_requestEnd = m_room.page().now();
  // A round may have begun or ended since the page was asked for.
  KXWolfRoomMsgDataPool& store = m_room.store();
  // If the status was -1 when asked and still is, inGame 1 makes it 1 and anything else makes it
  // 0. If it has become 1 in the meantime, the reply is older than that news and is dropped.
  if (store.getTaiQiuStatus() == m_statusThen) store.setTaiQiuStatus(configuration["inGame"].whole() == 1);
}

void GamePreloadController::arrived(bool ok, const std::string& error) {
  // Set for a failure too, so a filled m_loadEnd alone doesn't mean that the page came.
  m_loadEnd = m_room.page().now();
  m_room.trace().logTrace({.biz1 = "game_load_url", .biz2 = ok ? "true" : "", .biz3 = error});
}

void GamePreloadController::loaded() {
  const double now = m_room.page().now();
  // With a request from 10.0 to 10.5, arrival at 11.25 and now 12.5, biz2 is 2500 and biz3 500;
  // below, msg becomes 750 and url 1250. The end of the request also serves as the start of the
  // load.
  TraceEntity cost{.biz1 = "wolf_game_cost",
                   .biz2 = milliseconds(m_requestStart, now),
                   .biz3 = milliseconds(m_requestStart, m_requestEnd),
                   .content = Value::map({{"requestStartTime", m_requestStart},
                                          {"requestEndTime", m_requestEnd},
                                          {"loadStartTime", m_requestEnd},
                                          {"loadEndTime", m_loadEnd},
                                          {"renderEndTime", now}})};
  // The page may speak before the host has reported that it came.
  if (m_loadEnd >= m_requestEnd && m_loadEnd > 0) {
    // Both parts stay unset when m_loadEnd is still 0 or older than the configuration, since the
    // spans would be wrong or negative.
    cost.msg = milliseconds(m_requestEnd, m_loadEnd);
    cost.url = milliseconds(m_loadEnd, now);
  }
  m_room.trace().logTrace(cost);
  m_room.trace().logTrace({.biz1 = TRACE::BIZ1::GAME, .biz2 = "load_success"});
}

}  // namespace kx::room
