/*
 * Lays out a guest's seat with video and keeps it up to date: his picture and marks when he is
 * there, a number with an offer or a plain picture when nobody is. updateUI() redraws from the
 * guest it gets, while voice reports come separately and change the same voice and mute marks.
 * Numbers are shown up to the Engagement stage and hidden after it.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLVideoSeat.h"

#include <string>
#include <string_view>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/seatTag.h"

namespace kx::room {
namespace {

// Twice the time between two voice reports, so the mark does not blink when one comes a little
// late.
constexpr double VoicePause = 1;

// The spots follow from the seat's size unless the places tell otherwise. For a seat of 200 by 240
// the relation stands at (56, 164), the follow effect at (58, 0) and the badge at (10, 161).
HeadLook videoLook(Size size, const KXRoomSSXLVideoSeat::Places& places) {
  return {.width = size.width,
          .height = size.height,
          .corner = 1,
          .films = true,
          .picture = "400",
          .coin = places.coins,
          .relation = places.relation.value_or(Point{(size.width - 88) / 2, size.height * 3 / 4 - 16}),
          .follow = {(size.width - 84) / 2, 0},
          .coinBox = {places.coinSide, places.coinSide},
          .badge = Point{10, size.height - 79}};
}

// What a free seat says, by what it offers.
constexpr std::string_view offers[] = {"申请连线", "已申请", "虚位以待", "邀请", "虚位以待"};

}  // namespace

KXRoomSSXLVideoSeat::KXRoomSSXLVideoSeat(KXWolfRoomModeSSXLVideoPresenter& mode, HostView& seat, int number, Rect frame,
                                         const Places& places)
    : ModeSeat(mode, seat, videoLook(frame.size(), places)), m_seat(seat), m_frame(frame), m_places(places) {
  const bool isUpright = number == 1 || number == 4;  // so that neighbours differ
  seat.placeAt(frame).background(
      Gradient{{white(0.04), white(0.08)}, isUpright ? Gradient::TopToBottom : Gradient::LeftToRight});
  seat.onTap([this] { tapped(); });
  headView().fill();
  buildFreeSeat(number);
  buildMarks(number);
}

void KXRoomSSXLVideoSeat::buildFreeSeat(int number) {
  HostLinearLayout& column = m_seat->add<HostLinearLayout>().center();
  column.add<HostLabel>().text(std::to_string(number)).font(45, Weight::Bold).color(white(0.15)).centerX();
  m_offer = column.add<HostLabel>().font(11).color(white(0.25)).centerX();
  m_free = column;
  m_nobody = m_seat->add<HostImageView>().image("seat_empty").size(40, 40).center().touchable(false);
}

void KXRoomSSXLVideoSeat::buildMarks(int number) {
  const Places& at = m_places;
  HostView& ground = marks().add<HostView>().left(0).right(0).bottom(0).height(at.shade).touchable(false);
  ground.background(Gradient{{clear(), black(at.dark)}, Gradient::TopToBottom});

  m_voice = marks().add<HostView>().size(20, 20).left(at.left).bottom(at.voice).hidden();
  m_ripple = std::make_unique<KXWolfRoomCpnSeatVoiceEffect>(room(), *m_voice, 20);
  m_voice->add<HostImageView>().image("voice_wave").fill().corner(10).background(white());
  // It has the same spot as the voice mark. A voice report shows only one of the two, as a voice
  // counts as heard only with the microphone open, which hides this one.
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").size(20, 20).left(at.left).bottom(at.voice);

  // Beside a number there are the heads of those who warm him.
  const bool hasNumber = mode().stage() <= Game_Process_SSXL::Engagement;
  // The 22 is the number's width of 19 and the gap of 3. In a seat 200 wide with 7.5 on the left,
  // the name gets 200 - 7.5 - 35.5 - 22 = 135; without a number it gets 185.
  const double right = hasNumber ? 35.5 : at.left, besideNumber = hasNumber ? 22 : 0;
  HostLinearLayout& names =
      marks().add<HostLinearLayout>().across().gap(3).left(at.left).right(right).bottom(at.name).touchable(false);
  m_number = names.add<HostLabel>().text(std::to_string(number)).font(12, Weight::Bold).align(Align::Center).centerY();
  m_number->size(19, 12).corner(6).background(white());
  m_name = std::make_unique<SexNameItem>(names, 14, m_frame.width - at.left - right - besideNumber, Weight::Bold);
  m_name->view().centerY();
  m_lowerRow = marks().add<HostLinearLayout>().across().gap(3).height(12).left(at.left).bottom(at.hearts);

  m_away = marks().add<HostView>().fill().background(black(0.5)).touchable(false);
  m_away->add<HostImageView>().image("couple_away").size(60, 28).fit(PictureFit::Fit).center();
  m_more = addMenuArrow(marks(), [this](HostView& arrow) { mode().openMenu(guest(), arrow); }).right(-1).top(-1);
}

// Changes only the stored frame and the look, whose default spots depend on the size. The seat's
// view is not moved here, nor is the width of the name worked out again.
void KXRoomSSXLVideoSeat::resize(Rect frame) {
  m_frame = frame;
  look() = videoLook(frame.size(), m_places);
  clearTips();  // they point at where he was
}

void KXRoomSSXLVideoSeat::tapped() {
  safeClick(room().page(), *m_seat, TapPause);
  // openCard() is virtual, so a derived seat can answer the tap on its guest in another way.
  if (guest().isHaveSeatUser()) return openCard();
  mode().tapEmptySeat(guest().position);
}

void KXRoomSSXLVideoSeat::updateUI(const Guest& guest) {
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser(), isAway = guest.user_status == Away;
  headView().hidden(!seated);
  // The stage is asked again on each update, but the room left for the number was settled when the
  // seat was built.
  const bool hasNumber = mode().stage() <= Game_Process_SSXL::Engagement;
  m_free->hidden(seated || !hasNumber);
  m_nobody->hidden(seated || hasNumber);
  // What the presenter returns is the index into offers, so the two must keep the same order.
  m_offer->text(offers[std::size_t(mode().emptySeat())]);
  m_name->show(guest);
  m_number->color(guestColor(guest.sex)).gone(!hasNumber);
  m_away->hidden(!isAway);
  // The shade for an absent guest takes the place of the mute mark.
  m_micOff->hidden(isAway || guest.mic_status == OpenSound);
  m_more->hidden(!mode().canManage(guest));
  // Here the voice mark is only ever hidden; a voice report is what shows it.
  if (!seated || isAway) m_voice->hidden();
}

// Voices are reported twice a second while they last. Each report also says anew who is muted, so the mark comes back
// on a guest who is away.
void KXRoomSSXLVideoSeat::updateSeatVoiceEffect(bool speaking) {
  m_micOff->hidden(!guest().isHaveSeatUser() || guest().mic_status == OpenSound);
  const bool isHeard = speaking && guest().mic_status == OpenSound;
  // Drops the hiding that the last report planned, so the pause counts from the newest one: after
  // reports at 0, 0.5 and 1 second, the mark goes at 2.
  m_voiceTime.restart();
  m_voice->hidden(!isHeard);
  m_ripple->show(isHeard);
  if (isHeard) room().page().after(VoicePause, m_voiceTime, [this] { m_voice->hidden(); });
}

}  // namespace kx::room
