/*
 * Declares a GameLoader that passes loading, joining and ending on to the centre's wrapper, and
 * tells the game about the joined channel through GamePage.
 */
#pragma once
#include "game_room/modes/hosted_games/GamePage.h"
#include "game_room/modes/hosted_games/billiards/GameLoader.h"
#include "game_room/modes/hosted_games/centre/GameCenterWrapper.h"

namespace kx::room {

// The centre for hosted games loads it.
class GamePreloadControllerV2 final : public GameLoader {
 public:
  // The game is requested in here; there is no separate call that starts it.
  GamePreloadControllerV2(RoomContext& room, HostView& place, double paddingTopRatio,
                          game_centre::IBizCallback callbacks);

  void end() override;
  void joinGame() override { m_gameCenter.joinGame(); }
  void gameToJoinChannelSuccess() override { GamePage::tellJoinedChannel(m_room); }

 private:
  RoomContext& m_room;
  game_centre::GameCenterWrapper m_gameCenter;
};

}  // namespace kx::room
