/*
 * Lays out the fixed regions of the room page and puts the components' views into them. The
 * constructor only prepares the layers; initUI takes the screen's measures, creates the regions
 * and then fills in the top bar, the chat and the dock. The components it uses must exist by then,
 * apart from the chat presenter, which is made here. initHostGuestView is separate because the
 * seat bar depends on the running game and is rebuilt with it. Taps on seats leave as events or
 * open the list of people online.
 */
#include "game_room/page/RoomFrame.h"

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/RunningMode.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/CardEvents.h"
#include "game_room/core/media/KXWolfRoomSoundManager.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/modes/KXWolfRoomModeBasePresenter.h"
#include "game_room/page/components.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/chat/KXWolfRoomCpnWorldSendWordPresenter.h"
#include "game_room/parts/dock/KXWolfRoomCpnBottomDockPresenter.h"
#include "game_room/parts/notices/WolfMessageMidOperatePresenter.h"
#include "game_room/parts/people/KXWolfRoomCpnOnlineListPresenter.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostAndGuestPresenterV2.h"
#include "game_room/parts/seats/KXWolfRoomCpnHostPresenter.h"
#include "game_room/parts/top_bar/TopBarPresenter.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double SideRoom = 10, ActivityWidth = 90, ActivityHeight = 42;
const Gradient NightSky{{{22, 26, 74}, {38, 30, 92}, {20, 18, 52}}, Gradient::TopToBottom};

}  // namespace

// The way out looks into the layers, also when the page is refused before it is built.
RoomFrame::RoomFrame(RoomContext& room, const std::unique_ptr<RoomComponents>& components, Taps taps)
    : m_room(room), m_components(components), m_taps(std::move(taps)) {
  room.layers().initContainer();
}

// The measures come first because addRegions and chatWidth() compute with them; before that they
// hold the defaults from the header.
void RoomFrame::initUI() {
  RoomContext& room = m_room;
  windowW = room.screen().column;
  windowH = room.screen().height;
  htop = room.screen().statusBarHeight;
  hbot = belowDock(room);
  // Keeps the proportion 750 to 520: a column of 375 gives a game 260 high.
  midHeight = windowW * 520 / 750;
  addRegions();

  topView->insert(m_components->topBar->initTopInfoView(htop + TopBarHeight, m_taps.topBar));
  initChatView({.width = chatWidth()});
  botView->insert(m_components->roomBottomPresenter->getContentView());
}

// Empty places let touches through to what lies below.
void RoomFrame::addRegions() {
  LayerManager& layers = m_room.layers();
  layers.getLayerView(LAYER::ROOM_BACKGROUND).background(NightSky);
  HostView& normal = layers.getLayerView(LAYER::NORMAL);
  // Below the top bar the regions stack up as seat bar, game and chat. With a 375 column and a 75
  // high bar, the game starts 75 below `top` and the chat 335 below it.
  const double width = m_room.screen().column, top = htop + TopBarHeight;

  topView = normal.add<HostView>().width(Dim::match()).height(top).top(0);
  midContentView = normal.add<HostView>().width(width).height(midHeight).centerX().top(top + hostHeight);
  rankBubble = normal.add<HostImageView>()
                   .image(m_room.resource("custom/room/rankBubble.png"))
                   .size(225, 44)
                   .left(8)
                   .top(top)
                   .hidden();
  // Fixed at both ends instead of by height, so the chat takes what the game leaves over and ends
  // where the dock begins.
  chatView =
      normal.add<HostView>().width(chatWidth()).left(0).top(top + midHeight + hostHeight).bottom(applyBottomHeight());
  activityContainer =
      normal.add<HostView>().size(ActivityWidth, ActivityHeight).right(SideRoom).bottom(applyBottomHeight());
  hostAndGuestContentView = normal.add<HostView>().width(width).height(hostHeight).centerX().top(top);
  botView = normal.add<HostView>().width(Dim::match()).height(DockHeight).bottom(hbot);
  addPlates();
}

void RoomFrame::addPlates() {
  // These two get no parent here, so they show nowhere until other code inserts them; the Refs
  // keep them alive till then. The player sits inside the clipped container and stays out of sight
  // while that is hidden.
  midContentViewBG = makeRef<HostView>();
  midSVGAContainer = makeRef<HostView>();
  midSVGAContainer->corner(10).clip().hidden();
  midContentSVGAView = midSVGAContainer->add<HostSvgaPlayer>(m_room.page()).fill().fit(PictureFit::Fill);
}

void RoomFrame::initChatView(const ChatPlace& place) {
  m_components->chatPresenter = std::make_unique<KXWolfRoomComponentChatViewPresenter>(m_room, place, m_taps.chat);
  const Ref<HostView> list = m_components->chatPresenter->getContentView();
  m_components->worldSendWordPresenter->setupParentView(list);
  list->left(place.left).top(place.top);
  chatView->insert(list);
  // Has to follow the insertion, or the new list could lie over the message controls.
  m_components->messageMidOperatePresenter->bringToFront();
}

// ---- Seats beside the game

void RoomFrame::initHostGuestView(KXWolfRoomModeBasePresenter* mode) {
  RoomContext& room = m_room;
  std::unique_ptr<HostSeats>& seats = m_components->hostAndGuestPresenter;
  // The old bar goes before its views are removed and before the new one is built. Assigning alone
  // would construct the new presenter while the old one still lived.
  seats.reset();
  // Without a mode this is false, and the common bar is used.
  const bool single = mode && mode->getHostViewType() == 1;
  const double top = htop + TopBarHeight;
  hostAndGuestContentView->removeAll();
  hostAndGuestContentView->gone(single).top(top);
  // Set on each call, not only for a single host, so that the game moves down again by hostHeight
  // when the next mode uses the common bar.
  midContentView->top(single ? top : top + hostHeight);

  // `room` refers to the context itself, not to a local, so the callback stays valid as long as
  // the context does.
  const auto openCard = [&room](const AvatarAction& action) {
    room.events().post(
        ShowProfilePanel{.kanuid = action.user.kanuid, .source = action.source, .leaveSeatFlag = action.leaveSeatFlag});
    reportAvatarClick(room, action.user);
  };
  const SeatBarActions actions{openCard, [this] { showOnlineList(true); }};
  if (single) {
    seats = std::make_unique<KXWolfRoomCpnHostPresenter>(room, actions);
    // The mode places this view itself, since the common region is gone. `single` implies that
    // `mode` is not null.
    mode->setupHostView(*seats->hostAndGuestView(), seats->getHostViewObj());
  } else {
    seats = std::make_unique<KXWolfRoomCpnHostAndGuestPresenterV2>(room, actions);
    hostAndGuestContentView->insert(seats->hostAndGuestView());
  }
}

void RoomFrame::showOnlineList(bool endsWithChoice) {
  const auto chosen = [this, endsWithChoice](const UserId& kanuid, int source) {
    // When one person is to be chosen, the list closes before the card opens; otherwise it stays,
    // and openUserCard is told so by its last argument.
    if (endsWithChoice) m_components->onlineListManager->hideOnlineList();
    openUserCard(m_room, kanuid, source, !endsWithChoice);
  };
  m_components->onlineListManager->showOnlineList(m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL), chosen);
}

}  // namespace kx::room
