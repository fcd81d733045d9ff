/*
 * Turns a game type into the presenter that plays it. A table pairs types with functions that each
 * build one class, and makeMode calls the first row that fits. Every call builds a new presenter,
 * which the caller owns; the services are only passed through to its constructor.
 */
#include "game_room/modes/makeMode.h"

#include "game_room/core/defs/GameMode.h"
#include "game_room/modes/auction/KXWolfRoomModeLRMMV2Presenter.h"
#include "game_room/modes/chat_seats/KXWolfRoomModeChatPresenter.h"
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"
#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"
#include "game_room/modes/hosted_games/KXWolfRoomModeSudGamePresenter.h"
#include "game_room/modes/hosted_games/billiards/KXWolfRoomModeGamePresenter.h"
#include "game_room/modes/matchmaking/KXWolfRoomModeSSXLVideoPresenter.h"
#include "game_room/modes/undercover/KXWolfRoomModeSpyPresenter.h"
#include "game_room/modes/werewolf/KXWolfRoomModeKillPresenter.h"

namespace kx::room {
namespace {

using Made = std::unique_ptr<KXWolfRoomModeBasePresenter>;

// Returns the base pointer whatever the Mode, so that all instances have one signature and fit
// into the same column of the table.
template <class Mode>
Made make(const ModeServices& services) {
  return std::make_unique<Mode>(services);
}

// Types may share a class, as the four Kill types do. The type is not handed to the constructor,
// so such a presenter cannot learn from here which row chose it.
constexpr struct {
  GameType type;
  Made (*make)(const ModeServices& services);
} modes[] = {
    {GameType::FLWR, make<KXWolfRoomModeFLWRPresenter>},
    {GameType::SSXL, make<KXWolfRoomModeSSXLPresenter>},
    {GameType::SSXL_Video, make<KXWolfRoomModeSSXLVideoPresenter>},
    {GameType::XL, make<KXWolfRoomModeChatPresenter>},
    {GameType::LCNM, make<KXWolfRoomModeLCNMPresenter>},
    {GameType::LRMMV2, make<KXWolfRoomModeLRMMV2Presenter>},
    {GameType::FourMediaAudio, make<KXWolfRoomModeFourPresenter>},
    {GameType::FourMediaVideo, make<KXWolfRoomModeFourPresenter>},
    {GameType::Kill6, make<KXWolfRoomModeKillPresenter>},
    {GameType::Kill6Advanced, make<KXWolfRoomModeKillPresenter>},
    {GameType::Kill10, make<KXWolfRoomModeKillPresenter>},
    {GameType::Kill12, make<KXWolfRoomModeKillPresenter>},
    {GameType::SudGame, make<KXWolfRoomModeSudGamePresenter>},
    {GameType::Billiard, make<KXWolfRoomModeGamePresenter>},
    {GameType::Spy, make<KXWolfRoomModeSpyPresenter>},
};

}  // namespace

Made makeMode(GameType type, const ModeServices& services) {
  for (const auto& mode : modes) {
    if (mode.type == type) return mode.make(services);
  }
  // Callers have to check for null before they use the result.
  return nullptr;
}

}  // namespace kx::room
