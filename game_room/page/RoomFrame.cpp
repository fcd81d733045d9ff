#include "game_room/page/RoomFrame.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/planExit.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/GiftEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/page/ChatActions.h"
#include "game_room/page/GameExpandController.h"
#include "game_room/page/KXWolfRoomMain.h"
#include "game_room/page/ModeHost.h"
#include "game_room/page/leaving/RoomExit.h"

namespace kx::room {
namespace {

constexpr double SideRoom = 10, ActivityWidth = 90, ActivityHeight = 42;
const Gradient NightSky{{{22, 26, 74}, {38, 30, 92}, {20, 18, 52}}, Gradient::TopToBottom};

}  // namespace

// The way out looks into the layers, also when the page is refused before it is built.
RoomFrame::RoomFrame(KXWolfRoomMain& page) : m_page(page) { page.room.layers().initContainer(); }

void RoomFrame::initPresenter() { fillComponents(m_page); }

void RoomFrame::initUI() {
  RoomContext& room = m_page.room;
  windowW = room.screen().windowWidth;
  windowH = room.screen().windowHeight;
  htop = room.screen().statusBarHeight;
  hbot = belowDock(room);
  midHeight = windowW * 520 / 750;
  addRegions();
  m_page.wideChat->initExpandView();
  room.store().followArrowLayer = &room.layers().getLayerView(LAYER::BEFORE);

  RoomComponents& components = m_page.components;
  const auto clicked = [this](int action, const Value& info) { topViewClickCallback(action, info); };
  if (const Ref<HostView> bar = components.TopViewState->initTopInfoView(htop + TopBar::height, clicked))
    topView->insert(bar);
  initChatView({.width = chatWidth()});
  if (const Ref<HostView> dock = components.roomBottomPresenter->getContentView()) botView->insert(dock);
}

// Empty places let touches through to what lies below.
void RoomFrame::addRegions() {
  LayerManager& layers = m_page.room.layers();
  layers.getLayerView(LAYER::ROOM_BACKGROUND).background(NightSky);
  HostView& normal = layers.getLayerView(LAYER::NORMAL);
  const double width = m_page.room.screen().screenWidth, top = htop + TopBar::height;

  topView = normal.add<HostView>().width(Dim::match()).height(top).top(0);
  midContentView = normal.add<HostView>().width(width).height(midHeight).centerX().top(top + hostHeight);
  rankBubble = normal.add<HostImageView>()
                   .image(m_page.room.resource("custom/room/rankBubble.png"))
                   .size(225, 44)
                   .left(8)
                   .top(top)
                   .hidden();
  chatView =
      normal.add<HostView>().width(chatWidth()).left(0).top(top + midHeight + hostHeight).bottom(applyBottomHeight());
  activityContainer =
      normal.add<HostView>().size(ActivityWidth, ActivityHeight).right(SideRoom).bottom(applyBottomHeight());
  hostAndGuestContentView = normal.add<HostView>().width(width).height(hostHeight).centerX().top(top);
  botView = normal.add<HostView>().width(Dim::match()).height(BottomDockView::height).bottom(hbot);
  addPlates();
}

void RoomFrame::addPlates() {
  midContentViewBG = makeRef<HostView>();
  midSVGAContainer = makeRef<HostView>();
  midSVGAContainer->corner(10).clip().hidden();
  midContentSVGAView = midSVGAContainer->add<HostSvgaPlayer>(m_page.room.page()).fill().fit(PictureFit::Fill);
}

void RoomFrame::initChatView(const ChatPlace& place) {
  Place<ChatView>& chat = m_page.components.chatPresenter;
  chat = makeChatView(m_page.room, place, [this](const ChatCell& cell) { m_page.chatActions->tapped(cell); });
  m_page.components.worldSendWordPresenter->setupParentView(chat->getContentView());
  if (const Ref<HostView> list = chat->getContentView()) {
    list->left(place.left).top(place.top);
    chatView->insert(list);
  }
  m_page.components.messageMidOperatePresenter->bringToFront();
}

// ---- Seats beside the game

void RoomFrame::initHostGuestView() {
  RoomContext& room = m_page.room;
  Place<SeatBar>& seats = m_page.components.hostAndGuestPresenter;
  seats.reset();
  KXWolfRoomModeBasePresenter* mode = m_page.modes->running();
  const bool single = mode && mode->getHostViewType() == 1;
  const double top = htop + TopBar::height;
  hostAndGuestContentView->removeAll();
  hostAndGuestContentView->gone(single).top(top);
  midContentView->top(single ? top : top + hostHeight);

  const auto openCard = [&room](const AvatarAction& action) {
    openUserCard(room, action.kanuid, action.source, action.extraData);
    reportAvatarClick(room, action.kanuid, action.giftData);
  };
  const auto openGifts = [&room](const AvatarAction& action) {
    room.events().post(ShowGiftAndProfilePanel{.kanuid = action.kanuid,
                                               .showsGifts = action.showGift,
                                               .showsCard = action.showCard,
                                               .giftData = action.giftData,
                                               .source = action.source,
                                               .ignoresOwnGifts = room.store().switches.getGameIgnoreSelfGiftState()});
  };
  seats = makeSeatBar(room, single, {openCard, [this] { showOnlineList(true); }, openGifts});
  const Ref<HostView> view = seats->hostAndGuestView();
  if (!view) return;
  if (single) {
    mode->setupHostView(*view, seats->getHostViewObj());
  } else {
    hostAndGuestContentView->insert(view);
  }
}

void RoomFrame::showOnlineList(bool endsWithChoice) {
  const auto chosen = [this, endsWithChoice](const std::string& kanuid, int source) {
    if (endsWithChoice) m_page.components.onlineListManager->hideOnlineList();
    openUserCard(m_page.room, kanuid, source, {}, !endsWithChoice);
  };
  m_page.components.onlineListManager->showOnlineList(m_page.room.layers().getLayerView(LAYER::MIDDLE_LEVEL), chosen);
}

// ---- The top bar

void RoomFrame::topViewClickCallback(int action, const Value& info) {
  using enum TopBar::Action;
  RoomContext& room = m_page.room;
  const RoomComponents& all = m_page.components;
  RunningMode* mode = room.running.mode;
  switch (action) {
    case Boards: return all.popularityBoards->show();
    case Notice: return all.roomNotice->show(room.store().getRoomNotice());
    case OnlineUsers: return showOnlineList(false);
    case Close: return m_page.exit->closeBtnClick();
    case Minimise: return minimise();
    case RoomCardAction: return all.roomInfoPresenter->showUI();
    case Audience: return openUserCard(room, info["kanuid"].text(), int(info["source"].num(TYPE_ROOM)));
    case CharmStar: return showCharmStar();
    case Family: return all.familyPresenter->showFamilyCardView();
    case RoomInfoAction: return m_page.showRoomInfo(info["show_roomid"], info["is_good"]);
    case Share: return m_page.showShareManager("room_share", "", "");
    case Introduction:
      if (mode) mode->gameIntroduceClick();
      return;
    case LoveRooms:
      if (mode) mode->showLoveRoomList();
      return;
    default: return;
  }
}

void RoomFrame::minimise() const {
  if (!m_page.room.bridge().checkFloatWindowPermission()) return;
  if (!m_page.sound->getRTCEngine()) return m_page.room.page().toast("音视频服务接入失败");
  m_page.closeRoom({.quitType = Minimised, .leaveReason = KX_WOLF_SMALL_WINDOW_LEAVE_REASON});
}

// The best of the running mode; the room's stars of charm where it has no open rank.
void RoomFrame::showCharmStar() {
  const RoomContext& room = m_page.room;
  const KXModeRankType rank = gameMode(room.store().getGameMode()).rank;
  const bool ofMode = rank != KXModeRankType::None && room.store().switches.isRankTypeOpened(rank);
  const int type = ofMode ? int(rank) : 0;
  room.api().DDStatistic(ofMode ? "typelist00" + std::to_string(type) : "room013");
  m_page.components.dayFirstView->show(type);
}

}  // namespace kx::room
