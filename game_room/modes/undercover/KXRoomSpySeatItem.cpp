/*
 * Draws one chair of the undercover table and keeps its parts in step with the player on it. The
 * constructor builds the views once, and the update methods then show, hide or recolour them.
 * updateUI handles who sits there, while the progress ring and the voting marks are switched
 * separately from outside; only an empty chair clears its voting marks by itself. Distances are
 * measured from the outer edge of the table through fromEdge, so one set of numbers serves both
 * columns.
 */
#include "game_room/modes/undercover/KXRoomSpySeatItem.h"

#include <algorithm>
#include <string>
#include <utility>

#include "game_room/core/RoomContext.h"
#include "game_room/core/widgets/KXWolfRoomCircleProgressView.h"
#include "game_room/modes/SeatModePresenter.h"
#include "game_room/modes/seatTag.h"
#include "platform/Host.h"
#include "platform/values/Text.h"
#include "platform/views/HostLinearLayout.h"
#include "platform/views/LastTap.h"

namespace kx::room {
namespace {

// The disc is wider than the head by a rim of (70 - 60) / 2 = 5 on each side, which is where the
// progress ring can be seen.
constexpr double Head = 60, Disc = 70, Rim = (Disc - Head) / 2;
constexpr Color LeaderOrange{255, 95, 38}, Mint{67, 255, 198}, Pink{255, 16, 183}, Nobody{150, 140, 200};
constexpr int LongestName = 4;
constexpr std::size_t AboveReady = 4;  // so many votes find room above the mark of who is ready

constexpr HeadLook SpyHead{.width = Head, .height = Head, .corner = Head / 2};

}  // namespace

KXRoomSpySeatItem::KXRoomSpySeatItem(SeatModePresenter& mode, HostView& seat, int number, std::function<void()> vote)
    : ModeSeat(mode, seat, SpyHead),
      m_number(number),
      m_isAtRight(number > KXWolfRoomModeSpyDataPool::Seats / 2),
      m_voice(room(), ground(), Head),
      m_turn(room().page()) {
  fromEdge(headView(), Rim).top(Rim);
  buildHead();
  buildVotes(seat, std::move(vote));
  buildMarks(seat);
}

KXRoomSpySeatItem::~KXRoomSpySeatItem() = default;

void KXRoomSpySeatItem::buildHead() {
  // Sent behind the head, so that of the disc only the rim shows. It stays hidden until a turn to
  // speak begins, and hiding it hides the ring, its child.
  m_disc = ground().add<HostView>().size(Disc, Disc).center().corner(Disc / 2).background(black(0.18)).hidden();
  m_disc->sendToBack();
  m_ring = m_disc->add<KXWolfRoomCircleProgressView>(Disc, Mint).center();
  m_chair = ground().add<HostView>().fill().corner(Head / 2).background(white(0.15)).border(1, white());
  m_chair->add<HostImageView>().image("seat_apply").size(24, 24).center();
  // The empty chair and the head answer taps differently: one asks for this seat number, the other
  // opens the card of whoever is the guest at that moment.
  whenTapped(*m_chair, [this] { mode().tapEmptySeat(m_number); });
  whenTapped(headImage(), [this] { mode().openCard(guest()); });
  // It covers the whole head, so it must not take touches, or the tap for the card would end here.
  m_mark = marks().add<HostImageView>().fill().corner(Head / 2).touchable(false).hidden();
}

void KXRoomSpySeatItem::buildMarks(HostView& seat) {
  m_name = seat.add<HostLabel>().font(12, Weight::Bold).align(Align::Center).width(Disc).top(72.5).touchable(false);
  fromEdge(*m_name, 0);
  m_hostTag = seat.add<HostLabel>().text("房主").font(9).color(white()).align(Align::Center).touchable(false).hidden();
  // (70 - 28) / 2 = 21 from the edge puts the 28 wide tag in the middle of the disc.
  fromEdge(*m_hostTag, (Disc - 28) / 2).size(28, 12).top(56).corner(6).background(LeaderOrange);
  m_badge = addSeatTag(seat, m_number, Nobody, 20).font(12, Weight::Bold).top(0).touchable(false);
  fromEdge(*m_badge, 0);
  m_ready = seat.add<HostImageView>().image("spy_ready").size(12, 12).bottom(5).touchable(false).hidden();
  fromEdge(*m_ready, Disc);

  constexpr double Arrow = 15, Finger = 27;
  // The area for the finger is larger than the arrow it surrounds. With a top of (15 - 27) / 2 =
  // -6 the arrow itself starts at 0.
  m_more = seat.add<HostView>().size(Finger, Finger).top((Arrow - Finger) / 2).hidden();
  // 70 - (15 + 27) / 2 = 49. The arrow lies 6 further in, from 55 to 70, and so ends level with
  // the disc.
  fromEdge(*m_more, Disc - (Arrow + Finger) / 2);
  const HostView& arrow = m_more->add<HostView>().size(Arrow, Arrow).center().corner(Arrow / 2).background(black(0.45));
  m_more->add<HostImageView>().image("arrow_down").size(10, 10).center();
  m_more->onTap([this, &arrow] { mode().openMenu(guest(), arrow); });
}

void KXRoomSpySeatItem::buildVotes(HostView& seat, std::function<void()> vote) {
  m_voteButton =
      seat.add<HostLabel>().text("投票").font(11, Weight::Medium).color(white()).align(Align::Center).hidden();
  // 18 high at the bottom of a seat of 90.5, the button starts at 72.5, exactly where the name
  // does. That is why one is hidden while the other shows.
  fromEdge(*m_voteButton, (Disc - 45) / 2).size(45, 18).bottom(0).corner(9).background(Pink).onTap(std::move(vote));
  m_votingTag =
      seat.add<HostLabel>().text("投票中").font(10).color(white()).align(Align::Center).touchable(false).hidden();
  fromEdge(*m_votingTag, 10).size(50, 16).top(2).background(black(0.6));
  // The rounded corners point to the middle of the table, so they change sides with the column.
  m_votingTag->corner(9.5, m_isAtRight ? Corners::Left : Corners::Right);
  m_votingTag->padding(m_isAtRight ? Insets{0, 0, 8, 0} : Insets{8, 0, 0, 0});  // beside the number
  m_voteColumn = seat.add<HostLinearLayout>().gap(2).top(0).touchable(false).hidden();
  fromEdge(*m_voteColumn, Disc);
}

// ---- Who sits there

void KXRoomSpySeatItem::updateUI(const KXSpyGamePlayer& player) {
  ModeSeat::updateUI(player);
  const bool seated = player.isHaveSeatUser();
  m_chair->hidden(seated);
  m_name->text(seated ? cutText(player.name, LongestName) : "虚位以待").color(white(seated ? 1 : 0.6));
  m_badge->background(seated ? sexColor(player.sex) : Nobody);
  m_more->hidden(!seated || !mode().canManage(player));
  drawPlayer(player);
  // Nobody speaks or votes on an empty chair, so what the last player left behind is cleared. For
  // a seated player the voting marks are not touched here.
  if (seated) return;
  m_voice.hiddenContentView();
  updateVotingGone();
  updateVotingStatusGone();
}

void KXRoomSpySeatItem::drawPlayer(const KXSpyGamePlayer& player) {
  const bool seated = player.isHaveSeatUser(), isAway = seated && player.user_status == Away;
  m_hostTag->hidden(!player.leads);
  headImage().border(1, player.leads ? LeaderOrange : white());
  m_ready->hidden(!seated || player.readyStatus != 1);
  // Being out goes before being away. If neither holds, the picture is set all the same but stays
  // hidden.
  m_mark->hidden(!player.game.isOut && !isAway).image(player.game.isOut ? "spy_out" : "spy_away");
  m_mark->background(player.game.isOut ? black(0.4) : clear());
}

// ---- His turn

void KXRoomSpySeatItem::startProgress(int countDown, int stageTime) {
  // Without a stageTime the turn counts as whole from now on. A countDown above the stageTime is
  // cut: 80 of 60 becomes 60.
  const int whole = stageTime > 0 ? stageTime : countDown, left = std::min(countDown, whole);
  m_disc->hidden(false);
  m_ring->clearProgress();
  m_turn.start(left, [this, left, whole](int now) {
    // The starting value itself draws nothing, so the ring stays cleared until time has passed.
    // With 20 left of 60, the value 15 sets the ring to 15 / 60 = 0.25.
    if (now < left) m_ring->setProgress(double(now) / whole);
  });
}

void KXRoomSpySeatItem::stopProgress() {
  m_turn.stop();
  m_disc->hidden();
}

// ---- The vote

void KXRoomSpySeatItem::updateVoting(const KXSpyGamePlayer& player) {
  // Leaves the seat as it was, so a vote button from before has to be taken away with
  // updateVotingGone first.
  if (!player.isHaveSeatUser() || player.game.isOut || !player.game.canBeChosen) return;
  // The key carries the player's id, so it differs when somebody else sits here.
  room().host().lastTap.guard(*m_voteButton, "vote for " + player.kanuid);
  m_name->hidden();
  m_voteButton->hidden(false);
}

void KXRoomSpySeatItem::updateVotingGone() {
  m_voteButton->hidden();
  m_name->hidden(false);
}

void KXRoomSpySeatItem::updateVotingStatus(const KXSpyGamePlayer& player) {
  m_votingTag->hidden(!player.votesNow());
  // The column is built anew from the votes; without this, a repeated call would add the same tags
  // again.
  m_voteColumn->removeAll();
  for (const int seat : player.game.votes) addSeatTag(*m_voteColumn, seat, black(0.3), 16).font(11);
  // Four votes still start at the top of the seat; from the fifth on the column moves up by 16 to
  // keep clear of the ready mark.
  m_voteColumn->top(player.game.votes.size() > AboveReady ? -16 : 0);
  m_voteColumn->hidden(player.game.votes.empty());
}

void KXRoomSpySeatItem::updateVotingStatusGone() {
  m_votingTag->hidden();
  m_voteColumn->hidden();
}

}  // namespace kx::room
