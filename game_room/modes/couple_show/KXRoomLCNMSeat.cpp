/*
 * Draws one guest of the show: a ring around a head or an invitation, marks on top, and name and
 * hearts below. The constructor builds all views once; updateUI then only refills, shows and hides
 * them, by the guest, the stage of the mode and the viewer's own guest. Voices take a path of
 * their own through updateSeatVoiceEffect, which lets the bars dance until reports cease. Tap
 * handlers ask for guest() when tapped, so they need no renewal when the seat changes hands.
 */
#include "game_room/modes/couple_show/KXRoomLCNMSeat.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "foundation/color/palette.h"
#include "foundation/text/ShortNumber.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/couple_show/KXWolfRoomModeLCNMPresenter.h"
#include "game_room/modes/seatTag.h"
#include "platform/Host.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

constexpr Color Peach{255, 196, 159}, Wine{209, 54, 81};
constexpr Color OpenFace{188, 25, 102}, ClosedFace{173, 46, 101}, WarmWhite{255, 240, 228, 0.8};
constexpr double Rim = 2;  // of the ring around the head
// In seconds. It is longer than the half second between two reports, so the bars do not flicker
// from one to the next.
constexpr double VoicePause = 1;
// RingHead is the head in a seat of the default width: 65 - 2 * 2 = 61. Smaller heads are measured
// against it.
constexpr double RingHead = 61, Badge = 15;

// How far in from the left and from below a head says whether it speaks. On small ones that would cover the face.
double voiceEdge(double side) { return side < RingHead ? 0 : 9.5; }

// All follows from the head's side, the width without the rim on both sides. Half the side as
// corner makes a circle. A left edge such as (side - 88) / 2 centres something 88 wide; with a
// side of 61 it is -13.5, so it reaches beyond the head on both sides.
HeadLook lookOf(double width) {
  const double side = width - 2 * Rim;
  return {.width = side,
          .height = side,
          .corner = side / 2,
          .relation = {(side - 88) / 2, side * 3 / 4 - 16},
          .follow = {(side - 85) / 2, -40},
          .coinBox = {side, side},
          .badge = Point{(side - HeadLook::BadgeWidth) / 2 - 1, side / 2 - 38}};
}

// What an empty seat says, by what it offers: a picture, or words.
constexpr struct {
  // The value of EmptySeat is the index, so the entries must keep the order of that enum. An entry
  // without a colour of its own gets Peach.
  std::string_view picture, words;
  Color color = Peach;
} faces[] = {{"couple_apply", ""}, {"", "已申请", white(0.5)}, {"", "换座"}, {"", "邀请\n上麦"}, {"couple_nobody", ""}};

}  // namespace

KXRoomLCNMSeat::KXRoomLCNMSeat(KXWolfRoomModeLCNMPresenter& mode, HostView& seat, double width)
    : ModeSeat(mode, seat, lookOf(width)),
      m_seat(seat),
      m_side(width - 2 * Rim),
      m_voice(room().page(), marks(), {16, 16}, SeatAnimation::WhileShown) {
  // The default seat is 65 wide and 65 + 36 = 101 high.
  seat.size(width, width + LinesHeight);
  headView().left(Rim).top(Rim);
  buildFace();
  buildMarks();
  buildVoice();
  buildChoice();
  buildLines();
  headView().bringToFront();  // its tips lie over the name
}

// ---- Building

void KXRoomLCNMSeat::buildFace() {
  const double width = m_side + 2 * Rim;
  // Larger than the head by the rim on each side, hence the negative offsets.
  ground().add<HostImageView>().image("couple_ring").size(width, width).left(-Rim).top(-Rim);
  HostView& face = ground().add<HostView>().fill().corner(m_side / 2);
  m_faceIcon = face.add<HostImageView>().size(m_side / 2, m_side / 2).center();
  m_invitation = face.add<HostLabel>().font(12, Weight::Medium).lines(2).align(Align::Center).center();
  m_face = face;
  whenTapped(face, [this] { mode().tapEmptySeat(guest().position); });
  whenTapped(headImage(), [this] { mode().openCard(guest()); });
}

