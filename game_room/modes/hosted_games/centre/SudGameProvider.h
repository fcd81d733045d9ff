#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game_room/modes/hosted_games/centre/BaseGameProvider.h"

namespace kx {
struct ApiReply;
}
namespace kx::room {
class SudMGPGame;
}

namespace kx::room::game_centre {

// Games of the outside maker. What the player presses there is asked of the games' service, which speaks with the
// maker.
class SudGameProvider final : public BaseGameProvider {
 public:
  explicit SudGameProvider(const GameSetup& setup);
  ~SudGameProvider() override;

 private:
  void start() override;
  void login();  // again and again, until the service lets the player in
  void askCode(const LifeSign& owner, std::function<void(const ApiReply&)> done);
  void play(const Value& login);
  void makeGame(const Value& login);
  void acted(const std::string& action, const Value& message);
  bool pressed(const std::string& action);
  std::string userOf(const Value& makersId) const;

  std::unique_ptr<SudMGPGame> m_game;  // made for the first login code
  Lifetime m_loading;                  // of the game that is wanted now
  Lifetime m_later;                    // of the one that the maker wants next
  Lifetime m_life;
};

}  // namespace kx::room::game_centre
