/*
 * Draws one guest chair: the head from its base class, a name tag, a plus sign while it is empty,
 * and short-lived bubbles and gestures above or beside it. The row feeds it through
 * updateSeatInfo() and forwards messages and gestures to it. Taps on an empty chair and on the
 * menu arrow go back to the row with the seat's number, while a tap on a guest opens his card
 * through the presenter. Bubble and gesture have a lifetime each, so an old timer can't remove a
 * newer view.
 */
#include "game_room/modes/auction/KXRoomLRMMV2GuestSeat.h"

#include <algorithm>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/widgets/TipArrow.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"
#include "game_room/modes/auction/KXRoomLRMMV2GuestView.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"

namespace kx::room {
namespace {

constexpr double BubbleWidth = 110, BubbleTime = 3, GestureTime = 0.4;
constexpr double LeastName = 43, MostName = 50.5;
constexpr int GestureTimes = 3;
constexpr Color GuestPink{249, 0, 141};
constexpr std::string_view gestures[] = {"gesture_like", "gesture_smoke", "gesture_tea", "gesture_applause"};

std::string shortName(const std::string& name) { return cutText(name, 4, ".."); }

}  // namespace

KXRoomLRMMV2GuestSeat::KXRoomLRMMV2GuestSeat(KXRoomLRMMV2GamePresenter& game, KXRoomLRMMV2GuestView& row,
                                             HostView& place, int seatID)
    : KXRoomLRMMV2HeadView(game, place, Width, Seat::HonorGuest), m_row(row), m_place(place), m_seatID(seatID) {
  ground().add<HostView>().fill().corner(Width / 2).background(white(0.1)).border(1.5, white(0.2)).sendToBack();
  m_apply = ground().add<HostImageView>().image("add").size(12, 12).centerX().centerY(-2);
  m_name = marks().add<HostLabel>().font(10, Weight::Bold).align(Align::Center).height(14.5).corner(7.25);
  m_name->width(LeastName).centerX().bottom(-2).touchable(false);
  updateSeatInfo(nullptr);
}

void KXRoomLRMMV2GuestSeat::updateSeatInfo(const AuctionPlayer& guest) {
  // Compared before updateInfo() stores the new guest. An empty chair counts as an empty id. If
  // the person is the same, his bubble and gesture stay through the update.
  if ((guest ? guest->kanuid : "") != kanuid()) {
    m_bubble.reset();
    m_action.reset();
  }
  updateInfo(guest);
  m_apply->hidden(bool(guest));
  m_name->text(guest ? shortName(guest->name) : "虚位以待");
  m_name->color(white(guest ? 0.8 : 0.6)).background(black(guest ? 0.8 : 0.3));
  // The tag follows the text within limits: a natural width of 30 becomes 43, and 60 becomes 50.5.
  m_name->width(std::clamp(m_name->naturalWidth(), LeastName, MostName));
}

// The guest must have been stored by updateSeatInfo() first, as info() is read without a test.
void KXRoomLRMMV2GuestSeat::newPeopleSitOn() {
  showMSG(StyledText().add(shortName(info()->name), GuestPink).add("坐上了贵宾位"));
}

void KXRoomLRMMV2GuestSeat::showMSG(const StyledText& text) {
  HostLinearLayout& bubble =
      m_place.add<HostLinearLayout>().width(BubbleWidth).centerX().bottom(Width).touchable(false);
  HostLabel& words = bubble.add<HostLabel>().text(text).font(9, Weight::Bold).color(Ink).lines(0).lineSpacing(1);
  words.maxWidth(BubbleWidth).padding({10, 4.5, 10, 4.5}).corner(11).background(white(0.9)).centerX();
  bubble.add<TipArrow>(TipArrow::Down, white(0.9)).size(5, 3).centerX();
  m_bubble = Ref<HostView>(bubble);
  // Cancels the timer of the bubble before. If a second message comes after 2 seconds, the first
  // timer would otherwise remove it 1 second later instead of after its full 3.
  m_bubbleTime.restart();
  room().page().after(BubbleTime, m_bubbleTime, [this] { m_bubble.reset(); });
}

void KXRoomLRMMV2GuestSeat::showAction(int actionID) {
  // Ids count from 1: 1 shows gesture_like, 4 shows gesture_applause, and 0 or 5 are ignored.
  if (actionID < 1 || actionID > int(std::size(gestures))) return;
  HostImageView& gesture = m_place.add<HostImageView>().image(gestures[actionID - 1]).size(40, 40);
  m_action = Ref<HostView>(gesture.left(-20).centerY().touchable(false));
  // As with the bubble, the end of an earlier animation must not clear the gesture that has just
  // replaced it.
  m_actionTime.restart();
  room()
      .page()
      .animate(gesture)
      .scale(0.7, 1.1)
      .seconds(GestureTime)
      .andBack()
      .times(GestureTimes)
      .onEnd(m_actionTime, [this](bool) { m_action.reset(); })
      .start();
}

void KXRoomLRMMV2GuestSeat::onClickHead() {
  if (!info()) return m_row.takeSeat(m_seatID);
  game().onClickHeadIcon(*info(), int(KXRoomLRMMV2Define::HonorGuestFlag));
}

// The arrow is hidden while the chair is empty, so there is a guest to read here.
void KXRoomLRMMV2GuestSeat::onClickMenu(const HostView& arrow) { m_row.openMenu(*info(), m_seatID, arrow); }

}  // namespace kx::room
