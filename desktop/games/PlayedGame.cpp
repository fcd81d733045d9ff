/*
 * Fits a GameBoard to the interface of the game bridge. Calls from the page become moves on the
 * board, and what the board reports goes back through onClick as JSON with an "action" and its
 * "data". configure has to name a view before load, since without one no board is made. A tap on
 * "准备" therefore only reports a click; the player becomes ready when the page answers with
 * selfReady.
 */
#include "desktop/games/PlayedGame.h"

#include <utility>

#include "platform/Host.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

using Names = std::pair<std::string_view, std::string_view>;
constexpr Names Buttons[] = {{"join", "clickJoinGameBtn"},        {"leave", "clickLeaveGameBtn"},
                             {"ready", "clickReadyBtn"},          {"cancelReady", "clickCancelReadyBtn"},
                             {"start", "clickStartGameBtn"},      {"again", "clickGameSettleAgainBtn"},
                             {"close", "clickGameSettleCloseBtn"}};
constexpr Names States[] = {{"in", "gameJoinState"}, {"ready", "playerReadyState"}, {"playing", "playerPlayingState"}};

template <std::size_t Count>
std::string_view named(const Names (&names)[Count], std::string_view ours) {
  for (const auto& [board, theirs] : names) {
    if (board == ours) return theirs;
  }
  // A name that is not in the list gives an empty action.
  return "";
}

}  // namespace

PlayedGame::PlayedGame(Host& host, std::string service) : m_host(host), m_service(std::move(service)) {
  configure = [this](HostView* view, Text, Text, const Value& margins) {
    // The board lies in the view, so it goes when the view is taken away. Another view or other
    // margins count only from the next load on.
    if (!view) m_board.reset();
    m_place = Ref<HostView>(view);
    m_margins = {margins["left"].num(), margins["top"].num(), margins["right"].num(), margins["bottom"].num()};
  };
  load = [this](Text, Text id, Text, Text user) { begin(id, user); };
  const auto moves = [this](std::string_view what) {
    return [this, what](bool on) {
      // Without a board, before a load or after destroy, a move is dropped.
      if (m_board) m_board->move(what, on);
    };
  };
  selfIn = moves("in");
  selfReady = moves("ready");
  selfPlaying = [play = moves("playing")](bool playing, Text, Text) { play(playing); };
  joinedIds = [this] {
    Record ids = Value::list();
    for (const std::string& id : m_board ? m_board->players() : std::vector<std::string>()) ids.add(id);
    return ids;
  };
  currentGame = [this] { return m_game; };
  destroy = [this] {
    m_board.reset();
    m_game.clear();
  };
}

void PlayedGame::begin(std::string_view id, std::string_view user) {
  // Remembered even when there is no view, so that currentGame still answers.
  m_game = id;
  // Ends the old board before the new one is built; assigning alone would leave both in the view
  // for a moment.
  m_board.reset();
  if (!m_place) return;
  m_board = std::make_unique<GameBoard>(
      m_host, *m_place, m_margins, m_service, std::string(user),
      GameBoard::News{.pressed = [this](std::string_view button) { pressed(button); },
                      .tapped = [this](const Value& player) { tell("clickUserAvatar", player["uid"]); },
                      .changed = [this](std::string_view state, const Value& now) { changed(state, now); }});
  // Posted, so that load has returned before the listener hears of it.
  m_host.loop.post(m_life, [this] { onProgress.fire(3, 0, 100); });
}

// ---- What the game tells

void PlayedGame::pressed(std::string_view button) const { tell(named(Buttons, button)); }

void PlayedGame::changed(std::string_view state, const Value& now) const {
  // The bridge has no action for these two.
  if (state == "game" || state == "running") return;
  if (state == "captain") return tell("playerCaptainState", now["uid"].text());
  if (state == "result") return tell("gameSettle", toJson(now));
  // The first call may end this object, so the second one asks first. A round that begins gives
  // "playerPlayingState" with 1 and then "gameStart".
  const LifeSign alive = m_life;
  tell(named(States, state), int(now.flag()));
  if (alive.on() && state == "playing" && now.flag()) tell("gameStart");
}

void PlayedGame::tell(std::string_view action, const Value& data) const {
  onClick.fire(toJson(Value::map({{"action", action}, {"data", data}})));
}

}  // namespace kx
