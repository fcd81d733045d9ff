/*
 * Lays out one large seat for the host or the honoured guest: a light behind the head and a name
 * plate over its lower edge. The position given to the constructor settles which of the two it is,
 * for good; updateUI then changes just the name, after the shared parts.
 */
#include "game_room/modes/four_guests/KXWOLFRoomFourAudioHostAndGuestItem.h"

#include "foundation/color/palette.h"
#include "game_room/core/RoomContext.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double LargeSeat = 107, LargeHead = 50, WidestPlate = 80;

}  // namespace

KXWOLFRoomFourAudioHostAndGuestItem::KXWOLFRoomFourAudioHostAndGuestItem(KXWolfRoomModeFourPresenter& mode,
                                                                         HostView& seat, int position)
    : FourAudioSeat(mode, seat, position, {.side = LargeHead, .ripple = 7, .menuAtLeft = true, .tapPause = 0.5}),
      m_isHost(position == KXWolfRoomModeFourDataPool::const_host_position) {
  seat.size(LargeSeat, LargeSeat);
  headView().center();
  // With the label hidden, the picture of the free seat below it shows.
  invitation().hidden();
  HostImageView& light = seat.add<HostImageView>().image(m_isHost ? "four_host" : "four_guest").fill();
  // The head is already in the seat, so the light has to go behind it.
  light.sendToBack();
  room().page().animate(light).scale(0.6, 1).alpha(0, 1).seconds(0.6).curve(Curve::Decel).start();

  HostLinearLayout& plate =
      seat.add<HostLinearLayout>().across().height(15).maxWidth(WidestPlate).corner(7.5).background(black(0.55));
  // The head covers 28.5 to 78.5 of the seat's 107, so the plate overlaps it by 6.5 and must let
  // taps through to it.
  plate.padding({2, 0, 6, 0}).centerX().top(72).touchable(false);
  HostLabel& role =
      plate.add<HostLabel>().text(m_isHost ? "主" : "宾").font(8, Weight::Bold).color(white()).align(Align::Center);
  role.size(11, 11).corner(5.5).background(m_isHost ? Gold : Magenta).centerY().marginRight(3);
  m_name = plate.add<HostLabel>().font(10, Weight::Medium).color(white()).centerY();
}

void KXWOLFRoomFourAudioHostAndGuestItem::updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) {
  FourAudioSeat::updateUI(guest);
  m_name->text(guest.isHaveSeatUser() ? guest.name : m_isHost ? "主持" : "嘉宾");
}

}  // namespace kx::room
