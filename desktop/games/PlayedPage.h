#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "desktop/games/GameBoard.h"

namespace kx {

class HostWebView;

// A hosted game that is a web page, in its web view. It speaks with its maker's server by itself and tells the room
// what that has to know.
class PlayedPage {
 public:
  // `address` names the player, and what stays free above the game.
  PlayedPage(Host& host, HostWebView& view, const std::string& service, const Value& address);
  static Value readAddress(std::string_view url);  // absent when it is no game's

 private:
  void pressed(std::string_view button);
  void changed(std::string_view state, const Value& now);
  void playMusic() const;
  void call(std::string_view method, Record data) const;

  Host& m_host;
  HostWebView& m_view;
  Value m_sounds;  // of the game: its "music", and what is heard at the "begin" and "end" of a round
  std::unique_ptr<GameBoard> m_board;
  Lifetime m_life;
};

}  // namespace kx
