#pragma once
#include <functional>
#include <memory>

#include "game_room/modes/hosted_games/GamePage.h"
#include "game_room/modes/hosted_games/billiards/GameLoader.h"
#include "game_room/modes/hosted_games/centre/GameCenterApiManager.h"

namespace kx::room {

// The room shows the game's page by itself.
class GamePreloadController final : public GameLoader {
 public:
  // `paddingTopRatio` of the screen stays free above the game.
  GamePreloadController(RoomContext& room, HostView& place, double paddingTopRatio,
                        game_centre::IBizCallback callbacks);

  void end() override { m_page.reset(); }
  void joinGame() override;
  void gameToJoinChannelSuccess() override { GamePage::tellJoinedChannel(m_room); }

 private:
  GamePage::Owner owner(double paddingTopRatio);
  void askConfiguration(const LifeSign& owner, std::function<void(const ApiReply& reply)> done);
  void configured(const Value& configuration);
  void arrived(bool ok, const std::string& error);
  void loaded();

  RoomContext& m_room;
  const GameCenterApiManager m_api;
  game_centre::IBizCallback m_callbacks;
  Value m_game;          // what the games' service is told about it
  int m_statusThen = 0;  // whether a round ran, as far as the room knew when it asked for the page
  double m_requestStart = 0, m_requestEnd = 0, m_loadEnd = 0;
  std::unique_ptr<GamePage> m_page;
  Lifetime m_life;
};

}  // namespace kx::room
