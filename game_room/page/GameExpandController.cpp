/*
 * Moves the room's one chat view between its narrow strip and a sheet at the bottom of the screen.
 * The chat isn't put inside the sheet: an overlay is inserted beneath it, and the chat's top edge
 * is shifted to match. An event offers or withdraws the wide chat, and a single flag decides
 * whether a new position is applied at once or kept for the way back. The overlay must have been
 * built before the chat is toggled.
 */
#include "game_room/page/GameExpandController.h"

#include <algorithm>

#include "foundation/events/EventBus.h"
#include "foundation/logs/RecordUtils.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/defs/GameMode.h"
#include "game_room/core/events/HostedGameEvents.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/page/RoomFrame.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/services/HostSystem.h"
#include "platform/views/HostImageView.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

// The sheet's height is multiplied by the screen scale wherever it is used; the button's size is
// not.
constexpr double SheetHeight = 350, ArrowButton = 30;
const Gradient Night{{{30, 38, 92}, {14, 24, 60}}, Gradient::TopToBottom};

HostView& addButton(HostView& parent, std::string_view arrow) {
  HostView& button =
      parent.add<HostView>().size(ArrowButton, ArrowButton).corner(ArrowButton / 2).background(white(0.15));
  button.add<HostImageView>().image(arrow).size(18, 18).center();
  return button;
}

}  // namespace

GameExpandController::GameExpandController(RoomContext& room, RoomFrame& frame)
    : m_room(room), m_frame(frame), m_toggle(makeRef<HostView>()) {
  // At 36 it leaves a margin of 3 around the arrow button of 30, which makes it easier to hit. It
  // stays hidden until the wide chat is offered.
  m_toggle->size(36, 36).right(0).centerY().hidden().onTap([this] { toggleExpandChatView(); });
  addButton(*m_toggle, "arrow_up").center();
  // Another part of the page asks for this view and places it; the tap handling stays here.
  room.events().answer<GetChatToggle>(m_life, [this](const GetChatToggle&) { return m_toggle; });
  room.events().on<OfferWideChat>(m_life, [this](const OfferWideChat& offer) { refreshExpandInputView(offer.on); });
}

void GameExpandController::initExpandView() {
  const ScreenMetrics& screen = m_room.screen();
  // An open sheet changes its place with the window, so the chat is aligned again. In the strip
  // its top is left to whoever calls placeChat.
  m_room.page().window().onSize(m_life, [this, &screen](Size) {
    m_frame.chatView->left(screen.besideColumn());
    if (m_isExpanded) placeOnSheet();
  });
  HostView& normal = m_room.layers().getLayerView(LAYER::NORMAL);
  const auto& regions = normal.children();
  // The chat is searched by address and must already be a child of this layer. Inserting at its
  // index puts the overlay directly before it, so the chat is drawn above the sheet.
  const auto chat = std::ranges::find(regions, m_frame.chatView.get(), [](const auto& view) { return &*view; });
  m_overlay = makeRef<HostView>();
  m_overlay->fill().hidden().onLeave([this] { toggleExpandChatView(); });
  normal.insert(m_overlay, int(chat - regions.begin()));
  m_sheet = m_overlay->add<HostView>().width(Dim::match()).height(SheetHeight * screen.scale).bottom(0);
  // Swallowing keeps taps on the sheet from reaching the overlay, which would close it.
  m_sheet->corner(15, Corners::Top).swallow();
  addButton(*m_sheet, "arrow_down").right(15).top(15).onTap([this] { toggleExpandChatView(); });
}

void GameExpandController::placeChat(double top) {
  // With the sheet open, a new top of 120 is merely remembered; closing the sheet then calls this
  // method again with 120 and moves the chat.
  m_chatTop = top;
  if (!m_isExpanded) m_frame.chatView->top(top);
}

void GameExpandController::refreshExpandInputView(bool offered) {
  // Close before hiding: closing makes the button visible again, so the other order would leave it
  // on screen after the offer has ended.
  if (m_isExpanded && !offered) toggleExpandChatView();
  m_toggle->hidden(!offered);
}

void GameExpandController::toggleExpandChatView() {
  const RoomContext& room = m_room;
  // The flag flips first because placeChat tests it and would otherwise leave the chat on the
  // sheet.
  m_isExpanded = !m_isExpanded;
  m_overlay->hidden(!m_isExpanded);
  m_toggle->hidden(m_isExpanded);
  if (!m_isExpanded) return placeChat(m_chatTop);
  if (room.store().getGameMode() == GameType::SudGame) {
    m_sheet->background(black());
  } else {
    m_sheet->background(Night);
  }
  placeOnSheet();
  recordOpening();
}

void GameExpandController::placeOnSheet() {
  const ScreenMetrics& screen = m_room.screen();
  const double below = m_room.host().system.isAndroid() ? screen.statusBarHeight : 0;
  // The sheet hangs from the bottom but the chat is placed from the top, so the edge is computed:
  // height 800 and scale 1 give 450, or 474 on Android with a status bar of 24.
  m_frame.chatView->top(screen.height - SheetHeight * screen.scale + below);
}

void GameExpandController::recordOpening() const {
  const KXWolfRoomMsgDataPool& store = m_room.store();
  const bool isOutside = store.getGameMode() == GameType::SudGame;
  // The game id is added only for a SudGame; other modes report under a different id and page
  // name.
  Record args = Value::map({{"room_id", store.getRoomId()}});
  if (isOutside) args.set("game_type", store.gameId);
  recordExposure(m_room.host(), {.requireId = isOutside ? "18566" : "18377",
                                 .page = isOutside ? "wolf.subgame_room" : "wolf.game_room_billiard",
                                 .action = "content.public_msg_card",
                                 .args = args});
}

}  // namespace kx::room
