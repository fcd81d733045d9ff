#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "desktop/games/GameBoard.h"
#include "platform/services/HostMiniGameBridge.h"

namespace kx {

// The bridge to the outside maker's games on this computer: the page says what its player does, the maker's server
// decides, and the game tells what became of it.
class PlayedGame : public HostMiniGameBridge {
 public:
  PlayedGame(Host& host, std::string service);

 private:
  void begin(std::string_view id, std::string_view user);
  void pressed(std::string_view button) const;
  void changed(std::string_view state, const Value& now) const;
  void tell(std::string_view action, const Value& data = {}) const;

  Host& m_host;
  const std::string m_service;
  Ref<HostView> m_place;
  Insets m_margins;
  std::string m_game;
  std::unique_ptr<GameBoard> m_board;
  Lifetime m_life;
};

}  // namespace kx
