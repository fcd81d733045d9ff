/*
 * Runs the room while billiards is played in it: it loads the game's page behind the room, fits
 * the area to the game and connects the game's wishes with sounds, menu and dialogs. init() sets
 * up the status, the area and the listeners before it loads the game, and destroy() ends the
 * loader before it removes the game's view. The game speaks through callbacks(), the server
 * through receivePushEventIMData. The round's status in the store links the parts: a loader may
 * write it, and the area's height follows it.
 */
#include "game_room/modes/hosted_games/billiards/KXWolfRoomModeGamePresenter.h"

#include <utility>

#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GiftListAppID.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/modes/hosted_games/billiards/GamePreloadController.h"
#include "game_room/modes/hosted_games/billiards/GamePreloadControllerV2.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double AreaHeight = 510, TopBar = 75, Gap = 7;
constexpr std::string_view OpenCard = "openWolfUserProfile";
enum Push : int { GameResult = 4001, SeasonResult = 4002 };
constexpr int Unknown = -1;  // whether a game runs

}  // namespace

KXWolfRoomModeGamePresenter::KXWolfRoomModeGamePresenter(const ModeServices& given)
    : HostedGamePresenter(given, {GiftListAppID::GiftAppID_SSXL, AreaHeight}),
      m_sounds(given.room),
      m_menu(given.room, *given.gameControlView, m_sounds),
      m_dialogs(given.room, *given.gameControlView) {}
KXWolfRoomModeGamePresenter::~KXWolfRoomModeGamePresenter() = default;

// ---- Its life

void KXWolfRoomModeGamePresenter::init() {
  // Wipes what an earlier game may have left, before anything reads it. As -1 isn't above 0, the
  // area starts at its lower height.
  room().store().setTaiQiuStatus(Unknown);
  HostedGamePresenter::init();
  addMoreButton();
  m_binder.watch([&store = room().store()] { return store.getTaiQiuStatus(); }, [this](int) { resizeArea(); });
  room().host().events.on(OpenCard, life,
                          [this](const Value& message) { openUserProfile(payloadOf(message)["kanuid"].text()); });
  // Comes last so that the watch and the listener above are in place when the game begins to
  // report.
  loadGame();
}

void KXWolfRoomModeGamePresenter::destroy() {
  // Stops the watch first, so that a late change of status doesn't resize an area that is being
  // taken down.
  m_binder.clear();
  // The game is ended while its view still stands; m_game goes only further down.
  m_loader->end();
  // What the game has just said may be what ends the mode.
  room().page().loop().retire(std::move(m_loader));
  m_sounds.stopMusic();
  m_game.reset();
  services.gameControlView->removeAll();
  HostedGamePresenter::destroy();
}

// While a game runs there is more to see.
double KXWolfRoomModeGamePresenter::areaHeight() const {
  constexpr double RunsOnAndroid = 555, RunsOnIos = 550, LessOnWideScreens = 18;
  const double running = room().host().system.isIos() ? RunsOnIos : RunsOnAndroid;
  // Only a status above 0 counts as running: 1 gives 550 or 555 by platform, while 0 and Unknown
  // both give 510.
  const double height = heightOnScreen(room().store().getTaiQiuStatus() > 0 ? running : AreaHeight);
  // Taken off after heightOnScreen, so these 18 aren't converted with the rest.
  return room().screen().isWide ? height - LessOnWideScreens : height;
}

void KXWolfRoomModeGamePresenter::loadGame() {
  const ScreenMetrics& screen = room().screen();
  const double seats = SeatsHeight * (screen.isWide ? screen.scale : 1);  // they grow there
  // The share of the screen's height that the game must leave free at its top. A status bar of 44,
  // seats of 99 and a screen of 800 give (44 + 75 + 99 + 7) / 800 = 0.28125.
  const double ratio = (screen.statusBarHeight + TopBar + seats + Gap) / screen.height;
  m_game = room().layers().getLayerView(LAYER::ROOM_BACKGROUND).add<HostView>().fill();
  // Both loaders take the same arguments and start loading in their constructors; the other
  // methods go through m_loader and needn't know which one it is.
  if (room().store().switches.isSudLoadByGameCenter()) {
    m_loader = std::make_unique<GamePreloadControllerV2>(room(), *m_game, ratio, callbacks());
    return;
  }
  m_loader = std::make_unique<GamePreloadController>(room(), *m_game, ratio, callbacks());
}

void KXWolfRoomModeGamePresenter::addMoreButton() {
  constexpr double Side = 34;
  HostView& button = m_area->add<HostView>().size(Side, Side).corner(Side / 2).background(black(0.35));
  button.right(24).top(SeatsHeight * room().screen().scale + Gap + 16);
  button.add<HostImageView>().image("more").size(20, 20).center();
  button.onTap([this, &button] { m_menu.showMenuView(button); });
}

// ---- What the game wants of the room

game_centre::IBizCallback KXWolfRoomModeGamePresenter::callbacks() {
  game_centre::IBizCallback mode;
  // Goes through the event that init() listens to, so a tap in the game and a message from
  // elsewhere reach openUserProfile the same way. It captures the host and not this object, and so
  // needs no guard.
  mode.onClickPlayerIcon = [&host = room().host()](const UserId& kanuid) {
    if (!kanuid.empty()) host.events.post(OpenCard, eventMessage(Value::map({{"kanuid", kanuid}})));
  };
  // The loader is retired, not destroyed on the spot, so it may still call after this presenter
  // has ended. What uses `this` is therefore tied to life.
  mode.playEffect = life.guard([this](const Value& effect) { m_sounds.playEffect(effect); });
  mode.startSurroundMusic = life.guard([this](const std::string& url, bool, bool) { m_sounds.playMusic(url); });
  mode.stopSurroundMusic = life.guard([this] { m_sounds.stopMusic(); });
  mode.onClickExtraBtn = life.guard([this](const Value& button) { m_menu.buttonClicked(int(button["type"].whole())); });
  mode.onCheckPermission = [](const std::function<void(bool allowed)>& answer) { answer(true); };
  return mode;
}

// Both calls need m_loader, which is there from loadGame() until destroy() gives it away.
void KXWolfRoomModeGamePresenter::chatCellClickJoinGame() { m_loader->joinGame(); }
void KXWolfRoomModeGamePresenter::gameToJoinChannelSuccess() { m_loader->gameToJoinChannelSuccess(); }

// ---- News

void KXWolfRoomModeGamePresenter::receivePushEventIMData(int eventId, const Value& push) {
  // The base class takes in each push before anything is opened or redrawn here.
  HostedGamePresenter::receivePushEventIMData(eventId, push);
  if (eventId == GameResult) m_dialogs.openOneResultDialog(push);
  if (eventId == SeasonResult) m_dialogs.openSessionLevelResultDialog(push);
  if (eventId != LeaderChanged) return;
  // The seats learn of the new host before redraw(), so that the redraw can show him.
  m_seats.updateTempHost(asInt(push["tempHostId"]));
  redraw();
}

// Whoever may begin the game needn't say that he is ready.
std::string_view KXWolfRoomModeGamePresenter::statusOf(const GamePlayer& player) const {
  // A leader reads as ready whatever his readyStatus is, until he plays; then the base class finds
  // the words, as it does for the others.
  return player.leads && player.readyStatus != Plays ? "已准备" : HostedGamePresenter::statusOf(player);
}

bool KXWolfRoomModeGamePresenter::mayLeaveSeat(const GamePlayer* player) const {
  // Null means that there is no player to hold back; otherwise only a running game keeps him in
  // his seat.
  return !player || player->readyStatus != Plays;
}

}  // namespace kx::room
