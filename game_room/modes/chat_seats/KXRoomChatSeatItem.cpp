/*
 * Builds one chair of the chat board and redraws it from a guest's record. The constructor lays
 * out the parts once: a crown before the name, and below it a row with heart and number that opens
 * the guest's support list on a tap. Each later updateUI lets NamedSeat draw first, then shows or
 * hides those parts and passes the heart value on to be styled.
 */
#include "game_room/modes/chat_seats/KXRoomChatSeatItem.h"

#include "foundation/text/ShortNumber.h"
#include "game_room/modes/chat_seats/KXWolfRoomModeChatPresenter.h"
#include "platform/views/HostLabel.h"

namespace kx::room {
namespace {

constexpr Color Cream{252, 232, 185};

// How warm a heart value looks: the ground behind it, from its first to its last colour.
struct Warmth {
  std::int64_t from;
  Color begin, end;
};
// The search below takes the first entry that the value reaches, so the highest threshold must
// stand first. 6'000 misses 13'140 and takes the second.
constexpr Warmth warmths[] = {{13'140, {255, 82, 120}, {255, 140, 60}}, {5'200, {142, 84, 233}, {255, 82, 185}}};

}  // namespace

KXRoomChatSeatItem::KXRoomChatSeatItem(KXWolfRoomModeChatPresenter& mode, HostView& seat, int number)
    : NamedSeat(mode, seat, number), m_crown(makeRef<HostImageView>()) {
  m_crown->image("crown_1").size(13, 13).centerY().marginRight(2);
  nameRow().insert(m_crown, 0);

  HostLinearLayout& hearts =
      seat.add<HostLinearLayout>().across().height(14).top(85).centerX().corner(7).padding({6, 0, 6, 0});
  m_fire = hearts.add<HostImageView>().image("heart").size(9, 9).centerY().marginRight(2);
  m_hearts = hearts.add<HostLabel>().font(9, Weight::Medium).centerY();
  m_heartRow = hearts;
  whenTapped(hearts, [this, &mode] { mode.openSupportList(guest()); });
  headView().bringToFront();
}

void KXRoomChatSeatItem::updateUI(const KXWolfRoomUserModel& guest) {
  NamedSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  m_crown->gone(!seated || guest.crown != 1);
  m_heartRow->hidden(!seated);
  if (seated) showHeartValue(guest.like_value);
}

void KXRoomChatSeatItem::showHeartValue(std::int64_t value) {
  m_hearts->text(shortNumber(value));
  const Warmth* warmth = nullptr;
  for (const Warmth& each : warmths) {
    if (value >= each.from && !warmth) warmth = &each;
  }
  m_fire->gone(warmth);
  m_hearts->color(warmth ? Cream : white(0.5));
  // The value may fall below 5'200 or the chair change hands, so the old gradient goes first.
  m_heartRow->background(clear());
  if (warmth) m_heartRow->background(Gradient{{warmth->begin, warmth->end}});
}

}  // namespace kx::room
