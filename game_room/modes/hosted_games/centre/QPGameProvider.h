/*
 * Declares the provider that holds one web page per game, replaces it in `start` and keeps the
 * player's state from the page's reports.
 */
#pragma once
#include <memory>
#include <string_view>

#include "game_room/modes/hosted_games/GamePage.h"
#include "game_room/modes/hosted_games/centre/BaseGameProvider.h"

namespace kx::room::game_centre {

// Games that are web pages.
class QPGameProvider final : public BaseGameProvider {
 public:
  using BaseGameProvider::BaseGameProvider;

 private:
  void start() override;
  void played(std::string_view state, bool on);
  std::unique_ptr<GamePage> m_page;
};

}  // namespace kx::room::game_centre
