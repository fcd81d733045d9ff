/*
 * Shows a player's head in the auction with its marks: absent, muted, microphone off, speaking,
 * rank and menu arrow. The sizes come from lookOf(), which works out the positions from the head's
 * width and the kind of seat. updateInfo() stores the player and sets the marks, and the voice
 * effect and the taps then rely on what it stored. Subclasses change what a tap does by overriding
 * onClickHead() and onClickMenu().
 */
#include "game_room/modes/auction/KXRoomLRMMV2HeadView.h"

#include <string>

#include "foundation/widgets/safeClick.h"
#include "game_room/core/RoomContext.h"
#include "game_room/modes/auction/KXRoomLRMMV2GamePresenter.h"

namespace kx::room {
namespace {

constexpr double LargeHead = 70;
constexpr Color Badge{55, 71, 76, 0.85};
constexpr Color rankColors[] = {{247, 209, 0}, {191, 208, 249}, {255, 178, 133}};

// Pinned gifts: their side, and how far the lower one stands out at the right.
struct PinnedLook {
  double side, beyond;
};
PinnedLook pinnedLook(KXRoomLRMMV2HeadView::Seat seat, KXWolfRoomLRMMV2GameStep step) {
  using enum KXWolfRoomLRMMV2UserPosition;
  // The second stage has one look for all seats, so it is tested before the seat.
  if (step == AuctionStepTwo) return {30, 4.5};
  return seat == Seller ? PinnedLook{30, 6.5} : seat == Buyer ? PinnedLook{25, 5} : PinnedLook{20, 15};
}

// For a guest's chair, width 43 with gifts of side 20 standing out by 15, the upper gift lies at
// (11.5, -10), centred on the top edge. The lower one starts at 43 + 15 - 20 = 38 and so ends at
// 58, which is 15 beyond the head.
HeadLook lookOf(double width, PinnedLook pinned) {
  const double emoji = width < LargeHead ? 20 : 30;
  return {.width = width,
          .height = width,
          .corner = width / 2,
          .emojiSize = emoji,
          .emoji = Point{width, width - emoji},
          .coin = {(width - 80) / 2, -30},
          .relation = {(width - 84) / 2, width - 5},
          .badge = Point{(width - HeadLook::BadgeWidth) / 2 - 1, width / 2 - 38},
          .pinned = HeadLook::Pinned{.side = pinned.side,
                                     .top = {(width - pinned.side) / 2, -pinned.side / 2},
                                     .down = {width + pinned.beyond - pinned.side, width - pinned.side}}};
}

}  // namespace

KXRoomLRMMV2HeadView::KXRoomLRMMV2HeadView(KXRoomLRMMV2GamePresenter& game, HostView& place, double width, Seat seat,
                                           KXWolfRoomLRMMV2GameStep step)
    : KXModeCommonBaseHead(game.room(), place, lookOf(width, pinnedLook(seat, step))),
      m_game(game),
      m_seat(seat),
      m_voice(game.room(), ground(), width) {
  buildMarks(width);
  headView().onTap([this] {
    safeClick(room().page(), headView(), TapPause);
    onClickHead();
  });
}

void KXRoomLRMMV2HeadView::buildMarks(double width) {
  const double corner = width / 2;
  // The covers take no touches, so the head beneath them can still be tapped while its player is
  // absent or muted.
  m_absent = covers().add<HostView>().fill().corner(corner).background(black(0.5)).touchable(false).hidden();
  m_absent->add<HostImageView>().image("couple_away").size(38, 24.7).center();
  m_muted = covers().add<HostView>().fill().corner(corner).background(black(0.45)).touchable(false).hidden();
  m_muted->add<HostImageView>().image("mic_muted").size(width * 0.4, width * 0.4).center();
  const double inset = width * 0.15;
  m_micOff = marks().add<HostImageView>().image("seat_mic_off").size(13, 13).left(inset).bottom(inset).hidden();
  m_menu = marks().add<HostView>().size(18, 18).right(-2).top(-2).hidden();
  m_menu->add<HostView>().size(14, 14).center().corner(7).background(black(0.5));
  m_menu->add<HostImageView>().image("arrow_down").size(9, 9).center();
  m_menu->onTap([this] { onClickMenu(*m_menu); });
}

void KXRoomLRMMV2HeadView::updateInfo(const AuctionPlayer& player, bool withFrame) {
  m_info = player;
  KXWolfRoomUserModel shown;
  if (player) shown = *player;
  // The frame is removed from the copy alone; m_info keeps the player as he came.
  if (!withFrame) shown.headFrame = Value::map();
  updateUI(shown);
  m_absent->hidden(!player || !player->isAbsent());
  m_muted->hidden(!player || player->mic_status != MuteSound);
  m_micOff->hidden(!player || player->mic_status != CloseSound);
  // Voice is just switched off here. Showing it again is left to updateSeatVoiceEffect().
  if (!player || player->mic_status != OpenSound) m_voice.show(false);
  // An empty seat loses its arrow, but a player doesn't bring it back: that has to be done
  // separately after this call.
  if (!player) m_menu->hidden();
}

void KXRoomLRMMV2HeadView::updateSeatVoiceEffect(bool speaking) {
  // Needs a player who is present, so a report of speech for an empty seat shows nothing.
  m_voice.show(speaking && m_info && !m_info->isAbsent());
}

// The rank must be 1, 2 or 3, as it picks one of three colours. Each call adds a label and none
// replaces an earlier one.
void KXRoomLRMMV2HeadView::showRankView(int rank) {
  HostLabel& badge = marks().add<HostLabel>().text(std::to_string(rank)).font(12, Weight::Bold).color(Badge);
  badge.align(Align::Center).size(19, 12).corner(6.5).background(rankColors[rank - 1]).centerX().bottom(0);
}

void KXRoomLRMMV2HeadView::setHeadBgUrl(std::string_view picture) {
  // The picture stands out by 6 on each side: a head of 43 gets one of 55, placed behind it.
  const double width = headView().size().width + 12;
  ground().add<HostImageView>().image(picture).size(width, width).center().touchable(false).sendToBack();
}

void KXRoomLRMMV2HeadView::setSeatState(std::string_view picture, double side) {
  ground().add<HostImageView>().image(picture).size(side, side).center();
}

void KXRoomLRMMV2HeadView::onClickHead() {
  if (m_info) return m_game.onClickHeadIcon(*m_info);
  // On an empty buyer's seat a tap explains how to get there; on other empty seats this version
  // does nothing.
  if (m_seat == Seat::Buyer) room().toast("参与竞拍，才能上座哦", 2);
}

// Reads the player without a test, which holds because updateInfo() hides the arrow when there is
// none.
void KXRoomLRMMV2HeadView::onClickMenu(const HostView& arrow) { m_game.showMenu(*m_info, arrow); }

}  // namespace kx::room
