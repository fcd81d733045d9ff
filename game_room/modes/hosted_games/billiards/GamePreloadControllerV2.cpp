/*
 * Leaves the loading of the billiards page to GameCenterWrapper: the constructor packs the view,
 * the environment and the room id into a GameConfig and asks for the game at once, and end() takes
 * it down again.
 */
#include "game_room/modes/hosted_games/billiards/GamePreloadControllerV2.h"

#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"

namespace kx::room {
namespace {

game_centre::GameConfig configOf(RoomContext& room, HostView& place, double paddingTopRatio) {
  game_centre::GameConfig config;
  config.gameContainer = Ref<HostView>(place);
  config.env = room.store().switches.getSocketEnv() ? game_centre::ENV_ONLINE : game_centre::ENV_INNER;
  config.roomId = room.store().getRoomId();
  config.paddingTopRatio = paddingTopRatio;
  config.isUsePaddingTopRatio = true;
  return config;
}

}  // namespace

GamePreloadControllerV2::GamePreloadControllerV2(RoomContext& room, HostView& place, double paddingTopRatio,
                                                 game_centre::IBizCallback callbacks)
    : m_room(room), m_gameCenter(room, configOf(room, place, paddingTopRatio), std::move(callbacks)) {
  m_gameCenter.loadGame(std::to_string(BilliardsGameId), game_centre::TYPE_QP);
}

void GamePreloadControllerV2::end() {
  // The wrapper is asked, and the end told, before destroyGame(), while it still has the game that
  // the question is about.
  if (m_gameCenter.isOfApp()) GamePage::tellEnd(m_room);
  m_gameCenter.destroyGame();
}

}  // namespace kx::room
