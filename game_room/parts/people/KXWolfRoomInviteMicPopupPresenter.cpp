/*
 * Shows the host's invitation to the microphone over the room and sends the user's answer. Each
 * InvitedToMic event closes the popup that is up, keeps the new invitation and its fans setting,
 * builds the card and starts a countdown of ten ticks. Accepting and refusing both close the card
 * before the server is called; the end of the countdown closes it without a call. Pending ticks
 * hang on m_life, which each close restarts, while the event subscription hangs on m_listening and
 * so outlives the single popups.
 */
#include "game_room/parts/people/KXWolfRoomInviteMicPopupPresenter.h"

#include <algorithm>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "foundation/page/ScreenMetrics.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/SeatEvents.h"
#include "game_room/core/state/KXWolfRoomMsgDataPool.h"
#include "game_room/core/state/RoomRoles.h"
#include "platform/Host.h"
#include "platform/PageHost.h"
#include "platform/views/LastTap.h"
#include "platform/views/PageWindow.h"

namespace kx::room {
namespace {

constexpr int Patience = 10;

}  // namespace

KXWolfRoomInviteMicPopupPresenter::KXWolfRoomInviteMicPopupPresenter(RoomContext& room) : m_room(room) {
  room.events().on<InvitedToMic>(m_listening,
                                 [this](const InvitedToMic& event) { showPopupInviteMic(event.invitation); });
}

// The order matters: close() ends the former countdown before a new one starts, and m_fans must be
// set before build, which reads it to decide on the fans line. countDown comes last because it
// writes to m_wait, which build makes.
void KXWolfRoomInviteMicPopupPresenter::showPopupInviteMic(const Value& invitation) {
  close();
  m_invitation = invitation;
  const Value extra = invitation["extra"], fans = invitation["noticeFansBySeat"];
  const bool knowsFans = extra && fans;
  // A noticeFansBySeat of 0 means on, any other number off. Without extra or that field the line
  // is left out and the switch counts as off.
  m_fans = {.known = knowsFans,
            .on = knowsFans && fans.num(1) == 0,  // nobody is told by a switch that one doesn't see
            .limit = int(invitation["noticeFansBySeatNumLimit"].num(3)),
            .used = int(invitation["noticeFansBySeatNum"].num())};
  build(invitation);
  countDown(Patience);
}

void KXWolfRoomInviteMicPopupPresenter::build(const Value& invitation) {
  m_view = m_room.layers().getLayerView(LAYER::WINDOW).add<HostView>().fill().background(black(0.4)).swallow();
  m_view->onBack([this] {
    // Back is ignored while the popup has only just come, so a press aimed at what was there
    // before doesn't refuse.
    if (!m_room.host().lastTap.hasJustCome(*m_view)) refuse();
  });
  HostView& card =
      m_view->add<HostView>().size(m_room.screen().column - 60, 383).center().corner(15).background(white()).swallow();
  card.add<HostImageView>().image("close_gray").size(24, 24).right(12).top(12).onTap([this] { refuse(); });
  HostImageView& host = card.add<HostImageView>().size(120, 120).centerX().top(36).corner(60);
  host.image(m_room.bridge().pictureUrl(invitation["extra"]["master_avatar"].text()));
  card.add<HostLabel>()
      .text("主持人")
      .font(11, Weight::Medium)
      .color(white())
      .align(Align::Center)
      .size(56, 20)
      .corner(10)
      .background(Gold)
      .centerX()
      .top(146);
  card.add<HostLabel>().text("接受上麦").font(18, Weight::Medium).color(Ink).centerX().top(182);
  card.add<HostLabel>().text("上麦和我一起玩呗~").font(14).color(Quiet).centerX().top(212);
  if (m_fans.known) addFansLine(card);
  card.add<HostLabel>()
      .text("接受")
      .font(16, Weight::Medium)
      .color(white())
      .align(Align::Center)
      .size(200, 50)
      .corner(25)
      .background(Blue)
      .centerX()
      .top(278)
      .onTap([this] { accept(); });
  m_wait = card.add<HostLabel>().font(14).color(Quiet).centerX().top(342).onTap([this] { refuse(); });
}

void KXWolfRoomInviteMicPopupPresenter::addFansLine(HostView& card) {
  HostView& line = card.add<HostView>().wrap().centerX().top(244).onTap([this] { fansTapped(); });
  m_box = line.add<HostImageView>().size(14, 14).left(0).centerY();
  line.add<HostLabel>()
      .text("上麦时通知我的粉丝（每日" + std::to_string(m_fans.limit) + "次机会）")
      .font(12)
      .color(Quiet)
      .left(20)
      .centerY();
  showFansLine();
}

// Needs m_box, which exists only when m_fans.known let addFansLine make it. A checked box fades
// once the chances are gone: limit 3 with 3 used gives alpha 0.4, with 2 used it gives 1.
void KXWolfRoomInviteMicPopupPresenter::showFansLine() {
  m_box->image(m_fans.on ? "check_round" : "check_empty").alpha(m_fans.on && m_fans.usedUp() ? 0.4 : 1);
}

// With the box checked and no chances left, a tap only brings the toast; the box stays checked and
// accept still sends it as on.
void KXWolfRoomInviteMicPopupPresenter::fansTapped() {
  if (m_fans.on && m_fans.usedUp()) return m_room.toast("今日提醒机会已用光", 2);
  m_fans.on = !m_fans.on;
  showFansLine();
}

// Writes the seconds left and books the next tick: 10 at first, 8 two ticks later, and 0 closes. A
// close in between restarts m_life, so the booked tick can't count on in the next popup.
void KXWolfRoomInviteMicPopupPresenter::countDown(int seconds) {
  if (seconds <= 0) return close();
  m_wait->text("再等一下(" + std::to_string(seconds) + "s)");
  m_room.page().after(1, m_life, [this, seconds] { countDown(seconds - 1); });
}

// An invitation without a flag can't be answered, so the tap does nothing and the popup stays.
// Otherwise the popup goes before the host is checked: without a host the user gets a toast and no
// call is made.
void KXWolfRoomInviteMicPopupPresenter::accept() {
  if (!m_invitation["flag"]) return;
  m_room.api().DDStatistic("invite004");
  const Value invitation = m_invitation;
  const bool tellsFans = m_fans.on;
  close();
  if (!m_room.store().roles.isHasHost()) return m_room.toast("没有主持人时无法申请成为游戏嘉宾", 2);
  m_room.api().call(op::acceptInvite, {{"flag", invitation["flag"]},
                                       {"flag_role", invitation["flagRole"]},
                                       {"type", invitation["inviteType"]},
                                       {"fans_switch", tellsFans}});
}

void KXWolfRoomInviteMicPopupPresenter::refuse() {
  m_room.api().DDStatistic("invite003");
  close();
  m_room.api().call(op::refuseInvite);
}

// Also runs when nothing is shown, as before the first invitation. m_invitation and m_fans keep
// their values until the next invitation overwrites them.
void KXWolfRoomInviteMicPopupPresenter::close() {
  m_life.restart();
  m_view.reset();
}

}  // namespace kx::room
