/*
 * Runs one of the maker's games on the phone itself. The service says which game the room plays
 * and hands out a login code; the mode then shows the game's place, and the SDK starts in it.
 * Every later change of game goes through `switchGame` and `login` on the same game object.
 * Messages from the game come in through `acted`, which turns them into service calls, records and
 * notices back to the game. Separate lifetimes let a newer question of one kind drop the older one
 * without touching the rest.
 */
#include "game_room/modes/hosted_games/VendorRoad.h"

#include <algorithm>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/page/PageParams.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/MiniGameRows.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/modes/hosted_games/GameRoad.h"
#include "game_room/modes/hosted_games/KXWolfRoomModeSudGamePresenter.h"
#include "game_room/modes/hosted_games/centre/SudMGPGame.h"

namespace kx::room {
namespace {

// The same wait serves a failed login and a load that the game asks to put off.
constexpr double RetryTime = 5;
constexpr std::size_t MostPlayers = 6;

// Games that differ from the others.
constexpr std::string_view Mines = "1472142640866779138", Pairs = "1664525565526667266";
std::string_view backgroundOf(std::string_view game) { return game == Mines ? "background_sea" : "background_aurora"; }

constexpr std::string_view GameButton = "content.button_pre_game", EndPopup = "float.game_end_popup";

}  // namespace

VendorRoad::VendorRoad(KXWolfRoomModeSudGamePresenter& mode, RoomContext& room) : m_mode(mode), m_room(room) {}
VendorRoad::~VendorRoad() = default;

std::string VendorRoad::current() const { return m_game ? m_game->currentGameId() : ""; }

// ---- Loading

void VendorRoad::load() {
  // Asked under `m_switching`, so a switch that begins meanwhile drops this answer.
  m_room.api().call(op::sudRoomInfo, {{"cid", m_room.store().getRoomId()}}, m_switching, [this](const ApiReply& reply) {
    if (!reply.ok) return m_mode.showFailure(reply);
    if (!reply.reply.has("data")) return;
    // Comes before the check for an empty id: a room without a game has its game object all the
    // same, so that `choose` and `roomPlays` can go on from there.
    initGame(reply.data);
    const std::string game = reply.data["gameId"].text();
    if (game.empty()) return m_mode.showNoGame();
    m_mode.showGame(game, std::string(backgroundOf(game)));
    m_game->initSdk(m_channel, game, reply.data["code"].text(), m_user);
  });
}

// Has to run before anything that uses `m_game`. The channel falls back to the room's own id when
// the answer names none.
void VendorRoad::initGame(const Value& info) {
  m_channel = info["cid"].text(m_room.store().getRoomId());
  m_user = info["uid"].text();
  m_game = std::make_unique<SudMGPGame>(m_room);
  m_game->onAction([this](const std::string& action, const Value& message) { acted(action, message); });
  m_game->setGameConfig({Ref<HostView>(m_mode.gameView()), m_mode.gameArea(), m_room.params().isTestEnvironment()},
                        info["appId"].text(), info["appkey"].text());
}

void VendorRoad::switchGame(const std::string& game) {
  // A put-off load that still waits would otherwise replace this game a few seconds later.
  m_later.restart();
  m_room.store().gameId = game;
  login(game);
}

// Until it comes; a further switch, or the end, drops the one before.
void VendorRoad::login(const std::string& game) {
  // Drops the answer as well as the waiting retry of an earlier login, so two games never take
  // turns in trying.
  m_switching.restart();
  m_room.api().call(op::getCode, {}, m_switching, [this, game](const ApiReply& reply) {
    if (reply.ok) {
      m_user = reply.data["uid"].text();
      // The place for the game is set up before the SDK starts in it, as in `load`.
      m_mode.showGame(game, std::string(backgroundOf(game)));
      return m_game->initSdk(m_room.store().getRoomId(), game, reply.data["code"].text(), m_user);
    }
    // Trying again can't help here, so the loop ends with the failure on show. Any other error
    // leads to a new login after `RetryTime`.
    if (reply.code == TooOld) return m_mode.showFailure(reply);
    m_room.page().after(RetryTime, m_switching, [this, game] { login(game); });
  });
}

// The room's first answer may still be on its way, and name the game before.
void VendorRoad::roomPlays(const Value& push) {
  if (!push.has("gameId")) return;
  // With a game object at hand the pushed id is enough; without one, `load` has to fetch the app's
  // keys first.
  if (m_game) return switchGame(push["gameId"].text());
  m_switching.restart();
  load();
}

// The game itself changes when the room hears of it, as everybody's does.
void VendorRoad::choose(const std::string& game) {
  if (!m_game) return load();
  // Of two quick choices only the last one's answer counts.
  m_choosing.restart();
  m_room.api().call(op::startGameCheck, {{"cid", m_channel}}, m_choosing, [this, game](const ApiReply& reply) {
    if (!reply.ok) return;
    // Compared when the answer is there, not when the choice was made, as the game may have
    // changed in between.
    if (game == current()) return m_room.toast("当前就是该游戏", 0.5);
    start(game);
  });
}

// The running game is ended before the next one starts; with none running, that call is left out.
// Nothing is loaded here: that follows from the push, through `roomPlays`.
void VendorRoad::start(const std::string& game) {
  if (!current().empty()) m_room.api().call(op::endGame, {{"cid", m_channel}, {"gameId", current()}});
  m_room.store().gameId = game;
  m_room.api().call(op::startGame, {{"cid", m_channel}, {"gameId", game}});
}

// ---- The own player

bool VendorRoad::isFull() const {
  const bool noSeat = m_mode.getInSeatStatus(m_room.store().self.getKanuId()).inSeat != 1 && !m_mode.hasFreeSeat();
  return noSeat || m_game->getJoinedGamePlayerIdList().size() >= MostPlayers;
}

// Checks what the phone knows first and asks the service last. An empty `m_user` skips the first
// check, since there is no id to look for.
void VendorRoad::join() {
  if (!m_game) return;
  const std::vector<std::string> players = m_game->getJoinedGamePlayerIdList();
  if (!m_user.empty() && std::ranges::count(players, m_user)) return m_room.toast("您已在游戏中!", 2);
  if (isFull()) return m_room.toast("游戏位已满，暂时无法加入游戏!", 2);
  m_room.api().call(op::joinGameCheck, {{"cid", m_room.store().getRoomId()}}, m_life, [this](const ApiReply& reply) {
    if (reply.ok) {
      // Set before the game is told, so that `joined` finds it however soon the game reports back.
      m_joinChecked = true;
      return m_game->notifyAPPCommonSelfIn(true);
    }
    if (reply.code == HasEscaped) return m_mode.refuseJoin(reply.error["em"].text());
    m_room.api().handleServerError(reply);
  });
}

void VendorRoad::joined(bool in) {
  const std::string room = m_room.store().getRoomId();
  if (!in) return m_room.api().call(op::setReadyStatus, {{"cid", room}, {"readyStatus", 0}});
  // The flag is used up here: a game that reports the same seat twice leads to one report of
  // success, and a seat taken without the check to none.
  if (std::exchange(m_joinChecked, false)) m_room.api().call(op::joinGameSuccess, {{"cid", room}});
}

// Whoever leaves the room wishes nothing of the game any more, and hears of no failure. On a newer page of the room he
// plays on.
void VendorRoad::leave() {
  if (m_room.store().roomStatus == KX_WOLF_ROOM_STATUS::HandedOver) return;
  m_room.api().call(op::leaveGame, {{"cid", m_room.store().getRoomId()}});
  pressed("退出");
}

// The game lets him go only after the service has agreed; on a failure he stays in it. The button
// is recorded either way.
void VendorRoad::stopPlaying() {
  m_room.api().call(op::leaveGame, {{"cid", m_room.store().getRoomId()}}, m_life, [this](const ApiReply& reply) {
    if (reply.ok && m_game) m_game->notifyAPPCommonSelfIn(false);
  });
  pressed("退出");
}

void VendorRoad::pressed(std::string_view button) const { m_mode.recordButton("18564", GameButton, button); }

// ---- What the game says

void VendorRoad::acted(const std::string& action, const Value& message) {
  const Value data = message["data"];
  if (action == "clickJoinGameBtn") return join(), pressed("加入");
  if (action == "clickLeaveGameBtn") return stopPlaying();
  if (action == "clickReadyBtn") return m_game->notifyAPPCommonSelfReady(true), pressed("准备");
  if (action == "clickCancelReadyBtn") return m_game->notifyAPPCommonSelfReady(false), pressed("取消准备");
  if (action == "clickStartGameBtn") return m_game->notifyAppCommonSelfPlaying(true), pressed("开始");
  if (action == "clickGameSettleAgainBtn") {
    m_game->notifyAPPCommonSelfReady(true);
    return m_mode.recordButton("18575", EndPopup, "再来一局");
  }
  if (action == "clickGameSettleCloseBtn") return m_mode.recordButton("18575", EndPopup, "关闭");
  if (action == "gameSettle") {
    using enum KXWolfRoomModeSudGamePresenter::Seen;
    m_mode.record(Shown, "18571", "content.match_result", Value::map({{"match_info", data.text()}}));
    return m_mode.record(Shown, "18574", EndPopup);
  }
  // 1 means that he has joined; any other number counts as having left.
  if (action == "gameJoinState") return joined(data.num() == 1);
  if (action == "playerReadyState") {
    return m_room.api().call(op::setReadyStatus,
                             {{"cid", m_room.store().getRoomId()}, {"readyStatus", int(data.whole())}});
  }
  if (action == "playerCaptainState") {
    m_captain.restart();  // the answer about the one before may still come
    // An empty id passes straight through `userOf`, and so takes the captain's mark away.
    return userOf(data, m_captain, [this](const std::string& id) { m_mode.setCaptain(id); });
  }
  if (action == "clickUserAvatar" && current() != Pairs && !data.text().empty()) {
    m_tapped.restart();  // a second tap wants the same card, or another one in its place
    return userOf(data, m_tapped, [this](const std::string& id) { m_mode.openUserProfile(id); });
  }
  if (action == "codeExpire") return renewCode();
  if (action == "delayLoadGame") {
    // Only the last put-off load counts, and a switch in the meantime cancels it too.
    m_later.restart();
    m_room.page().after(RetryTime, m_later, [this, game = message["gameId"].text()] { switchGame(game); });
  }
}

// The maker's ids mean something to the service alone.
void VendorRoad::userOf(const Value& makersId, const LifeSign& owner, std::function<void(const UserId& kanuid)> then) {
  if (makersId.text().empty()) return then("");
  m_room.api().call(op::getKanuidByUid, {{"uid", makersId}}, owner, [then = std::move(then)](const ApiReply& reply) {
    if (reply.ok) then(reply.data["kanuid"].text());
  });
}

void VendorRoad::renewCode() {
  // Bound to `m_life`, not to `m_switching`: the game waits for one of the two answers, and a
  // switch doesn't drop it.
  m_room.api().call(op::getCode, {}, m_life, [this](const ApiReply& reply) {
    if (reply.ok) return m_game->onGetNewCodeSuccess(reply.data["code"].text());
    m_game->onGetNewCodeFail();
  });
}

}  // namespace kx::room
