/*
 * Brings a web game into a web view, one attempt at a time: start() clears the last one, ask()
 * fetches the configuration, configured() works out the address and may drop the offline copy, and
 * show() loads the page. The steps that wait for an answer hang on m_loading, so restarting it
 * silences what an older attempt still awaits. Afterwards the page speaks through called(), which
 * passes its wishes to the room's callbacks or to the owner and can start the round again.
 */
#include "game_room/modes/hosted_games/GamePage.h"

#include <algorithm>
#include <utility>

#include "foundation/api/ServiceClient.h"
#include "foundation/logs/TraceLogger.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/hosted_games/gameAddress.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostFiles.h"
#include "platform/services/HostSystem.h"
#include "platform/services/TextStore.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

using game_centre::tell;

constexpr int FirstIosWithBridge = 6722;

void tellPages(RoomContext& room, std::string_view event) { room.host().events.post(event, eventMessage({}, WebSide)); }

// Where the phone keeps offline copies of web games.
std::string folderOf(const RoomContext& room, const std::string& package) {
  return (room.host().system.isIos() ? "file://Library/Application Support/MultiOffline/resource/"
                                     : "file://qp/MultiOffline/") +
         package;
}

// The name of one folder there; an address can't name any other.
bool isPackage(std::string_view name) {
  return !name.empty() && std::ranges::all_of(name, [](char letter) { return letter != '/' && letter != '.'; });
}

}  // namespace

void GamePage::tellJoinedChannel(RoomContext& room) { tellPages(room, "wolf_room_join_channel"); }
void GamePage::tellEnd(RoomContext& room) { tellPages(room, "wolf_room_game_destroy"); }

void GamePage::tellAppChange(RoomContext& room, bool toForeground) {
  tellPages(room, toForeground ? "wolf_game_appear" : "wolf_game_disappear");
}

GamePage::GamePage(RoomContext& room, HostView& place, const Kind& kind, Owner owner,
                   const game_centre::IBizCallback& callbacks)
    : m_room(room),
      m_roomStands(room.life()),
      m_place(place),
      m_kind(kind),
      m_owner(std::move(owner)),
      m_callbacks(callbacks),
      m_loads(room) {
  if (!room.host().system.isIos()) return;  // elsewhere the web view itself hears of it
  // Tied to m_life, so a page that is gone no longer reports.
  room.page().window().onAppear(m_life, [&room] { tellAppChange(room, true); });
  room.page().window().onDisappear(m_life, [&room] { tellAppChange(room, false); });
}

// A room that closes may be gone before its game is: then nobody is left who could be told.
GamePage::~GamePage() {
  // While the room stands, clear() may still call m_callbacks, so the owner must keep them alive
  // until this has run.
  if (m_roomStands.on())
    clear();
  else if (m_view && m_view->destroy)
    m_view->destroy();
}

// ---- Loading

void GamePage::load(bool renewsPackage) {
  m_loads.gameLoadingStatus(GameLoggerController::RoomLoads);
  start(renewsPackage);
}

void GamePage::reload(bool renewsPackage) {
  m_loads.gameLoadingStatus(GameLoggerController::GameReloads);
  // A kept view stays in place and only gets an address loaded again; otherwise start() tears it
  // down and makes another.
  if (!m_kind.keepsView) return start(renewsPackage);
  stopMusic();
  ask(renewsPackage);
}

void GamePage::start(bool renewsPackage) {
  clear();
  m_needsView = m_kind.keepsView;
  if (!m_needsView) makeView();
  ask(renewsPackage);
}

void GamePage::ask(bool renewsPackage) {
  m_loading.restart();
  m_owner.askConfiguration(m_loading,
                           [this, renewsPackage](const ApiReply& reply) { configured(reply, renewsPackage); });
}

void GamePage::makeView() {
  const HostSystem& system = m_room.host().system;
  // An old app is only warned: the view is made all the same.
  if (system.isIos() && system.appVersion < FirstIosWithBridge) {
    m_room.trace().logTrace({.biz1 = TRACE::BIZ1::GAME, .biz2 = "app_version_error"});
    m_room.page().toast("当前版本过低，为了游戏体验请升级新版本！", 2);
  }
  if (!m_room.host().makeWebView) return;
  const Ref<HostWebView> view = m_room.host().makeWebView();
  if (!view) return;
  view->size(m_room.screen().column, system.isIos() ? Dim(m_room.screen().height) : Dim::match()).centerX();
  view->onBridge(m_life, [this](const std::string& method, const std::string& json) { called(method, json); });
  if (!system.isIos()) view->onAppChange(m_life, [this](bool toForeground) { tellAppChange(m_room, toForeground); });
  m_view = view;
}

