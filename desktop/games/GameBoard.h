#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/time/Loop.h"
#include "platform/values/Value.h"
#include "platform/views/HostView.h"

namespace kx {

class Host;
class HostHttpClient;
class HostLinearLayout;

// A quiet table that stands for a hosted game, whose picture and rules belong to its maker and are not here. It names
// who is in the game and lets a person begin and end rounds; the maker's server knows the rest, and the table asks it.
class GameBoard {
 public:
  // What the game would tell the room.
  struct News {
    // "join", "leave", "ready", "cancelReady", "start", "again", "close"; in games of which the room tells more also
    // "ranks" and "records".
    std::function<void(std::string_view button)> pressed;
    std::function<void(const Value& player)>
        tapped;  // his picture; the record names his "kanuid" and the maker's "uid"
    // "in", "ready" and "playing" of the own player; the "captain"; the "result" of his round. Of all players: the
    // "game" that they have, and whether a round is "running".
    std::function<void(std::string_view state, const Value& now)> changed;
  };
  // `self` is the own user, by either of his ids.
  GameBoard(Host& host, HostView& place, const Insets& margins, const std::string& service, std::string self,
            News news);
  ~GameBoard();

  void move(std::string_view what, bool on);  // of the own player: "in", "ready" or "playing"
  std::vector<std::string> players() const;   // by the maker's ids

 private:
  void ask(std::string_view path, const Value& fields);
  void take(const Value& table);
  void tellChanges(const Value& before);
  Value own(const Value& table) const;      // the own one of its "players"; absent: not in the game
  int ownStatus(const Value& table) const;  // Out: likewise
  void draw();
  void drawPlayers();
  void drawResult();
  void drawButtons();
  void drawLinks();
  bool isReadyByItself(const Value& player) const;
  bool isToldByRoom() const { return m_table["game"]["toldByRoom"].flag(); }
  void addButton(HostLinearLayout& row, std::string_view text, Color ground, std::function<void()> tapped);
  void press(std::string_view button) const { m_news.pressed(button); }

  Host& m_host;
  const std::string m_self;
  const News m_news;
  const std::unique_ptr<HostHttpClient> m_http;
  Value m_table = Value::map();
  int m_seenResult = 0;  // the round whose result the player has closed
  Owned<HostView> m_board;
  Ref<HostLinearLayout> m_column;
  HostTimer m_watch;
  Lifetime m_life;
};

}  // namespace kx
