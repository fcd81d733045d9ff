#include "game_room/parts/activities/baby/KXWolfRoomCpnWolfBabyPresenter.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "foundation/color/palette.h"
#include "foundation/events/EventBus.h"
#include "game_room/core/LayerManager.h"
#include "game_room/core/RoomContext.h"
#include "game_room/core/api/KXWolfRoomApiManager.h"
#include "game_room/core/api/RoomRows.h"
#include "game_room/core/events/ActivityEvents.h"
#include "platform/Host.h"
#include "platform/services/HostNavigator.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr int Refused = 0, Accepted = 1;

}  // namespace

KXWolfRoomCpnWolfBabyPresenter::KXWolfRoomCpnWolfBabyPresenter(RoomContext& room)
    : m_room(room), m_countdown(room.page()) {
  room.events().on<CoupleInvitation>(m_life, [this](const CoupleInvitation& invitation) { invited(invitation); });
  room.events().on<CoupleAnswer>(m_life, [this](const CoupleAnswer& answer) { answered(answer); });
}

void KXWolfRoomCpnWolfBabyPresenter::invited(const CoupleInvitation& by) {
  m_waiting.push_back({by.gift, by.user, std::floor(m_room.host().unixTime()) + by.seconds});
  if (!m_isBusy) showNext();
}

// Of the invitation that the own user has sent.
void KXWolfRoomCpnWolfBabyPresenter::answered(const CoupleAnswer& answer) {
  if (!answer.isYes) return m_room.page().toast("对方婉拒了你的邀请", 2);
  clearAllInviteHandle();
  m_room.page().toast(answer.user + "已同意成为你的CP，即将开始你们的CP之旅", 2);
}

// ---- One after another

void KXWolfRoomCpnWolfBabyPresenter::showNext() {
  m_turn.restart();
  m_countdown.stop();
  while (!m_waiting.empty()) {
    const Invitation next = std::move(m_waiting.front());
    m_waiting.pop_front();
    const int seconds = int(next.deadline - std::floor(m_room.host().unixTime()));
    if (seconds > 0) return show(next, seconds);
  }
  clearAllInviteHandle();
}

// Each question has a card of its own, so that a tap for the one before answers none. Without a gift or a sender there
// is nothing to ask; it ends in its own time.
void KXWolfRoomCpnWolfBabyPresenter::show(const Invitation& invitation, int seconds) {
  m_isBusy = true;
  m_now = invitation;
  closeAlert();
  if (!invitation.gift.empty() && !invitation.user.kanuid.empty()) openAlert();
  m_countdown.start(seconds, [this](int left) {
    if (m_refuse) m_refuse->text("拒绝(" + std::to_string(left) + "s)");
    if (left == 0) m_room.page().after(1, m_turn, [this] { showNext(); });
  });
}

void KXWolfRoomCpnWolfBabyPresenter::openAlert() {
  PopoverContainerView& sheet = openCard(m_room, {.layer = LAYER::WINDOW, .hasCross = false});
  m_sheet = sheet;
  auto& alert = fillCard<KXWolfBabyAlertView>(sheet, m_room, std::function<void()>([this] { refuse(); }));
  alert.update(KXWolfBabyAlertView::Invited, m_now.gift, m_now.user);
  sheet.onBack([this] {
    if (!m_room.host().lastTap.hasJustCome(*m_sheet)) refuse();
  });
  m_refuse = addCardButton(alert.buttons(), "", [this] { refuse(); });
  m_refuse->background(white()).color(Magenta);
  HostLabel& accepts = addCardButton(alert.buttons(), "接受", [this] { accept(); });
  for (HostLabel* button : {m_refuse.get(), &accepts}) button->size(132, 50).corner(25).marginTop(0);
}

void KXWolfRoomCpnWolfBabyPresenter::closeAlert() {
  m_refuse = {};
  m_sheet.reset();
}

void KXWolfRoomCpnWolfBabyPresenter::clearAllInviteHandle() {
  m_turn.restart();
  m_countdown.stop();
  m_waiting.clear();
  m_isBusy = false;
  closeAlert();
}

// ---- Answers

// Whoever says yes to one has no ear for the others. He hears that he is a couple also when he has left the room. The
// card comes back only when no answer came.
void KXWolfRoomCpnWolfBabyPresenter::accept() {
  m_turn.restart();
  m_countdown.stop();
  closeAlert();
  const Host& host = m_room.host();
  const std::string agreed = "你已同意" + m_now.user.name + "的CP邀请，即将开始你们的CP之旅";
  const auto late = [&host, room = LifeSign(m_life), agreed](const ApiReply& reply) {
    if (reply.ok && !room.on()) host.navigator.toast(agreed);
  };
  m_room.api().call(op::getHandleInvite, {{"targetKanuid", m_now.user.kanuid}, {"type", Accepted}}, host.life(), late,
                    m_life, [this, agreed, turn = LifeSign(m_turn)](const ApiReply& reply) {
                      if (reply.ok) {
                        clearAllInviteHandle();
                        m_room.toast(agreed, 2);
                      } else if (turn.on() && reply.isLost()) {
                        askAgain();
                      } else if (turn.on()) {
                        showNext();
                      }
                    });
}

// Who sent the gift still waits, however long the lost answer took.
void KXWolfRoomCpnWolfBabyPresenter::askAgain() {
  constexpr int Seconds = 10;
  const double now = std::floor(m_room.host().unixTime());
  m_now.deadline = std::max(m_now.deadline, now + Seconds);
  show(Invitation(m_now), int(m_now.deadline - now));
}

// It stays until the server knows, but can't be answered twice.
void KXWolfRoomCpnWolfBabyPresenter::refuse() {
  m_sheet->enabled(false);
  m_room.api().call(op::getHandleInvite, {{"targetKanuid", m_now.user.kanuid}, {"type", Refused}}, m_turn,
                    [this](const ApiReply&) { showNext(); });
}

}  // namespace kx::room
