/*
 * Runs a game as a web page inside the mode's container. `start` builds a new `GamePage` for each
 * game and gives it an owner record, through which the page asks for its configuration, gets its
 * address fields and reports back. These reports reach `played`, which turns them into the bits of
 * `m_player`.
 */
#include "game_room/modes/hosted_games/centre/QPGameProvider.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/modes/hosted_games/centre/GameCenterApiManager.h"
#include "game_room/modes/hosted_games/centre/GameCenterRows.h"

namespace kx::room::game_centre {
void QPGameProvider::start() {
  const GameConfig& config = m_setup.config;
  GamePage::Owner owner{
      .askConfiguration =
          [this](const LifeSign& waiting, std::function<void(const ApiReply&)> done) {
            m_setup.api.call(op::gameConfigInfo,
                             {{"bizType", m_setup.config.bizTypeStr}, {"cid", m_setup.cid()}, {"gameId", m_gameId}},
                             waiting, std::move(done));
          },
      .addressParams = Value::map({{"biz", config.bizTypeStr},
                                   {"kanuid", m_setup.room.store().self.getKanuId()},
                                   {"cid", m_setup.cid()},
                                   {"paddingTopRatio", config.paddingTopRatio}}),
      .loaded = [this] { loadSuccess(); },
      .played = [this](std::string_view state, bool on) { played(state, on); }};
  // Assigning alone would construct the new page before the old one is destroyed, and both would
  // stand in the container for a moment.
  m_page.reset();  // the old game goes before the new one comes
  m_page = std::make_unique<GamePage>(m_setup.room, *config.gameContainer,
                                      GamePage::Kind{.versionKey = "room_game_qp_version_", .retry = RetryTime},
                                      std::move(owner), m_setup.callbacks);
  m_page->load();
}

// Three names switch one bit each: joined and playing is 2 + 8 = 10, and "game_join" with false
// leaves 8. "game_end" clears them all, whatever `on` says.
void QPGameProvider::played(std::string_view state, bool on) {
  if (state == "game_join") m_player.join(on);
  if (state == "game_ready") m_player.ready(on);
  if (state == "game_playing") m_player.playing(on);
  if (state == "game_end") m_player.idle();
}

}  // namespace kx::room::game_centre
