/*
 * Connects the mode for hosted games with the game centre that runs them. The room's game is
 * learned from the service or from a push, passes through play() to the mode's view, and then to
 * the centre, which is built on first use. What happens inside the centre returns through the
 * callbacks. Until a request has succeeded, pushes and choices only lead to asking again.
 */
#include "game_room/modes/hosted_games/CentreRoad.h"

#include "foundation/api/ServiceClient.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/MiniGameRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomInfo.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/hosted_games/GameRoad.h"
#include "game_room/modes/hosted_games/KXWolfRoomModeSudGamePresenter.h"
#include "game_room/modes/hosted_games/centre/GameCenterWrapper.h"

namespace kx::room {

using game_centre::PlayerChangeFailureScene;

CentreRoad::CentreRoad(KXWolfRoomModeSudGamePresenter& mode, RoomContext& room)
    : m_mode(mode), m_room(room), m_channel(room.store().getRoomId()) {}
CentreRoad::~CentreRoad() = default;

std::string CentreRoad::current() const { return m_room.store().gameId; }

void CentreRoad::load() {
  // Channel and business are stored before play(), because the centre takes them over when it is
  // built.
  m_room.api().call(op::sudRoomInfoV2, {{"cid", m_room.store().getRoomId()}}, m_asking, [this](const ApiReply& reply) {
    m_isKnown = reply.ok;
    if (!reply.ok) return m_mode.showFailure(reply);
    if (!reply.reply.has("data")) return;
    m_channel = reply.data["cid"].text(m_room.store().getRoomId());
    m_business = asInt(reply.data["bizType"], game_centre::WOLF);
    if (reply.data["gameId"].text().empty()) return m_mode.showNoGame();
    play(reply.data);
  });
}

void CentreRoad::play(const Value& info) {
  m_opensCards = info["clickUser"].num(1) == 1;
  if (!sameId(info["gameId"], current())) m_mode.setCaptain("");  // the same game names him once only
  m_mode.showGame(info["gameId"].text(), info["gameBackground"].text());
  centre().loadGame(info["gameId"].text(), asInt(info["gameType"], game_centre::TYPE_SUD));
}

// An answer that is still on its way may name the game before.
void CentreRoad::roomPlays(const Value& push) {
  if (!m_isKnown) {
    // Drops the request under way, so that its older answer can't overwrite what the new one
    // brings.
    m_asking.restart();
    return load();
  }
  m_opensCards = push["clickUser"].num(1) == 1;
  if (push.has("gameId")) play(push);
}

void CentreRoad::join() {
  if (m_centre) m_centre->joinGame();
}

void CentreRoad::choose(const std::string& game) {
  if (!m_isKnown) return load();
  if (game == current()) return m_room.toast("当前就是该游戏", 0.5);  // the room has changed to it meanwhile
  centre().requestSwitchGame(game);
}

// ---- The centre

game_centre::GameCenterWrapper& CentreRoad::centre() {
  // The configuration is read once. A business or channel learned later doesn't reach a centre
  // that exists.
  if (m_centre) return *m_centre;
  game_centre::GameConfig config;
  config.gameContainer = Ref<HostView>(m_mode.gameView());
  config.biz = m_business;
  config.env = m_room.store().switches.getSocketEnv() ? game_centre::ENV_ONLINE : game_centre::ENV_INNER;
  config.roomId = m_channel;
  config.containerPadding = m_mode.gameArea();
  // A share of the screen's height: an area that starts at 80 on a screen of 800 gives 0.1.
  config.paddingTopRatio = config.containerPadding.top / m_room.screen().height;  // for games that are pages
  m_centre = std::make_unique<game_centre::GameCenterWrapper>(m_room, config, callbacks());
  return *m_centre;
}

game_centre::IBizCallback CentreRoad::callbacks() {
  constexpr std::string_view EndPopup = "float.game_end_popup";
  game_centre::IBizCallback mode;
  mode.onClickPlayerIcon = [this](const UserId& kanuid) {
    if (m_opensCards) m_mode.openUserProfile(kanuid);
  };
  mode.onPlayerCaptainChanged = [this](const UserId& kanuid) { m_mode.setCaptain(kanuid); };
  mode.onCheckPermission = [](const std::function<void(bool allowed)>& answer) { answer(true); };
  mode.onPlayerStateChangeFailure = [this](PlayerChangeFailureScene scene, int code, const std::string& message) {
    // Only a join refused with this code is taken over by the mode, and true reports that. Other
    // failures return false and are left to the centre.
    const bool waits = scene == PlayerChangeFailureScene::JOIN_GAME && code == HasEscaped;
    if (waits) m_mode.refuseJoin(message);
    return waits;
  };
  mode.onGameSettle = [this] { m_mode.record(KXWolfRoomModeSudGamePresenter::Seen::Shown, "18574", EndPopup); };
  mode.onClickSettleAgainBtn = [this] { m_mode.recordButton("18575", EndPopup, "再来一局"); };
  mode.onClickSettleCloseBtn = [this] { m_mode.recordButton("18575", EndPopup, "关闭"); };
  return mode;
}

}  // namespace kx::room
