/*
 * Builds the page's regions and keeps the chat in step with the height of the game. initUI() puts
 * bar, game, chat and dock into the NORMAL layer and then fills the last two, whose callbacks turn
 * taps into user cards, jumps, the keyboard or events. The regions must exist before
 * initChatView() and initBottomView() insert into them, and m_page.components before the chat
 * presenter is stored there. Later showGame() swaps the game and lets layOut() move the chat.
 */
#include "game_room/small_room/SmallRoomFrame.h"

#include <cmath>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/actions/RoomJumps.h"
#include "game_room/core/actions/userCards.h"
#include "game_room/core/api/PaidActions.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/widgets/looks.h"
#include "game_room/parts/chat/KXWolfRoomComponentChatViewPresenter.h"
#include "game_room/parts/dock/KXWolfSmallRoomBottomDock.h"
#include "game_room/parts/dock/chatKeyboard.h"
#include "game_room/parts/top_bar/KXWolfSmallRoomTopInfo.h"
#include "game_room/small_room/KXWolfSmallRoomMain.h"
#include "game_room/small_room/SmallRoomComponents.h"
#include "game_room/small_room/SmallRoomExit.h"

namespace kx::room {
namespace {

constexpr double TopHeight = 50, ChatEdge = 10;
constexpr Color Night{14, 24, 60};

}  // namespace

SmallRoomFrame::SmallRoomFrame(KXWolfSmallRoomMain& page) : m_page(page) { page.room.layers().initContainer(); }
SmallRoomFrame::~SmallRoomFrame() = default;

// Takes 245 of 375 parts of the column, rounded up, plus the edge: a column of 375 gives 255, one
// of 360 gives 236 + 10 = 246.
double SmallRoomFrame::chatWidth() const { return ChatEdge + std::ceil(m_page.room.screen().column * 245 / 375); }

void SmallRoomFrame::initUI() {
  RoomContext& room = m_page.room;
  const ScreenMetrics& screen = room.screen();
  room.layers().getLayerView(LAYER::ROOM_BACKGROUND).background(Night);
  HostView& normal = room.layers().getLayerView(LAYER::NORMAL);
  HostView& bar = normal.add<HostView>().width(Dim::match()).height(TopHeight).top(screen.statusBarHeight);
  // m_page.exit is looked up at the tap, so it need not exist yet when the bar is built.
  top = std::make_unique<KXWolfSmallRoomTopInfo>(bar, [this] { m_page.exit->showCloseAlertView(); });
  m_game = normal.add<HostView>().width(screen.column).centerX().top(screen.statusBarHeight + TopHeight);
  m_chat = normal.add<HostView>().left(0).width(chatWidth());
  m_dock = normal.add<HostView>().width(Dim::match()).height(DockHeight).bottom(belowDock(room));
  initChatView();
  initBottomView();
  // Until a game is shown its region has 520/750 of the column's width as height: 260 for a column
  // of 375.
  layOut(screen.column * 520 / 750);
}

void SmallRoomFrame::initChatView() {
  RoomContext& room = m_page.room;
  m_page.components->chatPresenter = std::make_unique<KXWolfRoomComponentChatViewPresenter>(
      room, ChatPlace{.width = chatWidth(), .left = ChatEdge, .top = 0}, [&room](const ChatCell& cell) {
        if (cell.code == ChatCell::Sender) openUserCard(room, cell.kanuid);
        if (cell.code == ChatCell::Link) jumptoOtherRoom(room, {.gotoText = cell.gotoUrl});
      });
  const Ref<HostView> list = m_page.components->chatPresenter->getContentView();
  list->left(ChatEdge).top(0);
  m_chat->insert(list);
}

void SmallRoomFrame::initBottomView() {
  RoomContext& room = m_page.room;
  dock = std::make_unique<KXWolfSmallRoomBottomDock>(
      room, [&room](KXWolfSmallRoomBottomDock::Action action, Point corner) {
        switch (action) {
          case KXWolfSmallRoomBottomDock::Input: return showKeyBoard(room);
          case KXWolfSmallRoomBottomDock::Emoji: return openFaces(room);
          case KXWolfSmallRoomBottomDock::Microphone:
            return room.events().post(ShowAudioAndVideoMenu{.anchor = corner});
        }
      });
  m_dock->insert(Ref<HostView>(dock->bottomControlView()));
}

void SmallRoomFrame::layOut(double gameHeight) {
  const RoomContext& room = m_page.room;
  m_game->height(gameHeight);
  // Held at top and bottom, the chat needs no height of its own. With a status bar of 20 and a
  // game of 260 it starts at 20 + 50 + 260 = 330.
  m_chat->top(room.screen().statusBarHeight + TopHeight + gameHeight).bottom(DockHeight + belowDock(room));
}

void SmallRoomFrame::showGame(HostView& game) {
  m_game->removeAll();
  m_game->insert(Ref<HostView>(game));
  // The height is read from the view itself, so a game must have its size before it is handed in.
  layOut(game.size().height);
}

}  // namespace kx::room
