/*
 * Opens the panel as a sheet, fills its sections and keeps them up to date. An opening takes fresh
 * facts into m_state, builds the sheet, shows what is known already and then asks the server; each
 * answer changes m_state and calls refresh, which makes the items anew. Touches go to
 * PanelTouches, which closes or refreshes the panel through two callbacks. The listeners last as
 * long as this object and also run while no sheet is open, when refresh does nothing.
 */
#include "game_room/parts/settings/KXWolfRoomCpnSetWindow.h"

#include <utility>

#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "foundation/sheet/PopoverContainerView.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/api/roomCalls.h"
#include "game_room/core/defs/RoomColors.h"
#include "game_room/core/events/TopBarEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RedDots.h"
#include "game_room/core/state/RoomGotos.h"
#include "game_room/core/state/RoomRoles.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/settings/KXWolfRoomCpnSetView.h"
#include "platform/Host.h"
#include "platform/services/TextStore.h"
#include "platform/values/Json.h"
#include "platform/views/HostLabel.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/HostScrollView.h"

namespace kx::room {
namespace {

using enum BottomCellType;
constexpr std::string_view KeptEntrances = "configEntranceSpKey";
constexpr double MostOfScreen = 0.85, Corner = 16;

}  // namespace

KXWolfRoomCpnSetWindow::KXWolfRoomCpnSetWindow(RoomContext& room)
    : m_room(room), m_touches(room, m_state, {[this] { dismissSetView(); }, [this] { refresh(); }}) {
  listen();
}
// Defined here since the header only declares the section's class, and unique_ptr needs the whole
// type to delete it.
KXWolfRoomCpnSetWindow::~KXWolfRoomCpnSetWindow() = default;

void KXWolfRoomCpnSetWindow::listen() {
  const RedDots& dots = m_room.store().redDots;
  m_binder.watch([&dots] { return dots.integralMallRedDot(); }, [this](bool news) { m_state.mallHasNews = news; });
  m_binder.watch([&dots] { return dots.moreBtnRedDotInfo(); }, [this] { refresh(); });
  m_binder.watch([&gotos = m_room.store().gotos] { return gotos.areComing(); },
                 [this](bool coming) {
                   refresh();
                   // A touch that waited for the addresses is carried out only if the sheet is
                   // still open and not on its way out; dismissSetView disables it before it
                   // leaves.
                   if (m_sheet && m_sheet->isEnabled() && !coming) m_touches.addressesCame();
                 });

  m_room.events().on<RefreshRedPacketSwitch>(m_life, [this](const RefreshRedPacketSwitch&) {
    m_state.redPacket.reset();  // the store knows better now
    m_state.managerPower = m_room.store().roles.runsRoom();
    refresh();
  });
  m_room.events().on<PanelFlushSwitchUpdate>(m_life, [this](const PanelFlushSwitchUpdate& update) {
    // Only 1 and 2 are states of the switch. Another value, such as 3, brings just its text and
    // leaves the switch as it was.
    if (update.state == 1 || update.state == 2) m_room.store().switches.setFlushSwitchStatus(update.state);
    m_room.toast(update.text, 2);
    refresh();
  });
}

// ---- Opening

void KXWolfRoomCpnSetWindow::initUI(HostView& layer) {
  // The sheet counts as open until it has disappeared, so an opening during its way out is ignored
  // as well.
  if (m_sheet) return;
  // The state begins anew, except that the last known red packet switch is carried over until a
  // configuration or a push replaces it.
  m_state = {.managerPower = m_room.store().roles.runsRoom(), .redPacket = m_state.redPacket};
  // The entrances of the last answer bridge the time until the new one, and stay if that fails.
  m_state.entrances = parseJson(m_room.host().preferences.get(KeptEntrances, ""));
  m_touches.opened();
  buildSheet(layer);
  refresh();
  ask();
}

void KXWolfRoomCpnSetWindow::buildSheet(HostView& layer) {
  PopoverContainerView& sheet = openSheet(m_room.page(), &layer);
  m_sheet = sheet;
  sheet.panel().corner(Corner, Corners::Top);
  HostScrollView& scroll = sheet.panel().add<HostScrollView>();
  scroll.width(Dim::match()).maxHeight(m_room.screen().height * MostOfScreen).indicator(false);
  const double bar = m_room.bridge().windowBottomMargin();
  // A margin of 34 at the window's bottom gives 35, none gives 10.
  m_column = scroll.add<HostLinearLayout>().width(Dim::match()).padding({0, 0, 0, bar > 0 ? bar + 1 : 10});
  m_tools = addSection("工具", cellType_Function);
  m_play = addSection("玩法", cellType_GamePlay);
  // Without the right to manage, m_games stays null for this opening. A right gained meanwhile
  // adds the section at the next one.
  if (m_state.managerPower) m_games = addSection("模板", cellType_GameTemplate);
  sheet.didDisappear(m_life, [this] {
    // The sections refer to views inside the sheet, so they go before it. Emptying m_sheet is what
    // lets initUI open the panel again.
    for (auto* section : {&m_tools, &m_play, &m_games, &m_interaction}) section->reset();
    m_sheet.reset();
  });
}

// Appends a title and its collection to the column, so the order of calls is the order on the
// screen.
std::unique_ptr<KXWolfRoomCpnSetView> KXWolfRoomCpnSetWindow::addSection(std::string_view title, BottomCellType kind) {
  m_column->add<HostLabel>()
      .text(title)
      .font(15, Weight::Semibold)
      .color(TITLE_COL)
      .marginLeft(20)
      .marginTop(18)
      .marginBottom(15);
  return std::make_unique<KXWolfRoomCpnSetView>(*m_column, kind, [this, kind](const PanelItem& item) {
    if (kind == cellType_InteractionTools) return m_touches.dealInteractionToolsItem(item);
    m_touches.dealItemClickFunction(item);
  });
}

// Touches meanwhile reach nothing: an item must not open twice.
void KXWolfRoomCpnSetWindow::dismissSetView() {
  if (!m_sheet) return;
  m_sheet->enabled(false);
  m_sheet->dismiss();
}

// ---- What it shows

void KXWolfRoomCpnSetWindow::refresh() {
  if (!m_sheet) return;
  m_tools->updateCollectionView(toolItems(m_room, m_state));
  m_play->updateCollectionView(playItems(m_room, m_state));
  if (m_games) m_games->updateCollectionView(gameItems(m_room, m_state.hiddenGames));
}

// The requests are bound to this object, not to the sheet: an answer that comes after closing
// still updates the state and the kept entrances.
void KXWolfRoomCpnSetWindow::ask() {
  if (m_state.managerPower) {
    m_room.api().call(op::roomconfigInfo, {}, m_life, [this](const ApiReply& reply) {
      if (!reply.ok) return;
      m_state.configure(reply.data);
      refresh();
    });
  }
  m_room.api().call(op::requestConfigEntranceInfo, {}, m_life, [this](const ApiReply& reply) {
    if (!reply.ok) return;
    const Value entrances = reply.data["playButtons"];
    // An answer without a list empties the kept entrances too, so that withdrawn ones do not come
    // back from the store.
    m_state.entrances = entrances.isList() ? entrances : Value::list();
    m_room.host().preferences.set(KeptEntrances, toJson(m_state.entrances));
    refresh();
  });
  interactionList(m_room, "room_more_tool_pannel", m_life, [this](const Value& tools) { showInteractionTools(tools); });
}

void KXWolfRoomCpnSetWindow::showInteractionTools(const Value& tools) {
  // Arrives after the other sections are built, hence always last. Without tools there is not even
  // a title; a second answer during one opening fills the same section again.
  if (!m_sheet || tools.empty()) return;
  if (!m_interaction) m_interaction = addSection("互动工具", cellType_InteractionTools);
  m_interaction->updateCollectionView(interactionItems(tools));
}

}  // namespace kx::room
