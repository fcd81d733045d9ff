#include "game_room/modes/chat_seats/KXRoomChatSeatItem.h"

#include <string>
#include <string_view>

#include "foundation/text/ShortNumber.h"
#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/chat_seats/KXWolfRoomModeChatPresenter.h"
#include "game_room/modes/seatTag.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Color Cream{252, 232, 185};
constexpr double TapPause = 0.5;

constexpr HeadLook Look{
    .width = 60,
    .height = 60,
    .corner = 30,
    .emoji = Point{30, 15},
    .coin = {-10, -30},
    .relation = {-14, 60},
    .follow = {-12, -30},
    .badge = Point{-5, -8},
    .pinned = HeadLook::Pinned{.side = 24.5, .top = {17.75, -12}, .down = {40, 40}, .laterWins = true},
};

// How warm a heart value looks: the ground behind it, from its first to its last colour.
struct Warmth {
  std::int64_t from;
  Color begin, end;
};
constexpr Warmth warmths[] = {{13'140, {255, 82, 120}, {255, 140, 60}}, {5'200, {142, 84, 233}, {255, 82, 185}}};

}  // namespace

KXRoomChatSeatItem::KXRoomChatSeatItem(RoomContext& room, KXWolfRoomModeChatPresenter& mode, HostView& seat, int number)
    : KXModeCommonBaseHead(room, seat, Look), m_mode(mode), m_number(number), m_voice(room, ground(), Look.width) {
  buildEmptySeat();
  buildMarks();
  buildLines(seat);
  headView().bringToFront();  // its tips lie over the name
}

void KXRoomChatSeatItem::buildEmptySeat() {
  HostView& place = ground().add<HostView>().fill().corner(30).background(black(0.2)).border(0.5, white(0.12));
  m_applyIcon = place.add<HostImageView>().image("seat_apply").size(24, 24).center();
  m_invitation = place.add<HostLabel>().font(12).center();
  m_place = place;
  place.onTap([this, &place] { tapped(place, [this] { m_mode.tapEmptySeat(m_number); }); });
  headImage().onTap([this] { tapped(headImage(), [this] { m_mode.openCard(*m_guest); }); });
}

void KXRoomChatSeatItem::buildMarks() {
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").size(16, 16).left(0).bottom(0);
  m_more = addMenuArrow(marks(), [this](HostView& arrow) { m_mode.openMenu(*m_guest, arrow); }).right(-8).top(-4);
  m_badge = addSeatTag(marks(), m_number, guestColor("")).centerX().bottom(-6);
}

void KXRoomChatSeatItem::buildLines(HostView& seat) {
  HostLinearLayout& nameRow = seat.add<HostLinearLayout>().across().height(16).top(68).centerX();
  m_crown = nameRow.add<HostImageView>().image("crown_1").size(13, 13).centerY().marginRight(2);
  m_name = nameRow.add<HostLabel>().font(11).maxWidth(70).centerY();

  HostLinearLayout& hearts =
      seat.add<HostLinearLayout>().across().height(14).top(85).centerX().corner(7).padding({6, 0, 6, 0});
  m_fire = hearts.add<HostImageView>().image("heart").size(9, 9).centerY().marginRight(2);
  m_hearts = hearts.add<HostLabel>().font(9, Weight::Medium).centerY();
  m_heartRow = hearts;
  hearts.onTap([this, &hearts] { tapped(hearts, [this] { m_mode.openSupportList(*m_guest); }); });
}

void KXRoomChatSeatItem::tapped(HostView& view, const std::function<void()>& action) {
  safeClick(room().page(), view, TapPause);
  action();
}

void KXRoomChatSeatItem::updateUI(const KXWolfRoomUserModel& guest) {
  KXModeCommonBaseHead::updateUI(guest);
  m_guest = &guest;
  const bool seated = guest.isHaveSeatUser();
  m_micOff->hidden(!seated || !m_mode.isSilent(guest));
  m_more->hidden(!seated || !m_mode.canManage(guest));
  m_crown->gone(!seated || guest.crown != 1);
  m_heartRow->hidden(!seated);
  m_name->text(seated ? guest.name : "虚位以待").color(white(seated ? 1 : 0.8));
  m_place->hidden(seated);
  if (!seated) return showEmptySeat();
  m_badge->background(guestColor(guest.sex == "F" ? "F" : "M"));
  showHeartValue(guest.like_value);
}

void KXRoomChatSeatItem::showEmptySeat() {
  constexpr std::string_view words[] = {"", "已申请", "换座", "邀请"};
  const EmptySeat offer = m_mode.emptySeat();
  m_applyIcon->hidden(offer != EmptySeat::Apply);
  m_invitation->text(words[std::size_t(offer)]).color(white(offer == EmptySeat::Applied ? 0.5 : 1));
  m_voice.show(false);
}

void KXRoomChatSeatItem::showHeartValue(std::int64_t value) {
  m_hearts->text(shortNumber(value));
  const Warmth* warmth = nullptr;
  for (const Warmth& each : warmths) {
    if (value >= each.from && !warmth) warmth = &each;
  }
  m_fire->gone(warmth);
  m_hearts->color(warmth ? Cream : white(0.5));
  m_heartRow->background(clear());
  if (warmth) m_heartRow->background(Gradient{{warmth->begin, warmth->end}});
}

void KXRoomChatSeatItem::updateSeatVoiceEffect(bool speaking) { m_voice.show(speaking); }

}  // namespace kx::room
