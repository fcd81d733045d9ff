/*
 * Runs the room's current game: it ends the old mode, builds the one for the new type and fits its
 * view, seat bar and chat into the page. switchGameMode() takes these steps in a fixed order, and
 * the later ones read what the earlier ones left in the store, the page state and the frame. A
 * mode reaches back to the page through the callbacks in m_services, and the rest of the room
 * finds the mode through room.running.mode. Delayed steps are bound to m_life.
 */
#include "game_room/page/ModeHost.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/PageState.h"
#include "game_room/core/RoomActions.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/media/RoomMedia.h"
#include "game_room/core/messages/KXWolfIMManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/MediaSettings.h"
#include "game_room/core/state/OwnUser.h"
#include "game_room/core/state/Relations.h"
#include "game_room/core/state/RoomChat.h"
#include "game_room/core/state/RoomGifts.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/page/CertificateCheck.h"
#include "game_room/page/GameExpandController.h"
#include "game_room/page/RoomEntrances.h"
#include "game_room/page/RoomFrame.h"
#include "game_room/page/components.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/chat/KXWolfRoomCpnWorldSendWordPresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnBottomDockPresenter.h"
#include "game_room/parts/gifts/KXWolfComponentGift.h"
#include "game_room/parts/gifts/KXWolfComponentGiftPlayer.h"
#include "game_room/parts/gifts/KXWolfFaceGiftViewV2Presenter.h"
#include "game_room/parts/gifts/KXWolfRoomAllMicGiftEffectPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomBackgroundPresenter.h"
#include "game_room/parts/gifts/KXWolfRoomCommonQueuePresenter.h"
#include "game_room/parts/gifts/KXWolfRoomEffectQueuePresenter.h"
#include "game_room/parts/people/KXWolfRoomCpnInviteListPresenter.h"
#include "game_room/parts/queue/KXWolfRoomCpnApplyMicPresenter.h"
#include "game_room/parts/ranks/ModeRankPages.h"
#include "game_room/parts/seats/HostSeats.h"
#include "game_room/parts/top_bar/TopBarPresenter.h"
#include "platform/Host.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostSvgaPlayer.h"

