/*
 * Lays out an ordinary seat as a card: the head at the left, name and value beside it, and a row
 * of givers below a line. The constructor builds the views once and keeps references to them, and
 * updateUI fills them in for whoever sits there or, on a free seat, shows what the viewer may do
 * with it.
 */
#include "game_room/modes/four_guests/KXWOLFRoomFourAudioSeatItem.h"

#include <string>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/text/ShortNumber.h"
#include "game_room/core/KXWolfBridge.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/four_guests/KXWolfRoomModeFourPresenter.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr Size Card{162.5, 112};
constexpr double SmallHead = 40, Giver = 26;
constexpr Color Violet{142, 108, 255};

}  // namespace

KXWOLFRoomFourAudioSeatItem::KXWOLFRoomFourAudioSeatItem(KXWolfRoomModeFourPresenter& mode, HostView& seat,
                                                         int position)
    : FourAudioSeat(
          mode, seat, position,
          {.side = SmallHead, .ripple = 3, .menuAtLeft = false, .tapPause = KXWolfRoomModeFourPresenter::SeatPause}) {
  seat.size(Card.width, Card.height);
  HostView& ground = seat.add<HostView>().fill().corner(14).border(0.5, white(0.16));
  // The shared head is in the seat before this ground is added, so the ground has to be sent
  // behind it.
  ground.background(Gradient{{white(0.16), white(0.05)}, Gradient::TopToBottom}).sendToBack();
  headView().left(12).top(13);
  HostLabel& number = marks().add<HostLabel>().text(std::to_string(position)).font(9, Weight::Bold).color(white());
  number.align(Align::Center).size(16, 12).corner(6).background(Violet).centerX().bottom(-5).touchable(false);
  buildLines(seat);
  buildGivers(seat);
  headView().bringToFront();  // its tips lie over the name
}

void KXWOLFRoomFourAudioSeatItem::buildLines(HostView& seat) {
  // The lines begin at 62: the head ends at 12 + 40 = 52, and 10 stay free.
  HostLinearLayout& first = seat.add<HostLinearLayout>().across().gap(4).height(16).left(62).right(10).top(16);
  m_name = first.add<HostLabel>().font(13, Weight::Medium).color(white()).centerY();
  m_fortune = first.add<HostImageView>().size(34, 15).fit(PictureFit::Fit).centerY().priority(1);
  HostLinearLayout& second = seat.add<HostLinearLayout>().across().gap(2).height(14).left(62).top(37);
  second.add<HostImageView>().image("hot").size(12, 12).centerY();
  m_value = second.add<HostLabel>().font(11, Weight::Medium).color(PaleGold).centerY();
  m_valueRow = second;
}

void KXWOLFRoomFourAudioSeatItem::buildGivers(HostView& seat) {
  seat.add<HostView>().height(0.5).left(12).right(12).top(69).background(white(0.14));
  HostLinearLayout& row = seat.add<HostLinearLayout>().across().gap(12).height(Giver).centerX().top(78);
  // Fills the references that updateUI goes through, so the row has to be built before the first
  // update.
  for (auto& giver : m_givers) giver = row.add<HostImageView>().size(Giver, Giver).corner(Giver / 2);
}

void KXWOLFRoomFourAudioSeatItem::updateUI(const KXWolfRoomModeFourMediaGuestModel& guest) {
  FourAudioSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  m_name->text(seated ? guest.name : "虚位以待").color(white(seated ? 1 : 0.7));
  m_valueRow->hidden(!seated);
  m_value->text(shortNumber(guest.like_value));
  // Without an icon the view gives up its place in the row as well.
  m_fortune->image(guest.fortune_icon).gone(guest.fortune_icon.empty());
  for (std::size_t i = 0; i < m_givers.size(); ++i) {
    // The row keeps its length whatever the list holds. With two avatars the first two places get
    // pictures and the rest show seat_empty; avatars beyond the last place are left out, and a
    // free seat shows none.
    const bool known = seated && i < guest.contributeAvatar.size();
    m_givers[i]->image(known ? room().bridge().pictureUrl(guest.contributeAvatar[i]) : "seat_empty");
  }
  if (!seated) showInvitation();
}

// The crown brings a frame of its own.
Value KXWOLFRoomFourAudioSeatItem::frameOf(const KXWolfRoomUserModel&) const {
  // The crown's frame needs both the crown and a headdress to show. If either is lacking, the
  // user's usual frame stays.
  if (!guest().crownGame || guest().cusHeaddress.empty()) return guest().headFrame;
  return Value::map({{"show_type", 2}, {"show_svga", guest().cusHeaddress}});
}

// Whoever may neither invite nor change, and has not applied, sees the free seat's picture.
void KXWOLFRoomFourAudioSeatItem::showInvitation() {
  // Read by the number of the EmptySeat value, so the words must keep the order of that enum, and
  // a new value there needs an entry here. Apply hides the label, which uncovers the picture;
  // Applied is written at half strength.
  constexpr std::string_view words[] = {"", "已申请", "换座", "邀请", ""};
  const EmptySeat offer = mode().emptySeat();
  invitation()
      .text(words[std::size_t(offer)])
      .hidden(offer == EmptySeat::Apply)
      .color(white(offer == EmptySeat::Applied ? 0.5 : 1));
}

}  // namespace kx::room
