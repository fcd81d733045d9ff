/*
 * Lays out eight chairs in two rows and keeps their crowns and heart values up to date. The
 * records live in the seat pool, and the board of seat views is built on that same pool. A push
 * therefore only changes records and then calls redraw. Taps on a heart row come back here to open
 * the support list.
 */
#include "game_room/modes/chat_seats/KXWolfRoomModeChatPresenter.h"

#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/events/ChannelEvents.h"
#include "game_room/modes/SupportList.h"
#include "game_room/modes/chat_seats/showChatRules.h"
#include "platform/Host.h"
#include "platform/services/HostEventChannel.h"

namespace kx::room {
namespace {

constexpr Size Board{375, 265};
constexpr int SeatCount = 8, InRow = 4, CrownPush = 1201;
constexpr double ColumnStep = 86, RowStep = 119, FirstRow = 26;
// Centres a row: three steps of 86 and a chair of 60 make 318, which leaves 28.5 on either side of
// 375.
constexpr double FirstColumn = (Board.width - ((InRow - 1) * ColumnStep + KXRoomChatSeatItem::Whole.width)) / 2;

}  // namespace

KXWolfRoomModeChatPresenter::KXWolfRoomModeChatPresenter(const ModeServices& given)
    : SeatModePresenter(given, {.guests = "chatting_info", .endsCompany = SeatRules::Moving, .logsReturn = true}),
      m_seats(addSeats<SeatPool<>>(SeatCount)),
      m_stage(addStage<SeatBoard<KXRoomChatSeatItem>>(m_seats)) {
  HostView& surface = addSurface(Board);
  surface.add<HostView>().size(335, 0.5).top(0).centerX().background(white(0.09));
  for (int i = 0; i < SeatCount; ++i) {
    HostView& place = surface.add<HostView>().size(KXRoomChatSeatItem::Whole.width, KXRoomChatSeatItem::Whole.height);
    // For i = 5 this gives column 1 and row 1, so left 114.5 and top 145. The division must stay
    // between integers to yield a row.
    place.left(FirstColumn + i % InRow * ColumnStep).top(FirstRow + i / InRow * RowStep);
    m_stage.add(*this, place, i + 1);
  }
  room().host().events.on(channel::WindowAppear, life, [this](const Value&) {
    for (const auto& seat : m_stage.seats()) seat->silence();
  });
}

void KXWolfRoomModeChatPresenter::receivePushEventIMData(int eventId, const Value& push) {
  if (eventId != CrownPush) return;
  if (const std::string crowned = push["crownKanuid"].text(); !crowned.empty()) {
    // Sets the crown on one guest and takes it from the others. A push without crownKanuid leaves
    // it where it is.
    for (const auto& guest : m_seats.seats) guest->crown = guest->kanuid == crowned;
  }
  if (KXWolfRoomUserModel* guest = m_seats.getItemByKanuId(push["syncKanuid"].text()))
    guest->like_value = push["syncLoveValue"].whole();
  redraw();
}

void KXWolfRoomModeChatPresenter::openSupportList(const KXWolfRoomUserModel& guest) const {
  room().api().DDStatistic("chat002");
  showSupportList(room(), *services.beforeGameContainerView, {.kanuid = guest.kanuid, .name = guest.name},
                  services.avatarViewAction);
}

void KXWolfRoomModeChatPresenter::gameIntroduceClick() {
  room().api().DDStatistic("chat001");
  // The Ref outlives a closed sheet, so a missing parent tells that it may be shown again.
  if (!m_rules || !m_rules->parent()) m_rules = showChatRules(room());
}

}  // namespace kx::room
