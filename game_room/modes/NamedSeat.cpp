/*
 * Builds one seat's views in the constructor, with the empty chair in the ground layer and the
 * microphone, menu arrow and number in the marks layer. Taps go back to the presenter, which
 * decides what they do. Each updateUI hands the guest to ModeSeat first and then shows either the
 * guest's marks or the empty chair with its offer, so one seat object serves changing guests.
 */
#include "game_room/modes/NamedSeat.h"

#include <string_view>

#include "game_room/modes/seatTag.h"

namespace kx::room {
namespace {

constexpr HeadLook NamedLook{
    .width = 60,
    .height = 60,
    .corner = 30,
    .emoji = Point{30, 15},
    .coin = {-10, -30},
    .relation = {-14, 60},
    .follow = {-12, -30},
    .badge = Point{-5, -8},
    .pinned = HeadLook::Pinned{.side = 24.5, .top = {17.75, -12.25}, .down = {40, 40}, .laterWins = true},
};

}  // namespace

NamedSeat::NamedSeat(SeatModePresenter& mode, HostView& seat, int number)
    : ModeSeat(mode, seat, NamedLook), m_voice(room(), ground(), NamedLook.width) {
  buildEmptySeat(number);
  whenTapped(headImage(), [this] { this->mode().openCard(guest()); });
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").size(16, 16).left(0).bottom(0);
  m_more = addMenuArrow(marks(), [this](HostView& arrow) { this->mode().openMenu(guest(), arrow); }).right(-8).top(-4);
  m_badge = addSeatTag(marks(), number, white()).color(guestColor("")).centerX().bottom(-6);
  // Top 68 and height 16 end at 84, the height of Whole, so a change here has to be made there
  // too.
  m_nameRow = seat.add<HostLinearLayout>().across().height(16).top(68).centerX();
  m_name = m_nameRow->add<HostLabel>().font(11).maxWidth(70).centerY();
  headView().bringToFront();  // its tips lie over the name
}

void NamedSeat::buildEmptySeat(int number) {
  m_place = ground().add<HostView>().fill().corner(30).background(black(0.2)).border(0.5, white(0.12));
  m_applyIcon = m_place->add<HostImageView>().image("seat_apply").size(24, 24).center();
  m_invitation = m_place->add<HostLabel>().font(12).center();
  whenTapped(*m_place, [this, number] { mode().tapEmptySeat(number); });
}

void NamedSeat::updateUI(const KXWolfRoomUserModel& guest) {
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  m_micOff->hidden(!seated || !mode().isSilent(guest));
  m_more->hidden(!seated || !mode().canManage(guest));
  m_name->text(seated ? guest.name : "虚位以待").color(white(seated ? 1 : 0.8));
  m_place->hidden(seated);
  m_badge->color(guestColor(!seated ? "" : guest.sex == "F" ? "F" : "M"));
  if (!seated) showEmptySeat();
}

// The words are indexed by EmptySeat and must keep its order: Change is 2 and gives "换座". Apply
// has an empty word because the icon stands for it.
void NamedSeat::showEmptySeat() {
  constexpr std::string_view words[] = {"", "已申请", "换座", "邀请", ""};
  const EmptySeat offer = mode().emptySeat();
  m_applyIcon->hidden(offer != EmptySeat::Apply);
  m_invitation->text(words[std::size_t(offer)]).color(white(offer == EmptySeat::Applied ? 0.5 : 1));
  // Reports of voices pass over a seat without a user, so a speaker's effect has to end here when
  // he leaves.
  m_voice.show(false);
}

}  // namespace kx::room
