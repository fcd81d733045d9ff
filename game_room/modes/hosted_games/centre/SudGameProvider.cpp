/*
 * Runs the outside maker's games: it fetches a login code from the service, starts the maker's
 * game with it and translates what that game reports. `start` leads through `login` and `askCode`
 * to `play`, and a failed login tries again until it succeeds or another start replaces it.
 * Reports arrive in `acted`, which turns them into requests to the service, callbacks of the mode
 * or bits of `m_player`.
 */
#include "game_room/modes/hosted_games/centre/SudGameProvider.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/RoomSettings.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/modes/hosted_games/centre/GameCenterApiManager.h"
#include "game_room/modes/hosted_games/centre/GameCenterRows.h"
#include "game_room/modes/hosted_games/centre/SudMGPGame.h"
#include "game_room/modes/hosted_games/centre/playerIds.h"

namespace kx::room::game_centre {
SudGameProvider::SudGameProvider(const GameSetup& setup) : BaseGameProvider(setup) {}
SudGameProvider::~SudGameProvider() = default;

// ---- Loading

void SudGameProvider::start() {
  // A delayed load that is still waiting belongs to an earlier wish and must not replace the game
  // chosen now.
  m_later.restart();
  login();
}

void SudGameProvider::login() {
  // Drops an earlier request or retry, so that only one chain of logins runs at a time. After a
  // failure the next try follows 5 seconds later.
  m_loading.restart();
  askCode(m_loading, [this](const ApiReply& reply) {
    if (reply.ok) return play(reply.data);
    m_setup.room.page().after(RetryTime, m_loading, [this] { login(); });
  });
}

// `owner` decides what can cancel the request: a new login for the first code, but not for the
// renewal in `acted`.
void SudGameProvider::askCode(const LifeSign& owner, std::function<void(const ApiReply&)> done) {
  m_setup.api.call(op::gameCode, {{"bizType", m_setup.config.bizTypeStr}, {"cid", m_setup.cid()}}, owner,
                   std::move(done));
}

void SudGameProvider::play(const Value& login) {
  // The game object is made once, with the app's id and key from the first login; later games only
  // go through `initSdk` again with a fresh code.
  if (!m_game) makeGame(login);
  const std::string self = m_setup.room.store().self.getKanuId();
  m_game->initSdk(m_setup.cid(), m_gameId, login["code"].text(),
                  maskedUser(self, m_setup.room.settings().gameUserMask));
}

void SudGameProvider::makeGame(const Value& login) {
  const GameConfig& config = m_setup.config;
  m_game = std::make_unique<SudMGPGame>(m_setup.room);
  m_game->onAction([this](const std::string& action, const Value& message) { acted(action, message); });
  m_game->setGameConfig({config.gameContainer, config.containerPadding, config.env == ENV_INNER}, login["appId"].text(),
                        login["appKey"].text());
}

// ---- What the game says

std::string SudGameProvider::userOf(const Value& makersId) const {
  // The maker knows users by masked ids, as `play` gives him the own one; the same function with
  // the same mask leads back to the id the mode knows.
  return maskedUser(makersId.text(), m_setup.room.settings().gameUserMask);
}

// Handles reports that need no data and returns whether it knew the name. An entry without `ask`
// only tells the mode.
bool SudGameProvider::pressed(const std::string& action) {
  const IBizCallback& mode = m_setup.callbacks;
  struct Button {
    std::string_view action;
    void (BaseGameProvider::*ask)();
    const std::function<void()>& told;
  };
  // Joining is missing because `joinGame` takes a seat and doesn't fit the pointer type; `acted`
  // handles it.
  const Button buttons[] = {
      {"clickLeaveGameBtn", &SudGameProvider::exitGame, mode.onClickCancelJoinBtn},
      {"clickReadyBtn", &SudGameProvider::gameReady, mode.onClickReadyBtn},
      {"clickCancelReadyBtn", &SudGameProvider::gameReadyCancel, mode.onClickCancelReadyBtn},
      {"clickStartGameBtn", &SudGameProvider::gameStart, mode.onClickStartBtn},
      {"clickGameSettleAgainBtn", &SudGameProvider::gameReady, mode.onClickSettleAgainBtn},
      {"clickGameSettleCloseBtn", nullptr, mode.onClickSettleCloseBtn},
      {"gameStart", nullptr, mode.onGameStarted},
      {"gameSettle", nullptr, mode.onGameSettle},
  };
  for (const Button& button : buttons) {
    if (button.action != action) continue;
    // The request goes out before the mode hears of the button, as `IBizCallback` promises.
    if (button.ask) (this->*button.ask)();
    tell(button.told);
    return true;
  }
  return false;
}

void SudGameProvider::acted(const std::string& action, const Value& message) {
  const IBizCallback& mode = m_setup.callbacks;
  const Value data = message["data"];
  if (pressed(action)) return;
  if (action == "clickJoinGameBtn") return joinGame(), tell(mode.onClickJoinBtn);
  if (action == "clickUserAvatar") return tell(mode.onClickPlayerIcon, userOf(data));
  if (action == "playerCaptainState") return tell(mode.onPlayerCaptainChanged, userOf(data));
  // Here and in the next two, 1 sets the bit and any other number clears it.
  if (action == "gameJoinState") return m_player.join(data.num() == 1);
  if (action == "playerReadyState") return m_player.ready(data.num() == 1);
  if (action == "playerPlayingState") return m_player.playing(data.num() == 1);
  if (action == "codeExpire") {
    // The running game waits for either answer, so a failure is passed on too instead of being
    // retried here.
    return askCode(m_life, [this](const ApiReply& reply) {
      if (reply.ok) return m_game->onGetNewCodeSuccess(reply.data["code"].text());
      m_game->onGetNewCodeFail();
    });
  }
  if (action == "delayLoadGame") {
    // Repeated delays don't add up: only the latest one loads its game, 5 seconds after it was
    // reported.
    m_later.restart();
    m_setup.room.page().after(RetryTime, m_later, [this, game = message["gameId"].text()] { loadGame(game); });
  }
}

}  // namespace kx::room::game_centre
