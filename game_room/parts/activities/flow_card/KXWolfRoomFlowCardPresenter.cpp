/*
 * Opens the sheet with the user's flow cards when an event asks for it and passes later events on
 * to the list while it is open. The sale lives here and not in the list, so a payment under way
 * outlasts the sheet.
 */
#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomSwitches.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardListView.h"

namespace kx::room {

KXWolfRoomFlowCardPresenter::KXWolfRoomFlowCardPresenter(RoomContext& room) : m_room(room), m_sale(room.page()) {
  room.events().on<ShowFlowCardList>(m_life, [this](const ShowFlowCardList&) { show(); });
  room.events().on<FlowCardStatus>(m_life, [this](const FlowCardStatus&) {
    // Fetches again only when no card works for the room any more. After a use the `used` callback
    // does it.
    if (m_list && !m_room.store().switches.getFlowCardUsing()) m_list->refreshCardList();
  });
  room.events().on<FlowCardVisitors>(m_life, [this](const FlowCardVisitors& visitors) {
    if (m_list) m_list->updateEnterRoomPeopleNum(visitors);
  });
}

void KXWolfRoomFlowCardPresenter::show() {
  // One sheet at a time; asking again while it is open changes nothing.
  if (m_list) return;
  PopoverContainerView& sheet =
      openSheet(m_room.page(), &m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL)).ground(black(0.4));
  sheet.panel().height(550).corner(10, Corners::Top).clip();
  // The list goes with its sheet, so the pointer has to be cleared before another event uses it.
  sheet.didDisappear(m_life, [this] { m_list = nullptr; });
  // The answer to a payment may come after the sheet has closed or this presenter has ended. The
  // guard covers the latter, the check of m_list the former.
  const std::function<void()> used = m_life.guard([this] {
    if (m_list) m_list->refreshCardList();
  });
  m_list = &fillCard<KXWolfRoomFlowCardListView>(sheet, m_room, m_sale, used);
  m_room.api().DDStatistic("flow_en");
}

}  // namespace kx::room
