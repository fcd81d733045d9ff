/*
 * Simulates two kinds of game service for a Host. makeCenter and makeMiniGame each create an
 * object, fill its slots with functions that work on its small state, and return it shared. Calls
 * change the state at once, while the events about it are posted to the loop under the object's
 * life, so listeners hear them afterwards. Destroying a game resets the state and restarts that
 * life without telling anybody.
 */
#include <memory>
#include <string>

#include "platform/services/HostGameCenter.h"
#include "platform/services/HostMiniGameBridge.h"
#include "platform/simulated/Offer.h"
#include "platform/simulated/simulateServices.h"
#include "platform/values/Json.h"

namespace kx {
namespace {

using Text = std::string_view;

// ---- The app's own centre

struct SimulatedCenter : HostGameCenter {
  enum : int { Joined = 2 };
  // Either Joined or 0; nothing else is stored here.
  int player = 0;
  Lifetime life;
};

std::shared_ptr<HostGameCenter> makeCenter(Host& host) {
  const auto made = std::make_shared<SimulatedCenter>();
  // The functions sit in slots of this very object and so refer to it plainly. Holding the shared
  // pointer in them would make a circle that keeps the object alive for good.
  SimulatedCenter& center = *made;
  const Offer offer(host);
  // Tells only of a real change: joining twice gives one event, and exiting at 0 gives none. The
  // number is captured by value, so joining and exiting in a row tells 2 and then 0, although
  // center.player is already 0 when the first is heard.
  const auto change = [&host, &center](int player) {
    if (std::exchange(center.player, player) == player) return;
    host.loop.post(center.life, [&center, player] {
      center.onEvent.fire("onPlayerStateChanged", Value::map({{"state", player}}));
    });
  };
  offer(center.loadGame, "gameCenter.loadGame id type");
  offer(center.joinGame, "gameCenter.joinGame", [change] { change(SimulatedCenter::Joined); });
  offer(center.exitGame, "gameCenter.exitGame", [change] { change(0); });
  offer(center.destroyGame, "gameCenter.destroyGame", [&center] {
    center.player = 0;
    center.life.restart();
  });
  offer(center.requestSwitch, "gameCenter.requestSwitch id");
  offer(center.permissionChecked, "gameCenter.permissionChecked id allowed");
  offer(center.playerState, "gameCenter.playerState", [&center] { return center.player; });
  return made;
}

// ---- The outside maker's games: what the page says of its player comes back as the game's own news.

constexpr int LastStage = 3, WholePercent = 100;

struct SimulatedGame : HostMiniGameBridge {
  std::string game, user;
  bool in = false;
  Lifetime life;
};

std::shared_ptr<HostMiniGameBridge> makeMiniGame(Host& host) {
  const auto made = std::make_shared<SimulatedGame>();
  SimulatedGame& game = *made;
  const Offer offer(host);
  // Packs the news when it is told, not when it is fired, as {"action": "gameJoinState", "data":
  // 1}, so later changes of the game don't alter it.
  const auto tell = [&host, &game](Text action, Value data) {
    const std::string json = toJson(Value::map({{"action", action}, {"data", std::move(data)}}));
    host.loop.post(game.life, [&game, json] { game.onClick.fire(json); });
  };
  offer(game.configure, "miniGame.configure id key margins");
  // Has to come before selfIn(true), which passes on the user kept here. There is a single step of
  // progress, the last stage at 100 percent.
  offer(game.load, "miniGame.load room game code user", [&host, &game](Text, Text id, Text, Text user) {
    game.game = id;
    game.user = user;
    host.loop.post(game.life, [&game] { game.onProgress.fire(LastStage, 0, WholePercent); });
  });
  offer(game.selfIn, "miniGame.selfIn in", [&game, tell](bool in) {
    game.in = in;
    tell("gameJoinState", in ? 1 : 0);
    // Whoever comes in is named captain as well; going out sends an empty text.
    tell("playerCaptainState", in ? game.user : "");
  });
  offer(game.selfReady, "miniGame.selfReady ready", [tell](bool ready) { tell("playerReadyState", ready ? 1 : 0); });
  offer(game.selfPlaying, "miniGame.selfPlaying playing extras key",
        [tell](bool playing, Text, Text) { tell("playerPlayingState", playing ? 1 : 0); });
  offer(game.selfEnd, "miniGame.selfEnd", [tell] { tell("playerPlayingState", 0); });
  offer(game.state, "miniGame.state key json");
  offer(game.joinedIds, "miniGame.joinedIds", [&game] { return game.in ? Value::list({game.user}) : Value::list(); });
  offer(game.currentGame, "miniGame.currentGame", [&game] { return game.game; });
  offer(game.newCode, "miniGame.newCode code");
  offer(game.noCode, "miniGame.noCode");
  offer(game.showSettings, "miniGame.showSettings shown");
  offer(game.showVersion, "miniGame.showVersion shown");
  offer(game.showDelay, "miniGame.showDelay shown");
  offer(game.useTestServers, "miniGame.useTestServers on");
  // The user is kept until the next load, but joinedIds no longer shows it, since in is false.
  offer(game.destroy, "miniGame.destroy", [&game] {
    game.game.clear();
    game.in = false;
    game.life.restart();
  });
  return made;
}

}  // namespace

void simulateGames(Host& host) {
  host.makeGameCenter = [&host](HostView&, const Value&) { return makeCenter(host); };
  host.makeMiniGame = [&host] { return makeMiniGame(host); };
}

}  // namespace kx
