/*
 * Plays the part of a game's web page: it puts a GameBoard into the web view and talks to the app
 * through onBridge, as a page's script would. Here the buttons themselves cause the moves, since
 * no room stands between the player and the server. The sounds come with the "game" news and are
 * kept, because music and effects are asked for later, by other events. readAddress decides
 * beforehand whether an address belongs to a game at all.
 */
#include "desktop/games/PlayedPage.h"

#include <utility>

#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/services/HostWebView.h"
#include "platform/values/Json.h"
#include "platform/values/Text.h"

namespace kx {

Value PlayedPage::readAddress(std::string_view url) {
  Record fields = Value::map();
  for (const std::string& field : split(url, "&")) {
    const std::size_t mark = field.find('=');
    // Only the first "=" divides, so a value may contain more of them; a field without one is
    // passed over.
    if (mark != field.npos) fields.set(field.substr(0, mark), field.substr(mark + 1));
  }
  // Both fields are required, as a common page may well have a "cid" too.
  return fields.has("cid") && fields.has("paddingTopRatio") ? fields : Value();
}

PlayedPage::PlayedPage(Host& host, HostWebView& view, const std::string& service, const Value& address)
    : m_host(host), m_view(view) {
  // The ratio is a share of the screen's height: 0.2 of 800 leaves 160 free above the board.
  const Insets margins{.top = address["paddingTopRatio"].num() * host.system.screen.height};
  m_board = std::make_unique<GameBoard>(
      host, view, margins, service, address["kanuid"].text(),
      GameBoard::News{.pressed = [this](std::string_view button) { pressed(button); },
                      .tapped =
                          [this](const Value& player) {
                            call("clickPlayerIcon", Value::map({{"kanuid", player["kanuid"]}}));
                          },
                      .changed = [this](std::string_view state, const Value& now) { changed(state, now); }});
  host.events.on(
      "again_start_game", m_life,
      [this](const Value&) {
        m_board->move("in", true);  // he may have run away from the last round
        m_board->move("ready", true);
      },
      WebSide);
  host.events.on(
      "wolf_room_join_channel", m_life, [this](const Value&) { playMusic(); }, WebSide);
  // Posted, so that the constructor is through before the room is told.
  host.loop.post(m_life, [this] { call("gameStatus", Value::map({{"flag", "load_success"}})); });
}

void PlayedPage::pressed(std::string_view button) {
  // "close" appears in none of these cases, as the board has already put the result away by
  // itself.
  if (button == "join" || button == "leave") m_board->move("in", button == "join");
  if (button == "ready" || button == "again") m_board->move("ready", true);
  if (button == "cancelReady") m_board->move("ready", false);
  if (button == "start") m_board->move("playing", true);
  enum Page : int { Ranks = 1, Records };
  if (button == "ranks") call("onClickListener", Value::map({{"type", int(Ranks)}}));
  if (button == "records") call("onClickListener", Value::map({{"type", int(Records)}}));
}

// The room is silent until its voice channel is there.
void PlayedPage::playMusic() const {
  // Called when the sounds arrive and again when the voice channel is joined, since either may
  // come first. A game without music asks for nothing.
  if (const Value music = m_sounds["music"]) call("playMusic", Value::map({{"path", music}}));
}

void PlayedPage::changed(std::string_view state, const Value& now) {
  if (state == "captain") return;
  if (state == "game") {
    // The board tells "game" before "running", so a round that begins in the same table already
    // finds its sounds here.
    m_sounds = now["sounds"];
    return playMusic();
  }
  if (state == "running") {
    const Value sound = m_sounds[now.flag() ? "begin" : "end"];
    if (sound) call("playEffect", Value::map({{"effectId", now.flag() ? 1 : 2}, {"path", sound}, {"gain", 1}}));
    return;
  }
  // The other states only get a prefix: "ready" becomes "game_ready".
  const std::string flag = state == "in" ? "game_join" : state == "result" ? "game_end" : "game_" + std::string(state);
  call("gameStatus", Value::map({{"flag", flag}, {"state", now.flag() ? "1" : "0"}}));
}

// The two systems of phones take a page's calls in forms of their own.
void PlayedPage::call(std::string_view method, Record data) const {
  // On iOS the method travels inside the JSON as "func" and the name stays empty. Otherwise it is
  // the name, and the data also carries a callback such as "game.bridge.playMusic".
  if (m_host.system.isIos())
    return m_view.onBridge.fire("", toJson(Value::map({{"func", method}, {"data", std::move(data)}})));
  data.set("callback", "game.bridge." + std::string(method));
  m_view.onBridge.fire(std::string(method), toJson(data));
}

}  // namespace kx
