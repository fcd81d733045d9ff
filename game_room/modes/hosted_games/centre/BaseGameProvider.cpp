/*
 * Carries what hosted games of different kinds have in common: changing from one game to the next,
 * measuring the loading time, and asking the service on behalf of the own user. `loadGame`
 * prepares the shared state and then hands over to the subclass's `start`, which reports back
 * through `loadSuccess` and `m_player`. The requests all go through `ask`, which deals only with
 * failures.
 */
#include "game_room/modes/hosted_games/centre/BaseGameProvider.h"

#include <cmath>

#include "foundation/logs/TraceLogger.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/centre/GameCenterApiManager.h"
#include "game_room/modes/hosted_games/centre/GameCenterRows.h"
#include "game_room/modes/hosted_games/centre/playerIds.h"

namespace kx::room::game_centre {

std::string GameSetup::cid() const { return channelId(config.biz, config.roomId, config.env); }

void BaseGameProvider::loadGame(const std::string& gameId) {
  if (gameId == m_gameId) return m_setup.room.trace().logInfo("VelaGameCenter", "same gameId,not need load game");
  m_gameId = gameId;
  m_startLoadTime = m_setup.room.page().now();
  // A fresh state drops the bits of the last game. The listener has to be attached again after
  // that and before `start`, or the mode would miss the first reports.
  m_player = {};
  m_player.changed(m_life, [this](int state) { tell(m_setup.callbacks.onPlayerStateChanged, state); });
  start();
}

void BaseGameProvider::loadSuccess() const {
  // The page's clock counts seconds and the trace wants whole milliseconds: 1.2345 becomes 1234.
  const double seconds = m_setup.room.page().now() - m_startLoadTime;
  m_setup.room.trace().logTrace({.biz1 = "vela_gamecenter_game_cost",
                                 .biz2 = std::to_string(std::int64_t(std::floor(seconds * 1000))),
                                 .biz3 = m_setup.config.bizTypeStr,
                                 .url = m_gameId});
}

// ---- The own player

void BaseGameProvider::joinGame(int seat) {
  ask(op::gameJoin, PlayerChangeFailureScene::JOIN_GAME, Value::map({{"index", std::to_string(seat)}}));
}
void BaseGameProvider::exitGame() { ask(op::gameExit, PlayerChangeFailureScene::EXIT_GAME); }
void BaseGameProvider::gameReady() { ask(op::gamePlayerReady, PlayerChangeFailureScene::READY); }
void BaseGameProvider::gameReadyCancel() { ask(op::gamePlayerCancelReady, PlayerChangeFailureScene::READY_CANCEL); }
void BaseGameProvider::gameStart() { ask(op::gamePlayerStart, PlayerChangeFailureScene::START_GAME); }

void BaseGameProvider::ask(const Operation& operation, PlayerChangeFailureScene scene, Record more) {
  // The three fields that the calls share are added here, so callers give only what is special,
  // like the seat's "index".
  more.set("bizType", m_setup.config.bizTypeStr).set("cid", m_setup.cid()).set("gameId", m_gameId);
  m_setup.api.call(operation, more, m_life, [this, scene](const ApiReply& reply) {
    if (reply.ok) return;
    const auto& failed = m_setup.callbacks.onPlayerStateChangeFailure;
    const std::string message = reply.error["em"].text(reply.message);
    // The general error handling steps in when the mode gave no callback or when its callback
    // returned false; true keeps the message from being shown twice.
    if (!failed || !failed(scene, reply.code, message)) m_setup.api.handleServerError(reply);
  });
}

}  // namespace kx::room::game_centre
