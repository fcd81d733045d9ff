/*
 * Draws one round seat of the show. The constructor stacks its layers once: a face for the empty
 * seat, covers over the head and small marks at the rim. updateUI then only hides or shows them,
 * by the guest and by what the mode offers on an empty seat. Taps go back to the mode, which
 * decides what they do.
 */
#include "game_room/modes/matchmaking/KXRoomSSXLAvatarItem.h"

#include <string_view>

#include "game_room/modes/seatTag.h"
#include "platform/views/HostImageView.h"

namespace kx::room {
namespace {

constexpr double Sticker = 24;

// Measures follow the side: at 54 the corner is 27, which makes a circle, and the sticker of 24
// starts at x 15 when it lies on top.
HeadLook roundLook(double side, const KXRoomSSXLAvatarItem::Effects& effects) {
  return {.width = side,
          .height = side,
          .corner = side / 2,
          .emoji = Point{side * 4 / 9, side * 4 / 9},
          .coin = effects.coins,
          .relation = effects.relation,
          .follow = effects.follow,
          .coinBox = {effects.coinSide, effects.coinSide},
          .badge = Point{(side - HeadLook::BadgeWidth) / 2 - 1, side / 2 - 38},
          .pinned = HeadLook::Pinned{.side = Sticker,
                                     .top = {(side - Sticker) / 2, -15},
                                     .down = {side - 6 - Sticker / 2, (side - Sticker) / 2},
                                     .left = Point{-5, 10}}};
}

// What an empty seat says, by what it offers; a picture invites to apply.
constexpr std::string_view words[] = {"", "已申请", "换座", "邀请", "空"};

}  // namespace

KXRoomSSXLAvatarItem::KXRoomSSXLAvatarItem(KXWolfRoomModeSSXLPresenter& mode, HostView& seat, double side,
                                           const Effects& effects)
    : ModeSeat(mode, seat, roundLook(side, effects)), m_voice(room(), ground(), side) {
  buildFace(side);
  buildMarks(side);
}

void KXRoomSSXLAvatarItem::buildFace(double side) {
  HostView& face = ground().add<HostView>().fill().corner(side / 2).background(white(0.08)).border(0.5, white(0.25));
  m_apply = face.add<HostImageView>().image("seat_apply").size(24, 24).center();
  m_invitation = face.add<HostLabel>().font(10).color(white()).center();
  m_face = face;
  // The guest is read at the tap and not when the face is built, so the position is that of the
  // latest update.
  whenTapped(face, [this] { mode().tapEmptySeat(guest().position); });
  whenTapped(headImage(), [this] { mode().openCard(guest()); });
}

void KXRoomSSXLAvatarItem::buildMarks(double side) {
  const auto cover = [this, side](std::string_view picture, Size size, Color color) -> HostView& {
    // A cover spans the whole head, so it must let touches through, or the card could not be
    // opened beneath it.
    HostView& view = covers().add<HostView>().fill().corner(side / 2).background(color).touchable(false);
    view.add<HostImageView>().image(picture).size(size.width, size.height).center();
    return view;
  };
  m_away = cover("couple_away", {side * 0.65, side * 0.4}, {125, 125, 125, 0.8});
  m_forbidden = cover("mic_muted", {side * 0.4, side * 0.4}, black(0.4));
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").size(13, 13).left(side * 0.1).bottom(side * 0.2);
  m_more = addMenuArrow(marks(), [this](HostView& arrow) { mode().openMenu(guest(), arrow); }).right(-7).top(-7);
}

void KXRoomSSXLAvatarItem::updateUI(const Guest& guest) {
  ModeSeat::updateUI(guest);
  const bool seated = guest.isHaveSeatUser();
  const EmptySeat offer = mode().emptySeat();
  m_face->hidden(seated);
  // Need not ask whether the seat is taken, since the picture lies on the face and is hidden with
  // it.
  m_apply->hidden(offer != EmptySeat::Apply);
  // The offer's number is the index, so `words` must keep the order of EmptySeat and have an entry
  // for each of its values.
  m_invitation->text(words[std::size_t(offer)]);
  // These marks also ask for a seated guest, because they do not lie on the face and an empty seat
  // would otherwise keep them.
  m_away->hidden(!seated || guest.user_status != Away);
  m_forbidden->hidden(!seated || guest.mic_status != MuteSound);
  m_micOff->hidden(!seated || guest.mic_status != CloseSound);
  m_more->hidden(!seated || !mode().canManage(guest));
  // The voice is only ended here, so that its effect does not play on around a seat whose guest
  // has left.
  if (!seated) m_voice.show(false);
}

}  // namespace kx::room