void KXRoomLCNMSeat::buildMarks() {
  m_away = marks().add<HostView>().fill().corner(m_side / 2).background(black(0.6)).touchable(false);
  // Shrinks the picture with small heads but never enlarges it. A seat 45 wide has a head of 41,
  // so 41 / 61 makes the picture about 27 wide instead of 40.
  const double shrunk = std::min(m_side / RingHead, 1.);
  m_away->add<HostImageView>().image("couple_away").size(40 * shrunk, 24.5 * shrunk).center();
  // The same corner as the voice disc in buildVoice: 9.5 in from the edges on a head of 61, right
  // at them on one of 41.
  const double edge = voiceEdge(m_side);
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").size(16, 16).left(edge).bottom(edge);
  m_crown = marks().add<HostImageView>().image("crown_1").size(24, 24).left(-5).top(-8).rotate(-20);
  m_more = addMenuArrow(marks(), [this](HostView& arrow) { mode().openMenu(guest(), arrow); }).right(-6).top(-4);
  m_number = marks().add<HostLabel>().font(12, Weight::Bold).align(Align::Center);
  // Half of the badge hangs out below.
  m_number->size(Badge, Badge).corner(Badge / 2).background(white()).centerX().bottom(-Badge / 2);
}

// Three bars that dance at the lower left.
void KXRoomLCNMSeat::buildVoice() {
  // One row for each bar. A row ends on the value it began with, so a repeat joins without a jump,
  // and the rows begin at different values, so the bars move out of step.
  static constexpr KeyFrame bars[][5] = {
      {{0, {}, {}, {}, 4}, {160, {}, {}, {}, -1}, {160, {}, {}, {}, 3}, {160, {}, {}, {}, 0}, {160, {}, {}, {}, 4}},
      {{0, {}, {}, {}, 0}, {160, {}, {}, {}, 4}, {160, {}, {}, {}, -2}, {160, {}, {}, {}, 3}, {160, {}, {}, {}, 0}},
      {{0, {}, {}, {}, 3}, {160, {}, {}, {}, 0}, {160, {}, {}, {}, 4}, {160, {}, {}, {}, -1}, {160, {}, {}, {}, 3}},
  };
  const double edge = voiceEdge(m_side);
  // The bars start at 6 and are 14 high, so they reach 4 beyond the disc of 16; the clip cuts that
  // off.
  HostView& disc = m_voice.contentView().left(edge).bottom(edge).corner(8).clip().background(Orchid);
  double left = 4;
  for (const auto& frames : bars) {
    m_voice.add(disc.add<HostView>().size(2, 14).corner(1).background(white()).left(left).top(6), frames);
    // Bars of 2 with gaps of 1 stand at 4, 7 and 10. The last ends at 12, which leaves 4 free on
    // the right as on the left.
    left += 3;
  }
}

// The button and the picture for a choice already made share one spot, and showLines shows at most
// one of them. The heart with a number is the host's, and showMarks decides on it.
void KXRoomLCNMSeat::buildChoice() {
  HostLinearLayout& choose = marks().add<HostLinearLayout>().across().height(20).corner(10).padding({4, 0, 7, 0});
  choose.centerX().bottom(-10).background(Gradient{{{255, 241, 214}, {255, 204, 140}}, Gradient::TopToBottom});
  m_chooseNumber = choose.add<HostLabel>().font(9, Weight::Bold).color(white()).align(Align::Center).size(13, 13);
  m_chooseNumber->corner(6.5).background(Wine).centerY().marginRight(3);
  m_chooseWord = choose.add<HostLabel>().font(11, Weight::Bold).color(Wine).centerY();
  m_choose = choose;
  choose.onTap([this] { mode().choose(guest()); });
  m_chosen = marks().add<HostImageView>().image("couple_chosen").size(26, 24).centerX().bottom(-10);

  m_choice = marks().add<HostView>().size(24, 22).right(-4).bottom(0).touchable(false);
  m_choice->add<HostImageView>().image("heart").fill();
  m_choiceNumber = m_choice->add<HostLabel>().font(10, Weight::Bold).color(white()).center();
}

void KXRoomLCNMSeat::buildLines() {
  // Stands on the seat, not on the head. updateUI sets its top, which depends on whether someone
  // sits here.
  HostLinearLayout& lines = m_seat->add<HostLinearLayout>().centerX();
  m_name = lines.add<HostLabel>().font(10, Weight::Bold).color(WarmWhite).maxWidth(50).centerX();
  HostLinearLayout& hearts = lines.add<HostLinearLayout>().across().height(15).centerX();
  hearts.add<HostImageView>().image("heart").size(9, 9).centerY().marginRight(2);
  m_hearts = hearts.add<HostLabel>().font(10).color(white(0.5)).centerY();
  m_heartRow = hearts;
  m_lines = lines;
  whenTapped(hearts, [this] { mode().openSupportList(guest()); });
}

