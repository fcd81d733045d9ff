#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game_room/modes/hosted_games/GameRoad.h"
#include "platform/time/Lifetime.h"
#include "platform/values/Ids.h"

namespace kx {
struct ApiReply;
}

namespace kx::room {

class KXWolfRoomModeSudGamePresenter;
class RoomContext;
class SudMGPGame;

// The phone runs the maker's game itself, with a login from the game service, and reports to it what the own player
// does.
class VendorRoad final : public GameRoad {
 public:
  VendorRoad(KXWolfRoomModeSudGamePresenter& mode, RoomContext& room);
  ~VendorRoad() override;

  void load() override;
  void join() override;
  void leave() override;
  void choose(const std::string& game) override;
  void roomPlays(const Value& push) override;
  std::string current() const override;

 private:
  void initGame(const Value& info);
  void switchGame(const std::string& game);
  void login(const std::string& game);
  void start(const std::string& game);
  bool isFull() const;
  void stopPlaying();  // and stay in the room

  void acted(const std::string& action, const Value& message);
  void joined(bool in);
  void userOf(const Value& makersId, const LifeSign& owner, std::function<void(const UserId& kanuid)> then);
  void pressed(std::string_view button) const;
  void renewCode();

  KXWolfRoomModeSudGamePresenter& m_mode;
  RoomContext& m_room;
  std::string m_channel;               // the room, as the game service names it for the game
  std::string m_user;                  // the own user, as the maker knows him
  std::unique_ptr<SudMGPGame> m_game;  // none before the room has answered
  bool m_joinChecked = false;          // the service has let the own user in, and the game has not seated him yet
  Lifetime m_switching;                // to the game that is wanted now
  Lifetime m_later;                    // to the one that the maker wants next
  Lifetime m_choosing;                 // whether the room may change to the game that was chosen last
  Lifetime m_captain, m_tapped;        // of the questions who he is, and who was tapped
  Lifetime m_life;
};

}  // namespace kx::room
