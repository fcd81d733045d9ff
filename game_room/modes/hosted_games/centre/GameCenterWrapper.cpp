/*
 * Puts one face on two centres for hosted games: the app's own, reached through a table of
 * functions, and `VelaGameCenter`. The constructor picks one for good, and each request of the
 * mode is passed to that one. Events of the app's centre come in by name through `heard` and go
 * out as the mode's callbacks, while the other centre gets those callbacks directly. `destroyGame`
 * ends a game but leaves the chosen centre ready for the next.
 */
#include "game_room/modes/hosted_games/centre/GameCenterWrapper.h"

#include <utility>

#include "foundation/logs/TraceLogger.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/GamePage.h"
#include "game_room/modes/hosted_games/centre/VelaGameCenter.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostGameCenter.h"
#include "platform/services/HostSystem.h"
#include "platform/views/PageWindow.h"

namespace kx::room::game_centre {
namespace {

// The container is not in the record, as it is handed over separately; flags travel as 0 or 1.
Value recordOf(const GameConfig& config) {
  return Value::map({{"biz", config.biz},
                     {"bizTypeStr", config.bizTypeStr},
                     {"env", config.env},
                     {"roomId", config.roomId},
                     {"lobbyPlayerKickoutIconHide", int(config.lobbyPlayerKickoutIconHide)},
                     {"left", config.containerPadding.left},
                     {"right", config.containerPadding.right},
                     {"top", config.containerPadding.top},
                     {"bottom", config.containerPadding.bottom},
                     {"paddingTopRatio", config.paddingTopRatio},
                     {"isUsePaddingTopRatio", int(config.isUsePaddingTopRatio)}});
}

std::string toString(const GameConfig& config) {
  const Insets& free = config.containerPadding;
  std::string padding;
  // The order in the log is top, bottom, left, right, which differs from that of the record above.
  // The comma is put before each side but the first.
  for (const double side : {free.top, free.bottom, free.left, free.right})
    padding += (padding.empty() ? "" : ",") + Value(side).text();
  return "GameConfig{gameContainer=" + std::string(config.gameContainer ? "view" : "none") +
         ",biz=" + std::to_string(config.biz) + ",env=" + std::to_string(config.env) + ",roomId=" + config.roomId +
         ",containerPadding=" + padding +
         ",lobbyPlayerKickoutIconHide=" + std::to_string(int(config.lobbyPlayerKickoutIconHide)) + "}";
}

}  // namespace

GameCenterWrapper::GameCenterWrapper(RoomContext& room, GameConfig config, IBizCallback callbacks)
    : m_room(room), m_config(std::move(config)), m_callbacks(std::move(callbacks)) {
  // From here on `m_config` has to be used: the parameter `config` has been moved from.
  if (room.host().makeGameCenter) m_native = room.host().makeGameCenter(*m_config.gameContainer, recordOf(m_config));
  // An app may offer a centre that can't load games; it counts as none.
  if (m_native && m_native->loadGame) {
    listen();
  } else {
    // Letting go of the unusable centre keeps exactly one of the two pointers set. The other
    // methods rely on that: they use `m_native` unchecked once `m_own` is empty.
    m_native = nullptr;
    m_own = std::make_unique<VelaGameCenter>(room, m_config, m_callbacks);
  }
  room.trace().logInfo("GameCenterWrapper", toString(m_config) + (m_own ? " by script" : " by the app"));
}

// Ends the game while the members are still there, so a mode that forgot to call `destroyGame`
// leaves none running.
GameCenterWrapper::~GameCenterWrapper() { destroyGame(); }

// ---- The app's centre

void GameCenterWrapper::listen() {
  m_native->onEvent(m_life, [this](const std::string& event, const Value& arguments) { heard(event, arguments); });
  if (const auto& failed = m_callbacks.onPlayerStateChangeFailure) {
    // The handler is stored in the app's centre and could be called after this object is gone, so
    // it owns a copy of the callback and asks `alive` first. False then means that the mode has
    // shown nothing.
    m_native->onPlayerFailure = [failed, alive = LifeSign(m_life)](int scene, int code, const std::string& message) {
      return alive.on() && failed(PlayerChangeFailureScene(scene), code, message);
    };
  }
  if (m_config.biz != WOLF) return;
  // Its web pages don't hear by themselves that people leave the app.
  const auto follow = [this](bool toForeground) {
    return [this, toForeground] { GamePage::tellAppChange(m_room, toForeground); };
  };
  // On iOS the page's window tells of coming and going; elsewhere two events of the app do.
  if (m_room.host().system.isIos()) {
    m_room.page().window().onAppear(m_life, follow(true));
    m_room.page().window().onDisappear(m_life, follow(false));
  } else {
    m_room.host().events.on("wolf_app_enter", m_life, [told = follow(true)](const Value&) { told(); });
    m_room.host().events.on("wolf_app_exit", m_life, [told = follow(false)](const Value&) { told(); });
  }
}

// Translates an event's name and arguments into the matching callback. Names that aren't known
// here are passed over, and so are events whose callback the mode left empty.
void GameCenterWrapper::heard(const std::string& event, const Value& arguments) {
  const IBizCallback& mode = m_callbacks;
  const UserId kanuid = arguments["kanuid"].text();
  if (event == "onClickPlayerIcon") return tell(mode.onClickPlayerIcon, kanuid);
  if (event == "onPlayerCaptainChanged") return captainChanged(kanuid, arguments["isCaptain"].flag());
  if (event == "onGameLoadFailed")
    return tell(mode.onGameLoadFailed, int(arguments["code"].whole()), arguments["reason"].text());
  if (event == "onPlayerStateChanged") return tell(mode.onPlayerStateChanged, int(arguments["state"].whole()));
  if (event == "playEffect") return tell(mode.playEffect, arguments);
  if (event == "startSurroundMusic") {
    return tell(mode.startSurroundMusic, arguments["url"].text(), arguments["publish"].flag(),
                arguments["cycle"].flag());
  }
  if (event == "onClickExtraBtn") return tell(mode.onClickExtraBtn, arguments);
  if (event == "onCheckPermission") {
    // The mode may answer much later, after asking the user. A weak pointer lets the centre go in
    // the meantime, in which case the answer is dropped; `id` ties the answer to its question.
    return tell(mode.onCheckPermission, [centre = std::weak_ptr(m_native), id = arguments["id"]](bool allowed) {
      const auto native = centre.lock();
      if (native && native->permissionChecked) native->permissionChecked(id, allowed);
    });
  }
  // Events without arguments. The pairs hold references, so no callback is copied for the lookup.
  const std::pair<std::string_view, const std::function<void()>&> plain[] = {
      {"onGameStarted", mode.onGameStarted},
      {"onGameSettle", mode.onGameSettle},
      {"stopEffect", mode.stopEffect},
      {"stopSurroundMusic", mode.stopSurroundMusic},
      {"onClickJoinBtn", mode.onClickJoinBtn},
      {"onClickCancelJoinBtn", mode.onClickCancelJoinBtn},
      {"onClickReadyBtn", mode.onClickReadyBtn},
      {"onClickCancelReadyBtn", mode.onClickCancelReadyBtn},
      {"onClickStartBtn", mode.onClickStartBtn},
      {"onClickSettleCloseBtn", mode.onClickSettleCloseBtn},
      {"onClickSettleAgainBtn", mode.onClickSettleAgainBtn},
  };
  for (const auto& [name, callback] : plain) {
    if (name == event) return tell(callback);
  }
}

// The next captain may be named before the last one is dismissed.
void GameCenterWrapper::captainChanged(const UserId& kanuid, bool isCaptain) {
  // With A as captain, "B is" followed by "A is not" leaves B, because a dismissal counts only for
  // the one who is remembered. The mode is told after both, the second time with B again.
  if (isCaptain) {
    m_captain = kanuid;
  } else if (m_captain == kanuid) {
    m_captain.clear();
  }
  tell(m_callbacks.onPlayerCaptainChanged, m_captain);
}

// ---- What a mode asks

void GameCenterWrapper::loadGame(const std::string& gameId, int gameType) {
  // The id is captured by value because on iOS this runs after `loadGame` has returned.
  const auto load = [this, gameId, gameType] {
    if (m_own) return m_own->loadGame(gameId, gameType);
    tell(m_native->loadGame, gameId, gameType);
  };
  // Posting under `m_loading` lets `destroyGame` call off a load that has not begun.
  if (m_room.host().system.isIos()) return m_room.page().post(m_loading, load);
  load();
}

void GameCenterWrapper::joinGame() {
  if (m_own) return m_own->joinGame();
  tell(m_native->joinGame);
}
void GameCenterWrapper::exitGame() {
  if (m_own) return m_own->exitGame();
  tell(m_native->exitGame);
}

void GameCenterWrapper::destroyGame() {
  // Comes first, so that a load still waiting can't bring a game up after the end.
  m_loading.restart();
  m_captain.clear();
  if (m_own) return m_own->destroyGame();
  tell(m_native->destroyGame);
}

void GameCenterWrapper::requestSwitchGame(const std::string& gameId) {
  if (m_own) return m_own->requestSwitchGame(gameId);
  tell(m_native->requestSwitch, gameId);
}

int GameCenterWrapper::getPlayerState() const {
  if (m_own) return m_own->getPlayerState();
  // 0 is `PlayerState::NONE`: an app that can't tell the state looks like a user who hasn't
  // joined.
  return m_native->playerState ? m_native->playerState() : 0;
}

}  // namespace kx::room::game_centre
