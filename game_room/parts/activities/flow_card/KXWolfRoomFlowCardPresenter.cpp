#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardPresenter.h"

#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/defs/MessageID.h"
#include "game_room/core/events/ActivityEvents.h"
#include "game_room/core/events/PageEvents.h"
#include "game_room/parts/activities/activityLook.h"
#include "game_room/parts/activities/flow_card/KXWolfRoomFlowCardListView.h"

namespace kx::room {

KXWolfRoomFlowCardPresenter::KXWolfRoomFlowCardPresenter(RoomContext& room) : m_room(room) {
  room.events().on<ShowFlowCardList>(m_life, [this](const ShowFlowCardList&) { show(); });
  room.events().on<IMPushMessage>(m_life, [this](const IMPushMessage& message) {
    const MessageID id{message.eventId};
    if (id == MessageID::KX_WOLF_ROOM_FLOW_CARD_STATUS_EVENTID && message.push["state"].num() != 1 && m_list)
      m_list->refreshCardList();
    if (id == MessageID::KX_WOLF_ROOM_FLOW_COUNT_CHANGED_EVENTID && m_list)
      m_list->updateEnterRoomPeopleNum(message.push);
  });
}

void KXWolfRoomFlowCardPresenter::show() {
  if (m_list) return;
  PopoverContainerView& sheet =
      openSheet(m_room.page(), &m_room.layers().getLayerView(LAYER::MIDDLE_LEVEL)).ground(black(0.4));
  sheet.panel().height(550).corner(10, Corners::Top).clip();
  sheet.didDisappear(m_life, [this] { m_list = nullptr; });
  const std::function<void()> used = m_life.guard([this] {
    if (m_list) m_list->refreshCardList();
  });
  m_list = &fillCard<KXWolfRoomFlowCardListView>(sheet, m_room, used);
  m_room.api().DDStatistic("flow_en");
}

}  // namespace kx::room