namespace kx::room {

// m_uses is declared first and so is ready when the videos and services are built from it. It
// holds references, so everything in it must outlive the host; the components are reached through
// their unique_ptr and may be replaced or emptied meanwhile.
ModeHost::ModeHost(const Uses& uses) : m_uses(uses), m_videos(uses.room, uses.sound), m_services(makeServices()) {}
// Ends the mode while the services and videos it was given still exist.
ModeHost::~ModeHost() { destroyMode(); }

// Can be called repeatedly: the move leaves m_mode null, so the next call returns at once.
// running.mode is cleared before destroy(), so whatever looks it up during the teardown finds no
// mode.
void ModeHost::destroyMode() {
  if (!m_mode) return;
  m_uses.room.running.mode = nullptr;
  m_mode->destroy();
  // Its own handler may be what ended it.
  m_uses.room.page().loop().retire(std::move(m_mode));
}

std::string ModeHost::willChangeGameAlertData() const { return m_mode ? m_mode->getWillChangeGameAlertData() : ""; }

// ---- Replacing the mode

bool ModeHost::switchGameMode(GameType type, ModeSwitch how) {
  // Both checks come before any change, so a refused type leaves the old game as it was until the
  // page closes.
  const Switch next{type, how};
  if (!checkType(next) || !checkVersion(next)) return false;
  // The store must know the new type before the set-up, because shareWithApp() reads the type back
  // from it. The old mode's destroy() therefore already runs under the new type.
  m_uses.room.store().setGameMode(type);
  endOldMode();
  clearOldGame(next);
  clearQueues();
  // By now the old mode and its queues are gone, and for a retired type nothing is built in their
  // place.
  if (!checkRetired(next)) return false;
  setupGameModeView(next);
  updateRoomHeadUIWithData(type);
  m_uses.components->roomBottomPresenter->resetBottomDockViewData();
  if (m_mode && next.discardsGame()) m_mode->setupSpecailGiftData(m_uses.room.store().gifts.specailGiftData);
  renewApplyQueue();
  m_uses.components->gameGuestInviteList->hideInviteList();
  refreshTopBar();
  // Posted after the set-up, so a listener that looks up running.mode finds the new mode, or null
  // if the type has no maker.
  m_uses.room.events().post(SwitchModel{});
  m_uses.certificate.certificateBeforeEnterRoomBlock(type);
  return true;
}

bool ModeHost::refuse(std::string_view toast) {
  m_uses.room.page().toast(toast);
  m_uses.room.page().after(0.3, m_life,
                           [this] { m_uses.page.closeRoom({.quitType = UnknownMode, .leaveReason = 1013}); });
  return false;
}

bool ModeHost::checkType(const Switch& next) {
  return checkEffectGameMode(next.type) || refuse("加载未完成，请重新进入");
}

bool ModeHost::checkVersion(const Switch& next) {
  const int least = m_uses.room.host().system.isIos() ? 2002 : 5033;  // the first that shows several videos
  // Only video types are held to the version: on iOS 2001 is refused and 2002 passes, while a type
  // without video passes with either.
  const bool tooOld = checkGameVideoType(next.type) && m_uses.room.bridge().getAppVersion() < least;
  return !tooOld || refuse("当前版本暂不支持此模式，请升级!");
}

bool ModeHost::checkRetired(const Switch& next) {
  const GameMode& game = gameMode(next.type);
  if (!game.is(GameMode::Retired)) return true;
  // Without a bracket find() gives npos and substr() keeps the whole name. The posted lambda holds
  // only a view of it, so the entry from gameMode() has to last until the lambda has run.
  const std::string_view name = game.name.substr(0, game.name.find("（"));  // which says it in brackets, too
  m_uses.room.page().post(m_life, [this, name] {
    m_uses.room.page().toast(std::string(name) + "已下线");
    m_uses.page.closeRoom({.quitType = ImTimeout, .leaveReason = 1005});
  });
  return false;
}

// The camera is switched off and the game's view taken from the page while the mode still exists;
// its control layer is emptied only after destroy(), which may still use the views there.
void ModeHost::endOldMode() {
  m_uses.frame.midContentView->removeAll();
  m_uses.sound.own.wantCamera(false);
  destroyMode();
  m_uses.sound.closePreviewView();
  m_uses.room.layers().clearLayerView(LAYER::GAME_CONTROL);
}

// ModeSwitch::Found keeps the data, gift panel and gift tasks, since that game goes on; any other
// switch drops them. The host's data goes only when the new game is Spy.
void ModeHost::clearOldGame(const Switch& next) {
  if (!next.discardsGame()) return;
  m_uses.room.store().clearGameData();
  if (next.type == GameType::Spy) m_uses.room.store().clearHostInfo();
  m_uses.components->giftManger->dismissGiftPanel();
  m_uses.components->giftPlayer->cleanTasks();
}

// Unlike clearOldGame() this runs for ModeSwitch::Found too, as what waits here was meant for the
// screen of the old mode.
void ModeHost::clearQueues() {
  const RoomComponents& components = *m_uses.components;
  components.hostAndGuestPresenter->clearPopup();
  components.faceGiftViewV2Presenter->clear();
  components.allMicGiftPresenter->clear();
  components.effectQueue->clear();
}

// Needs the new mode in place for its introduction. Types other than FLWR overwrite the romantic
// room with a hidden one, so that none stays from an earlier game.
void ModeHost::updateRoomHeadUIWithData(GameType type) {
  if (m_mode) m_uses.components->topBar->showGameIntroduceView(m_mode->getShowGameIntroduce());
  if (type == GameType::FLWR) return;
  m_uses.room.store().setRomanticRoom(Value::map({{"hidden", true}}));
}

// The old presenter always goes, and a new one comes only if the mode wants an apply queue;
// otherwise the pointer stays null.
void ModeHost::renewApplyQueue() {
  RoomComponents& components = *m_uses.components;
  components.wolfRoomCpnMicSequencePresenter.reset();
  for (const auto queue : {"HostClawEffect", "ModelRankChangeEffect", "SpecialRelationUpSeat"})
    components.normalQueueManager->clearQueue(queue);
  components.dayFirstView->dismiss();
  if (m_mode && m_mode->getApplyQueueEnable()) m_uses.entrances.initApplyView();
}

void ModeHost::refreshTopBar() {
  m_uses.components->topBar->updateCharmRank();
  // The components are looked at again after the wait, since the page may have dropped them in
  // those 0.2 seconds.
  m_uses.room.page().after(0.2, m_life, [this] {
    if (!m_uses.components) return;
    m_uses.components->topBar->autoOpenRankListPage(m_uses.state.autoOpenHoneyPage, m_uses.state.autoOpenHunterPage);
  });
}

// ---- Setting it up

void ModeHost::setupGameModeView(const Switch& next) {
  // The containers must be in m_services before make() is called, because the mode is built from
  // them.
  const LayerManager& layers = m_uses.room.layers();
  m_menus = layers.getLayerView(LAYER::LOW_LEVEL).add<HostView>().fill();
  m_services.menuContainerView = *m_menus;
  m_services.gameControlView = layers.getLayerView(LAYER::GAME_CONTROL);
  m_services.beforeGameContainerView = layers.getLayerView(LAYER::BEFORE);
  m_services.frontContainerView = layers.getLayerView(LAYER::FRONT_LEVEL);
  keepLayout(m_uses.room.page(), m_uses.room.screen());  // the last game may have needed more
  const auto make = gameMode(next.type).make;
  // A type without a maker leaves m_mode null. The set-up then stops here, but the switch goes on
  // and still returns true, so later steps have to test m_mode.
  m_mode = make ? make(m_services) : nullptr;
  if (!m_mode) return;
  // init() runs before the mode is published, so code that it calls still finds running.mode null.
  m_mode->init();
  m_uses.room.running.mode = m_mode.get();

  // Must be read before the next line overwrites it: a negative mediaType means that no earlier
  // mode has left one, so there is no channel to change.
  if (m_uses.state.mediaType >= 0) rejoinChannel();
  m_uses.state.mediaType = m_mode->getGameMediaType();
  m_uses.entrances.changeMode(m_mode->getPositionType() == 1);
  shareWithApp();
  setupBackground();

  const Value info = m_uses.room.store().getRoomInfo();
  m_mode->refreshExtraInfo(info);
  HostView& game = m_mode->getContentView();
  // Only a pushed switch is marked SetupAfterPush; every other kind gives the mode a plain Setup.
  syncGameData({info, next.how == ModeSwitch::Pushed ? RoomSync::SetupAfterPush : RoomSync::Setup});

  // Measured after the mode has its data, which can change its height. layOutMiddle() and the
  // steps below it work from these two heights.
  m_uses.frame.midHeight = game.size().height;
  m_uses.frame.hostHeight = m_mode->getHostHeight();
  layOutMiddle();
}

// The event goes out even without a mode, so the own microphone is looked at again in either case.
void ModeHost::syncGameData(const RoomSync& sync) {
  if (m_mode) m_mode->setupGameUserData(sync);
  m_uses.room.events().post(RefreshMicStatus{m_uses.room.store().self.getKanuId()});
}

// Every mode has its own place in the voice channel.
void ModeHost::rejoinChannel() {
  // Set before leaving, so that whatever reacts to the departure can already see it.
  m_uses.state.leaveChannel = true;
  m_uses.sound.leaveChannel();
  // Only media server type 3 outside iOS rejoins after half a second; iOS with the same type waits
  // the full second.
  const bool quick = !m_uses.room.host().system.isIos() && m_uses.room.store().media.getMediaServerType() == 3;
  // The room info is read when the wait is over, not when it starts, so the join uses the latest.
  // hadDestroy covers a page that was closed meanwhile.
  m_uses.room.page().after(quick ? 0.5 : 1, m_life, [this] {
    if (!m_uses.state.hadDestroy) m_uses.media.setupRtcData(m_uses.room.store().getRoomInfo());
  });
}

void ModeHost::shareWithApp() {
  const KXWolfRoomMsgDataPool& store = m_uses.room.store();
  const KXWolfBridge& app = m_uses.room.bridge();
  // The app is told "1" if he may send gifts to himself and "2" if not, never "0".
  app.setBusinessDataToNative("kxwolf_can_send_self", m_mode->canGiftSelf() ? "1" : "2");
  app.setBusinessDataToNative("kxwolf_category", std::to_string(store.switches.getCurrentGameGiftAppid()));
  app.setBusinessDataToNative("kxwolf_gameMode", std::to_string(idOf(store.getGameMode())));
  app.setBusinessDataToNative("kxwolf_showid", store.getRoomShowRoomId());
}

void ModeHost::setupBackground() {
  m_uses.components->roomBackgroundManager->setBackGroundImage(
      m_uses.room.store().getRoomInfo()["newRoomBackground"].text());
}

// ---- Its place on the page

void ModeHost::layOutMiddle() {
  // The order counts: layOutHostRow() stores the hostViewType that layOutPlate() tests, the plates
  // go in before the game so that they lie behind it, and layOutChat() stores the chatViewType
  // that placeChat() tests.
  RoomFrame& frame = m_uses.frame;
  layOutHostRow();
  layOutPlate();
  Ref<HostView> game(m_mode->getContentView());
  frame.midContentView->insert(game);
  frame.midContentView->height(frame.midHeight);
  layOutChat();
  placeChat();
}

void ModeHost::layOutHostRow() {
  const int kind = m_mode->getHostViewType();
  // The row is rebuilt if either the old or the new kind is special. From 2 to 0 it must be, to
  // get rid of the special row; from 0 to 0 the views stay and only the game step starts afresh.
  if (m_uses.state.hostViewType > 0 || kind > 0) {
    m_uses.frame.initHostGuestView(m_mode.get());
  } else {
    m_uses.components->hostAndGuestPresenter->initGameStep();
  }
  m_uses.state.hostViewType = kind;
}

// The plate and the animation lie behind the seat bar and the game; they start 5 points below the bar's upper edge.
void ModeHost::layOutPlate() {
  if (m_uses.state.hostViewType != 0) return;
  const RoomFrame& frame = m_uses.frame;
  frame.midContentViewBG->background(m_mode->getHostAndGameViewColor()).corner(10);
  for (const Ref<HostView>& plate : {frame.midContentViewBG, frame.midSVGAContainer}) {
    // With windowW 375, midHeight 300 and hostHeight 100 the plate is 355 wide and 395 high and
    // starts at -95, so it ends at 300, the lower edge of the game.
    plate->size(frame.windowW - 20, frame.midHeight + frame.hostHeight - 5).top(5 - frame.hostHeight).centerX();
    frame.midContentView->insert(plate);
  }
}

void ModeHost::layOutChat() {
  const int kind = m_mode->getChatViewType();
  RoomFrame& frame = m_uses.frame;
  // A reference to the pointer, not to the presenter: initChatView() may put a new one there, and
  // the calls after it must reach that one.
  const std::unique_ptr<KXWolfRoomComponentChatViewPresenter>& chat = m_uses.components->chatPresenter;
  if (m_uses.state.chatViewType > 0 || kind > 0) {
    // Taken out before the chat is rebuilt and handed to the new list below, or the notices at its
    // head would be lost. Going from kind 0 to kind 0 skips all this and keeps the chat as it is.
    const ChatLines notices = chat->takeHeadRows();
    if (kind == 0) {
      frame.initChatView({.width = frame.chatWidth()});
    } else {
      // 180 points on a screen 375 wide, scaled with the width: 360 on one of 750.
      frame.initChatView({.width = 180 * frame.windowW / 375, .left = 0, .top = 0});
      m_mode->setupChatView(*chat->getContentView());
    }
    frame.chatView->gone(kind != 0);
    chat->setupTableViewSources(notices);
  }
  m_uses.state.chatViewType = kind;
  // Needed even if the chat was kept, since the mode is new at each set-up and hasn't met the
  // presenter.
  m_mode->setupChatPresenter(chat.get());
  m_uses.components->worldSendWordPresenter->isSupportWorldSendWord(kind == 0);
}

void ModeHost::placeChat() {
  if (m_uses.state.chatViewType != 0) return;  // it lies within the game
  const RoomFrame& frame = m_uses.frame;
  // If htop and the top bar make 100, midHeight is 300 and hostHeight 80, the chat's area starts
  // at 480 and its list at 490.
  const double top = frame.htop + TopBarHeight + frame.midHeight + frame.hostHeight, listTop = top + 10;
  frame.chatView->gone(false);
  m_uses.wideChat.placeChat(top);
  m_mode->setChatViewMarginTop(listTop);
  m_uses.room.store().chat.chatViewTop = listTop;
}

void ModeHost::refreshGameArea() {
  // running.mode is set after init() and cleared before destroy(), so a mode that asks for this
  // during either changes nothing.
  if (!m_mode || m_uses.room.running.mode != m_mode.get()) return;
  RoomFrame& frame = m_uses.frame;
  frame.midHeight = m_mode->getContentView().size().height;
  frame.midContentView->height(frame.midHeight);
  // hostHeight isn't asked for again, so the plates keep their upper edge and only their height
  // follows the game.
  if (m_uses.state.hostViewType == 0) {
    for (const auto& plate : {frame.midContentViewBG, frame.midSVGAContainer})
      plate->height(frame.midHeight + frame.hostHeight - 5);
    frame.hostAndGuestContentView->top(frame.htop + TopBarHeight);
  }
  placeChat();
}

// ---- What the page does for a mode

ModeServices ModeHost::makeServices() {
  // The callbacks hold this and look up m_uses when called, so one set serves every mode that the
  // host runs. The container views are missing here; setupGameModeView() fills them in for each
  // mode.
  ModeServices given{.room = m_uses.room};
  given.sendEvent = [this](const Value& event) { m_uses.im.sendEventMessage(event); };
  given.avatarViewAction = [this](const AvatarAction& action) { avatarClicked(action); };
  given.openRoomFunction = [this](KXRoomFunction function, int flagRole) {
    // flagRole plays no part in the reminder; any other function opens the invite list.
    if (function == KXRoomFunction::UpperSeatRemind) return m_uses.entrances.showUpperSeatRemindDialog();
    m_uses.entrances.showInviteList(m_uses.room.store().switches.getRoomFlag(), flagRole, false);
  };
  given.clickGuestApply = [this] { m_uses.frame.showOnlineList(true); };
  given.refreshGameArea = [this] { refreshGameArea(); };
  given.backImageView = [this](const std::string& svga) {
    if (!svga.empty()) m_uses.components->roomBackgroundManager->setBackGroundImageWithSvgaAnim(svga);
  };
  // Colour and animation take turns: this hides the animation and shows the plate, and
  // playMidContentSvga() does the reverse.
  given.hostAndGameViewColor = [this](Color color) {
    m_uses.frame.midSVGAContainer->hidden();
    m_uses.frame.midContentViewBG->hidden(false).background(color);
  };
  given.hostAndGameViewImage = [this](const std::string& svga) { playMidContentSvga(svga); };
  given.showVideoView = [this](std::int64_t uid, HostView& view, double radius) { m_videos.show(uid, view, radius); };
  given.hideVideoView = [this](std::int64_t uid) { m_videos.hide(uid); };
  given.videoEncodingBitRate = [this](int width, int height, int rate) {
    // A zero in any of the three leaves the encoding as it was.
    if (width && height && rate) m_uses.sound.setVideoEncodingBitRate(width, height, rate);
  };
  given.singleGameOver = [this](const std::string& a, const std::string& b, const std::string& relation) {
    cacheRelation(a, b, relation);
  };
  given.jump = [this](const std::string& gotoText, const RoomId& roomId) {
    jumptoOtherRoom(m_uses.room, {.gotoText = gotoText, .roomId = roomId});
  };
  return given;
}

void ModeHost::avatarClicked(const AvatarAction& action) {
  RoomContext& room = m_uses.room;
  room.events().post(ShowGiftAndProfilePanel{
      .user = action.user,
      .showsGifts = action.showGift,
      .showsCard = action.showCard,
      .giftListId = action.giftListId,
      .source = action.source,
      .ignoresOwnGifts = room.store().switches.getGameIgnoreSelfGiftState(),
      .leaveSeatFlag = action.leaveSeatFlag,
  });
  reportAvatarClick(room, action.user);
}

// The own user comes first.
void ModeHost::cacheRelation(std::string own, std::string other, const std::string& relation) {
  if (own.empty() || other.empty()) return;
  KXWolfRoomMsgDataPool& store = m_uses.room.store();
  // Relies on one of the two being the own user: if he is "7", the pair "5", "7" is stored as "7",
  // "5". The cache is thus asked in the same order whichever way the mode named them.
  if (own != store.self.getKanuId()) std::swap(own, other);
  store.relations.updateLocalRelationCache(getLocalCacheRealtionModelType(store.getGameMode()), own, other, relation);
}

void ModeHost::playMidContentSvga(const std::string& address) {
  // An empty address leaves the plate, or the animation that is playing, in place.
  if (address.empty()) return;
  m_uses.frame.midContentViewBG->hidden();
  m_uses.frame.midSVGAContainer->hidden(false);
  m_uses.frame.midContentSVGAView->play(address);
}

}  // namespace kx::room