// ---- Showing

void KXRoomLCNMSeat::updateUI(const KXWolfRoomUserModel& guest) {
  // Comes first, because the methods below read guest() and not the parameter.
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  showFace(seated);
  showMarks(seated);
  m_name->text(seated ? guest.name : "虚位以待");
  m_hearts->text(shortNumber(guest.like_value));
  showLines(linesOf(guest));
  m_lines->top(m_side + 2 * Rim + (seated ? 8 : 5));
  // Ends the bars at once when the guest has left, rather than after the pause.
  if (!seated) updateSeatVoiceEffect(false);
}

void KXRoomLCNMSeat::showFace(bool seated) {
  // The offer comes from the mode, so it is the same for all empty seats. Picture and words are
  // both set each time, so that the entry's empty half replaces what an earlier offer left.
  const EmptySeat offer = mode().emptySeat();
  const auto& face = faces[std::size_t(offer)];
  m_face->hidden(seated).background(offer == EmptySeat::Closed ? ClosedFace : OpenFace);
  m_faceIcon->image(face.picture);
  m_invitation->text(face.words).color(face.color);
}

void KXRoomLCNMSeat::showMarks(bool seated) {
  const bool isAway = seated && guest().user_status == Away;
  m_away->hidden(!isAway);
  // An absent guest shows only the veil, not the silent microphone as well.
  m_micOff->hidden(!seated || isAway || !mode().isSilent(guest()));
  m_more->hidden(!seated || !mode().canManage(guest()));
  // No crowns while guests still gather, even if the model carries one.
  m_crown->hidden(!seated || mode().stage() == Gathering || guest().crown != 1);
  m_number->text(std::to_string(guest().position)).color(guestColor(seated ? guest().sex : ""));

  // The host sees whom each guest has chosen.
  const int chosen = mode().stage() == Choosing && mode().isHost() ? mode().numberOf(guest().like_kanuid) : 0;
  m_choice->hidden(!chosen);
  m_choiceNumber->text(std::to_string(chosen));
}

// While guests choose, each of them sees a button on all others.
KXRoomLCNMSeat::Lines KXRoomLCNMSeat::linesOf(const KXWolfRoomUserModel& guest) const {
  // The cases narrow from top to bottom. An empty seat, or any seat while guests gather, has just
  // the name. Hearts join it outside the choosing stage, for a viewer without a seat, and on the
  // viewer's own seat. What remains is another guest seen by one who may choose.
  if (!guest.isHaveSeatUser() || mode().stage() == Gathering) return Lines::Name;
  const KXWolfRoomUserModel* own = mode().ownGuest();
  // Compares addresses, so the caller must pass the pool's own model; a copy would offer guests a
  // button on themselves.
  if (mode().stage() != Choosing || !own || own == &guest) return Lines::NameAndHearts;
  return own->like_kanuid == guest.kanuid ? Lines::Chosen : Lines::Choose;
}

void KXRoomLCNMSeat::showLines(Lines lines) {
  const bool chooses = lines == Lines::Choose || lines == Lines::Chosen;
  // The name makes way for the button or the picture; the hearts stay.
  m_name->gone(chooses);
  m_heartRow->gone(lines == Lines::Name);
  // The key carries the guest's id, so it is set anew at each update: the button stays while the
  // guest behind it may change.
  room().host().lastTap.guard(*m_choose, "choose " + guest().kanuid);
  m_choose->hidden(lines != Lines::Choose);
  m_chosen->hidden(lines != Lines::Chosen);
  m_chooseNumber->text(std::to_string(guest().position));
  // The mask comes first: under OpenMask the word leaves the sex open. Otherwise F is "her", and
  // everything else, even an unknown sex, is "him".
  m_chooseWord->text(guest().maskState == OpenMask ? "选ta" : guest().sex == "F" ? "选她" : "选他");
}

// Voices are reported twice a second while they last.
void KXRoomLCNMSeat::updateSeatVoiceEffect(bool speaking) {
  // Drops the hiding that an earlier report has planned. Reports at 0 and 0.5 seconds thus keep
  // the bars up until 1.5, not 1.
  m_voiceTime.restart();
  // A report alone is not enough: the guest's microphone must be open and he must be online, or
  // the bars hide at once.
  const bool heard = speaking && guest().mic_status == OpenSound && guest().user_status == Online;
  m_voice.show(heard);
  if (heard) room().page().after(VoicePause, m_voiceTime, [this] { m_voice.show(false); });
}

}  // namespace kx::room
