/*
 * Builds the parts that the audio room's seats share and shows or hides them by who sits there.
 * The constructor makes the free seat, the mute mark and the menu arrow once and ties their taps
 * to the mode; updateUI then only switches them for the current guest. Derived seats set their own
 * size and place the head.
 */
#include "game_room/modes/four_guests/FourAudioSeat.h"

#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"

namespace kx::room {
namespace {

constexpr double Sticker = 24.5, TopSticker = 28;

// Derives the places around the head from its side, so that heads of 50 and 40 can share them.
// With 50, the top sticker starts at (11, -14), half of it above the head, and the lower one at
// (37.75, 25.5), centred on the right edge.
HeadLook roundLook(double side) {
  return {.width = side,
          .height = side,
          .corner = side / 2,
          .follow = {(side - 88) / 2, -side / 2 - 20},
          .badge = Point{(side - HeadLook::BadgeWidth) / 2, side / 2 - 38},
          .pinned = HeadLook::Pinned{.side = Sticker,
                                     .top = {(side - TopSticker) / 2, -TopSticker / 2},
                                     .down = {side - Sticker / 2, side - Sticker},
                                     .showsCompany = false,
                                     .topSide = TopSticker}};
}

}  // namespace

FourAudioSeat::FourAudioSeat(KXWolfRoomModeFourPresenter& mode, HostView& seat, int position, const Look& look)
    : ModeSeat(mode, seat, roundLook(look.side)), m_voice(room(), ground(), look.side + 2 * look.ripple) {
  m_free = ground().add<HostView>().fill().corner(look.side / 2).background(black(0.2));
  m_free->add<HostImageView>().image("seat_empty").fill();
  // Added after the picture and filled with a solid colour, so it covers the picture unless it is
  // hidden.
  m_invitation = m_free->add<HostLabel>().font(11, Weight::Medium).align(Align::Center);
  m_invitation->fill().corner(look.side / 2).background({58, 44, 104}).border(0.5, white(0.2));
  whenTapped(
      *m_free, [&mode, position] { mode.tapFreeSeat(position); }, look.tapPause);
  // guest() is asked at the tap and not here, since the seat's user changes during its life.
  whenTapped(
      headImage(), [this, &mode] { mode.openCard(guest()); }, look.tapPause);

  m_silent = marks().add<HostView>().size(24, 24).center().corner(12).background(black(0.35)).touchable(false);
  m_silent->add<HostImageView>().image("mic_muted").size(20, 20).center();
  m_arrow = marks().add<HostView>().size(24, 24).top(-6);
  if (look.menuAtLeft) {
    m_arrow->left(-8);
  } else {
    m_arrow->right(-8);
  }
  HostView& mark = m_arrow->add<HostView>().size(15, 15).center().corner(7.5).background(black(0.5));
  m_arrow->add<HostImageView>().image("arrow_down").size(9, 9).center();
  m_arrow->onTap([this, &mode, &mark] { mode.openMenu(guest(), mark); });
}

void FourAudioSeat::updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) {
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  m_free->hidden(seated);
  m_silent->hidden(!seated || !mode().isSilent(guest));
  m_arrow->hidden(!seated || !mode().canManage(guest));
  // Otherwise a ripple that was running when the user left could go on around the free seat.
  if (!seated) m_voice.hiddenContentView();
}

}  // namespace kx::room
