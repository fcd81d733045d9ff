/*
 * Draws one seat of the board and turns taps on it into calls of the mode. The constructor builds
 * the views once, in the sizes of the form; updateUI then shows, hides or relabels them. A taken
 * seat has microphone marks and, for whoever may manage the guest, a menu arrow. A free seat shows
 * a face instead, which follows from what the mode offers the own user there.
 */
#include "game_room/modes/dating/KXWolfRoomModeFLWRSeat.h"

#include <string_view>

#include "game_room/modes/dating/KXWolfRoomModeFLWRPresenter.h"
#include "game_room/modes/seatTag.h"

namespace kx::room {
namespace {

constexpr double Coins = 63, RelationTip = 88, FollowTip = 84;  // their widths
constexpr double Lock = 21;                                     // the same on all seats

// Coins fall on the middle of the head, tips stand at its lower and above its upper edge.
HeadLook withEffects(HeadLook look) {
  // What is wider than the head gets a negative offset and stands out evenly on both sides: on a
  // head of 60 the relation tip begins at (60 - 88) / 2 = -14.
  const double side = look.width;
  look.coin = {(side - Coins) / 2, (side - Coins) / 2};
  look.coinBox = {Coins, Coins};
  look.relation = {(side - RelationTip) / 2, side - 26};
  look.follow = {(side - FollowTip) / 2, -36};
  return look;
}

// By what an empty seat offers.
constexpr struct {
  // Indexed by Face, so the rows must keep its order: Apply, Applied, Change, Invite, Locked.
  std::string_view picture, words;
} faces[] = {{"dating_apply", ""}, {"", "已申请"}, {"", "换座"}, {"", "邀请"}, {"lock", ""}};

}  // namespace

KXWolfRoomModeFLWRSeat::KXWolfRoomModeFLWRSeat(KXWolfRoomModeFLWRPresenter& mode, HostView& seat, const Form& form)
    : ModeSeat(mode, seat, withEffects(form.look)), m_apply(form.apply), m_voice(room(), ground(), form.ring) {
  // The ring's margin around the head: a ring of 80 and a head of 70 give 5. The head moves down
  // by it, and the ring, placed relative to the head, back up.
  const double rim = (form.ring - form.look.width) / 2;
  seat.size(form.seat.width, form.seat.height);
  headView().left((form.seat.width - form.look.width) / 2).top(rim);
  ground().add<HostImageView>().image("dating_ring").size(form.ring, form.ring).left(-rim).top(-rim).touchable(false);

  HostView& face = ground().add<HostView>().fill().corner(form.look.corner).background({255, 255, 255, 0.08});
  m_faceIcon = face.add<HostImageView>().center();
  m_faceWords = face.add<HostLabel>().font(form.ring > 70 ? 15 : 12, Weight::Medium).color({255, 232, 213}).center();
  whenTapped(face, [this] { this->mode().tapSeat(guest().position); });
  m_face = face;
  whenTapped(headImage(), [this] { this->mode().openCard(guest()); });

  m_muted = covers().add<HostView>().fill().corner(form.look.corner).background(black(0.5)).touchable(false);
  m_muted->add<HostImageView>().image("seat_mic_off").size(form.ring / 3, form.ring / 3).center();
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").placeAt(form.micOff);
  m_more = addMenuArrow(marks(), [this](HostView& arrow) { this->mode().openMenu(guest(), arrow); });
  m_more->left(form.arrow.x - 12).top(form.arrow.y - 12);
}

void KXWolfRoomModeFLWRSeat::updateUI(const KXModeFLWRGameGuestMode& guest) {
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  m_face->hidden(seated);
  if (!seated) showFace();
  // The two microphone states exclude each other, so at most one of these marks is seen.
  m_muted->hidden(!seated || guest.mic_status != MuteSound);
  m_micOff->hidden(!seated || guest.mic_status != CloseSound);
  m_more->hidden(!seated || !mode().canManage(guest));
}

void KXWolfRoomModeFLWRSeat::showFace() {
  m_voice.show(false);
  const KXWolfRoomModeFLWRPresenter::Face offer = mode().faceOf(guest().position);
  const double side = offer == KXWolfRoomModeFLWRPresenter::Face::Locked ? Lock : m_apply;
  m_faceIcon->image(faces[std::size_t(offer)].picture).size(side, side);
  m_faceWords->text(faces[std::size_t(offer)].words);
  // A locked face takes no taps, so tapSeat isn't called for it.
  m_face->touchable(offer != KXWolfRoomModeFLWRPresenter::Face::Locked);
}

}  // namespace kx::room
