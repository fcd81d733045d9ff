/*
 * Runs an outside maker's game in a view of the room by handing each request to the bridge that
 * the phone's app supplies. The bridge is asked for once, at construction; where there is none,
 * requests do nothing and questions get empty answers. Configuring names the view and its margins,
 * loading puts a game there, and whatever happens in the game comes back as JSON to the handler
 * given to onAction. The destructor takes the game away again.
 */
#include "game_room/modes/hosted_games/centre/SudMGPGame.h"

#include <utility>

#include "foundation/logs/TraceLogger.h"
#include "game_room/core/RoomContext.h"
#include "platform/Host.h"
#include "platform/services/HostMiniGameBridge.h"
#include "platform/services/HostSystem.h"
#include "platform/values/Json.h"

namespace kx::room {
namespace {

// Older apps offer the bridge without some of its operations.
template <class... Args, class... Given>
void ask(const std::shared_ptr<HostMiniGameBridge>& bridge, std::function<void(Args...)> HostMiniGameBridge::*operation,
         Given&&... arguments) {
  // An empty std::function throws when it is called, so the operation is tested as well as the
  // bridge.
  if (bridge && (*bridge).*operation) ((*bridge).*operation)(std::forward<Given>(arguments)...);
}

Value marginsOf(const Insets& insets) {
  return Value::map({{"left", insets.left}, {"top", insets.top}, {"right", insets.right}, {"bottom", insets.bottom}});
}

using Bridge = HostMiniGameBridge;

}  // namespace

SudMGPGame::SudMGPGame(RoomContext& room)
    : m_bridge(room.host().makeMiniGame ? room.host().makeMiniGame() : nullptr),
      m_clearsPlace(room.host().system.isIos()) {
  if (!m_bridge) return;
  // The room's trace is captured by reference, so the room must outlive this object.
  m_bridge->onError(m_life, [&trace = room.trace()](int code, const std::string& json) {
    trace.logError("SudMGPGame", std::to_string(code) + " " + json);
  });
}

SudMGPGame::~SudMGPGame() {
  ask(m_bridge, &Bridge::destroy);
  // After the game is destroyed, a configure with no container and default margins gives the place
  // back.
  if (m_clearsPlace) ask(m_bridge, &Bridge::configure, nullptr, "", "", marginsOf({}));
}

void SudMGPGame::onAction(std::function<void(const std::string& action, const Value& message)> handler) {
  if (!m_bridge) return;
  m_bridge->onClick(m_life, [handler = std::move(handler)](const std::string& json) {
    const Value message = parseJson(json);
    // The whole message goes along, since some actions keep their values beside "action" and not
    // under "data", as "delayLoadGame" does with its "gameId".
    handler(message["action"].text(), message);
  });
}

void SudMGPGame::setGameConfig(const Look& look, Text appId, Text appKey) {
  ask(m_bridge, &Bridge::configure, look.container.get(), appId, appKey, marginsOf(look.margins));
  ask(m_bridge, &Bridge::useTestServers, look.isTest);
  ask(m_bridge, &Bridge::showDelay, look.isTest);
  ask(m_bridge, &Bridge::showVersion, look.isTest);
  ask(m_bridge, &Bridge::showSettings, true);
}

void SudMGPGame::initSdk(Text roomId, Text gameId, Text code, Text userId) {
  ask(m_bridge, &Bridge::load, roomId, gameId, code, userId);
}

std::string SudMGPGame::currentGameId() const {
  return m_bridge && m_bridge->currentGame ? m_bridge->currentGame() : "";
}

std::vector<std::string> SudMGPGame::getJoinedGamePlayerIdList() const {
  std::vector<std::string> ids;
  // Without the operation the list is empty, the same answer as for a game that nobody has joined.
  if (!m_bridge || !m_bridge->joinedIds) return ids;
  for (const Value& id : m_bridge->joinedIds().items()) ids.push_back(id.text());
  return ids;
}

void SudMGPGame::notifyAPPCommonSelfIn(bool in) { ask(m_bridge, &Bridge::selfIn, in); }
void SudMGPGame::notifyAPPCommonSelfReady(bool ready) { ask(m_bridge, &Bridge::selfReady, ready); }
void SudMGPGame::notifyAppCommonSelfPlaying(bool playing) { ask(m_bridge, &Bridge::selfPlaying, playing, "", ""); }
void SudMGPGame::onGetNewCodeSuccess(Text code) { ask(m_bridge, &Bridge::newCode, code); }
void SudMGPGame::onGetNewCodeFail() { ask(m_bridge, &Bridge::noCode); }

}  // namespace kx::room