void GamePage::configured(const ApiReply& reply, bool renewsPackage) {
  const std::string address = reply.data["url"].text();
  if (!reply.ok || address.empty()) {
    // The retry goes through start(), not load(), so the load's clock isn't set back. Hanging on
    // m_loading, it lapses when another attempt begins first.
    const auto next = [this] { start(false); };
    if (m_kind.retry > 0) m_room.page().after(m_kind.retry, m_loading, next);
    return tell(m_callbacks.onGameLoadFailed, int(game_centre::GET_CONFIG_ERROR), reply.error["em"].text());
  }
  // Has to be set before versionKey() is called, which may read the package and base version from
  // m_address.
  m_address = gamePageUrl(address, m_owner.addressParams);
  const double kept = Value(m_room.host().preferences.get(versionKey(), "")).num();
  const std::string package = m_kind.versionByPage ? packageOf(address) : reply.data["bid"].text();
  // A kept version of 12 against a lowest of 15 throws the copy away; 15 against 15 keeps it. With
  // renewsPackage it goes whatever the versions are.
  if (renewsPackage || kept < reply.data["qpLowVersion"].num())
    return removePackage(package, [this, data = reply.data] { show(data); });
  show(reply.data);
}

void GamePage::removePackage(const std::string& package, std::function<void()> then) {
  const std::string folder = folderOf(m_room, package);
  // An empty name would mean the folder that holds all the copies. Without a usable name or a copy
  // the load just goes on.
  if (!isPackage(package) || !m_room.host().files.exists(folder)) return then();
  m_room.host().files.remove(folder, m_loading, [this, then = std::move(then)](int code, const std::string& path) {
    // The code is only logged: a removal that failed doesn't hold the game up.
    m_room.trace().logInfo("game_offline_clear",
                           "code:" + std::to_string(code) + ",path:" + (path.empty() ? "unknown" : path));
    then();
  });
}

void GamePage::show(const Value& configuration) {
  tell(m_owner.configured, configuration);
  // True once after start() for a kind that keeps its view, so a page that asks for a reload gets
  // its address loaded into the same view.
  if (std::exchange(m_needsView, false)) makeView();
  if (!m_view || !m_view->load) return;
  m_place->insert(Ref<HostView>(*m_view));
  m_view->load(m_address, m_loading, [this](bool ok, const std::string& error) {
    // The owner hears the result first. On failure the view is cleared before onGameLoadFailed
    // runs, so that callback finds no half-loaded page.
    tell(m_owner.arrived, ok, error);
    if (ok) return;
    clear();
    m_room.page().toast("游戏加载失败，请退房重进！", 2);
    tell(m_callbacks.onGameLoadFailed, int(game_centre::WEB_VIEW_ERROR), error);
  });
}

void GamePage::stopMusic() {
  // The flag falls before the call, so the music is stopped once, and only if the page had started
  // it.
  if (std::exchange(m_plays, false)) tell(m_callbacks.stopSurroundMusic);
}

void GamePage::clear() {
  m_loading.restart();
  stopMusic();
  if (!m_view) return;
  // Told while the view still exists, or the page itself couldn't hear of its end.
  tellEnd(m_room);
  if (m_view->destroy) m_view->destroy();
  // Its own call may be what ends it.
  m_room.page().loop().retire(std::make_shared<Owned<HostWebView>>(std::move(m_view)));
  m_view = {};
}

// ---- Between the page and the room

std::string GamePage::versionKey() const {
  std::string key(m_kind.versionKey);
  return m_kind.versionByPage ? key + packageOf(m_address) + baseVersionOf(m_address) : key;
}

void GamePage::called(const std::string& method, const std::string& json) {
  const BridgeCall call = readBridgeCall(method, json, m_room.host().system.isIos());
  const Value& data = call.data;
  m_room.trace().logInfo("game_onBridgeCallback", "data is " + json);
  if (call.method.empty()) return m_room.trace().logError("game_onBridgeCallback", "data methodName is null ");
  if (call.method == "playEffect") return tell(m_callbacks.playEffect, data);
  if (call.method == "stopEffect") return tell(m_callbacks.stopEffect);
  if (call.method == "playMusic") {
    m_plays = true;
    return tell(m_callbacks.startSurroundMusic, data["path"].text(), false, false);
  }
  if (call.method == "stopMusic") {
    m_plays = false;
    return tell(m_callbacks.stopSurroundMusic);
  }
  if (call.method == "gameStatus") return statusChanged(data);
  if (call.method == "clickPlayerIcon" && data.has("kanuid"))
    return tell(m_callbacks.onClickPlayerIcon, data["kanuid"].text());
  if (call.method == "onClickListener") return tell(m_callbacks.onClickExtraBtn, data);
  if (call.method == "reloadPage") return reload(data["removeCache"].num() != 0);
  // The same key that configured() reads, so what the page tells now decides at a later load
  // whether its copy is too old.
  if (call.method == "showQPVersion") m_room.host().preferences.set(versionKey(), data["version"].text());
}

void GamePage::statusChanged(const Value& status) {
  const std::string flag = status["flag"].text();
  if (flag == "load_success") {
    m_loads.gameLoadingStatus(GameLoggerController::GameEntered);
    return tell(m_owner.loaded);
  }
  // Here the page itself reports the failure; unlike a failed load in show(), its view stays.
  if (flag == "load_failed")
    return tell(m_callbacks.onGameLoadFailed, int(game_centre::GAME_ERROR), status["msg"].text());
  // A flag "game_ready" with state "1" becomes played("game_ready", true). The string_view points
  // at the local flag, so the owner has to copy it to keep it.
  tell(m_owner.played, std::string_view(flag), status["state"].text() == "1");
}

}  // namespace kx::room
