#pragma once
#include <memory>
#include <string>

#include "game_room/modes/hosted_games/GameRoad.h"
#include "game_room/modes/hosted_games/centre/GameConfig.h"
#include "platform/time/Lifetime.h"

namespace kx::room::game_centre {
class GameCenterWrapper;
}

namespace kx::room {

class KXWolfRoomModeSudGamePresenter;
class RoomContext;

// The centre for hosted games loads the game and speaks with its service; the room only says which game it is.
class CentreRoad final : public GameRoad {
 public:
  CentreRoad(KXWolfRoomModeSudGamePresenter& mode, RoomContext& room);
  ~CentreRoad() override;

  void load() override;
  void join() override;
  void choose(const std::string& game) override;
  void roomPlays(const Value& push) override;
  std::string current() const override;

 private:
  void play(const Value& info);
  game_centre::GameCenterWrapper& centre();
  game_centre::IBizCallback callbacks();

  KXWolfRoomModeSudGamePresenter& m_mode;
  RoomContext& m_room;
  bool m_isKnown = false;    // the room has said what it plays
  bool m_opensCards = true;  // by a tap on somebody inside the game
  std::string m_channel;
  int m_business = game_centre::WOLF;
  std::unique_ptr<game_centre::GameCenterWrapper> m_centre;  // made when it is first needed
  Lifetime m_asking;                                         // what the room plays
};

}  // namespace kx::room
