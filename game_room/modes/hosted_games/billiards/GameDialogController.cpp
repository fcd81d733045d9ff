/*
 * Turns the game's news into dialogs, with one slot for each kind. `open` empties the slot and
 * fills it anew; closing a dialog empties it again and then runs what should follow, which may
 * open the next dialog in the same slot.
 */
#include "game_room/modes/hosted_games/billiards/GameDialogController.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/modes/hosted_games/billiards/GameDialog.h"
#include "game_room/modes/hosted_games/billiards/gameResults.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {
namespace {

constexpr double ResultDim = 0.4, LevelDim = 0.8;

}  // namespace

GameDialogController::GameDialogController(RoomContext& room, HostView& layer) : m_room(room), m_layer(layer) {}
GameDialogController::~GameDialogController() = default;

GameDialog& GameDialogController::open(Kind kind, double dim, std::function<void()> closed) {
  clear(kind);
  m_dialogs[kind] = std::make_unique<GameDialog>(m_room, m_layer, dim, [this, kind, closed = std::move(closed)] {
    // The slot must be empty before `closed` runs, since that may fill it again. The old dialog,
    // and this function with it, lives on until the loop lets go of it.
    clear(kind);
    if (closed) closed();
  });
  return *m_dialogs[kind];
}

// Its own button may be what closes it.
void GameDialogController::clear(Kind kind) {
  // The move leaves the slot null, so clearing it twice does no harm.
  if (m_dialogs[kind]) m_room.page().loop().retire(std::move(m_dialogs[kind]));
}

bool GameDialogController::isOwn(const Value& player) const {
  return sameId(player["kanuId"], m_room.store().self.getKanuId());
}

// If the own user's side carries a change of level, that comes first and the result follows when
// it closes. Otherwise, as for onlookers, the result shows at once.
void GameDialogController::openOneResultDialog(const Value& push) {
  const Value result = push["data"];
  clear(Result);
  for (const char* side : {"leftUser", "rightUser"}) {
    const Value change = result[side]["rankChangeSvga"];
    if (!isOwn(result[side]) || !change) continue;
    return fillLevelChange(m_room, open(Result, LevelDim, [this, result] { showOneResult(result); }), change);
  }
  showOneResult(result);
}

void GameDialogController::showOneResult(const Value& result) {
  GameDialog& dialog = open(Result, ResultDim);
  const auto again = [this] { m_room.host().events.post("again_start_game", eventMessage({}, WebSide)); };
  const bool played = isOwn(result["leftUser"]) || isOwn(result["rightUser"]);
  // Whoever only watched gets no function for another game.
  fillResult(m_room, dialog, result, played ? std::function<void()>(again) : nullptr);
}

// Two steps in one slot: closing `first` opens `second`, with nothing to follow.
void GameDialogController::openSessionLevelResultDialog(const Value& push) {
  const Value season = push["data"];
  const auto next = [this, season] { fillLevel(m_room, open(Season, LevelDim), season["second"], true); };
  fillLevel(m_room, open(Season, LevelDim, next), season["first"], false);
}

}  // namespace kx::room
